import type { TaskDetail } from '@projects/warehouse/records';
import { goodsText, waitsInHand } from '@projects/warehouse/records/task-work';
import type { Column, ListTableDef, ListTables } from '../list-table-def';

// What, how much and where stand in the first line of a row; task and zone below them.

const taskCode: Column = { field: 'taskCode', header: 'Task code', below: 2, sorts: true };
const itemName: Column = { field: 'itemName', header: 'Item name', value: goodsText };
const open: Column = { field: 'fromQty', header: 'Quantity', cell: 'openQuantity', width: 88 };
const cases: Column = { ...open, cell: 'cases' };
const fromLoc: Column = {
  field: 'fromLoc',
  header: 'From location',
  cell: 'large',
  width: 120,
  narrowWidth: 104,
};
const toLoc: Column = { ...fromLoc, field: 'toLoc', header: 'To location' };
const fromZone: Column = { field: 'fromZone', header: 'From zone', below: 1 };
const toZone: Column = { ...fromZone, field: 'toZone', header: 'To zone' };

const sorting = (column: Column): Column => ({ ...column, sorts: 'shown' });
const table = (...columns: Column[]): ListTableDef => ({ tapSelects: true, columns });

const lineTable = (...columns: Column[]): ListTableDef => ({
  ...table(...columns),
  actsAtOnce: (line, { isBookedAtOnce }) => isBookedAtOnce?.(line),
});

/** A group has no task: its item takes the second line. At a cart the operator counts eaches. */
const cartTable = (location: Column, zone: Column) =>
  table({ ...itemName, below: 3 }, { ...open, cell: 'openEaches' }, location, { ...zone, below: undefined });

export const taskLineTables: ListTables = {
  'VelkorNextHandset.KVR.list:PickingTaskDetailList': lineTable(
    taskCode,
    itemName,
    sorting(cases),
    sorting(fromLoc),
    fromZone,
  ),
  'VelkorNextHandset.KVR.list:PutawayTaskDetailList': lineTable(
    taskCode,
    itemName,
    // A replenishment has picked its goods already: they are open under another name.
    sorting({ ...open, fieldFrom: 'openQuantity' }),
    sorting(toLoc),
    toZone,
  ),
  // What waits in the operator's hands says where it goes.
  'VelkorNextHandset.KVR.list:ReplenishmentTaskDetailList': {
    ...lineTable(
      taskCode,
      itemName,
      sorting({ ...cases, value: (line: TaskDetail) => (waitsInHand(line) ? line.inHand : line.fromQty) }),
      sorting({
        ...fromLoc,
        narrowWidth: 116,
        value: (line: TaskDetail) => (waitsInHand(line) ? `→ ${line.toLoc || '?'}` : line.fromLoc),
      }),
      {
        field: 'toLoc',
        header: 'To location',
        below: 1,
        value: (line: TaskDetail) => (waitsInHand(line) ? '' : line.toLoc),
        sorts: 'shown',
      },
    ),
    isLater: waitsInHand,
  },
  'VelkorNextHandset.KVR.list:PickingCartTaskList': cartTable(fromLoc, fromZone),
  'VelkorNextHandset.KVR.list:PutawayCartTaskList': cartTable(toLoc, toZone),
  'VelkorNextHandset.KVR.list:RecommendedPutawayLocationList': table(
    { field: 'locationCode', header: 'Location', cell: 'code' },
    { ...open, field: 'onHandQty' },
  ),
};
