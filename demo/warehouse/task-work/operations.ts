/*
 * Connects the paths for picking, putaway and replenishment tasks with the rules in `taskWork`.
 * The handlers decide nothing themselves: they hand over the body and, where work is confirmed or
 * overridden, the operator. That operator comes from the login, not from the body.
 */
import type { Operations } from '../call';

export const taskWorkOperations: Operations = {
  'GET /wms/vk/pick/pref': {
    reply: 'raw',
    run: ({ warehouse }) => warehouse.taskWork.preferencesFor('SHIPMENT'),
  },
  'POST /wms/vk/pick/getTaskByTaskCode': {
    run: ({ warehouse, body }) => warehouse.taskWork.linesOfTask(body),
  },
  'POST /wms/rf/pick/getTaskByCartCode': {
    run: ({ warehouse, body }) => warehouse.taskWork.groupsOnCart(body),
  },

  'GET /wms/vk/putaway/pref': {
    reply: 'raw',
    run: ({ warehouse }) => warehouse.taskWork.preferencesFor('RECEIPT'),
  },
  'POST /wms/vk/putaway/getTaskByTaskCode': {
    // Shares `linesOfTask` with picking, so a change there touches both.
    run: ({ warehouse, body }) => warehouse.taskWork.linesOfTask(body),
  },
  'POST /wms/vk/putaway/confirm': {
    run: ({ warehouse, body, login }) => warehouse.taskWork.putAway(body, login.operator),
  },
  'POST /wms/rf/putaway/override': {
    run: ({ warehouse, body, login }) => warehouse.taskWork.override(body, login.operator),
  },

  'GET /wms/vk/replenishment/pref': {
    run: ({ warehouse }) => warehouse.taskWork.preferencesFor('REPLENISHMENT'),
  },
  'POST /wms/vk/replenishment/getPutawayTask': {
    run: ({ warehouse, body }) => warehouse.taskWork.replenishmentsBy('taskCode', body),
  },
  'POST /wms/vk/replenishment/getPutawayTaskByLpn': {
    // Same lookup as by task code, only matched on `currentLPN`.
    run: ({ warehouse, body }) => warehouse.taskWork.replenishmentsBy('currentLPN', body),
  },
  'POST /wms/vk/replenishment/confirmPick': {
    // Picking comes before putting away: the queries offer OPEN lines for the first step and
    // PICKED lines for the second.
    run: ({ warehouse, body, login }) => warehouse.taskWork.pickToReplenish(body, login.operator),
  },
  'POST /wms/vk/replenishment/confirmPutaway': {
    run: ({ warehouse, body, login }) => warehouse.taskWork.replenish(body, login.operator),
  },
};
