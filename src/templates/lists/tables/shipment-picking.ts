/*
 * Defines the lists that lead to picking a shipment. Two of them show just a name and are selected
 * by a tap; the others come from one builder, which adds a button column and blocks rows whose
 * task is done. Shared column constants are spread wherever a list needs another span, cell kind
 * or sorting.
 */
import { locationToPickFrom } from '@projects/warehouse/records/picking-details';
import { isDone } from '@projects/warehouse/records/status';
import type { Column, ListTableDef, ListTables } from '../list-table-def';

/**
 * Both name lists use this same object, so a change here reaches both.
 */
const names: ListTableDef = {
  tapSelects: true,
  columns: [{ field: 'name', header: 'Name', cell: 'large' }],
};

/**
 * The text filter goes along with each spread; sorting does not, and a list that wants it adds it.
 */
const code: Column = { field: 'code', header: 'Shipment code', cell: 'code', filter: 'text' };
const loadId: Column = { field: 'idStr', header: 'Load id', cell: 'code', filter: 'text', sorts: true };
/**
 * Keeps its place in the second line wherever it is used; the lists vary only its cell kind and
 * sorting.
 */
const plate: Column = { field: 'trailerPlate', header: 'Trailer plate', below: 1 };
const status: Column = { field: 'taskStatus', header: 'Status', cell: 'finished', sorts: true };
const cases: Column = { field: 'totalCases', header: 'Total cases' };
const phase: Column = { field: 'type', header: 'Type', cell: 'phase' };

/** A table whose rows are chosen by their button while work is left on them. */
const choice = (...columns: Column[]): ListTableDef => ({
  // Reads taskStatus from the row itself, whether or not the table has a column for it: the load
  // list shows no status, yet its rows depend on this field.
  canChoose: ({ taskStatus }) => !isDone(taskStatus),
  columns: [...columns, { field: 'submitHolder', header: '', cell: 'select', width: 56 }],
});

/**
 * In the tables built by choice, the spans of the lower columns add up to the number of upper
 * ones, the button aside: the shipment list has three above and 1 + 1 + 1 below. Adding or
 * removing a column means adjusting the spans to keep this.
 */
export const shipmentPickingTables: ListTables = {
  'OrlendReceivingNextHandset.KVR.list:OrlendCompanySelectionList': names,
  'OrlendReceivingNextHandset.KVR.list:OrlendTaskListingPrefList': names,
  'OrlendReceivingNextHandset.KVR.list:OrlendGroupedShipmentList': choice(
    loadId,
    { ...plate, cell: 'loadPlate', sorts: true },
    status,
    { ...cases, below: 1, sorts: true },
  ),
  'OrlendReceivingNextHandset.KVR.list:OrlendGroupedPickingShipmentList': {
    ...choice(
      { ...code, sorts: true },
      { ...status, below: 2 },
      { ...cases, cell: 'number', width: 104, sorts: true },
    ),
    scrollPanel: true,
  },
  'OrlendReceivingNextHandset.KVR.list:OrlendShipmentList': choice(
    { ...code, share: 1.2 },
    { ...plate, cell: 'shipmentPlate' },
    { field: 'loadIdStr', header: 'Load id', filter: 'text', width: 76 },
    { ...cases, below: 1 },
    {
      field: 'taskCompleted',
      header: 'Status',
      cell: 'done',
      filter: { options: 'taskCompleteOptions' },
    },
    { ...phase, below: 1 },
  ),
  'OrlendReceivingNextHandset.KVR.list:OrlendLoadList': choice(
    loadId,
    plate,
    { ...phase, below: 1, sorts: true },
    { ...cases, share: 1.35, sorts: true },
  ),
  'OrlendReceivingNextHandset.KVR.list:OrlendGroupedPickingTaskList': choice(
    { field: 'itemName', header: 'Item name', below: 1 },
    { field: 'convertedFromQty', header: 'From quantity', cell: 'large', share: 1.2, sorts: true },
    { field: 'convertedUnit', header: 'Unit', cell: 'note', below: 1 },
    { field: 'fromLoc', header: 'From location', cell: 'large', value: locationToPickFrom, sorts: 'shown' },
  ),
};
