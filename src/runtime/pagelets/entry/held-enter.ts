import { Directive, ElementRef, NgZone, inject } from '@angular/core';
import { SCAN_MS } from '@core/input/input-gate';

/**
 * Holds back an Enter that nobody meant: held down with gloves on, the key would run through the whole form, and
 * at the end of a scan it would choose whatever an open list shows first.
 */
@Directive()
export class HeldEnter {
  private lastCharacter = -Infinity;

  constructor() {
    const element: HTMLElement = inject(ElementRef).nativeElement;
    inject(NgZone).runOutsideAngular(() =>
      element.addEventListener('keydown', event => this.judge(event), true),
    );
  }

  private judge(event: KeyboardEvent): void {
    if (event.key !== 'Enter') {
      // No scanner presses an arrow key: the next Enter is the operator's.
      this.lastCharacter = event.key.length === 1 ? event.timeStamp : -Infinity;
      return;
    }
    const endsScan = event.timeStamp - this.lastCharacter < SCAN_MS;
    if (!event.repeat && (event.target instanceof HTMLInputElement || !endsScan)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  }
}
