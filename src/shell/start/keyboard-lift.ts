import { DOCUMENT, Injectable, inject } from '@angular/core';
import { PageButtons } from '@core/host/page-buttons';
import type { ReceiverEvent } from '@core/events/message-receiver';
import { isSuccess } from '@core/records/reply';

/** Room kept between the keyboard and the top of the field that has the focus. */
const CLEARANCE_PX = 60;
const LIFT = { duration: 200, easing: 'cubic-bezier(0.37, 0, 0.63, 1)', fill: 'forwards' } as const;

/** Lifts the page while the on-screen keyboard would cover the field that the operator types in. */
@Injectable({ providedIn: 'root' })
export class KeyboardLift {
  private readonly document = inject(DOCUMENT);
  private readonly buttons = inject(PageButtons);

  async onKeyboardShown({ response }: ReceiverEvent<number>): Promise<void> {
    const field = this.document.activeElement;
    if (!isSuccess(response.code) || !(field instanceof HTMLElement)) return;
    const height = Math.max(
      this.document.documentElement.clientHeight,
      this.document.defaultView?.innerHeight ?? 0,
    );
    const shift = this.buttons.getElementOffset(field).y - (height - Number(response.data)) + CLEARANCE_PX;
    if (shift > 0) this.moveTo(-shift);
  }

  async onKeyboardHidden({ response }: ReceiverEvent): Promise<void> {
    if (!isSuccess(response.code)) return;
    (this.document.activeElement as HTMLElement | null)?.blur();
    this.moveTo(0);
  }

  private moveTo(y: number): void {
    this.document.body.animate({ transform: `translateY(${y}px)` }, LIFT);
  }
}
