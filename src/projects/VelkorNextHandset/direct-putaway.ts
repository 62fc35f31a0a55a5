/*
 * Lets an operator put a received container away at a place of his own choice, one after another.
 * Each round takes an LPN, looks up the open container and its putaway task, gives up the place
 * reserved by that task, and hands the fresh container to the shared putaway steps. Whatever rules
 * the container out stops the round with a message.
 */
import { always, loop } from '@core/flow/steps';
import { aboutContainer } from '../warehouse/booking/inbound';
import { page } from '../warehouse/contracts/page-contracts';
import { flow } from '../warehouse/steps/project-flow';
import { putAway, type PutawayPayload } from '../warehouse/steps/put-away';
import type { ReceiptContainer } from '../warehouse/records';
import { isDone } from '../warehouse/records/status';

interface DirectPutawayPayload extends PutawayPayload {
  LPN: string;
  currentReceiptContainer: ReceiptContainer;
}

export const DirectPutaway = flow<DirectPutawayPayload>(() => [
  loop('DirectPutaway_1', always, [
    page('DirectPutaway_1_1', 'VelkorNextHandset.KVR.page:LPNPage', { take: ['LPN'] }),
    async (p, { afresh, base, stop }) => {
      const query = () => base.queryReceiptContainer({ containerCode: p.LPN });
      const [found] = (await afresh(query, () => aboutContainer(p.LPN))) ?? [];
      if (!found) return stop('No matching record found');

      const [task] = (await base.queryOpenReceiptPutawayTaskDetail({ receiptContainerId: found.id })) ?? [];
      // This must come before unlocate, so that a finished task keeps its place.
      if (isDone(task?.status)) return stop('Task has already been completed.');
      if (task) {
        await base.getPutawayTaskDetailById({ taskDetailId: task.id });
        // The operator chooses the place now, so the one that was kept is given up.
        await base.unlocate([found.id]);
      }

      const container = (await base.getReceiptContainerByLpn({ lpn: p.LPN }))?.container;
      if (!container) return stop('No matching record found');
      // The later steps work with the LPN as it was entered, not with the server's spelling.
      p.currentReceiptContainer = { ...container, containerCode: p.LPN };
    },
    ...putAway<DirectPutawayPayload>('DirectPutaway_1_10', p => p.currentReceiptContainer),
  ]),
]);
