import { Directive, ElementRef, forwardRef, inject, input } from '@angular/core';
import { DefaultValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { Scans, type Code } from '@core/input/scans';
import { readDecimal } from '@core/input/value-checks';
import type { Entry } from './entry';
import { FormEntryDirective } from './form-entry';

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
    '(scanEnds)': 'judge($event)',
    '(focus)': 'dropLabel()',
    '(keydown.enter)': 'dropText()',
    '(blur)': 'dropText()',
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
  /** The latest one that counted as a quantity. */
  private scan?: Code;

  protected get isQuantity(): boolean {
    return this.kind() === 'number' || this.kind() === 'numeral';
  }

  override writeValue(value: unknown): void {
    super.writeValue(value);
    this.noteLabel();
  }

  override registerOnChange(report: (value: unknown) => object): void {
    super.registerOnChange((text: string) => {
      this.noteLabel();
      return report(this.read(text));
    });
  }

  /** A place such as "12" that is read once more, or one entry too late, would be booked as 12 pieces. */
  protected judge(event: Event): void {
    if (!this.isQuantity) return;
    const { detail: scan } = event as CustomEvent<Code>;
    const isCode = this.entry.leadBack() || readDecimal(scan.text) === undefined || this.isLabel(scan);
    if (isCode) event.preventDefault();
    else this.scan = scan;
  }

  /** The place that was scanned here has found its entry since. */
  protected dropLabel(): void {
    if (this.scan && this.isLabel(this.scan)) this.scans.takeBack(this.scan);
  }

  protected dropText(): void {
    if (this.read(this.input.value) === null) this.input.value = '';
  }

  private noteLabel(): void {
    const { input, entry, scans } = this;
    if (!this.isQuantity && !input.disabled) scans.labels.set(entry.field, input.value.trim());
  }

  private isLabel({ text }: Code): boolean {
    return [...this.scans.labels.values()].includes(text.trim());
  }

  private read(text: string): unknown {
    if (!this.isQuantity) return text;
    const number = readDecimal(text) ?? null;
    return this.kind() === 'numeral' && number !== null ? text.trim() : number;
  }
}
