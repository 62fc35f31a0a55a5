import { Directive, ElementRef, forwardRef, inject, input } from '@angular/core';
import { DefaultValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { readDecimal } from '@core/input/value-checks';
import type { Entry } from './entry';

/**
 * Hands over what was typed as the kind of its entry wants it. A quantity is a decimal number or nothing, and whatever
 * else stands there goes with Enter. It is no number input: that would count with arrows and wheel, and drop the
 * letters of a code.
 */
@Directive({
  selector: 'input[entry-value]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => EntryValue), multi: true }],
  host: {
    '[class.quantity]': 'isQuantity',
    '[attr.inputmode]': "isQuantity ? 'decimal' : null",
    '(keydown.enter)': 'dropCode()',
    '(blur)': 'dropCode()',
    // The next scan replaces what is selected; an arrow up or down would only undo that.
    '(keydown.arrowup)': '$event.preventDefault()',
    '(keydown.arrowdown)': '$event.preventDefault()',
  },
})
export class EntryValue extends DefaultValueAccessor {
  readonly kind = input<Entry['kind']>(undefined, { alias: 'entry-value' });
  private readonly input: HTMLInputElement = inject(ElementRef).nativeElement;

  protected get isQuantity(): boolean {
    return this.kind() === 'number' || this.kind() === 'numeral';
  }

  override registerOnChange(report: (value: unknown) => object): void {
    super.registerOnChange((text: string) => report(this.read(text)));
  }

  protected dropCode(): void {
    if (this.read(this.input.value) === null) this.input.value = '';
  }

  private read(text: string): unknown {
    if (!this.isQuantity) return text;
    const number = readDecimal(text) ?? null;
    return this.kind() === 'numeral' && number !== null ? text.trim() : number;
  }
}
