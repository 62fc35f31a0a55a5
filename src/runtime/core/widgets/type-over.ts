import { Directive, ElementRef, inject } from '@angular/core';
import { Cursor } from '../input/cursor';

/**
 * A tap readies the text of a field to be typed over, or leaves it so; only the next one sets the cursor between two
 * characters.
 */
@Directive({
  selector: 'input[typeOver]',
  host: {
    '(focus)': 'cursor.selectText()',
    '(pointerdown)': 'touch()',
    '(click)': 'lift()',
    '(keydown)': 'forget()',
    '(blur)': 'forget()',
  },
})
export class TypeOver {
  protected readonly cursor = inject(Cursor);
  private readonly field: HTMLInputElement = inject(ElementRef).nativeElement;
  private isReadying = false;

  protected touch(): void {
    const { field } = this;
    // Number fields do not tell what is selected in them, but the page does.
    const isReady = document.activeElement !== field || `${getSelection()}`.length === field.value?.length;
    this.isReadying = isReady && !this.isReadying;
  }

  protected lift(): void {
    if (this.isReadying) this.cursor.selectText();
  }

  protected forget(): void {
    this.isReadying = false;
  }
}
