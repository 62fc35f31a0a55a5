/*
 * Defines the columns of the two inventory lists. Both are put together from shared column
 * constants, which a table either takes as they are or spreads into a copy with its own span, cell
 * kind or sorting.
 */
import type { Column, ListTables } from '../list-table-def';

const location: Column = { field: 'locationCode', header: 'Location', cell: 'code', sorts: true };
const itemName: Column = { field: 'itemName', header: 'Item name' };
const lot: Column = { field: 'lot', header: 'Lot' };
const status: Column = { field: 'inventorySts', header: 'Status', cell: 'translated' };
/**
 * Number and unit stand in two columns here; the details show the quantity once, with the cell
 * kind 'cases'.
 */
const quantity: Column = {
  field: 'quantity',
  header: 'Quantity',
  cell: 'caseNumber',
  width: 66,
  sorts: true,
};
const unit: Column = { field: 'unit', header: 'Unit', cell: 'caseUnit', width: 50 };

/**
 * The detail spans fill three lines of twelve: 4 + 8, 8 + 4 and 3 + 4 + 5. In the overview the
 * lower columns span 1 + 1 + 2, which matches the four columns of its first line.
 */
export const inventoryTables: ListTables = {
  'VelkorNextHandset.KVR.list:LocationInventoryList': {
    tapSelects: true,
    scrollPanel: true,
    columns: [
      { field: 'expandHolder', header: '', cell: 'expand', width: 42 },
      location,
      itemName,
      quantity,
      unit,
      {
        field: 'details',
        header: 'Detail Information',
        details: [
          { ...location, span: 4 },
          { ...itemName, span: 8 },
          { field: 'itemCode', header: 'Item code', span: 8 },
          { ...lot, span: 4 },
          { ...status, span: 3 },
          { ...quantity, cell: 'cases', span: 4 },
          { field: 'allocatedQty', header: 'Allocated quantity', cell: 'cases', span: 5 },
        ],
      },
    ],
  },
  'VelkorNextHandset.KVR.list:LocationInventoryOverviewList': {
    tapSelects: true,
    scrollPanel: true,
    columns: [
      { field: 'companyCode', header: 'Company', below: 1, sorts: true },
      location,
      itemName,
      { ...lot, below: 1, sorts: true },
      { ...status, below: 2, sorts: true },
      quantity,
      unit,
    ],
  },
};
