/*
 * Lists the lots already received on a line and passes on a request to print one of them again.
 * The lots flow from the input through the work list into the table; a press on a row's button
 * comes back as a pagelet event, which `report` turns into the `print` output. A lot counted in
 * several units stays one row, with its amounts stacked in the cells.
 */
import { Component, input, output } from '@angular/core';
import { PageletEventType, type PageletEvent } from '@core/records/events';
import { WorkListComponent } from '@pagelets/work-list/work-list';
import type { Row } from '@pagelets/work-list/row-selection';
import type { ConvertedAmount, ReceiptContainerLotGroup } from '@projects/warehouse/records';
import { ListTable } from '@templates/lists/list-table';
import type { ListTableDef } from '@templates/lists/list-table-def';

/** A line for each unit. */
const amounts = (lot: Row, field: keyof ConvertedAmount) =>
  [lot, ...(lot['rest'] ?? [])].map((amount: Row) => amount[field]);

const historyTable: ListTableDef = {
  actsAtOnce: () => true,
  columns: [
    { field: 'lot', header: 'Lot', cell: 'code', sorts: true },
    {
      field: 'convertedQty',
      header: 'Quantity',
      cell: 'number',
      // A lot of 2 CS with a rest of 5 EA gives "2" and "5" on two lines. The unit column walks
      // the same amounts in the same order, so each number stands beside its unit.
      value: lot => amounts(lot, 'convertedQty').join('\n'),
      width: 64,
      sorts: true,
    },
    {
      field: 'convertedQtyUm',
      header: 'Unit',
      cell: 'translated',
      value: lot => amounts(lot, 'convertedQtyUm'),
      width: 52,
      sorts: true,
    },
    { field: 'printHolder', header: '', cell: 'print', width: 126 },
  ],
};

/** What has come in on a receipt line so far, lot by lot, with a button that prints the lot's labels anew. */
@Component({
  selector: 'receiving-history',
  imports: [ListTable, WorkListComponent],
  template: `
    <work-list [options]="{ hasPaginator: false }" [data]="lots()" (onHandle)="report($event)">
      <ng-template><list-table [table]="table" /></ng-template>
    </work-list>
  `,
})
export class ReceivingHistory {
  readonly lots = input<ReceiptContainerLotGroup[] | null>();
  readonly print = output<ReceiptContainerLotGroup>();
  readonly table = historyTable;

  report({ type, data }: PageletEvent): void {
    // Only the first entry of the event's data is printed; other event types are dropped.
    if (type === PageletEventType.NAVIGATION_NEXT) this.print.emit(data[0]);
  }
}
