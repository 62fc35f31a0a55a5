import { Component, inject, viewChild } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import type { RecordDef, RecordFieldDef } from '@core/dialogs/dialog-data';
import { HelperBase } from '@core/pages/helper-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import type { OpenRecord } from '@core/records/open';
import { complaintOf, type Complaint, type Entry } from '@pagelets/entry/entry';
import { EntryChain } from '@pagelets/entry/entry-chain';
import { EntryField } from '@pagelets/entry/entry-field';
import { DialogFrame, submitAndCancel } from '../dialog-frame';

export interface DynamicFormData {
  title: string;
  recordDef?: RecordDef;
}

/** How a value of each type is entered, unless the field has its own choices. */
const entryKinds = new Map<string, Partial<Entry>>([
  ['string', {}],
  ['number', { kind: 'number' }],
  [
    'boolean',
    {
      options: [
        { name: 'True', value: true },
        { name: 'False', value: false },
      ],
    },
  ],
  ['object', {}],
]);

/** What a definition says is shown as it stands. */
function entryOf({ name, field, type, required, enum: choices }: RecordFieldDef): Entry | undefined {
  const kind = entryKinds.get(type);
  const control = choices?.length ? { options: choices } : kind;
  return kind && { field, label: name, required, verbatim: true, translated: false, ...control };
}

/** Asks for one record whose fields are described at run time. */
@RuntimeMixin
@Component({
  selector: 'dynamic-form-component-dialog',
  imports: [DialogFrame, EntryChain, EntryField, MatIcon, MatInputModule, TranslatePipe],
  templateUrl: './dynamic-form-component-dialog.html',
  styleUrl: './dynamic-form-component-dialog.scss',
})
export class DynamicFormComponentDialog extends HelperBase {
  readonly data = inject<DynamicFormData>(MAT_DIALOG_DATA);
  readonly recordDef = this.data.recordDef ?? {};
  /** A field that was never set has no key. */
  formData: OpenRecord = {};
  protected readonly rows = (this.recordDef.fieldDefs ?? []).map(def => ({ ...def, entry: entryOf(def) }));
  private readonly dialog = inject(MatDialogRef);
  private readonly chain = viewChild.required(EntryChain);

  readonly actions = submitAndCancel(
    () => this.onSubmit(),
    () => this.onCancel(),
  );

  onSubmit(): void {
    this.chain().submit(() => {
      const { complaint } = this;
      if (complaint) this.chain().complain(complaint);
      else this.dialog.close(this.formData);
    });
  }

  /** The emptied form is checked once more; callers tell by false that it has required fields. */
  async onCancel(): Promise<void> {
    this.formData = {};
    const { complaint } = this;
    if (complaint) await this.showTranslatedError(this.chain().textOf(complaint));
    this.dialog.close(complaint ? false : null);
  }

  /** The field holds the text as it was edited. */
  async editCode(event: Event, field: string): Promise<void> {
    event.preventDefault();
    event.stopPropagation();
    const text = await this.showCodeEditor('Edit code', this.formData[field], 'json', false, 'monokai');
    if (text != null) this.formData[field] = text;
  }

  private get complaint(): Complaint | undefined {
    const entries = this.rows.flatMap(({ entry }) => entry ?? []);
    const order = entries.map(({ field }) => field);
    return complaintOf(entries, this.formData, {}, order);
  }
}
