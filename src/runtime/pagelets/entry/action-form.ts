import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { HelperBase } from '@core/pages/helper-base';
import { DebounceDirective } from '@core/widgets/debounce';
import { SwipeDirective } from '@core/widgets/swipe';

const SWIPE_MS = 500;

function slide(content: HTMLElement, actions: HTMLElement, way: number): void {
  const transition = `${SWIPE_MS}ms`;
  Object.assign(content.parentElement!.style, { transition, marginTop: `${way}px` });
  Object.assign(actions.style, { transition, transform: `translateY(${way}px)` });
}

/** Makes room for the fields: they move up by the height of the actions, and so do the actions. */
export const swipeUp = (content: HTMLElement, actions: HTMLElement): void =>
  slide(content, actions, -actions.offsetHeight);

export const swipeDown = (content: HTMLElement, actions: HTMLElement): void => slide(content, actions, 0);

/** Whether the operator is sure that he wants the form emptied. */
export const confirmReset = (pagelet: HelperBase): Promise<boolean> =>
  pagelet.showBasicConfirm(
    'Whether to reset',
    'Do you want to reset form?',
    {},
    { OKText: 'Yes', CancelText: 'No' },
  );

/** A form with Submit and Reset in a bar at its foot, or with OK alone where it only tells something. */
@Component({
  selector: 'action-form',
  imports: [DebounceDirective, SwipeDirective, TranslatePipe],
  templateUrl: './action-form.html',
})
export class ActionForm {
  readonly readonly = input(false);
  readonly onlyTells = input(false);
  readonly submitted = output();
  readonly resetAsked = output();
  protected readonly swipeUp = swipeUp;
  protected readonly swipeDown = swipeDown;
}
