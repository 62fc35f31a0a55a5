/*
 * Wraps a work form around a work list, to edit the field `lots`, whose entries are plain values
 * instead of records. The body comes in as an input and reaches the form through `pageletInit`;
 * the list then takes its rows from the form. The buttons add, remove and move entries through the
 * form's methods, and submitting comes back by `onHandle` to `report`.
 */
import { AsyncPipe } from '@angular/common';
import { Component, input, output, type OnInit } from '@angular/core';
import { ReplaySubject } from 'rxjs';
import type { PageletInit } from '@core/pages/page-base';
import { PageletEventType, type PageletEvent } from '@core/records/events';
import { FlowMessage } from '@core/records/flow-message';
import { WorkFormComponent } from '@pagelets/work-form/work-form';
import { WorkListComponent } from '@pagelets/work-list/work-list';
import { ListTable } from '@templates/lists/list-table';
import type { ListTableDef } from '@templates/lists/list-table-def';

/** A form with a field that is a list of plain values. */
@Component({
  selector: 'order-form',
  imports: [AsyncPipe, ListTable, WorkFormComponent, WorkListComponent],
  template: `
    <work-form #form [pageletInit]="pageletInit" [fields]="['lots']" (onHandle)="report($event)">
      <ng-template>
        <section class="listFormField">
          <header>
            <h3>Lots</h3>
            <div class="rightButtons">
              <button (click)="form.createListItem('FormPrimitiveValue', list, {}, $event)">Add</button>
              <button (click)="form.removeListItem(list, {}, $event)">Remove</button>
              <button (click)="form.moveUpListItem(list, $event)">Move up</button>
              <button (click)="form.submit()">Submit</button>
            </div>
          </header>
          <work-list
            #list
            [options]="{ hasPaginator: false }"
            [data]="form.getArrayOfObjectLike('lots') | async"
          >
            <ng-template><list-table [table]="table" /></ng-template>
          </work-list>
        </section>
      </ng-template>
    </work-form>
  `,
})
export class OrderForm implements OnInit {
  readonly body = input.required<object>();
  readonly submitted = output<unknown>();
  /**
   * Keeps the last value for late subscribers. `ngOnInit` sends it before the template's form
   * exists, so a plain `Subject` would lose it.
   */
  protected readonly pageletInit = new ReplaySubject<PageletInit>(1);
  /**
   * Plain values have no field names of their own, so the single column reads each one under
   * `_list_value_`.
   */
  protected readonly table: ListTableDef = {
    tapSelects: true,
    columns: [{ field: '_list_value_', header: 'Lot' }],
  };

  ngOnInit(): void {
    // A required input can't be read before Angular has set it, hence not in a field or the
    // constructor. It is read once: a body set later doesn't reach the form.
    this.pageletInit.next({ body: this.body(), message: new FlowMessage() });
  }

  protected report({ type, data }: PageletEvent): void {
    // Only a step forward is passed on; the form's other events are dropped.
    if (type === PageletEventType.NAVIGATION_NEXT) this.submitted.emit(data);
  }
}
