/*
 * Tests the progress spinner through the real Dialogs service, feeding it reports through
 * AppMessageReceiver under the id the spinner listens to. Most cases go through follow, which runs
 * on fake timers, sends the reports at a fixed distance and records what the spinner shows after
 * each. The case with a first report sent at once uses a short real wait instead.
 */
import { TestBed } from '@angular/core/testing';
import { DIALOG_COMPONENTS } from '@core/dialogs/dialog-components';
import { Dialogs } from '@core/dialogs/dialogs';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { ResponseMessage, errorText } from '@core/records/reply';
import { provideTranslateService } from '@ngx-translate/core';
import { draw } from '@testing/page-screen';
import { dialogComponents } from './dialog-components';

const progress = (percent: number) => ResponseMessage.onSuccess('', { percent });
/**
 * Gives undefined when no spinner is on the page, which the tests use as the sign that it has
 * gone.
 */
const shown = () => document.querySelector('progress-spinner svg')?.getAttribute('aria-valuenow');

async function loadDialogs(): Promise<Dialogs> {
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: DIALOG_COMPONENTS, useValue: dialogComponents }],
  });
  const dialogs = TestBed.inject(Dialogs);
  await dialogs.preloadDialogs();
  return dialogs;
}

/** Starts a long work; its reports arrive so many seconds after each other. */
async function follow(reports: ResponseMessage[], seconds = 1) {
  const dialogs = await loadDialogs();
  const showError = vi.spyOn(dialogs, 'showError').mockResolvedValue();
  // The clock is faked only after the dialogs are loaded, so the loading itself runs in real time.
  vi.useFakeTimers();
  const outcome = vi.fn();
  // One mock takes both success and failure, so a single call proves that the work ended exactly
  // once, whichever way.
  dialogs.showProgressSpinner('u-1', { maxWaitTimeout: 60 }).then(outcome, outcome);
  await vi.advanceTimersByTimeAsync(0);
  draw();
  const seen = [shown()];
  for (const report of reports) {
    await vi.advanceTimersByTimeAsync(1000 * seconds);
    TestBed.inject(AppMessageReceiver).onPlainMessage('', report, 'u-1');
    // These few milliseconds let the report arrive and a spinner that has ended remove itself
    // before the page is read.
    await vi.advanceTimersByTimeAsync(5);
    draw();
    seen.push(shown());
  }
  return { seen, outcome, toasts: showError.mock.calls.map(([failure]) => errorText(failure)) };
}

it('follows a long work to its end, as long as there is news', async () => {
  // Three gaps of 29 seconds make 87, more than the 60 allowed, so the test passes only if the
  // wait starts anew with a report. The middle report has no percentage and leaves 25 standing.
  const { seen, outcome } = await follow([progress(25), ResponseMessage.onSuccess(), progress(100)], 29);
  expect(seen).toEqual(['0', '25', '25', undefined]);
  expect(outcome).toHaveBeenCalledExactlyOnceWith(true);
});

it('hears the very first report of a work, and goes when the work fails', async () => {
  const dialogs = await loadDialogs();
  const work = async () => {
    // Sent before the work first waits, so the report is heard only if the listener is in place
    // before the work is called. The error text then carries out what the spinner showed.
    TestBed.inject(AppMessageReceiver).onPlainMessage('', progress(10), 'u-1');
    await new Promise(delivered => setTimeout(delivered));
    draw();
    throw new Error(`Stopped at ${shown()}`);
  };
  await expect(dialogs.showProgress(work, 'u-1')).rejects.toThrow('Stopped at 10');
  expect(shown()).toBeUndefined();
});

it('keeps the next Enter from the button underneath', async () => {
  const button = document.body.appendChild(document.createElement('button'));
  button.focus();
  await follow([progress(25)]);
  expect(document.activeElement).toBe(document.querySelector('busy-plate'));
  TestBed.inject(Dialogs).letGo();
  // Closing the spinner has to give the focus back to the element that had it before.
  expect(document.activeElement).toBe(button);
  button.remove();
});

it.each<[string, ResponseMessage[], number]>([
  ['No space left', [progress(25), ResponseMessage.onMsg('No space left'), progress(100)], 1],
  ['Timeout has occurred', [progress(25), progress(50)], 61],
])('ends with "%s"', async (text, reports, seconds) => {
  // In the first case the 100 comes after the failure and must not turn it into a success. In the
  // second, the gap of 61 seconds passes the limit of 60 before any report has come.
  const { seen, outcome, toasts } = await follow(reports, seconds);
  expect(seen.at(-1)).toBeUndefined();
  expect(toasts).toEqual([text]);
  expect(outcome).toHaveBeenCalledOnce();
  expect(outcome.mock.calls[0][0]).not.toBe(true);
});
