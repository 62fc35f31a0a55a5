import type { ListTableDef } from './list-table-def';

/**
 * The tables of the lists that have a page, by the list's node path. Which columns show, and in which order,
 * is up to the list's entry in the settings file.
 */
export const listTables: Readonly<Record<string, ListTableDef>> = {
  'OrlendReceivingNextHandset.KVR.list:OrlendReceiptContainerList': {
    openWhile: 'status',
    columns: [
      { field: 'containerCode', header: 'LPN', cell: 'code', minWidth: 120 },
      { field: 'status', header: 'Status', cell: 'finished', below: 1 },
      { field: 'itemName', header: 'Item name', below: 2, sorts: true },
      { field: 'lot', header: 'Lot' },
      { field: 'quantity', header: 'Quantity', cell: 'cases', width: 76 },
      { field: 'submitHolder', header: '', cell: 'select', width: 60 },
    ],
  },
};
