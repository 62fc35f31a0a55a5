import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { HelperBase } from '@core/pages/helper-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { DialogFrame, type DialogAction } from './dialog-frame';

/** Title and message arrive translated, the labels as keys. */
export interface ConfirmDialogData {
  title: string;
  message: string;
  OKText?: string;
  CancelText?: string;
  /** Only tells something: there is nothing to cancel. */
  showAlert?: boolean;
}

/** A question that is answered with true or false. */
@RuntimeMixin
@Component({
  selector: 'basic-confirm-dialog',
  host: { 'acts-at-once': 'answer' },
  imports: [DialogFrame],
  template: `
    <dialog-frame [title]="data.title" [actions]="actions">
      <p>{{ data.message }}</p>
    </dialog-frame>
  `,
  styles: `
    p {
      margin: 0;
      padding: 20px 16px;
      font-size: 18px;
      font-weight: 500;
      line-height: 1.4;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
})
export class BasicConfirmDialog extends HelperBase {
  readonly data = inject<ConfirmDialogData>(MAT_DIALOG_DATA);
  private readonly dialog = inject(MatDialogRef);

  readonly actions: DialogAction[] = [
    { icon: 'check', label: this.data.OKText || 'OK', run: () => this.dialog.close(true) },
    { icon: 'close', label: this.data.CancelText || 'Cancel', run: () => this.dialog.close(false) },
  ].slice(0, this.data.showAlert ? 1 : 2);
}
