import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Dialogs } from '@core/dialogs/dialogs';
import { AppMessageReceiver } from '@core/events/message-receiver';
import type { BridgeExec } from '@core/host/phone-shell';
import { serviceInfo } from '@core/registry/markers';
import { NamedTemplates } from '@core/registry/named-templates';
import { ServiceRegistry } from '@core/registry/service-registry';
import { PACKAGE_VARIABLES } from '@core/state/package-variables';
import { provideTranslateService } from '@ngx-translate/core';
import './device-services';

const host = globalThis as { cordova?: { exec: BridgeExec }; desktopShell?: object };

/** The service as flows reach it: by its name in the registry. */
const device = (name: string) =>
  TestBed.inject(ServiceRegistry.get(`Runtime.pub.crossplatform.${name}.service`)!);

/** A phone shell that notes what it is asked for and answers every action alike. */
function startPhoneShell(data = 'done') {
  const asked: unknown[][] = [];
  host.cordova = {
    exec: (success, _failure, service, action, args) => {
      asked.push([service, action, args]);
      success({ code: 0, data });
    },
  };
  return asked;
}

const invoke = (name: string, method: string, body = {}): Promise<unknown> => {
  const answer = device(name)[method]({}, body);
  setTimeout(() => document.dispatchEvent(new Event('deviceready')));
  return answer;
};

