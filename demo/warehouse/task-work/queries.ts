/*
 * Lists the tasks and carts that have work for the operator, and looks up single task lines.
 * `openWork` builds a query from a grouping field, a test for waiting lines and the zone that
 * counts. The detail queries skip the grouping and search putaway tasks and task lines together.
 * In both kinds `meets` applies the conditions of the asking call.
 */
import { compact, groupBy, uniq } from 'es-toolkit';
import type { Asking, Queries, Query } from '../query';
import { COMPLETED, OPEN } from '../status';
import type { Warehouse } from '../warehouse';
import { PICKED, type TaskLine } from './rules';

const joined = ['assignedUser', 'fromLoc', 'fromZone', 'toLoc', 'toZone'] as const;

/** One row for each task or cart with a line that waits for the operator; it tells of all their lines. */
const openWork = (
  by: 'taskCode' | 'pickingCartCode',
  waits: (line: TaskLine) => boolean,
  zone: 'fromZone' | 'toZone' = 'fromZone',
): Query => ({
  rows({ taskWork }: Warehouse, { meets }: Asking) {
    // One and the same line must pass all of these tests for its group to be listed. The zone is
    // wrapped as `zoneCode` because a line only has `fromZone` and `toZone`. A line without a user
    // skips the last test.
    const isOffered = (line: TaskLine) =>
      waits(line) &&
      meets(line) &&
      meets(line, 'TaskPointCut') &&
      meets({ zoneCode: line[zone] }, 'LocationZonePointCut') &&
      (!line.assignedUser || meets(line, 'ReadonlyCurrentAssignedUserPointCut'));

    // Lines without the grouping field are dropped first, or they would form a group called
    // "undefined". The surviving groups keep all their lines, so a task with one waiting line from
    // zone A and a finished one from zone B shows "A,B". For a cart, `id` and `code` come from its
    // first line only, and its columns leave them out.
    return Object.values(
      groupBy(
        taskWork.lines.filter(line => line[by]),
        line => line[by]!,
      ),
    )
      .filter(lines => lines.some(isOffered))
      .map(lines => ({
        id: lines[0].taskId,
        code: lines[0].taskCode,
        status: OPEN,
        pickingCartCode: lines[0].pickingCartCode,
        ...Object.fromEntries(
          joined.map(field => [field, uniq(compact(lines.map(line => line[field]))).join(',')]),
        ),
      }));
  },
  conditions: [
    'warehouseCode',
    'taskType',
    'internalTaskType',
    'companyCode',
    'assignedUser',
    'pickingCartCode',
    'zoneCode',
  ],
  columns: [...(by === 'taskCode' ? ['id', 'code', 'status'] : [by]), ...joined],
});

/**
 * Counts every status but COMPLETED, while the replenishment queries ask for one exact status.
 */
const isOpen = ({ status }: TaskLine) => status !== COMPLETED;

const place = ['fromLoc', 'toLoc', 'fromLPN', 'toLPN', 'fromZone', 'toZone', 'currentLoc', 'currentLPN'];
const lineColumns = [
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

const lines: Query['rows'] = ({ putaway, taskWork }, { meets }) =>
  [...putaway.tasks, ...taskWork.lines].filter(line => meets(line));

/**
 * The tests passed here look at the status alone; telling kinds of task apart is left to
 * conditions such as `taskType`. A replenishment task with one line OPEN and another PICKED can
 * appear in both of its lists.
 */
export const taskWorkQueries: Queries = {
  'VelkorNextHandset.KVR.query:OpenPickingTaskQuery': openWork('taskCode', isOpen),
  'VelkorNextHandset.KVR.query:OpenPutawayTaskQuery': openWork('taskCode', isOpen, 'toZone'),
  'VelkorNextHandset.KVR.query:OpenReplenishmentTaskQuery': openWork(
    'taskCode',
    ({ status }) => status === OPEN,
  ),
  'VelkorNextHandset.KVR.query:OpenReplenishmentPutawayTaskQuery': openWork(
    'taskCode',
    ({ status }) => status === PICKED,
  ),
  'VelkorNextHandset.KVR.query:OpenPickingTaskCartQuery': openWork('pickingCartCode', isOpen),
  'VelkorNextHandset.KVR.query:OpenPutawayTaskCartQuery': openWork('pickingCartCode', isOpen, 'toZone'),

  'VelkorNextBase.KVR.query:TaskDetailQuery': {
    rows: lines,
    conditions: ['id'],
    columns: lineColumns,
    limit: 1,
  },
  'VelkorNextBase.KVR.query:TaskDetailListQuery': {
    rows: lines,
    conditions: ['taskCode', 'companyCode', 'warehouseCode'],
    columns: [
      ...lineColumns,
      ...['taskCode', 'itemCode', 'itemName', 'lot', 'pickSeq'],
      ...['verifyItem', 'verifyLocation', 'verifyQuantity', 'verifyLpn', 'verifyCartPos'],
    ],
  },
};
