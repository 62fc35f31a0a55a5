import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, type TemplateRef } from '@angular/core';
import { MAT_BOTTOM_SHEET_DATA } from '@angular/material/bottom-sheet';
import { ButtonArrows } from './button-arrows';
import { Sheet } from './sheet';

/** Shows the caller's template, which ends the sheet through the operations it finds here. */
@Component({
  selector: 'form-actions-sheet',
  imports: [NgTemplateOutlet],
  hostDirectives: [ButtonArrows],
  template: ` <ng-container *ngTemplateOutlet="contentTemplate; context: { $implicit: this }" /> `,
})
export class TemplateBottomSheet extends Sheet {
  protected readonly contentTemplate =
    inject<{ contentTemplate?: TemplateRef<unknown> }>(MAT_BOTTOM_SHEET_DATA).contentTemplate ?? null;

  onSubmit(event?: Event, value?: unknown): void {
    this.leave(value, event);
  }
}
