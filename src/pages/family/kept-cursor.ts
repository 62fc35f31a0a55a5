import { Directive, ElementRef, NgZone, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';

const FIELDS = 'input, textarea, mat-select';

/**
 * Keeps the cursor in its field when a finger comes down beside it: the next scan belongs there all the same.
 * Where the cursor was lost in another way, the first key of the scan brings it back.
 */
@Directive()
export class KeptCursor {
  private field?: HTMLElement;

  constructor() {
    const page: HTMLElement = inject(ElementRef).nativeElement;
    const listen = <E extends Event>(target: EventTarget, type: string, answer: (event: E) => void) =>
      fromEvent<E>(target, type).pipe(takeUntilDestroyed()).subscribe(answer);
    inject(NgZone).runOutsideAngular(() => {
      listen<FocusEvent>(page, 'focusin', ({ target }) => this.note(target as HTMLElement));
      listen<MouseEvent>(page, 'mousedown', event => this.stay(event));
      listen<KeyboardEvent>(document, 'keydown', event => this.comeBack(event));
    });
  }

  private note(target: HTMLElement): void {
    if (target.matches(FIELDS)) this.field = target;
  }

  private stay(event: MouseEvent): void {
    if (!(event.target as HTMLElement).closest(`mat-form-field, ${FIELDS}`)) event.preventDefault();
  }

  private comeBack(event: KeyboardEvent): void {
    const isFree = event.target === document.body && !document.querySelector('.cdk-overlay-backdrop');
    if (!isFree || !this.field || (event.key.length > 1 && event.key !== 'Enter')) return;
    this.field.focus();
    // By itself it would submit the form that the field stands in.
    if (event.key === 'Enter') event.preventDefault();
  }
}
