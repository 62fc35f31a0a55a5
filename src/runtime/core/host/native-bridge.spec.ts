/*
 * Checks the promises that NativeBridge makes of calls to the phone shell, with a `cordova` object
 * set by each case and a `deviceready` event that reports the shell as ready. A call first looks
 * for the shell, then waits for the event, and settles by the shell's reply, its failure or the
 * time limit.
 */
import { TestBed } from '@angular/core/testing';
import type { BridgeExec } from './phone-shell';
import { NativeBridge } from './native-bridge';

const host = globalThis as { cordova?: { exec: BridgeExec } };
const shellReports = (event: string) => document.dispatchEvent(new Event(event));

let bridge: NativeBridge;

beforeEach(() => {
  bridge = TestBed.inject(NativeBridge);
});

afterEach(() => {
  // No call may wait on for the shell of another test.
  shellReports('deviceready');
  delete host.cordova;
});

it('refuses at once without a phone shell', async () => {
  await expect(bridge.bridgePromise('Exit_App')()).rejects.toBe('Function not supported.');
});

it('hands over the calls in order once the shell is ready', async () => {
  const exec = vi.fn<BridgeExec>(success => success({ code: 0, data: 5 }));
  host.cordova = { exec };
  // Here 5000 is an argument for the printer; the time limit would be the third parameter of
  // `bridgePromise`. Both calls wait for the same promise, which keeps their order.
  const replies = Promise.all([
    bridge.bridgePromise('BluetoothService_TurnOn')(),
    bridge.bridgePromise('start', 'Printer')('^XA', 5000),
  ]);
  await Promise.resolve();
  expect(exec).not.toHaveBeenCalled();
  shellReports('deviceready');
  expect(await replies).toEqual([5, 5]);
  expect(exec.mock.calls.map(([, , ...call]) => call)).toEqual([
    ['BaseNativeBridge', 'BluetoothService_TurnOn', []],
    ['Printer', 'start', ['^XA', 5000]],
  ]);
});

it('remembers that the shell is ready, which says so only once', async () => {
  shellReports('deviceready');
  host.cordova = { exec: success => success({ code: 0, data: 5 }) };
  expect(await bridge.bridgePromise('start')()).toBe(5);
});

it.each<[string, BridgeExec]>([
  ['No printer', success => setTimeout(() => success({ code: 1, msg: 'No printer' }))],
  ['Class not found', (_, failure) => setTimeout(() => failure('Class not found'))],
])('fails with "%s" as the shell says', async (text, exec) => {
  host.cordova = { exec };
  const reply = bridge.bridgePromise('start')();
  shellReports('deviceready');
  await expect(reply).rejects.toBe(text);
});

it('waits no longer than asked for', async () => {
  vi.useFakeTimers();
  host.cordova = { exec: () => undefined };
  const reply = bridge.bridgePromise('start', undefined, 100)();
  // The expectation is attached before the clock moves, so the rejection is handled when it comes.
  // No ready event is sent here, and that wait counts towards the 100 ms.
  const outcome = expect(reply).rejects.toThrow('Timeout has occurred');
  await vi.advanceTimersByTimeAsync(100);
  await outcome;
});
