/*
 * Lists the picking details of one group below the facts of their shipment, and hands the chosen
 * one to the flow once it belongs to the operator. The flow's body fills the fields that the
 * template passes to the work list. The list answers with events: a selection is remembered in
 * pickedTaskDetail, and the wish to go on enters a queue that runs one submit at a time. The
 * submit takes the detail through the server if needed and emits it only when that succeeds.
 */
import { Component, DestroyRef, Input, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { Subject, distinctUntilKeyChanged, type Observable } from 'rxjs';
import { oneAtATime } from '@core/events/timing';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType, type PageletEvent } from '@core/records/events';
import type { WorkListOptions } from '@pagelets/work-list/list-options';
import { WorkListComponent, type ShownPage } from '@pagelets/work-list/work-list';
import { makeHisOwn } from '@projects/warehouse/booking/shipment-picking';
import type { ListedShipment, PickingTaskDetail } from '@projects/warehouse/records';
import { holder, locationToPickFrom } from '@projects/warehouse/records/picking-details';
import { isOpen } from '@projects/warehouse/records/status';
import { injectWork } from '@projects/warehouse/steps/pagelet-tools';
import { ListTable } from '@templates/lists/list-table';
import type { ListTableDef } from '@templates/lists/list-table-def';

/**
 * Closed details stay visible but cannot be chosen. Where a column has a value function, the cell
 * shows its result and not the field: a detail waiting on T-01 shows that place although its
 * fromLoc is A-01.
 */
const table: ListTableDef = {
  canChoose: isOpen,
  columns: [
    { field: 'assignedUser', header: 'User', width: 76, narrowWidth: 64, sorts: true },
    { field: 'status', header: 'Status', cell: 'finished', sorts: true },
    {
      field: 'fromLoc',
      header: 'From location',
      cell: 'code',
      value: locationToPickFrom,
      sorts: true,
    },
    { field: 'itemName', header: 'Item name', below: 2, sorts: true },
    {
      field: 'fromQty',
      header: 'Quantity',
      cell: 'code',
      // The cell shows the quantity as converted text, such as '2CS', and not the raw fromQty.
      value: detail => detail['convertedFromQty'],
      below: 1,
      sorts: true,
    },
    { field: 'submitHolder', header: '', cell: 'toggle', width: 56 },
  ],
};

/**
 * The fields are derived from the table's columns, so a column added there is known to the work
 * list too. With immediateSubmit a single Enter both chooses a detail and submits it.
 */
const options: WorkListOptions = {
  fields: table.columns.map(({ field, header }) => ({ field, name: header, visible: true })),
  immediateSubmit: true,
  forceRefresh: true,
  pageSizeOptions: [7],
};

const facts = [
  { label: 'Load id', field: 'loadId' },
  { label: 'Trailer plate', field: 'trailerPlate' },
  { label: 'Dock', field: 'dock' },
  { label: 'Shipment code', field: 'code' },
  { label: 'Address', field: 'shipToAddress1' },
] as const;

