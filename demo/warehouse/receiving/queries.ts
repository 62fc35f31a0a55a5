/*
 * Finds a container that is not yet put away by the conditions sent, and returns its `id` alone.
 */
import type { Queries } from '../query';
import { COMPLETED } from '../status';

export const receivingQueries: Queries = {
  'VelkorNextBase.KVR.query:ReceiptContainerQuery': {
    rows: ({ receiving }, { meets }) =>
      receiving.containers.filter(container => Number(container.status) < COMPLETED && meets(container)),
    conditions: ['containerCode', 'warehouseCode'],
    columns: ['id'],
    limit: 1,
  },
};
