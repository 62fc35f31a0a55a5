import { choose, loop } from '@core/flow/steps';
import { aboutPicking } from '../../warehouse/booking/shipment-picking';
import { page } from '../../warehouse/contracts/page-contracts';
import type { PickingTaskDetail } from '../../warehouse/records';
import { isOpen } from '../../warehouse/records/status';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import type { PickingPayload, PickingStep } from './payload';

/** Brings a detail, which is an entry of the list itself, up to what the server holds. */
async function readAgain(currentTaskDetail: PickingTaskDetail, { orlend, afresh }: FlowTools): Promise<void> {
  const taskDetail = await afresh(
    () => orlend.getPickingTaskDetailById({ taskDetailId: currentTaskDetail.id }),
    () => aboutPicking([currentTaskDetail]),
  );
  await orlend.updateTaskDetail({ taskDetail, currentTaskDetail });
}

async function readStaleDetail(p: PickingPayload, tools: FlowTools): Promise<void> {
  if (p.staleDetail) await readAgain(p.staleDetail, tools);
  p.staleDetail = undefined;
}

const pickChosenDetail: PickingStep[] = [
  async (p, { orlend }) => {
    await orlend.assignPickingTaskOwner({ pickedTaskDetail: p.currentTaskDetail });
    p.staleDetail = p.currentTaskDetail;
  },
  page('RZNPicking_2_4_4_6_5_5_3_3_3', 'OrlendReceivingNextHandset.KVR.page:OrlendPickingVerificationPage', {
    body: p => ({ taskDetail: p.currentTaskDetail, pickedTaskListingPref: p.pickedTaskListingPref }),
  }),
  (p, tools) => tools.tryTo(readStaleDetail(p, tools)),
];

/** The details of a group on a transit location go to their shipment one by one; each page books its own. */
export const pickOneByOne: PickingStep[] = [
  p => {
    p.pickingTaskListPagination = {};
    p.staleDetail = undefined;
  },
  loop('RZNPicking_2_4_4_6_5_5_3_3', p => p.currentGroupedTaskDetail.detailList.some(isOpen), [
    (p, { orlend }) =>
      orlend.convertGroupedPickingTaskDetailQty({ groupedTaskDetailList: [p.currentGroupedTaskDetail] }),
    page('RZNPicking_2_4_4_6_5_5_3_3_1', 'OrlendReceivingNextHandset.KVR.page:OrlendPickingTaskListPage', {
      body: p => ({
        pickedShipment: p.pickedShipment,
        pickingTaskDetailList: p.currentGroupedTaskDetail.detailList,
        listPagination: p.pickingTaskListPagination,
      }),
      take: (p, detail) => (p.currentTaskDetail = detail),
    }),
    // After Back the list may still offer a detail that was booked meanwhile.
    readStaleDetail,
    choose(p => (isOpen(p.currentTaskDetail) ? pickChosenDetail : undefined)),
  ]),
];
