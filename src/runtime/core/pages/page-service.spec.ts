/*
 * Checks which presses PageService lets through while a page is on its way and after the records
 * have been read again. Both tests dispatch events on the body and take the return value as the
 * answer: false means that a listener has called `preventDefault`. The time stamps are set by the
 * tests, so that they decide how far apart two presses lie.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { RestartableSubject } from '../events/restartable-subject';
import { FlowRoute, type FlowPage } from '../flow/flow-route';
import { FlowMessage } from '../records/flow-message';
import { AppState } from '../state/app-state';
import { PageService } from './page-service';

it('lets taps through between two pages, but no keys, and keys again when the page has not come', async () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
  let now = 0;
  const passes = (event: Event) =>
    document.body.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: (now += 1000) }));
  // Only a cancelable event can make `dispatchEvent` return false; without it every press would
  // seem to pass.
  const init = { bubbles: true, cancelable: true };
  const key = () => passes(new KeyboardEvent('keydown', { key: 'A', ...init }));
  // A router that answers false has not navigated, which stands for the page that does not come.
  vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(false);

  const step = {
    messageSubject: new RestartableSubject<FlowMessage>(),
    pageSubject: new RestartableSubject(),
  };
  const arrival = TestBed.inject(PageService).navigate(step, 'Count', '', new FlowMessage(), {});
  // Both events are sent before the arrival is awaited, thus while the navigation is still under
  // way.
  expect([key(), passes(new MouseEvent('click', { ...init, detail: 1 }))]).toEqual([false, true]);
  await arrival;
  expect(key()).toBe(true);
});

it.each([
  ['the same as before', 7, true],
  ['something else', 5, false],
])('a press right after a late look at the records counts when they are %s', async (_, now, counts) => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
  const [service, state] = [TestBed.inject(PageService), TestBed.inject(AppState)];
  const press = () => {
    const enter = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true });
    return document.body.dispatchEvent(
      Object.defineProperty(enter, 'timeStamp', { value: performance.now() }),
    );
  };
  const message = new FlowMessage({ quantity: 7 });
  const navigation = {
    messageSubject: new RestartableSubject<FlowMessage>(),
    pageSubject: new RestartableSubject(),
    // The copy keeps the 7 in a body made earlier when `readAgain` changes the payload in place.
    bodyOf: ({ payload }: FlowMessage) => ({ ...payload }),
    readAgain: async ({ payload }: FlowMessage) => {
      await new Promise(resolve => setTimeout(resolve, 2000));
      payload.quantity = now;
      return true;
    },
  };
  const activePage = { navigation, message, initData: () => undefined } as unknown as FlowPage;
  state.activeFlowRoute = Object.assign(new FlowRoute('Count'), { activePage });

  press();
  // Not awaited yet, because the reading takes 2000 ms of a clock that only the next step moves.
  const shown = service.showTruth(new Error('Location is locked'));
  await vi.advanceTimersByTimeAsync(2000);
  await shown;
  await vi.advanceTimersByTimeAsync(200);
  // This Enter comes 200 ms after the look has ended. With 7 read again it passes; with 5 in place
  // of 7 it is held back, as the operator may have meant the old figure.
  expect(press()).toBe(counts);
});
