import { Directive, ElementRef, NgZone, inject } from '@angular/core';
import { Cursor } from '@core/input/cursor';

/** Buttons stand from top to bottom, or from right to left. */
const WAYS: Record<string, number> = { ArrowDown: 1, ArrowLeft: 1, ArrowUp: -1, ArrowRight: -1 };

/** The arrows lead round the buttons of a sheet or dialog, so that none of them leaves the cursor on Yes. */
@Directive({ selector: '[buttonArrows]' })
export class ButtonArrows {
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly cursor = inject(Cursor);

  constructor() {
    inject(NgZone).runOutsideAngular(() =>
      this.element.addEventListener('keydown', event => this.follow(event)),
    );
  }

  private follow(event: KeyboardEvent): void {
    const way = WAYS[event.key];
    if (!way || !(event.target instanceof HTMLButtonElement)) return;
    const buttons = [...this.element.querySelectorAll<HTMLElement>('button:enabled')];
    event.preventDefault();
    this.cursor.moveTo(buttons.at((buttons.indexOf(event.target) + way) % buttons.length));
  }
}
