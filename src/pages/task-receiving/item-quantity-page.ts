/*
 * Declares the form that takes the quantity, unit and inventory status for a receipt line. The
 * receiptDetail of the body feeds both the facts that are projected into the page frame and the
 * choice of the unit that is marked at first.
 */
import { Component } from '@angular/core';
import { LEAST_QUANTITY } from '@projects/warehouse/records/quantities';
import { FlowPage, formPage, GeneratedPage, PageFrame } from '../family';
import { openUnit, usualStatus } from '../receiving/receiving-rules';
import { ReceiptLineFacts } from '../receiving/receipt-line-facts';

/** How much of a line is received now, in which unit and status. */
@FlowPage('VelkorNextHandset', 'ItemQuantityPage')
@Component({
  selector: 'item-quantity-page',
  imports: [PageFrame, ReceiptLineFacts],
  template: `
    <page-frame [page]="this">
      <receipt-line-facts facts [line]="body['receiptDetail']" />
    </page-frame>
  `,
})
export class ItemQuantityPage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:ItemQuantityPage'>('Item Quantity', {
    name: 'ItemQuantityForm',
    focusField: 'quantity',
    entries: [
      { field: 'quantity', label: 'Quantity', kind: 'number', required: true, minimum: LEAST_QUANTITY },
      {
        field: 'uom',
        label: 'Unit',
        options: 'uomList',
        // A chosenUnit in the body wins over the unit worked out from the line. Only null or
        // undefined falls through to openUnit, so an empty text would stand.
        marked: ({ receiptDetail, chosenUnit }) => chosenUnit ?? openUnit(receiptDetail),
        required: true,
      },
      {
        field: 'inventoryStatus',
        label: 'Inventory status',
        options: 'inventoryStsList',
        marked: usualStatus,
        required: true,
      },
    ],
  });
}