describe('device services', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideTranslateService(),
        { provide: PACKAGE_VARIABLES, useValue: { PRESERVED_BUILD_CLOUD_URL: '/build/' } },
      ],
    }),
  );
  afterEach(() => {
    delete host.cordova;
    delete host.desktopShell;
  });

  const methods = [
    ['bluetooth', 'turnOn', 'BluetoothService_TurnOn'],
    ['bluetooth', 'turnOff', 'BluetoothService_TurnOff'],
    ['bluetooth', 'queryStatus', 'BluetoothService_Status'],
    ['keyboard', 'showKeyboard', 'Show_Keyboard'],
    ['keyboard', 'hideKeyboard', 'Hide_Keyboard'],
  ];

  it.each(methods)('%s %s asks the phone shell for %s', async (name, method, action) => {
    const asked = startPhoneShell();
    host.desktopShell = {};
    expect(await invoke(name, method)).toBe('done');
    expect(asked).toEqual([['BaseNativeBridge', action, []]]);
  });

  it.each([
    ...methods,
    ['phone', 'dial'],
    ['file', 'readFile'],
    ['network', 'installApp'],
    ['print', 'print'],
  ])('%s %s says that a browser cannot do it', async (name, method) => {
    await expect(invoke(name, method, { value: '110' })).rejects.toThrow('Function not supported.');
  });

  it('gives every phone call an id of its own unless the caller has one', async () => {
    const asked = startPhoneShell();
    await invoke('phone', 'dial', { correlationId: 'call-1', value: '110' });
    await invoke('phone', 'dial', { correlationId: '', value: '112' });
    const timeBased = expect.stringMatching(/^[\da-f]{8}-[\da-f]{4}-1/);
    expect(asked.map(([, , args]) => args)).toEqual([
      ['call-1', {}, '110'],
      [timeBased, {}, '112'],
    ]);
  });

  const url = 'https://files.example/a';
  const build = { version: '2.0.0' };

  it.each<[string, string, object, string, unknown[]]>([
    ['file', 'writeFile', { fileName: 'a', str: '箱' }, 'FileService_WriteFile', ['a', '566x']],
    ['file', 'appendTempFile', { fileName: 'a', str: '箱' }, 'FileService_AppendFile', ['a', '566x', true]],
    ['file', 'renameTempFile', { from: 'a', to: 'b' }, 'FileService_RenameFile', ['a', 'b', true]],
    ['file', 'deleteFile', { fileName: 'a' }, 'FileService_DeleteFile', ['a']],
    [
      'network',
      'upload',
      { correlationId: '', url, params: { lot: null, qty: 0 } },
      'NetworkService_Upload',
      ['', { url, headers: {}, isAsync: false }, { qty: 0 }],
    ],
    [
      'network',
      'download',
      { correlationId: 'd', url, saveAs: 'a' },
      'NetworkService_Download',
      ['d', { url, headers: {} }, 'a'],
    ],
    [
      'network',
      'installApp',
      { correlationId: 'i', appMetaData: build },
      'NetworkService_Install',
      ['i', `${location.origin}/build`, build, {}],
    ],
    [
      'media',
      'takePhoto',
      { correlationId: 'p', options: { resetFlag: true }, value: { index: 1 } },
      'MediaService_TakePhoto',
      ['p', { resetFlag: true }, { index: 1 }],
    ],
  ])('%s %s hands the phone shell its arguments', async (name, method, body, action, args) => {
    const asked = startPhoneShell();
    await invoke(name, method, body);
    expect(asked).toStrictEqual([['BaseNativeBridge', action, args]]);
  });

  it.each([
    ['566x', '箱'],
    ['', ''],
  ])('reads the file "%s" as "%s"', async (data, text) => {
    startPhoneShell(data);
    expect(await invoke('file', 'readFile', { fileName: 'a' })).toBe(text);
  });

  it.each([
    [{ value: 'ALBUM' }, { width: 640, source: 'ALBUM' }],
    [null, { width: 640 }],
  ])('takes a photo on the phone after the choice %o', async (choice, options) => {
    const asked = startPhoneShell();
    vi.spyOn(TestBed.inject(Dialogs), 'showSelectionConfirm').mockResolvedValue(choice);
    await invoke('media', 'takePhoto', { correlationId: 'p', options: { width: 640 } });
    expect(asked[0][2]).toStrictEqual(['p', options, undefined]);
  });

  it.each([
    [{ resetFlag: true }, undefined, { src: '' }],
    [{ width: 640 }, { src: 'data:photo' }, { src: 'data:photo' }],
    [undefined, false, undefined],
  ])('posts the photo of a browser as a phone shell would: %o', async (options, closedWith, photo) => {
    vi.spyOn(TestBed.inject(NamedTemplates), 'getComponent').mockReturnValue(Object);
    const modal = vi.spyOn(TestBed.inject(Dialogs), 'showBasicConfirmModal').mockResolvedValue(closedWith);
    const posted = new Promise(heard =>
      TestBed.inject(AppMessageReceiver).addCorrelationListener('p', heard, {}),
    );
    expect(await invoke('media', 'takePhoto', { correlationId: 'p', options })).toEqual(photo);
    expect(await posted).toMatchObject({ response: { code: 0, data: photo } });
    expect(modal.mock.calls).toEqual(
      closedWith === undefined ? [] : [[Object, 'Taking photo', { body: { mediaOptions: options } }]],
    );
  });

  it('previews no empty slot', async () => {
    const modal = vi.spyOn(TestBed.inject(Dialogs), 'showBasicConfirmModal').mockResolvedValue(true);
    for (const value of [undefined, { src: '', scheme: 'app' }, { src: url }])
      await invoke('media', 'previewPhoto', { value });
    expect(modal.mock.calls.map(([, ...rest]) => rest)).toEqual([
      ['Preview', { isolate: true, body: { src: url } }],
    ]);
  });

  it.each([
    ['vibration', { platform: ['browser', 'desktop-shell'], effective: false, service: [] }],
    ['scan', { platform: 'all', effective: true, service: [] }],
    ['file', { platform: 'browser', effective: false }],
    ['print', { platform: 'all', effective: true }],
    ['bluetooth', { platform: 'browser', effective: true }],
  ])('publishes what the %s service can do on this host', (name, info) => {
    expect(serviceInfo(device(name).constructor)).toMatchObject({
      pkg: 'Runtime',
      relative: `pub.crossplatform.${name}.service`,
      ...info,
    });
  });
});
