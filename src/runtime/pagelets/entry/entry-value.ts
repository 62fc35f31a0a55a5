import { Directive, ElementRef, forwardRef, inject } from '@angular/core';
import { DefaultValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';

/** Hands over text as it was typed, a number as a number, and null where no number stands. */
@Directive({
  selector: 'input[entry-value]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => EntryValue), multi: true }],
})
export class EntryValue extends DefaultValueAccessor {
  private readonly input: HTMLInputElement = inject(ElementRef).nativeElement;

  override registerOnChange(report: (value: unknown) => object): void {
    const numberOf = (text: string) => (text === '' ? null : Number(text));
    super.registerOnChange((text: string) => report(this.input.type === 'number' ? numberOf(text) : text));
  }
}
