import { pick } from 'es-toolkit';
import { refuse } from './refusal';
import type { Warehouse } from './warehouse';

export interface QuickFindRequest {
  nodePath: string;
  /** Never looked at: the query is known by its node path. */
  sql?: string;
  conditions?: Record<string, { op?: 'AND'; list?: Condition[] }>;
}

interface Condition {
  name: string;
  op: string;
  value: unknown;
}

interface Query {
  rows(warehouse: Warehouse): object[];
  /** The fields that conditions may touch. */
  conditions: string[];
  columns: string[];
  limit?: number;
}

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

const queries: Record<string, Query> = {
  'VelkorNextBase.KVR.query:ReceiptContainerQuery': {
    rows: warehouse => warehouse.receiving.containers.filter(({ status }) => Number(status) < 900),
    conditions: ['containerCode', 'warehouseCode'],
    columns: ['id'],
    limit: 1,
  },
  'VelkorNextBase.KVR.query:OpenReceiptPutawayTaskDetailQuery': {
    rows: warehouse =>
      warehouse.putaway.tasks.filter(({ internalTaskType }) => internalTaskType === 'RECEIPT'),
    conditions: ['referenceContId', 'warehouseCode'],
    columns: ['id', 'taskId', 'taskCode', 'status'],
    limit: 1,
  },
  'VelkorNextBase.KVR.query:TaskDetailQuery': {
    rows: warehouse => warehouse.putaway.tasks,
    conditions: ['id'],
    columns: taskColumns,
    limit: 1,
  },
  'VelkorNextBase.KVR.query:TaskDetailListQuery': {
    rows: warehouse => warehouse.putaway.tasks,
    conditions: ['taskCode', 'companyCode', 'warehouseCode'],
    columns: [
      ...taskColumns,
      ...['taskCode', 'itemCode', 'itemName', 'lot', 'pickSeq'],
      ...['verifyItem', 'verifyLocation', 'verifyQuantity', 'verifyLpn', 'verifyCartPos'],
    ],
  },
};

const operators: Record<string, (field: unknown, value: any) => boolean> = {
  '=': (field, value) => field === value,
  IN: (field, value) => value.includes(field),
  LIKE: (field, value) => String(field).includes(value.replace(/^%|%$/g, '')),
};

export function quickFind(warehouse: Warehouse, { nodePath, conditions = {} }: QuickFindRequest): object[] {
  const query = queries[nodePath] ?? refuse(`Unknown query ${nodePath}`);
  const wanted = Object.values(conditions).flatMap(({ list = [] }) => list);
  const stranger = wanted.find(({ name, op }) => !query.conditions.includes(name) || !operators[op]);
  if (stranger) refuse(`This query has no condition ${stranger.name} ${stranger.op}`);
  return query
    .rows(warehouse)
    .filter(row => wanted.every(({ name, op, value }) => operators[op]((row as any)[name], value)))
    .slice(0, query.limit)
    .map(row => pick(row as any, query.columns));
}
