import { Directive, ElementRef, forwardRef, inject, input } from '@angular/core';
import { COMPOSITION_BUFFER_MODE, DefaultValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { Scans } from '@core/input/scans';
import { readDecimal } from '@core/input/value-checks';
import type { Entry } from './entry';
import { FormEntryDirective } from './form-entry';

/**
 * Hands over what was typed as the kind of its entry wants it: a quantity as a decimal number, and as `NaN` what is
 * none. It is no number input: that would count with arrows and wheel, and drop the letters of a code.
 */
@Directive({
  selector: 'input[entry-value]',
  providers: [
    { provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => EntryValue), multi: true },
    // What can be seen counts, also while a keyboard still composes it.
    { provide: COMPOSITION_BUFFER_MODE, useValue: false },
  ],
  host: {
    '[class.quantity]': 'isQuantity',
    '[attr.data-names]': 'names()',
    '[attr.inputmode]': "isQuantity ? 'decimal' : null",
    // The next scan replaces what is selected; an arrow up or down would only undo that.
    '(keydown.arrowup)': '$event.preventDefault()',
    '(keydown.arrowdown)': '$event.preventDefault()',
  },
})
export class EntryValue extends DefaultValueAccessor {
  /** What is typed; text when absent. */
  readonly kind = input<Entry['kind']>(undefined, { alias: 'entry-value' });
  readonly names = input<Entry['names']>();
  readonly expected = input<string>();
  private readonly input: HTMLInputElement = inject(ElementRef).nativeElement;
  private readonly entry = inject(FormEntryDirective);
  private readonly scans = inject(Scans);

  private get page(): ParentNode {
    return this.input.closest('[work-page]') ?? document;
  }

  protected get isQuantity(): boolean {
    return this.kind() === 'number' || this.kind() === 'numeral';
  }

  override registerOnChange(report: (value: unknown) => object): void {
    super.registerOnChange((text: string) => report(this.read(text)));
    this.scans.readWith(this.input, (text, isWhole) =>
      this.takes(text, isWhole) ? undefined : whole => this.leadOff(whole),
    );
  }

  /** The entry for which the page shows this very code. A quantity that comes too soon has what is missed asked for. */
  private leadOff(text: string): HTMLInputElement | undefined {
    const { page, input, entry, isQuantity } = this;
    const code = text.trim();
    const shown = page.querySelector<HTMLElement>(`[data-names][shown-code=${JSON.stringify(code)}]`);
    const home = shown && page.querySelector(`input:enabled[data-names=${shown.dataset['names']}]`);
    if (home instanceof HTMLInputElement && home !== input && home.value !== code) return home;
    if (isQuantity) entry.askForMissed();
    return undefined;
  }

  private takes(text: string, isWhole: boolean): boolean {
    const { value } = this.input;
    // A quick finger types the last digits of a date like a scanner.
    if (this.kind() === 'date') return !isWhole || /^\d{8}$/.test(value.trim());
    if (this.isQuantity && (this.entry.missedBefore || readDecimal(value) === undefined)) return false;
    // A fixed place may be called like its item.
    return (
      text.trim() === this.expected() || !this.others.some(code => [text.trim(), value.trim()].includes(code))
    );
  }

  /**
   * The codes of what this entry can be confused with, on its form and just before: a quantity with whatever can be read,
   * a place, a pallet, a cart and a piece with one another.
   */
  private get others(): string[] {
    const { names, isQuantity, page, scans } = this;
    if (!names() && !isQuantity) return [];
    const others = isQuantity
      ? 'input:not(.quantity), [shown-code]'
      : `[data-names]:not([data-names=${names()}])`;
    const codes = [...page.querySelectorAll<HTMLInputElement>(others)].map(
      other => other.value ?? other.getAttribute('shown-code') ?? '',
    );
    const { field, now = '' } = scans.taken ?? {};
    return (field?.matches(others) ? [...codes, now] : codes).map(code => code.trim());
  }

  private read(text: string): unknown {
    // Blanks around a code are no part of it, and a Chinese keyboard has digits of full width.
    const plain = this.isQuantity ? text.normalize('NFKC').trim() : text.trim();
    if (!this.isQuantity) return plain;
    if (!plain) return null;
    const number = readDecimal(plain) ?? NaN;
    return this.kind() === 'number' || Number.isNaN(number) ? number : plain;
  }
}
