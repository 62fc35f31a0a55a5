import { NgTemplateOutlet } from '@angular/common';
import { Component, type TemplateRef } from '@angular/core';
import { Sheet } from './sheet';

/** Shows the caller's template, which ends the sheet through the operations it finds here. */
@Component({
  selector: 'form-actions-sheet',
  imports: [NgTemplateOutlet],
  template: ` <ng-container *ngTemplateOutlet="contentTemplate ?? null; context: { $implicit: this }" /> `,
})
export class TemplateBottomSheet extends Sheet {
  declare contentTemplate?: TemplateRef<unknown>;

  onSubmit(event?: Event, value?: unknown): void {
    this.leave(value, event);
  }
}
