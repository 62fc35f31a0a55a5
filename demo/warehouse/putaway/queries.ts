/*
 * Finds the receipt putaway task that meets the conditions sent, one row at the most.
 */
import type { Queries } from '../query';

export const putawayQueries: Queries = {
  'VelkorNextBase.KVR.query:OpenReceiptPutawayTaskDetailQuery': {
    rows: ({ putaway }, { meets }) =>
      putaway.tasks.filter(task => task.internalTaskType === 'RECEIPT' && meets(task)),
    conditions: ['referenceContId', 'warehouseCode'],
    columns: ['id', 'taskId', 'taskCode', 'status'],
    limit: 1,
  },
};
