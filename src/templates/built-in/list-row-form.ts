import { Component, inject, input, type OnInit } from '@angular/core';
import { complaintOf, type Entry } from '@pagelets/entry/entry';
import { EntryGrid } from '@pagelets/entry/entry-grid';
import { checksBy } from '@pagelets/work-form/form-checks';
import { WorkFormComponent } from '@pagelets/work-form/work-form';

/** Asks for a new row of a record or a list of plain values. */
@Component({
  selector: 'list-row-form',
  imports: [EntryGrid],
  template: `
    <entry-grid
      [class.alone]="entries().length === 1"
      [entries]="entries()"
      [values]="form.holder"
      [readonly]="form.readonly"
    />
  `,
  // A field alone is drawn large, with its error below it.
  styles: '.alone { height: 190px; }',
})
export class ListRowForm implements OnInit {
  readonly entries = input.required<readonly Entry[]>();
  protected readonly form = inject(WorkFormComponent);

  ngOnInit(): void {
    this.form.attachForm(checksBy(() => complaintOf(this.entries(), this.form.holder, {})));
  }
}
