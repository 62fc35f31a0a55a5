import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { RestartableSubject } from '../events/restartable-subject';
import { FlowMessage } from '../records/flow-message';
import { PageService } from './page-service';

it('lets taps through between two pages, but no keys, and keys again when the page has not come', async () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
  let now = 0;
  const passes = (event: Event) =>
    document.body.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: (now += 1000) }));
  const init = { bubbles: true, cancelable: true };
  const key = () => passes(new KeyboardEvent('keydown', { key: 'A', ...init }));
  vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(false);

  const step = {
    messageSubject: new RestartableSubject<FlowMessage>(),
    pageSubject: new RestartableSubject(),
  };
  const arrival = TestBed.inject(PageService).navigate(step, 'Count', '', new FlowMessage(), {});
  expect([key(), passes(new MouseEvent('click', { ...init, detail: 1 }))]).toEqual([false, true]);
  await arrival;
  expect(key()).toBe(true);
});
