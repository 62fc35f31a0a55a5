import { Component } from '@angular/core';
import { FlowPage } from '../family/flow-page';
import { GeneratedPage } from '../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../family/page-frame';
import { formPage } from '../family/page-view';

/** How much of a line is received now, in which unit and status. */
@FlowPage('VelkorNextHandset', 'ItemQuantityPage')
@Component({ selector: 'item-quantity-page', imports: [PageFrame], template: PAGE_FRAME })
export class ItemQuantityPage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:ItemQuantityPage'>('Item Quantity', {
    name: 'ItemQuantityForm',
    entries: [
      // Any amount above nothing: goods that are weighed come in fractions.
      { field: 'quantity', label: 'Quantity', kind: 'number', required: true, minimum: Number.MIN_VALUE },
      { field: 'uom', label: 'Unit', options: 'uomList', required: true },
      { field: 'inventoryStatus', label: 'Inventory status', options: 'inventoryStsList', required: true },
    ],
  });
}
