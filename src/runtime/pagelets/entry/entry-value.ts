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
  private readonly input: HTMLInputElement = inject(ElementRef).nativeElement;
  private readonly entry = inject(FormEntryDirective);
  private readonly scans = inject(Scans);

  protected get isQuantity(): boolean {
    return this.kind() === 'number' || this.kind() === 'numeral';
  }

  override registerOnChange(report: (value: unknown) => object): void {
    super.registerOnChange((text: string) => report(this.read(text)));
    this.scans.readers.set(this.input, isWhole =>
      this.takes(isWhole) ? undefined : () => this.isQuantity && this.entry.leadBack(),
    );
  }

  /** What stands there is judged, not what came last: a scanner stumbles. */
  private takes(isWhole: boolean): boolean {
    const text = this.input.value.trim();
    // What is offered as a quantity is confirmed unread, so half a code is one too many.
    if (this.isQuantity)
      return !this.entry.missedBefore && readDecimal(text) !== undefined && !this.isOther(text);
    return !isWhole || (this.kind() === 'date' ? /^\d{8}$/.test(text) : !this.isOther(text));
  }

  /**
   * It names something else on this form, or did so just before. Only a place, a pallet and a piece are taken for one
   * another; a quantity is taken for whatever can be read.
   */
  private isOther(text: string): boolean {
    const { names, isQuantity, input, scans } = this;
    if (!names() && !isQuantity) return false;
    const rivals = isQuantity ? 'input:not(.quantity), [shown-code]' : '[data-names]';
    const codes = [...(input.closest('[work-page]') ?? document).querySelectorAll<HTMLInputElement>(rivals)]
      .filter(({ name }) => name !== input.name)
      .map(other => other.value ?? other.getAttribute('shown-code'));
    const { field, text: last = '' } = scans.taken ?? {};
    if (field?.matches(`:is(${rivals}):not([data-names=${names()}])`)) codes.push(last);
    return codes.some(code => code.trim() === text);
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
