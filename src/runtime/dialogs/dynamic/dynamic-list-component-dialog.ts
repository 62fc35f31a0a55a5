import { Component, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import type { PageletHostData } from '@core/dialogs/dialog-data';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType, type PageletEvent } from '@core/records/events';
import type { QueryHandler } from '@pagelets/work-list/data-sources';
import type { WorkListOptions } from '@pagelets/work-list/list-options';
import { unmark, type Row } from '@pagelets/work-list/row-selection';
import { WorkListComponent } from '@pagelets/work-list/work-list';
import { DialogFrame, submitAndCancel } from '../dialog-frame';
import { PageletHost } from '../hosts/pagelet-host';
import { DynamicRows, KEYS, noteKeys } from './dynamic-rows';

export interface DynamicListData extends PageletHostData {
  options?: WorkListOptions;
  data?: Row[];
  /** Gives the rows page by page, in the place of `data`. */
  queryHandler?: QueryHandler;
}

const withKeys =
  (handler: QueryHandler): QueryHandler =>
  (...query) =>
    handler(...query).pipe(map(result => result && { ...result, data: noteKeys(result.data) }));

/** Shows any records without a table of their own, and ends with those that were chosen. */
@RuntimeMixin
@Component({
  selector: 'dynamic-list-component-dialog',
  imports: [DialogFrame, DynamicRows, TranslatePipe, WorkListComponent],
  template: `
    <dialog-frame class="wide" [title]="data.title | translate" [actions]="actions">
      <work-list
        [readonly]="true"
        [pageletInit]="pageletInit"
        [pageletPublisher]="pageletPublisher"
        [options]="options"
        [data]="rows"
        [queryHandler]="queryHandler"
        [conditions]="{}"
        (onHandle)="onPageLetEvent($event)"
      >
        <ng-template><dynamic-rows /></ng-template>
      </work-list>
    </dialog-frame>
  `,
})
export class DynamicListComponentDialog extends PageletHost<DynamicListData> {
  readonly dynamicList = viewChild.required(WorkListComponent);
  protected readonly options = Object.assign(this.data.options ?? {}, {
    fields: [{ name: KEYS, field: KEYS, type: 'string' as const, visible: true }],
  });
  protected readonly queryHandler = this.data.queryHandler && withKeys(this.data.queryHandler);
  protected readonly rows = noteKeys(this.data.data);

  readonly actions = submitAndCancel(
    () => this.onSubmit(),
    () => this.leave(false),
  );

  onSubmit(): void {
    this.leave([...this.dynamicList().selectionList]);
  }

  onPageLetEvent({ type, data }: PageletEvent): void {
    if (type === PageletEventType.NAVIGATION_NEXT) this.leave(data);
  }

  /** The rows are the caller's: none stays marked. */
  private leave(result: Row[] | false): void {
    this.dynamicList().selectionList.forEach(unmark);
    this.close(result);
  }
}
