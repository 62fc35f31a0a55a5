import { Directive, ElementRef, inject, output } from '@angular/core';
import { MatSelect } from '@angular/material/select';

/**
 * Lets a list be answered with the Enter key alone: closed and with a value, it leads on as an input does. Space
 * and the arrow keys open it; by itself a closed list would change its value with the arrows, unseen.
 */
@Directive({ selector: 'mat-select[form-entry]' })
export class SelectEntry {
  /** The operator keeps what stands there. */
  readonly keep = output();
  private readonly select = inject(MatSelect);

  constructor() {
    const element: HTMLElement = inject(ElementRef).nativeElement;
    // Before the list itself hears of the key.
    element.addEventListener('keydown', event => this.answer(event), true);
  }

  private answer(event: KeyboardEvent): void {
    const { select } = this;
    const keeps = event.key === 'Enter' && !select.empty;
    if (select.panelOpen || select.disabled || !(keeps || event.key.startsWith('Arrow'))) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    if (keeps) this.keep.emit();
    else select.open();
  }
}
