import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { CodeEditorData } from '@core/dialogs/dialog-data';
import { HelperBase } from '@core/pages/helper-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { DialogFrame, okAndCancel } from '../dialog-frame';
import { CodeEditor } from './code-editor';

/** Edits one text as code, and ends with it. */
@RuntimeMixin
@Component({
  selector: 'code-editor-dialog',
  imports: [CodeEditor, DialogFrame, TranslatePipe],
  template: `
    <dialog-frame class="wide" [title]="data.title | translate" [actions]="actions">
      <code-editor
        [autoFocus]="true"
        [mode]="data.mode"
        [theme]="data.theme"
        [text]="content"
        (textChange)="onContentChange($event)"
      />
    </dialog-frame>
  `,
  styles: 'code-editor { border-top: 1px solid var(--ink-line); }',
})
export class CodeEditorDialog extends HelperBase {
  readonly data = inject<CodeEditorData>(MAT_DIALOG_DATA);
  content = this.data.content ?? '';
  private readonly dialog = inject(MatDialogRef);

  readonly actions = okAndCancel(
    () => this.doSubmit(),
    () => this.dialog.close(null),
  );

  constructor() {
    super();
    this.actions[0].disabled = () => !!this.data.readonly;
  }

  onContentChange(text: string): void {
    this.content = text;
  }

  doSubmit(): void {
    this.dialog.close(this.data.readonly ? null : this.content);
  }
}
