import { Directive, ElementRef, Injector, afterNextRender, inject, input } from '@angular/core';
import { MatSelect } from '@angular/material/select';
import { beforeNextKey } from '@core/events/timing';
import { Cursor } from '@core/input/cursor';
import { FormEntryDirective } from './form-entry';

/**
 * Lets a list be answered with the Enter key alone: closed and with a value, it leads on as an input does, and
 * a scan goes to the entry behind it. Space and the arrow keys open it; by itself a closed list would change its value
 * with arrows and letters, unseen.
 */
@Directive({ selector: 'mat-select[form-entry]' })
export class SelectEntry {
  /** The value of the option that Enter takes while none is chosen. */
  readonly marked = input<unknown>();
  private readonly entry = inject(FormEntryDirective);
  private readonly select = inject(MatSelect);
  private readonly injector = inject(Injector);

  constructor() {
    const element: HTMLElement = inject(ElementRef).nativeElement;
    // A list that has just been drawn first finds its value, which takes the mark off its options.
    this.entry.open = () => beforeNextKey(() => this.select.open());
    inject(Cursor).passScansOn(element, () => this.entry.entriesBehind[0]);
    this.select.openedChange.subscribe(() => this.mark());
    // Whoever hears that something was typed hears of a choice as well, as with a native list.
    this.select.selectionChange.subscribe(() => element.dispatchEvent(new Event('input', { bubbles: true })));
    // Before the list itself hears of the key.
    element.addEventListener('keydown', event => this.answer(event), true);
  }

  private mark(): void {
    const { select } = this;
    const option = select.options.find(({ value }) => value === this.marked());
    // In a closed list this would choose it.
    if (!option || !select.panelOpen || !select.empty) return;
    select._keyManager.setActiveItem(option);
    // The list gets its height only now, and Enter must not take what is out of sight.
    const show = () => option._getHostElement().scrollIntoView?.({ block: 'nearest' });
    afterNextRender(show, { injector: this.injector });
  }

  private answer(event: KeyboardEvent): void {
    const { select } = this;
    if (select.panelOpen || select.disabled) return;
    const keeps = event.key === 'Enter' && !select.empty;
    if (!keeps && !event.key.startsWith('Arrow')) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    if (keeps) this.entry.onEntryComplete();
    else select.open();
  }
}
