import { Refusal } from '@core/records/reply';
import type { PartialPickReply, PickingTaskDetail, SerialNumberEntry, TaskListingPref } from '../records';
import { leftToPick, locationToPickFrom, markPicked } from '../records/picking-details';
import type { FlowTools } from '../steps/flow-tools';
import type { Services } from '../steps/service-clients';
import { byQuantityLeft, type Goods, type Outcome } from './booking';

/**
 * The bookings of shipment picking, for the flow and for the pagelets that post by themselves. Each throws when
 * nothing is booked, and otherwise brings the details it was given up to date at once.
 */

interface PickRequest {
  /** Eaches. */
  qty: number;
  pickedTaskListingPref: TaskListingPref;
  serialNums?: SerialNumberEntry[];
}

const aboutPick = ({ id }: PickingTaskDetail) => `pick ${id}`;
const aboutPut = ({ id }: PickingTaskDetail) => `transit put ${id}`;

/** All that can be booked from these details, for `afresh`. */
export const aboutPicking = (details: PickingTaskDetail[]): string[] =>
  details.flatMap(detail => [aboutPick(detail), aboutPut(detail)]);

const goodsOf = (detail: PickingTaskDetail, quantity: number): Goods => ({
  quantity,
  item: detail.itemName ?? detail.itemCode,
  from: locationToPickFrom(detail),
});

const readDetails = ({ orlend }: Services, ids: number[]) =>
  Promise.all(ids.map(taskDetailId => orlend.getPickingTaskDetailById({ taskDetailId })));

export async function pickDetail(
  { book }: FlowTools,
  detail: PickingTaskDetail,
  pick: PickRequest,
): Promise<Outcome> {
  const before = leftToPick([detail]);
  const outcome = await book({
    about: aboutPick(detail),
    request: { pickMethod: 'DEFAULT', taskDetailId: detail.id, ...pick },
    goods: goodsOf(detail, pick.qty),
    post: ({ base }, request) => base.confirmPickingTaskDetail(request),
    look: async (server, { taskDetailId, qty }) =>
      byQuantityLeft(before, qty, leftToPick(await readDetails(server, [taskDetailId]))),
  });
  if (outcome.isAsAsked) markPicked([detail], pick.qty);
  return outcome;
}

/** The server spends the quantity over the open `details`, in their order. */
export async function pickPartOf(
  { book }: FlowTools,
  details: PickingTaskDetail[],
  pick: PickRequest,
): Promise<Outcome<PartialPickReply>> {
  const before = leftToPick(details);
  const outcome = await book({
    about: details.map(aboutPick),
    request: { pickMethod: 'DEFAULT', taskDetailIds: details.map(({ id }) => id), ...pick },
    goods: goodsOf(details[0], pick.qty),
    post: ({ base }, request) => base.confirmPartialPickingTaskDetail(request),
    look: async (server, { taskDetailIds, qty }) =>
      // A server that takes more than is open cannot have lowered the details by more than that.
      byQuantityLeft(before, Math.min(qty, before), leftToPick(await readDetails(server, taskDetailIds))),
  });
  if (outcome.isAsAsked) markPicked(details, pick.qty);
  return outcome;
}

/**
 * Puts one detail after the other on a transit location. After a lost reply the next try goes on where this one
 * ended; after a refusal it starts from the first, since the operator may have had to choose another place.
 */
export async function putOnTransitLocation(
  { book, user }: FlowTools,
  details: PickingTaskDetail[],
  locationCode: string,
): Promise<void> {
  try {
    for (const detail of details.filter(({ fromTransitLoc }) => fromTransitLoc !== locationCode)) {
      const { isAsAsked } = await book({
        about: aboutPut(detail),
        request: {
          userCode: user.loginName,
          warehouseCode: user.warehouse!.value,
          taskDetailId: detail.id,
          locationCode,
        },
        goods: { ...goodsOf(detail, detail.fromQty), to: locationCode },
        post: ({ orlend }, request) => orlend.putTaskOnTransitLocation(request),
        look: async (server, { taskDetailId }) => {
          const [now] = await readDetails(server, [taskDetailId]);
          return now.fromTransitLoc === locationCode ? 'in' : 'not in';
        },
      });
      if (!isAsAsked) return;
      detail.fromTransitLoc = locationCode;
    }
  } catch (failure) {
    if (failure instanceof Refusal) for (const detail of details) delete detail.fromTransitLoc;
    throw failure;
  }
}
