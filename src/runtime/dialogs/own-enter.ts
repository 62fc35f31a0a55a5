import { Directive, ElementRef, NgZone, inject } from '@angular/core';
import { Cursor } from '@core/input/cursor';

/**
 * Lets Enter act only when it was meant for this dialog: it acts on its release, and only if it went down in
 * here by itself. The Enter at the end of a scan and one still held from the page before confirm nothing.
 */
@Directive()
export class OwnEnter {
  private isMeant = false;
  private readonly cursor = inject(Cursor);

  constructor() {
    const element: HTMLElement = inject(ElementRef).nativeElement;
    const listen = (type: string, listener: (event: KeyboardEvent) => void) =>
      element.addEventListener(type, listener as (event: Event) => void, true);
    inject(NgZone).runOutsideAngular(() => {
      listen('keydown', event => this.press(event));
      listen('keypress', event => this.holdBack(event));
    });
    listen('keyup', event => this.release(event));
  }

  private press(event: KeyboardEvent): void {
    if (event.key !== 'Enter') return;
    if (!event.repeat) this.isMeant = !this.cursor.codeEndedBy(event);
    this.holdBack(event);
  }

  /** A button would act as soon as the key goes down, and the release would reach the page underneath. */
  private holdBack(event: KeyboardEvent): void {
    if (event.key === 'Enter' && event.target instanceof HTMLButtonElement) event.preventDefault();
  }

  private release(event: KeyboardEvent): void {
    if (event.key !== 'Enter') return;
    if (!this.isMeant) event.stopPropagation();
    else if (event.target instanceof HTMLButtonElement) event.target.click();
    this.isMeant = false;
  }
}
