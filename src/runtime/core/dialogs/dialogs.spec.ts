/*
 * Runs `Dialogs` in a TestBed with the table of dialog components and reads the outcome from the
 * document: the lines of the toast, the open questions, what a failed opening leaves behind.
 * `beforeEach` sets up the module and the service anew, so no toast lines pass from one test to
 * the next. The toast tests preload first, then call without awaiting, because a toast's promise
 * settles only when it is gone.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { dialogComponents } from '@dialogs/dialog-components';
import { DIALOG_COMPONENTS } from './dialog-components';
import { Dialogs } from './dialogs';
import { PageletDialogs } from './pagelet-dialogs';
import { provideTranslateService } from '@ngx-translate/core';

/**
 * Without a selector Angular renders it as `ng-component`, which the test of `letGo` counts.
 */
@Component({ template: 'Cancel the check-in?' })
class Question {}

/**
 * Throws while the dialog is being created, when its overlay is already attached.
 */
@Component({ template: '' })
class Broken {
  constructor() {
    throw new Error('No options');
  }
}

let dialogs: Dialogs;

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      {
        provide: DIALOG_COMPONENTS,
        useValue: {
          ...dialogComponents,
          // Must follow the spread to win over the entry there; it fails before any overlay
          // exists.
          QuickFindQueryDialog: () => Promise.reject(new Error('No network')),
        },
      },
      { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
    ],
  });
  dialogs = TestBed.inject(Dialogs);
});

it('keeps equal lines of a toast that are about different things, and renews a line about the same', async () => {
  const [first, second, third] = [{}, {}, {}];
  await dialogs.preloadDialogs();
  for (const about of [first, second, third]) void dialogs.showNews('8', {}, false, about);
  // The key `second` is in the map already, so the new text takes over its middle place.
  void dialogs.showNews('16', {}, false, second);
  await vi.waitFor(() => expect(document.querySelector('app-toast span')?.textContent).toBe('8\n16\n8'));
});

it('lets no bare reason push out what else is to be read', async () => {
  await dialogs.preloadDialogs();
  const reason = 'No answer';
  const lines = ['Booked: 8', 'Not booked: 16', 'Not certain: 8', 'Certain: 8'];
  // The closing bare reason is dropped before the cut to four lines; the other way round it would
  // push out "Booked: 8".
  for (const text of [reason, ...lines, reason])
    void dialogs.showError(text, text === 'Not booked: 16' ? { reason } : {});
  await vi.waitFor(() =>
    expect(document.querySelector('app-toast span')?.textContent).toBe(lines.join('\n')),
  );
});

it('keeps news over the next page, until the operator has had the time to read them', async () => {
  vi.useFakeTimers();
  const toast = () => document.querySelector('app-toast span')?.textContent;
  const fillIn = () => document.body.dispatchEvent(new Event('input', { bubbles: true }));
  await dialogs.preloadDialogs();
  void dialogs.showError('Required');
  void dialogs.showNews('Input complete');
  await vi.advanceTimersByTimeAsync(100);
  expect(toast()).toBe('Required\nInput complete');
  // The first step calls `dismissToast` directly, since an input event is passed over while the
  // toast is fresh. The four steps end 2500 ms after the news came; the input at 2700 then removes
  // them.
  for (const goOn of [() => dialogs.dismissToast(), fillIn, () => dialogs.dismissToast(), fillIn]) {
    goOn();
    await vi.advanceTimersByTimeAsync(600);
    expect(toast()).toBe('Input complete');
  }
  await vi.advanceTimersByTimeAsync(200);
  fillIn();
  await vi.advanceTimersByTimeAsync(100);
  expect(toast()).toBeUndefined();
});

it('gives each piece of news its own time, and none to the complaint beside them', async () => {
  vi.useFakeTimers();
  await dialogs.preloadDialogs();
  const seen: (string | undefined)[] = [];
  const typeAfter = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms);
    document.body.dispatchEvent(new Event('input', { bubbles: true }));
    await vi.advanceTimersByTimeAsync(100);
    seen.push(document.querySelector('app-toast span')?.textContent ?? undefined);
  };
  void dialogs.showNews('Printer is off', {}, true);
  await vi.advanceTimersByTimeAsync(1000);
  void dialogs.showNews('Booked: 8');
  void dialogs.showError('Required');
  // Input comes at 1600, 2500 and 3500 ms. The first removes only "Required"; the others fall just
  // on the end of each news' 2500 ms, counted from 0 and from 1000.
  for (const ms of [600, 800, 900]) await typeAfter(ms);
  expect(seen).toEqual(['Printer is off\nBooked: 8', 'Booked: 8', undefined]);
});

it('takes its questions along when the operator leaves the work', async () => {
  const answers = Promise.all([dialogs.showModal(Question, 'Confirm'), dialogs.openPopover(Question, {})]);
  const onScreen = () => document.querySelectorAll('ng-component').length;
  await vi.waitFor(() => expect(onScreen()).toBe(2));
  dialogs.letGo();
  expect(await answers).toEqual([undefined, undefined]);
  expect(onScreen()).toBe(0);
});

it.each([
  ['No options', () => dialogs.showModal(Broken, 'Confirm')],
  ['No network', () => TestBed.inject(PageletDialogs).showQueryPicker({ queryList: [] })],
])('a dialog that fails to open says "%s", and leaves nothing over the page', async (text, open) => {
  const showError = vi.spyOn(dialogs, 'showError').mockResolvedValue();
  await expect(open()).rejects.toThrow(text);
  // One call exactly: the failure is shown once and still reaches the caller.
  expect(showError.mock.calls).toEqual([[new Error(text)]]);
  expect(document.querySelector('.cdk-overlay-backdrop, mat-dialog-container')).toBeNull();
});
