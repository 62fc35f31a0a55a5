import { Directive, ElementRef, forwardRef, inject, input } from '@angular/core';
import { DefaultValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { Scans, type Code } from '@core/input/scans';
import { readDecimal } from '@core/input/value-checks';
import type { Entry } from './entry';
import { FormEntryDirective } from './form-entry';

/** What may be a code on a form. A quantity that is only read has its unit behind it. */
const CODES = 'input:not(.quantity), .facts dd';

/**
 * Hands over what was typed as the kind of its entry wants it: a quantity as a decimal number, and as `NaN` what is
 * none. It is no number input: that would count with arrows and wheel, and drop the letters of a code.
 */
@Directive({
  selector: 'input[entry-value]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => EntryValue), multi: true }],
  host: {
    '[class.quantity]': 'isQuantity',
    '[attr.data-kind]': 'kind()',
    '[attr.inputmode]': "isQuantity ? 'decimal' : null",
    '(scanEnds)': 'judge($event)',
    // The next scan replaces what is selected; an arrow up or down would only undo that.
    '(keydown.arrowup)': '$event.preventDefault()',
    '(keydown.arrowdown)': '$event.preventDefault()',
  },
})
export class EntryValue extends DefaultValueAccessor {
  /** What is typed, or what the code names; free text when absent. */
  readonly kind = input<Entry['kind' | 'names']>(undefined, { alias: 'entry-value' });
  private readonly input: HTMLInputElement = inject(ElementRef).nativeElement;
  private readonly entry = inject(FormEntryDirective);
  private readonly scans = inject(Scans);

  protected get isQuantity(): boolean {
    return this.kind() === 'number' || this.kind() === 'numeral';
  }

  override registerOnChange(report: (value: unknown) => object): void {
    super.registerOnChange((text: string) => report(this.read(text)));
  }

  /** A place such as "12" that is read once more, or one entry too late, would be booked as 12 pieces. */
  protected judge(event: Event): void {
    const { detail: scan } = event as CustomEvent<Code>;
    const text = scan.text.trim();
    const number = readDecimal(text);
    const kind = this.kind();
    const isTaken = this.isQuantity
      ? !this.entry.leadBack() && number !== undefined && !this.isOther(text)
      : kind === 'date'
        ? /^\d{8}$/.test(text)
        : !kind || !this.isOther(text);
    if (isTaken) return;
    event.preventDefault();
    // The second reading of a place is no news, but a "12" may have been meant.
    if (String(number) === text) this.scans.echo = undefined;
  }

  /** It names something else: it stands on the same form, or was scanned just before. */
  private isOther(text: string): boolean {
    const { input } = this;
    const page = input.closest('[work-page]') ?? document;
    const codes = [...page.querySelectorAll<HTMLInputElement>(CODES)]
      .filter(({ name }) => name !== input.name)
      .map(({ value, textContent }) => value ?? textContent);
    const { field, text: last = '' } = this.scans.taken ?? {};
    // A pallet that was scanned on another page goes by the same label here. A place may be called "3", a pallet is not.
    const isFree = field?.matches('.quantity')
      ? this.kind() !== 'pallet'
      : field?.dataset['kind'] === this.kind();
    // Whoever reads a label once more means it; a quantity takes none.
    if (!isFree && (this.isQuantity || this.scans.echo === last)) codes.push(last);
    return codes.some(code => code.trim() === text);
  }

  private read(text: string): unknown {
    if (!this.isQuantity) return text;
    // A Chinese keyboard has digits of full width.
    const plain = text.normalize('NFKC').trim();
    if (!plain) return null;
    const number = readDecimal(plain) ?? NaN;
    return this.kind() === 'number' || Number.isNaN(number) ? number : plain;
  }
}
