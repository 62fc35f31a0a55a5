/*
 * Maps the putaway calls to the rules of the chosen warehouse, which do the checking.
 */
import type { Call, Operations } from '../call';

export const putawayOperations: Operations = {
  'GET /wms/vk/putaway/getReceiptContainerByLpn': {
    run: ({ warehouse, body }: Call<{ lpn: string }>) => warehouse.putaway.lookUp(body.lpn),
  },
  'GET /wms/vk/putaway/getTaskDetail/*': {
    reply: 'raw',
    // Task work is asked first, with the tail as text; what it does not know is sought as a
    // putaway task, by number.
    run: ({ warehouse, tail }) => warehouse.taskWork.find(tail) ?? warehouse.putaway.task(Number(tail)),
  },
  'POST /wms/inbound/checkIn/unlocate': {
    run: ({ warehouse, body: [id] }: Call<number[]>) => warehouse.putaway.unlocate(id),
  },
  'POST /wms/vk/putaway/quickPutaway': { run: ({ warehouse, body }) => warehouse.putaway.putAway(body) },
  'POST /wms/vk/putaway/quickPutawayShort': {
    run: ({ warehouse, body }) => warehouse.putaway.putAwayShort(body),
  },
};
