import { choose } from '@core/flow/steps';
import { difference, sortBy } from 'es-toolkit';
import {
  changeAmong,
  goodsOf,
  makeHisOwn,
  pickDetail,
  pickPartOf,
  readDetail,
} from '../../warehouse/booking/shipment-picking';
import { page } from '../../warehouse/contracts/page-contracts';
import { holder, isOwn, leftToPick, piecesLeft } from '../../warehouse/records/picking-details';
import { serialEntries } from '../../warehouse/records/serial-numbers';
import { isOpen } from '../../warehouse/records/status';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { groupOf } from './grouping';
import type { PickingPayload, PickingStep } from './payload';
import { ALL_OF_IT, isPickedInParts } from './pick-quantities';

const tracksSerialNumbers = (p: PickingPayload) => !!Number(p.currentGroupedTaskDetail.trackSerialNum);

const awaitsSerialNumbers = (p: PickingPayload) =>
  tracksSerialNumbers(p) && !p.isGroupBooked && piecesLeft(p.currentGroupedTaskDetail.detailList) > 0;

/**
 * Finds out who holds the group by now, before any of it is taken: with a part in each hand, the operator and a colleague
 * would both be told for ever that the other has it. Where it has come to that, he picks his own part.
 */
async function settleOwners(p: PickingPayload, tools: FlowTools): Promise<void> {
  const { loginName } = tools.user;
  const group = p.currentGroupedTaskDetail;
  const open = group.detailList.filter(isOpen);
  // A single detail he gets, or he does not; what is picked in parts belongs to nobody.
  if (open.length < 2 || isPickedInParts(group)) return;
  await Promise.all(
    open.map(async detail => {
      const now = await readDetail(tools, detail.id);
      // Of what is finished the server says so itself.
      if (now && isOpen(now)) detail.assignedUser = now.assignedUser;
    }),
  );
  const own = open.filter(detail => isOwn(detail, loginName));
  if (own.length && holder(group, loginName)) p.currentGroupedTaskDetail = groupOf(own);
}

/** The whole group, or a part of it, is verified once and then booked. */
export function pickGroup(prefix: string): PickingStep[] {
  const captureSerialNumbers: PickingStep[] = [
    (p, { user }) => (p.warehouseCode = user.warehouse!.value),
    page(`${prefix}_4_1_1`, 'VelkorNextHandset.KVR.page:OutboundItemSerialNumberPage', {
      body: ({ currentGroupedTaskDetail: { itemCode, trackSerialNum, detailList }, ...p }) => ({
        warehouseCode: p.warehouseCode,
        companyCode: p.pickedCompanyCode,
        itemCode,
        trackSerialNum,
        total: p.partialConfirmedQty ?? piecesLeft(detailList),
      }),
      take: (p, serialNums) => (p.serialNums = serialNums),
    }),
  ];

  const verifyAndBook: PickingStep[] = [
    async (p, { orlend, stop }) => {
      const { currentGroupedTaskDetail: groupedTaskDetail } = p;
      // What has only to be finished has no parts.
      const choice = groupedTaskDetail.fromQty
        ? await orlend.confirmPartialPick({ groupedTaskDetail })
        : ALL_OF_IT;
      if (!choice) return stop('Must choose item to continue');
      Object.assign(p, choice);
      p.serialNums = [];
      p.bookedSerialNums = [];
      p.isGroupBooked = false;
    },
    page(`${prefix}_3`, 'OrlendReceivingNextHandset.KVR.page:OrlendPickingGroupVerificationPage', {
      body: ({ partialQuantity, partialFlag, currentGroupedTaskDetail, pickedTaskListingPref }) => ({
        partialQuantity: Math.min(partialQuantity, currentGroupedTaskDetail.fromQty),
        partialFlag,
        groupedTaskDetail: currentGroupedTaskDetail,
        pickedTaskListingPref,
      }),
      take: ['partialConfirmedQty'],
    }),
    choose(p => (awaitsSerialNumbers(p) ? captureSerialNumbers : undefined)),
    async (p, tools) => {
      if (p.isGroupBooked) return;
      await (p.partialConfirmedQty === undefined
        ? bookAll(p, tools)
        : bookPart(p, tools, p.partialConfirmedQty));
    },
  ];

  return [
    settleOwners,
    async (p, { orlend }) => {
      p.hasAssignError = await orlend.assignPickingGroupTaskOwner({
        groupedTaskDetail: p.currentGroupedTaskDetail,
      });
    },
    choose(p => (p.hasAssignError ? undefined : verifyAndBook)),
  ];
}

/** After Back the form or the list shows the group again, and must offer no more than is left. */
async function countAgain({ currentGroupedTaskDetail: group }: PickingPayload, { orlend }: FlowTools) {
  Object.assign(group, groupOf(group.detailList));
  await orlend.convertGroupedPickingTaskDetailQty({ groupedTaskDetailList: [group] });
}

async function bookPart(p: PickingPayload, tools: FlowTools, qty: number): Promise<void> {
  const { detailList } = p.currentGroupedTaskDetail;
  const { reply: taskDetailMap } = await pickPartOf(tools, detailList.filter(isOpen), {
    qty,
    pickedTaskListingPref: p.pickedTaskListingPref,
    serialNums: serialEntries(p.serialNums),
  });
  p.isGroupBooked = true;
  await tools.orlend.updateTaskDetailByMap({ taskDetailMap, detailList });
  await countAgain(p, tools);
}

/** Detail by detail. A try that has failed half way is taken up at the first detail that is still open. */
async function bookAll(p: PickingPayload, tools: FlowTools): Promise<void> {
  const { user, stop } = tools;
  // What has only to be finished comes last: a server that refuses that holds up no goods.
  const open = sortBy(p.currentGroupedTaskDetail.detailList.filter(isOpen), [({ fromQty }) => !fromQty]);
  const unbooked = difference(p.serialNums, p.bookedSerialNums);
  if (tracksSerialNumbers(p) && unbooked.length !== piecesLeft(open)) return stop('Invalid serial number');

  const prepare = changeAmong(open, { needed: () => leftToPick(open) });
  for (const detail of open) {
    const serialNums = unbooked.splice(0, piecesLeft([detail]));
    const pick = {
      qty: detail.fromQty,
      pickedTaskListingPref: p.pickedTaskListingPref,
      serialNums: serialEntries(serialNums),
    };
    const { isAsAsked } = await pickDetail(tools, detail, pick, {
      unbooked: () => goodsOf(detail, leftToPick(open)),
      claim: server => makeHisOwn(server, detail, user.loginName),
      prepare,
    });
    await countAgain(p, tools);
    if (!isAsAsked) break;
    p.bookedSerialNums.push(...serialNums);
  }
  p.isGroupBooked = true;
}
