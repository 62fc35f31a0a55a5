import { TestBed } from '@angular/core/testing';
import type { BridgeExec } from '@core/host/phone-shell';
import { serviceInfo } from '@core/registry/markers';
import { ServiceRegistry } from '@core/registry/service-registry';
import { provideTranslateService } from '@ngx-translate/core';
import './device-services';

const host = globalThis as { cordova?: { exec: BridgeExec }; desktopShell?: object };

/** The service as flows reach it: by its name in the registry. */
const device = (name: string) =>
  TestBed.inject(ServiceRegistry.get(`Runtime.pub.crossplatform.${name}.service`)!);

/** A phone shell that notes what it is asked for and answers every action with "done". */
function startPhoneShell() {
  const asked: unknown[][] = [];
  host.cordova = {
    exec: (success, _failure, service, action, args) => {
      asked.push([service, action, args]);
      success({ code: 0, data: 'done' });
    },
  };
  return asked;
}

const invoke = (name: string, method: string, body = {}): Promise<unknown> => {
  const answer = device(name)[method]({}, body);
  document.dispatchEvent(new Event('deviceready'));
  return answer;
};

describe('device services', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService()] }));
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

  it.each([...methods, ['phone', 'dial']])('%s %s says that a browser cannot do it', async (name, method) => {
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

  it.each([
    ['vibration', { platform: ['browser', 'desktop-shell'], effective: false, service: [] }],
    ['scan', { platform: 'all', effective: true, service: [] }],
    ['bluetooth', { platform: 'browser', effective: true }],
  ])('publishes what the %s service can do on this host', (name, info) => {
    expect(serviceInfo(device(name).constructor)).toMatchObject({
      pkg: 'Runtime',
      relative: `pub.crossplatform.${name}.service`,
      ...info,
    });
  });
});
