/*
 * Offers the options in a select field inside a popover and answers with the value of the chosen
 * one. OK and Enter both go through the inherited close, which reads answer and leaves the popover
 * open while that is null or undefined.
 */
import { Component, ElementRef, inject, viewChild, type AfterViewInit } from '@angular/core';
import { MatSelect, MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import type { OptionPickerData } from '@core/dialogs/dialog-data';
import { Cursor } from '@core/input/cursor';
import { DialogFrame } from '../dialog-frame';
import { InputOverlay } from './input-overlay';

/** One choice among named values, beside the button that asks for it. */
@Component({
  selector: 'selection-input-overlay',
  imports: [DialogFrame, MatSelectModule, TranslatePipe],
  template: `
    <dialog-frame [title]="data.title" [actions]="actions">
      <div>
        <mat-form-field floatLabel="always" hideRequiredMarker>
          <mat-label>{{ 'Please select' | translate }}</mat-label>
          <mat-select cdkFocusInitial required [(value)]="pickedOption" (keyup.enter)="close()">
            @for (option of data.options; track $index) {
              <mat-option [value]="option.value">{{ option.name }}</mat-option>
            }
          </mat-select>
        </mat-form-field>
      </div>
    </dialog-frame>
  `,
  styles: 'div { display: grid; height: 65px; }',
})
export class SelectionInputOverlay extends InputOverlay<OptionPickerData> implements AfterViewInit {
  /**
   * A given value of 0, false or an empty text is kept, since only null and undefined fall back to
   * the first option. With no options either, there is nothing to answer.
   */
  pickedOption = this.data.pickedOption ?? this.data.options[0]?.value;
  private readonly select = viewChild.required(MatSelect);
  /**
   * The same select once more, as its host element: the cursor needs the element, while opening
   * needs the component.
   */
  private readonly field = viewChild.required(MatSelect, { read: ElementRef });
  private readonly cursor = inject(Cursor);

  protected get answer(): unknown {
    return this.pickedOption;
  }

  ngAfterViewInit(): void {
    if (this.data.autoOpen)
      this.cursor.moveTo(() => ({ element: this.field().nativeElement, open: () => this.select().open() }));
  }
}
