/*
 * Checks that PageButtons presses the page's back button after a delay, ends full screen later and
 * only outside a flow, and adds up an element's offset. The clock is faked, so the delays pass
 * only when a case advances it.
 */
import { TestBed } from '@angular/core/testing';
import type { FlowRoute } from '../flow/flow-route';
import { AppState } from '../state/app-state';
import { PageButtons } from './page-buttons';

let buttons: PageButtons;

beforeEach(() => {
  vi.useFakeTimers();
  buttons = TestBed.inject(PageButtons);
});

it.each([
  ['ends full screen with the flow', undefined, 1],
  ['keeps full screen inside a flow', {} as FlowRoute, 0],
])('the back key presses the back button of the page and %s', (_, activeFlowRoute, left) => {
  document.body.innerHTML = '<header><i leads-away="back"></i></header>';
  const pressed = vi.fn();
  document.querySelector('header')!.addEventListener('click', pressed);
  // The browser refuses here. The rejection has to be caught inside the service, or it would
  // surface as unhandled.
  const exitFullscreen = vi.fn(() => Promise.reject(new Error('not allowed')));
  Object.assign(document, { fullscreenElement: document.body, exitFullscreen });
  TestBed.inject(AppState).activeFlowRoute = activeFlowRoute;

  buttons.navigateBack();
  expect(pressed).not.toHaveBeenCalled();
  vi.advanceTimersByTime(50);
  expect(pressed).toHaveBeenCalledOnce();
  expect(exitFullscreen).not.toHaveBeenCalled();
  vi.advanceTimersByTime(450);
  expect(exitFullscreen).toHaveBeenCalledTimes(left);
});

it('finds a field on a scrolled page', () => {
  const box = (offsetTop: number, scrollTop: number, clientTop: number, offsetParent?: unknown) =>
    ({
      offsetTop,
      scrollTop,
      clientTop,
      offsetParent,
      offsetLeft: 1,
      scrollLeft: 0,
      clientLeft: 0,
    }) as HTMLElement;
  document.documentElement.scrollTop = 30;
  // For y the field gives 10 + 2 = 12, its parent 200 + 1 - 40 = 161, and the body -30 for the
  // scrolled page: 143 in all.
  const field = box(10, 0, 2, box(200, 40, 1, document.body));
  expect(buttons.getElementOffset(field)).toEqual({ x: 2, y: 10 + 2 + 200 - 40 + 1 - 30 });
});
