/*
 * Defines the list of received containers, where a row is chosen through its button column and
 * isOpen decides which rows allow it.
 */
import { isOpen } from '@projects/warehouse/records/status';
import type { ListTables } from '../list-table-def';

/**
 * Status and item name span 1 + 2, as many as the three upper columns beside the button.
 */
export const receivedContainerTables: ListTables = {
  'OrlendReceivingNextHandset.KVR.list:OrlendReceiptContainerList': {
    canChoose: isOpen,
    columns: [
      { field: 'containerCode', header: 'LPN', cell: 'code', share: 1.3 },
      { field: 'status', header: 'Status', cell: 'finished', below: 1 },
      { field: 'itemName', header: 'Item name', below: 2, sorts: true },
      { field: 'lot', header: 'Lot' },
      { field: 'quantity', header: 'Quantity', cell: 'cases', width: 76, narrowWidth: 68 },
      { field: 'submitHolder', header: '', cell: 'select', width: 60 },
    ],
  },
};
