import type { Queries } from '../query';

const place = ['fromLoc', 'toLoc', 'fromLPN', 'toLPN', 'fromZone', 'toZone', 'currentLoc', 'currentLPN'];
const taskColumns = [
  'id',
  'totalQty',
  'fromQty',
  'toQty',
  ...place,
  'status',
  'assignedUser',
  'pickingCartPos',
  'csQty',
  'plQty',
];

export const putawayQueries: Queries = {
  'VelkorNextBase.KVR.query:OpenReceiptPutawayTaskDetailQuery': {
    rows: ({ putaway }, { meets }) =>
      putaway.tasks.filter(task => task.internalTaskType === 'RECEIPT' && meets(task)),
    conditions: ['referenceContId', 'warehouseCode'],
    columns: ['id', 'taskId', 'taskCode', 'status'],
    limit: 1,
  },
  'VelkorNextBase.KVR.query:TaskDetailQuery': {
    rows: ({ putaway }, { meets }) => putaway.tasks.filter(task => meets(task)),
    conditions: ['id'],
    columns: taskColumns,
    limit: 1,
  },
  'VelkorNextBase.KVR.query:TaskDetailListQuery': {
    rows: ({ putaway }, { meets }) => putaway.tasks.filter(task => meets(task)),
    conditions: ['taskCode', 'companyCode', 'warehouseCode'],
    columns: [
      ...taskColumns,
      ...['taskCode', 'itemCode', 'itemName', 'lot', 'pickSeq'],
      ...['verifyItem', 'verifyLocation', 'verifyQuantity', 'verifyLpn', 'verifyCartPos'],
    ],
  },
};
