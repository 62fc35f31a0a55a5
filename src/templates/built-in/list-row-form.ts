import { Component, computed, input, viewChild, type OnInit } from '@angular/core';
import { complaintOf, type Entry } from '@pagelets/entry/entry';
import { EntryGrid } from '@pagelets/entry/entry-grid';
import { checksBy } from '@pagelets/work-form/form-checks';
import { WorkFormComponent } from '@pagelets/work-form/work-form';
import { StoredComponent } from '../store/stored-template';

/** Asks for a new row of a record or a list of plain values. The dialog around it has the buttons. */
@Component({
  selector: 'list-row-form',
  imports: [EntryGrid, WorkFormComponent],
  template: `
    @let given = context();
    <work-form
      #form
      [pageletInit]="given.pageletInit"
      [pageletPublisher]="given.pageletPublisher"
      [pageletConfigurePublisher]="isWatched() ? given.pageletConfigurePublisher : undefined"
      [propertyPath]="given.propertyPath"
      [readonly]="!!given.readonly"
      [fields]="fields()"
      (onHandle)="given.onPageLetEvent?.($event)"
    >
      <ng-template>
        <entry-grid
          [class.alone]="entries().length === 1"
          [entries]="entries()"
          [values]="form.holder"
          [readonly]="form.readonly"
        />
      </ng-template>
    </work-form>
  `,
  // A field alone is drawn large, with its error below it.
  styles: '.alone { height: 190px; }',
})
export class ListRowForm extends StoredComponent implements OnInit {
  readonly entries = input.required<readonly Entry[]>();
  readonly isWatched = input(true);
  protected readonly fields = computed(() => this.entries().map(({ field }) => field));
  private readonly form = viewChild.required(WorkFormComponent);

  ngOnInit(): void {
    const form = this.form();
    form.attachForm(checksBy(() => complaintOf(this.entries(), form.holder, {})));
  }
}
