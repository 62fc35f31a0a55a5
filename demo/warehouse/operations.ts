import type { Call } from './call';
import { quickFind } from './quick-find';

export interface Operation {
  run(call: Call): unknown;
  /** "raw": the bare value, without the envelope of `code`, `msg` and `data`. */
  reply?: 'raw';
  /** The path that the signature covers, where it is not the request's own. */
  signedPath?: string;
}

const getReceiptDetail = ({ warehouse, tail }: Call) => warehouse.line(Number(tail));

/**
 * Every call that the server answers, by verb and path. A row that asks for the `login` or the `warehouse` is open to
 * signed requests only. A "*" stands for one last segment, the `tail`.
 */
export const operations: Record<string, Operation> = {
  // Connection and signing in
  'OPTIONS /': { run: () => undefined },
  'POST /rest/auth/login': { reply: 'raw', run: ({ logins, body }) => logins.signIn(body) },
  'GET /wms/vk/login/getWarehouseList/*': {
    reply: 'raw',
    run: ({ warehouses }) => warehouses.map(({ code, name }) => ({ code, name })),
  },

  // Receiving
  'GET /wms/vk/checkIn/pref': { reply: 'raw', run: ({ warehouse }) => warehouse.preferences },
  'POST /wms/vk/receiving/getReceipt': { run: ({ warehouse, body }) => warehouse.linesOf(body.receiptCode) },
  'POST /wms/vk/receiving/getReceiptInContainer': {
    run: ({ warehouse, body }) =>
      warehouse.linesOf(body.receiptCode).filter(({ id }) => warehouse.containersOf(id).length > 0),
  },
  'GET /wms/vk/checkIn/getReceiptDetail/*': { run: getReceiptDetail },
  'GET /wms/vk/receiving/getReceiptDetail/*': { reply: 'raw', run: getReceiptDetail },
  'GET /wms/vk/receiving/container/*': { run: ({ warehouse, tail }) => warehouse.containersOf(Number(tail)) },
  'POST /wms/vk/serialNumber/checkSerialNumberWhenRec': {
    run: ({ warehouse, body }) => warehouse.knownSerialNumbers(body),
  },
  'POST /wms/vk/checkIn/confirm': { run: ({ warehouse, body }) => warehouse.checkIn(body) },
  'POST /wms/vk/receiving/cancelCheckIn': { run: ({ warehouse, body: [id] }) => warehouse.cancelCheckIn(id) },

  // Putaway
  'GET /wms/vk/putaway/getReceiptContainerByLpn': {
    run: ({ warehouse, body }) => warehouse.lookUp(body.lpn),
  },
  'GET /wms/vk/putaway/getTaskDetail/*': {
    reply: 'raw',
    run: ({ warehouse, tail }) => warehouse.task(Number(tail)),
  },
  'POST /wms/inbound/checkIn/unlocate': { run: ({ warehouse, body: [id] }) => warehouse.unlocate(id) },
  'POST /wms/vk/putaway/quickPutaway': { run: ({ warehouse, body }) => warehouse.putAway(body) },
  'POST /wms/vk/putaway/quickPutawayShort': { run: ({ warehouse, body }) => warehouse.putAwayShort(body) },

  'POST /api/quickFind/query': {
    signedPath: '/api/quickFind',
    run: ({ warehouse, body }) => quickFind(warehouse, body),
  },
};
