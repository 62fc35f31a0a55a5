import { DOCUMENT, Injectable, inject } from '@angular/core';
import type { ReceiverEvent } from '@core/events/message-receiver';
import { TYPED } from '@core/input/cursor-target';
import { isSuccess } from '@core/records/reply';

/** Room kept between the keyboard and the top of the field that has the focus. */
const CLEARANCE_PX = 60;
const LIFT = { duration: 200, easing: 'cubic-bezier(0.37, 0, 0.63, 1)', fill: 'forwards' } as const;

/** Lifts the page while the on-screen keyboard would cover the field that the operator types in. */
@Injectable({ providedIn: 'root' })
export class KeyboardLift {
  private readonly document = inject(DOCUMENT);
  /** While the keyboard is up. */
  private height = 0;
  /** What a finger has touched last: the keyboard comes up for it, perhaps when a scan has already led on. */
  private touched?: EventTarget | null;

  constructor() {
    this.document.addEventListener('click', ({ target }) => (this.touched = target), true);
    // "Go" may lead on to a lower field, or back to a higher one, while the keyboard stays.
    this.document.addEventListener('focusin', ({ target }) => {
      if (this.height && (target as Element).matches(TYPED)) this.moveTo(-Math.max(0, this.shift));
    });
  }

  async onKeyboardShown({ response }: ReceiverEvent<number>): Promise<void> {
    if (!isSuccess(response.code)) return;
    this.height = Number(response.data);
    this.touched ??= this.document.activeElement;
    if (this.shift > 0) this.moveTo(-this.shift);
  }

  async onKeyboardHidden({ response }: ReceiverEvent): Promise<void> {
    if (!isSuccess(response.code)) return;
    this.height = 0;
    // Where "Go" has led meanwhile, or the terminal has put the keyboard away, the cursor waits for the next scan.
    const field = this.document.activeElement as HTMLElement | null;
    if (field === this.touched && field?.inputMode !== 'none') field?.blur();
    this.moveTo(0);
  }

  /** How far the field with the cursor lies too low. */
  private get shift(): number {
    const { activeElement, body, documentElement, defaultView } = this.document;
    const height = Math.max(documentElement.clientHeight, defaultView?.innerHeight ?? 0);
    // As it stands on the screen: the form around it may have been scrolled.
    const y = (activeElement ?? body).getBoundingClientRect().top - body.getBoundingClientRect().top;
    return y - (height - this.height) + CLEARANCE_PX;
  }

  private moveTo(y: number): void {
    this.document.body.animate({ transform: `translateY(${y}px)` }, LIFT);
  }
}
