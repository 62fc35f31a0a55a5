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
  'VelkorNextBase.KVR.query:ReceiptContainerStatusQuery': {
    rows: ({ receiving }, { meets }) => receiving.containers.filter(container => meets(container)),
    conditions: ['id', 'warehouseCode'],
    columns: ['id', 'status'],
    limit: 1,
  },
};
