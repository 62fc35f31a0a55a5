import { choose, loop } from '@core/flow/steps';
import { aboutPicking } from '../../warehouse/booking/shipment-picking';
import { page } from '../../warehouse/contracts/page-contracts';
import { isOpen } from '../../warehouse/records/status';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import type { PickingPayload, PickingStep } from './payload';

/** Brings the detail, which is an entry of the list itself, up to what the server holds. */
async function readDetail({ currentTaskDetail }: PickingPayload, { orlend }: FlowTools): Promise<void> {
  const taskDetail = await orlend.getPickingTaskDetailById({ taskDetailId: currentTaskDetail.id });
  await orlend.updateTaskDetail({ taskDetail, currentTaskDetail });
}

const pickChosenDetail: PickingStep[] = [
  (p, { orlend }) => orlend.assignPickingTaskOwner({ pickedTaskDetail: p.currentTaskDetail }),
  page('RZNPicking_2_4_4_6_5_5_3_3_3', 'OrlendReceivingNextHandset.KVR.page:OrlendPickingVerificationPage', {
    body: p => ({ taskDetail: p.currentTaskDetail, pickedTaskListingPref: p.pickedTaskListingPref }),
  }),
  (p, tools) => tools.tryTo(readDetail(p, tools)),
];

/** The details of a group on a transit location go to their shipment one by one; each page books its own. */
export const pickOneByOne: PickingStep[] = [
  p => (p.pickingTaskListPagination = {}),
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
    (p, tools) =>
      tools.afresh(
        async isAgain => isAgain && readDetail(p, tools),
        () => aboutPicking([p.currentTaskDetail]),
      ),
    choose(p => (isOpen(p.currentTaskDetail) ? pickChosenDetail : undefined)),
  ]),
];