/** The details of one group. The one that is chosen becomes the operator's before the flow hears of it. */
@RuntimeMixin
@Component({
  selector: 'orlend-picking-task-list',
  imports: [ListTable, TranslatePipe, WorkListComponent],
  template: `
    @if (pickedShipment; as shipment) {
      <dl class="facts">
        @for (fact of facts; track fact) {
          <div>
            <dt>{{ fact.label | translate }}</dt>
            <dd>{{ shipment[fact.field] }}</dd>
          </div>
        }
      </dl>
    }
    <work-list
      [autoFocus]="true"
      [options]="options"
      [data]="pickingTaskDetailList"
      [pagination]="listPagination"
      [cameFrom]="cameFrom"
      (onHandle)="onTaskDetailSelectionDone($event)"
    >
      <ng-template><list-table [table]="table" /></ng-template>
    </work-list>
  `,
  styles: `
    :host {
      display: grid;
      grid-template: auto minmax(0, 1fr) / minmax(0, 1fr);
      height: 100%;
    }

    // Two low rows, so that the list keeps its room.
    .facts {
      grid-template-columns: repeat(2, minmax(120px, 1fr)) 1fr;

      > * {
        grid-template-rows: auto auto;
        min-height: 0;
        padding-block: 5px;
      }

      > :last-child {
        grid-column: span 2;
      }

      @media (width >= 600px) {
        grid-template-columns: repeat(4, 120px) 1fr;

        > :last-child {
          grid-column: auto;
        }
      }
    }

    work-list {
      grid-row: 2;
    }
  `,
})
export class OrlendPickingTaskListComponent extends PageletBase implements OnInit {
  /**
   * This is a stream and not a single value, since the flow can send a new body to a page that is
   * already shown.
   */
  @Input({ required: true }) pageletInit!: Observable<PageletInit>;
  pickedShipment?: ListedShipment;
  pickingTaskDetailList?: PickingTaskDetail[];
  listPagination?: ShownPage;
  cameFrom?: WorkListComponent['cameFrom'];
  pickedTaskDetail: PickingTaskDetail | null = null;
  protected readonly facts = facts;
  protected readonly options = options;
  protected readonly table = table;
  private readonly work = injectWork();
  private readonly destroyRef = inject(DestroyRef);
  /**
   * It carries no detail; doSubmit reads the current pickedTaskDetail when it starts.
   */
  private readonly submits = new Subject<void>();

  constructor() {
    super();
    this.submits
      .pipe(
        // A second press must not take a second detail.
        oneAtATime(
          () => this.doSubmit(),
          failure => void this.showError(failure),
        ),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  ngOnInit(): void {
    // The flow shows the page again when the chosen detail turns out to be picked already.
    this.pageletInit
      .pipe(distinctUntilKeyChanged('body'), takeUntilDestroyed(this.destroyRef))
      .subscribe(({ body }) => {
        // Bodies are compared by reference, so a repeated init with the same body object does not
        // get here and leaves the list alone.
        const { pickedShipment, pickingTaskDetailList = [], listPagination, cameFrom } = body;
        // The copied array is a new reference, so the work list sees a changed input even if the
        // flow sends the same array again. The details inside are not copied: a new assignedUser
        // therefore shows in the flow's own records as well.
        Object.assign(this, {
          pickedShipment,
          pickingTaskDetailList: [...pickingTaskDetailList],
          listPagination,
          cameFrom,
        });
      });
  }

  onTaskDetailSelectionDone({ type, data }: PageletEvent): void {
    // The selection has to arrive before NAVIGATION_NEXT, because the submit works on what is
    // remembered here. A SELECTION_DONE without data leaves the earlier choice in place.
    if (type === PageletEventType.SELECTION_DONE && data.length) this.pickedTaskDetail = data[0];
    else if (type === PageletEventType.SELECTION_CANCEL) this.pickedTaskDetail = null;
    else if (type === PageletEventType.NAVIGATION_NEXT) this.submit();
  }

  submit(): void {
    this.submits.next();
  }

  async doSubmit(): Promise<void> {
    // The detail is held in a constant across the await, so a selection made meanwhile cannot
    // change which one is emitted. It goes out as the object itself, not wrapped in an array.
    const detail = this.pickedTaskDetail;
    if (detail && (await this.take(detail)))
      this.onHandle.emit({ type: PageletEventType.NAVIGATION_NEXT, data: detail });
  }

  /** False when the detail stays with a colleague, which the operator has been told. */
  private take(detail: PickingTaskDetail) {
    return this.work(this.message, async tools => {
      const { loginName } = tools.user;
      // A name comes back only if a colleague keeps the detail. For a free detail, his own, or one
      // waiting on a transit location it is empty, and the work goes on.
      const user = holder(detail, loginName);
      if (user) {
        const text = 'The task has already been assigned to user {{user}}, do you want to quit?';
        await this.showAlert('Whether to confirm', text, { user });
        return false;
      }
      // The server is asked only if the detail is not yet his. After that assignedUser is set on
      // the object, so a refusal leaves the old holder in the row, and nothing is emitted.
      await makeHisOwn(tools, detail, loginName);
      return true;
    });
  }
}
