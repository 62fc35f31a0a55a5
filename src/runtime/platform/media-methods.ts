import { inject, type TemplateRef } from '@angular/core';
import { Dialogs } from '@core/dialogs/dialogs';
import { PageletDialogs } from '@core/dialogs/pagelet-dialogs';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { NativeBridge } from '@core/host/native-bridge';
import { NativeAction } from '@core/records/native-action';
import { ResponseMessage } from '@core/records/reply';
import { optional, required } from '@core/registry/markers';
import { NamedTemplates } from '@core/registry/named-templates';
import { isUndefined, omit, omitBy } from 'es-toolkit';
import type { Cell, DeviceMethod } from './device-service';

export interface PhotoSource {
  /** A data, file or http address; empty for an empty slot. */
  src?: string;
  /** A photo of the phone shell, one taken in the browser, or one that is on a server already. */
  scheme?: 'app' | 'video' | 'http';
  /** Its slot in the gallery. */
  index?: number;
}

interface Preview {
  contentTemplate?: TemplateRef<unknown>;
  value?: PhotoSource;
}

interface Shot {
  /** Under this id the photo is posted, whichever host takes it. */
  correlationId?: string;
  /** `resetFlag` clears the slot instead. */
  options?: { width?: number; height?: number; resetFlag?: boolean };
  value?: PhotoSource;
}

const PHOTO_SOURCES = [
  { description: 'Camera', value: 'CAMERA' },
  { description: 'Album', value: 'ALBUM' },
];

const previewInPage: Cell<Preview> = () => {
  const dialogs = inject(Dialogs);
  const templates = inject(NamedTemplates);
  return async ({ contentTemplate, value }) => {
    if (!value?.src && value?.scheme !== 'video' && value?.scheme !== 'http') return;
    const template = contentTemplate ?? templates.getTemplate('Widget.pub.component:PreviewPhotoComponent')!;
    await dialogs.showBasicConfirmModal(template, 'Preview', { isolate: true, body: value });
  };
};

const previewInShell: Cell<Preview> = () => {
  const preview = inject(NativeBridge).bridgePromise(NativeAction.MediaService_PreviewPhoto);
  return async ({ value }) => (value?.src ? preview(value) : undefined);
};

const takeInPage: Cell<Shot> = () => {
  const dialogs = inject(Dialogs);
  const widgets = inject(PageletDialogs);
  const receiver = inject(AppMessageReceiver);

  const shoot = async ({ options, value }: Shot): Promise<PhotoSource | undefined> => {
    const camera = await widgets.loadComponent('Widget.pub.component:CameraComponent');
    const body = omitBy({ mediaOptions: options && omit(options, ['resetFlag']), value }, isUndefined);
    return (await dialogs.showBasicConfirmModal(camera, 'Taking photo', { body })) || undefined;
  };

  return async shot => {
    const photo = shot.options?.resetFlag ? { src: '' } : await shoot(shot);
    if (shot.correlationId)
      receiver.onPlainMessage('', ResponseMessage.onSuccess('', photo), shot.correlationId);
    return photo;
  };
};

const takeInShell: Cell<Shot> = () => {
  const dialogs = inject(Dialogs);
  const take = inject(NativeBridge).bridgePromise(NativeAction.MediaService_TakePhoto);
  return async ({ correlationId, options, value }) => {
    // Without a choice the shell takes the photo from its usual source.
    const chosen = options?.resetFlag
      ? null
      : await dialogs.showSelectionConfirm('Choose photo source', PHOTO_SOURCES);
    return take(correlationId, { ...options, ...(chosen && { source: chosen.value }) }, value);
  };
};

const previewPhoto: DeviceMethod<Preview> = {
  desc: '预览',
  args: [
    optional('contentTemplate', 'object', '显示照片页面模版'),
    required('value', 'object', '照片源对象'),
  ],
  browser: previewInPage,
  desktop: previewInPage,
  shell: previewInShell,
};

const takePhoto: DeviceMethod<Shot> = {
  desc: '拍照',
  args: host => [
    optional('correlationId', 'string'),
    optional(
      'options',
      'object',
      host === 'phone-shell'
        ? '照片设置, 长、宽、拍照还是从相册选择, 是否有剪切, 以及重置标志'
        : '照片设置, 长、宽',
    ),
    optional('value', 'object', '照片源对象, 如果重置必须提供'),
  ],
  browser: takeInPage,
  desktop: takeInPage,
  shell: takeInShell,
};

/** Photos: the phone shell has a camera and a viewer of its own, the other hosts use the page's widgets. */
export const mediaMethods = { previewPhoto, takePhoto };
