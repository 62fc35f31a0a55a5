import { Directive, ElementRef, NgZone, inject } from '@angular/core';

/** Takes Enter once however long it is held: a key held down with gloves on must not run through the whole form. */
@Directive()
export class HeldEnter {
  constructor() {
    const element: HTMLElement = inject(ElementRef).nativeElement;
    inject(NgZone).runOutsideAngular(() => element.addEventListener('keydown', holdBackRepeats, true));
  }
}

function holdBackRepeats(event: KeyboardEvent): void {
  if (event.key !== 'Enter' || !event.repeat) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}
