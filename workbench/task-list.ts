/*
 * Offers a list of 30 tasks and, once one is chosen, reports it and puts a fresh list in its
 * place. The component itself never goes away, so the work list has to cope with new data while it
 * stays on screen.
 */
import { Component, input, output } from '@angular/core';
import { range } from 'es-toolkit';
import { PageletEventType, type PageletEvent } from '@core/records/events';
import { WorkListComponent } from '@pagelets/work-list/work-list';
import { ListTable } from '@templates/lists/list-table';
import type { ListTableDef } from '@templates/lists/list-table-def';

/** Lists that follow each other: whoever has chosen a row stands before the next one at once. */
@Component({
  selector: 'task-list',
  imports: [ListTable, WorkListComponent],
  template: `
    <work-list [autoFocus]="true" [options]="options" [data]="rows" (onHandle)="report($event)">
      <ng-template><list-table [table]="table()" /></ng-template>
    </work-list>
  `,
})
export class TaskList {
  readonly table = input.required<ListTableDef>();
  readonly chosen = output<unknown>();
  /**
   * Three rows to a page spread the 30 tasks over ten pages.
   */
  protected readonly options = { immediateSubmit: true, pageSizeOptions: [3] };
  protected rows = this.nextRows();

  protected report({ type, data }: PageletEvent): void {
    if (type !== PageletEventType.NAVIGATION_NEXT) return;
    // The data is a list of chosen rows; the first one counts.
    this.chosen.emit(data[0].task);
    // The tasks are again T0 to T29, but in a new array of new objects, which the `data` binding
    // sees as a change.
    this.rows = this.nextRows();
  }

  private nextRows() {
    return range(30).map(at => ({ task: `T${at}` }));
  }
}
