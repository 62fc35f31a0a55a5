import { Component, input } from '@angular/core';
import { WorkListComponent } from '@pagelets/work-list/work-list';
import { ListTable } from '../lists/list-table';
import { StoredComponent, type StoredTemplate } from './stored-template';

/** A list as its page shows it, over the rows of whoever opens it. */
@Component({
  selector: 'stored-list',
  imports: [WorkListComponent],
  template: `
    @let given = context();
    <work-list
      [pageletInit]="given.pageletInit"
      [pageletPublisher]="given.pageletPublisher"
      [pageletConfigurePublisher]="given.pageletConfigurePublisher"
      [propertyPath]="given.propertyPath"
      [nodePath]="nodePath()"
      [readonly]="!!given.readonly"
      [data]="given.listData"
      [autoFocus]="true"
      [drawnBy]="listTable"
      (onHandle)="given.onPageLetEvent?.($event)"
    />
  `,
  styles: ':host { display: contents; }',
})
class StoredList extends StoredComponent {
  readonly nodePath = input.required<string>();
  protected readonly listTable = ListTable;
}

/** The row of a list that has a table in `listTables`. */
export const storedList = (nodePath: string): StoredTemplate => ({
  name: nodePath,
  component: StoredList,
  inputs: { nodePath },
});
