import { Directive, ElementRef, forwardRef, inject, input } from '@angular/core';
import { DefaultValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { Scans, type Code } from '@core/input/scans';
import { readDecimal } from '@core/input/value-checks';
import type { Entry } from './entry';
import { FormEntryDirective } from './form-entry';

/** The codes of a form: what stands in its other entries, and what is only read. */
const CODES = 'input:not(.quantity), .facts > :not(.amount, .figures) > dd';

/**
 * Hands over what was typed as the kind of its entry wants it: a quantity as a decimal number, and as `NaN` what is
 * none. It is no number input: that would count with arrows and wheel, and drop the letters of a code.
 */
@Directive({
  selector: 'input[entry-value]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => EntryValue), multi: true }],
  host: {
    '[class.quantity]': 'isQuantity',
    '[attr.inputmode]': "isQuantity ? 'decimal' : null",
    '(scanEnds)': 'judge($event)',
    // The next scan replaces what is selected; an arrow up or down would only undo that.
    '(keydown.arrowup)': '$event.preventDefault()',
    '(keydown.arrowdown)': '$event.preventDefault()',
  },
})
export class EntryValue extends DefaultValueAccessor {
  readonly kind = input<Entry['kind']>(undefined, { alias: 'entry-value' });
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
    const { isQuantity, entry, scans } = this;
    const { detail: scan } = event as CustomEvent<Code>;
    const text = scan.text.trim();
    const number = readDecimal(text);
    if (!isQuantity && this.kind() !== 'label') return;
    const isFit = !isQuantity || (!entry.leadBack() && number !== undefined);
    if (isFit && !this.isOther(text)) return;
    // The second reading of a place is no news, but a "12" may have been meant.
    if (String(number) === text) scans.taken = undefined;
    event.preventDefault();
  }

  /** It stands on the same form already, or was scanned just before, for something else. */
  private isOther(text: string): boolean {
    const { input, scans } = this;
    const isCode = (element: Element) =>
      !element.matches('.quantity') && (element as HTMLInputElement).name !== input.name;
    const before = scans.taken;
    if (before?.field && isCode(before.field) && before.text.trim() === text) return true;
    const page = input.closest('[work-page]') ?? document;
    return [...page.querySelectorAll<HTMLInputElement>(CODES)].some(
      element => isCode(element) && (element.value ?? element.textContent).trim() === text,
    );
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
