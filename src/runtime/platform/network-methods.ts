import { DOCUMENT, inject } from '@angular/core';
import { Expressions } from '@core/expressions/expressions';
import { BUILDS_FOLDER, type AppPackageMetadata } from '@core/files/app-files';
import { NativeAction } from '@core/records/native-action';
import { optional, required } from '@core/registry/markers';
import { isNil, omitBy } from 'es-toolkit';
import { native, type DeviceMethod } from './device-service';

interface LongWork {
  /** Under this id the phone shell reports its progress. */
  correlationId?: string;
  options?: object;
}

interface Transfer extends LongWork {
  url: string;
  headers?: Record<string, string>;
}

const correlationId = optional('correlationId', 'string');
const options = optional('options', 'object');
const transferArgs = [correlationId, required('url', 'string'), optional('headers', 'object'), options];

const target = ({ options, url, headers }: Transfer) => ({ ...options, url, headers: headers ?? {} });

const upload: DeviceMethod<Transfer & { params?: Record<string, unknown> }> = {
  desc: '上传',
  args: [...transferArgs, optional('params', 'object')],
  shell: native(NativeAction.NetworkService_Upload, body => [
    body.correlationId,
    { ...target(body), isAsync: !!body.correlationId },
    omitBy(body.params ?? {}, isNil),
  ]),
};

const download: DeviceMethod<Transfer & { saveAs: string }> = {
  desc: '下载',
  args: [...transferArgs, required('saveAs', 'string')],
  shell: native(NativeAction.NetworkService_Download, body => [
    body.correlationId,
    target(body),
    body.saveAs,
  ]),
};

type Install = LongWork & { appMetaData: AppPackageMetadata };

const installApp: DeviceMethod<Install> = {
  desc: '安装应用',
  args: [correlationId, required('appMetaData', 'object'), options],
  shell: () => {
    // The installer knows nothing of the page, so it could not resolve a relative address.
    const folder = new URL(inject(Expressions).interpolate(BUILDS_FOLDER), inject(DOCUMENT).baseURI);
    return native(NativeAction.NetworkService_Install, (body: Install) => [
      body.correlationId,
      folder.href.replace(/\/$/, ''),
      body.appMetaData,
      body.options ?? {},
    ])();
  },
};

/** What the phone shell sends and fetches by itself. */
export const networkMethods = { upload, download, installApp };
