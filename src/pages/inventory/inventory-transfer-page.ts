import { Component } from '@angular/core';
import { LEAST_QUANTITY } from '@projects/warehouse/records/quantities';
import { FlowPage, formPage, GeneratedPage, isHandHeld, PAGE_FRAME, PageFrame } from '../family';

/** What lies at the place takes one row where there is room, and two on a hand-held. */
const stock = () => ({ span: isHandHeld() ? 6 : 3, locked: true }) as const;

/** Shows the chosen stock and asks how much of it goes where. */
@FlowPage('VelkorNextHandset', 'InventoryTransferPage')
@Component({ selector: 'inventory-transfer-page', imports: [PageFrame], template: PAGE_FRAME })
export class InventoryTransferPage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:InventoryTransferPage'>('Inventory transfer', {
    name: 'InventoryTransferForm',
    fields: [
      ...(['locationCode', 'itemName', 'itemCode'] as const),
      ...(['lot', 'inventorySts', 'convertedQty', 'uomName'] as const),
      ...(['toLoc', 'quantity', 'quantityUm'] as const),
    ],
    entries: [
      { field: 'locationCode', label: 'Location', required: true, locked: true },
      { field: 'itemName', label: 'Item name', required: true, locked: true },
      { field: 'lot', label: 'Lot', ...stock() },
      { field: 'inventorySts', label: 'Status', translated: true, ...stock() },
      { field: 'convertedQty', label: 'Quantity', kind: 'numeral', ...stock() },
      { field: 'uomName', label: 'Unit', translated: true, ...stock() },
      // A quarter of a hand-held would clip this caption.
      {
        field: 'quantity',
        label: 'Transfer quantity',
        kind: 'numeral',
        required: true,
        minimum: LEAST_QUANTITY,
      },
      {
        field: 'quantityUm',
        label: 'Unit',
        options: 'uomList',
        marked: ({ uomName, chosenUnit }) => chosenUnit ?? uomName,
        required: true,
      },
      { field: 'toLoc', label: 'To location', names: 'place', required: true },
    ],
  });
}
