import { Directive, ElementRef, forwardRef, inject, input } from '@angular/core';
import { COMPOSITION_BUFFER_MODE, DefaultValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { Scans, write } from '@core/input/scans';
import type { Entry } from './entry';
import { plainText, readText, type EntryKind } from './entry-kinds';
import { FormEntryDirective } from './form-entry';

const valueOf = (element: HTMLElement): string => (element as HTMLInputElement).value;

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
  readonly kind = input.required<EntryKind>({ alias: 'entry-value' });
  readonly names = input<Entry['names']>();
  readonly refuses = input.required<(text: string) => boolean>();
  private readonly input: HTMLInputElement = inject(ElementRef).nativeElement;
  private readonly entry = inject(FormEntryDirective);
  private readonly scans = inject(Scans);

  protected get isQuantity(): boolean {
    return !!this.kind().isQuantity;
  }

  override registerOnChange(report: (value: unknown) => object): void {
    super.registerOnChange((text: string) => report(readText(text, this.kind())));
    this.scans.readWith(
      this.input,
      (text, isWhole) => (this.takes(text, isWhole) ? undefined : whole => this.leadOff(whole)),
      text => this.entry.expects(text),
    );
    this.entry.completed.subscribe(() => this.takeOver());
  }

  /** Whether this entry can be confused with it: a quantity with whatever can be read, a name with another. */
  private isRival(element: HTMLElement): boolean {
    if (this.isQuantity) return element.matches('input:not(.quantity), [shown-code]');
    const [own, other] = [this.names(), element.dataset['names']];
    return !!own && !!other && own !== other;
  }

  /** Those behind this entry that hold what they do not expect. Whatever of it is read here was meant for here. */
  private get mistaken(): HTMLElement[] {
    if (this.isQuantity) return [];
    return this.entry.entriesBehind
      .filter(({ element, expects }) => this.isRival(element) && !expects(valueOf(element)))
      .map(({ element }) => element);
  }

  private takeOver(): void {
    if (!this.scans.code?.isScan) return;
    for (const field of this.mistaken)
      if (valueOf(field) === this.input.value) write(field as HTMLInputElement, '');
  }

  /** The entry that waits for this very code. A quantity that comes too soon has what is missed asked for. */
  private leadOff(text: string): HTMLInputElement | undefined {
    const { entry, isQuantity } = this;
    const home = entry.entriesFor(text).find(({ element, expects }) => !expects(valueOf(element)));
    if (!home && isQuantity) entry.askForMissed();
    return home?.element as HTMLInputElement | undefined;
  }

  private takes(text: string, isWhole: boolean): boolean {
    const { entry, isQuantity } = this;
    const kind = this.kind();
    const [code, value] = [text, this.input.value].map(given => plainText(given, kind));
    if ((isQuantity && entry.missedBefore) || !kind.takes(value, isWhole)) return false;
    // A fixed place may be called like its item.
    if (entry.expects(code)) return true;
    // Half a code may read like another one, and the last two keys of a finger are no code at all.
    const isSure = isWhole || isQuantity;
    if (isSure && (entry.entriesFor(code).length || this.refuses()(code))) return false;
    return !this.otherCodes.some(other => other === code || (isSure && other === value));
  }

  /** Those on the screen, and the one scanned just before. A dialog asks about what stands on the page behind it. */
  private get otherCodes(): string[] {
    const { mistaken, scans } = this;
    const isOther = (element: HTMLElement) => this.isRival(element) && !mistaken.includes(element);
    const codes = [...document.querySelectorAll<HTMLInputElement>('input, [shown-code]')]
      .filter(isOther)
      .map(other => other.value ?? other.getAttribute('shown-code') ?? '');
    const { field, now = '' } = scans.taken ?? {};
    return (field && isOther(field) ? [...codes, now] : codes).map(code => code.trim());
  }
}
