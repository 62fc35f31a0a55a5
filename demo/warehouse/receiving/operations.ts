/*
 * Maps the calls of check-in and receiving to the receiving rules of the chosen warehouse. Several
 * paths share one function, since both screens ask for the same receipts and lines.
 */
import type { Call, Operations } from '../call';

type ReceiptCall = Call<{ receiptCode: string }>;

const getReceipt = ({ warehouse, body }: ReceiptCall) => warehouse.receiving.linesOf(body.receiptCode);
/**
 * The same line goes out in an envelope for check-in and bare for receiving; the `reply` of the
 * row decides.
 */
const getReceiptDetail = ({ warehouse, tail }: Call) => warehouse.receiving.line(Number(tail));

export const receivingOperations: Operations = {
  'GET /wms/vk/checkIn/pref': { reply: 'raw', run: ({ warehouse }) => warehouse.receiving.preferences },
  'POST /wms/vk/checkIn/getReceipt': { run: getReceipt },
  'POST /wms/vk/receiving/getReceipt': { run: getReceipt },
  'POST /wms/vk/receiving/getReceiptInContainer': {
    // Keeps the lines that have at least one container, be it at the dock or already put away.
    run: ({ warehouse, body }: ReceiptCall) =>
      warehouse.receiving
        .linesOf(body.receiptCode)
        .filter(({ id }) => warehouse.receiving.containersOf(id).length > 0),
  },
  'GET /wms/vk/checkIn/getReceiptDetail/*': { run: getReceiptDetail },
  'GET /wms/vk/receiving/getReceiptDetail/*': { reply: 'raw', run: getReceiptDetail },
  'GET /wms/vk/receiving/container/*': {
    run: ({ warehouse, tail }) => warehouse.receiving.containersOf(Number(tail)),
  },
  'POST /wms/vk/serialNumber/checkSerialNumberWhenRec': {
    run: ({ warehouse, body }) => warehouse.receiving.knownSerialNumbers(body),
  },
  'POST /wms/vk/checkIn/confirm': { run: ({ warehouse, body }) => warehouse.receiving.checkIn(body) },
  'POST /wms/vk/receiving/cancelCheckIn': {
    // The body is a list of ids, of which the first is cancelled.
    run: ({ warehouse, body: [id] }: Call<number[]>) => warehouse.receiving.cancelCheckIn(id),
  },
};
