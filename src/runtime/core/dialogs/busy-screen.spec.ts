/*
 * Fake timers drive the busy screen through single, chained, nested and abandoned calls. A spy in
 * place of the input gate records each closing and opening, while the document shows when the
 * `working` class and the picture appear. The two are checked apart because the gate closes at
 * once and the picture waits for PATIENCE_MS.
 */
import { OverlayContainer } from '@angular/cdk/overlay';
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { pause } from '../events/timing';
import { BusyScreen, type BusyLook } from './busy-screen';
import { DIALOG_COMPONENTS } from './dialog-components';
import { InputGate } from '../input/input-gate';
import { COMPONENT_CONTROL } from './popover';

@Component({ selector: 'loading-overlay', template: '{{ look.message() }}' })
class Picture {
  readonly look = inject<BusyLook>(COMPONENT_CONTROL);
}

let screen: BusyScreen;
/** "closed" and "open", as the gate changes. */
let gate: string[];

const root = document.documentElement;
const page = {};
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  vi.useFakeTimers();
  gate = [];
  const spy = {
    // `push` returns the new length, which is at least 1, so `&&` goes on to return the function
    // that opens the gate again.
    close: () => gate.push('closed') && (() => gate.push('open')),
    noteNewScreen: () => undefined,
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: InputGate, useValue: spy },
      { provide: DIALOG_COMPONENTS, useValue: { LoadingOverlay: async () => Picture } },
    ],
  });
  screen = TestBed.inject(BusyScreen);
});

afterEach(async () => {
  // Runs out calls that a test left pending, so that their overlay leaves the shared document
  // before the next test.
  await wait(10_000);
  vi.unstubAllGlobals();
});

it('blocks before the work starts and gives its result', async () => {
  const work = vi.fn(function (this: unknown) {
    return this;
  });
  const result = screen.run(work, page);
  // `run` closes the gate before its first await, but starts the work in a microtask, so the work
  // cannot have begun here.
  expect(gate).toEqual(['closed']);
  expect(work).not.toHaveBeenCalled();
  await wait(2);
  expect(await result).toBe(page);
  expect(gate).toEqual(['closed', 'open']);
});

it('shows one overlay for a row of calls and steps, also when one fails', async () => {
  const row = (async () => {
    await screen.run(() => pause(300), page);
    // The overlay closes only after two turns, and the next `run` clears that timer, so a pause of
    // one turn leaves no gap.
    await pause();
    await screen.run(() => Promise.reject(new Error('No route')), page).catch(() => undefined);
    await screen.run(() => pause(300), page);
  })();
  await wait(500);
  expect(gate).toEqual(['closed']);
  // The patience of 200 ms counts from the start of the row, since the overlay opened only once.
  expect(root.classList).toContain('working');
  await wait(200);
  await row;
  expect(gate).toEqual(['closed', 'open']);
  expect(root.classList).not.toContain('working');
});

it('does not flicker for a quick call', async () => {
  // At 150 ms the work ends, and closing cancels the drawing timer before it is due at 200 ms.
  void screen.run(() => pause(150), page);
  await wait(149);
  expect(root.classList).not.toContain('working');
  await wait(1000);
  expect(root.classList).not.toContain('working');
});

it('draws its picture late, and under what has opened since the call began', async () => {
  void screen.run(() => pause(1000), page);
  const overlays = TestBed.inject(OverlayContainer).getContainerElement();
  // The hidden placeholder is already in the container, so the toast comes after it; the picture
  // is later inserted at the placeholder and thus stays below the toast.
  const toast = overlays.appendChild(document.createElement('div'));
  await wait(199);
  expect(overlays.querySelector('loading-overlay')).toBeNull();
  await wait(100);
  expect(overlays.querySelector('loading-overlay')).not.toBeNull();
  expect(overlays.lastElementChild).toBe(toast);
  await wait(1000);
  expect(overlays.querySelector('.loadingOverlay')).toBeNull();
});

it('says what it works at until that ends, whatever is called on the way', async () => {
  const shown: (string | undefined)[] = [];
  const look = () => shown.push(document.querySelector('loading-overlay')?.textContent);
  const picking = screen.run(
    async () => {
      await pause(300);
      await screen.run(() => pause(300), page);
      await screen.run(() => pause(300), page, 'Reading the zones');
    },
    page,
    'Sorting the picks',
  );
  // The looks fall at 250, 450, 750 and 1050 ms. The first call with a message wins, in order of
  // starting, so "Reading the zones" stays hidden at 750. Picking ends at 900, which leaves
  // "Printing" until 1200.
  void screen.run(() => pause(1200), page, 'Printing');
  for (const ms of [250, 200, 300, 300]) {
    await wait(ms);
    look();
  }
  await picking;
  expect(shown).toEqual(['Sorting the picks', 'Sorting the picks', 'Sorting the picks', 'Printing']);
});

it('goes on blocking on the phone shell when only the spinner has gone', async () => {
  vi.stubGlobal('cordova', {});
  void screen.run(() => pause(2000), page);
  await wait(1900);
  // On the phone shell a timer only sets `isSpinning` to false; the gate stays closed until no
  // call blocks.
  expect(gate).toEqual(['closed']);
});

it('frees the page at once when the operator leaves the work behind', async () => {
  void screen.run(() => pause(1000), page);
  await wait(300);
  screen.letGo();
  expect(gate).toEqual(['closed', 'open']);
  // What was left behind has no part in the next call.
  void screen.run(() => pause(1000), page);
  // The abandoned call settles 700 ms into this wait. Its cleanup finds the new call still
  // blocking, so the gate must not open.
  await wait(900);
  expect(gate).toEqual(['closed', 'open', 'closed']);
});

it('is not busy while a service waits for an answer of the operator, and again afterwards', async () => {
  void screen.run(async () => {
    // The surrounding call is marked as waiting, which opens the gate; after the answer at 1000 ms
    // it blocks again until its own work ends at 2000.
    await screen.whileAsking(pause(1000));
    await pause(1000);
  }, page);
  await wait(500);
  expect(gate).toEqual(['closed', 'open']);
  await wait(1000);
  expect(gate).toEqual(['closed', 'open', 'closed']);
  await wait(1000);
  expect(gate).toEqual(['closed', 'open', 'closed', 'open']);
});

it('refuses to run nothing', async () => {
  // The check comes before the call is registered, so the gate is never touched, and the async
  // method turns the throw into a rejection.
  await expect(screen.run(undefined as never, page)).rejects.toThrow('Empty callback is not allowed.');
  await expect(screen.run(() => 1, undefined as never)).rejects.toThrow('Empty callback is not allowed.');
  expect(gate).toEqual([]);
});
