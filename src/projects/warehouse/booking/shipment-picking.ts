import { Refusal } from '@core/records/reply';
import type { PartialPickReply, PickingTaskDetail, SerialNumberEntry, TaskListingPref } from '../records';
import { holder, leftToPick, locationToPickFrom, markPicked } from '../records/picking-details';
import { isOpen } from '../records/status';
import type { FlowTools } from '../steps/flow-tools';
import type { Services } from '../steps/service-clients';
import { byQuantityLeft, provided, recordOf, type Finding, type Goods, type Outcome } from './booking';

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

const eachesOf = ({ booked }: Outcome) => Number(booked?.quantity ?? 0);

const readDetail = async ({ orlend }: Services, taskDetailId: number) =>
  recordOf(taskDetailId, await orlend.getPickingTaskDetailById({ taskDetailId }));

const isCounted = (detail?: PickingTaskDetail): detail is PickingTaskDetail =>
  !!detail && (detail.fromQty != null || !isOpen(detail));

async function lookAtPick(
  server: Services,
  ids: number[],
  { before, qty, loginName }: { before: number; qty: number; loginName: string },
): Promise<Finding<never>> {
  const now = await Promise.all(ids.map(id => readDetail(server, id)));
  if (!now.every(isCounted)) return 'unclear';
  const isOwn = now.some(detail => !holder(detail, loginName));
  return provided(isOwn, byQuantityLeft(before, qty, leftToPick(now)));
}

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
    look: (server, { taskDetailId, qty }, loginName) =>
      lookAtPick(server, [taskDetailId], { before, qty, loginName }),
  });
  markPicked([detail], eachesOf(outcome));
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
    look: (server, { taskDetailIds, qty }, loginName) =>
      // A server that takes more than is open cannot have lowered the details by more than that.
      lookAtPick(server, taskDetailIds, { before, qty: Math.min(qty, before), loginName }),
  });
  markPicked(details, eachesOf(outcome));
  return outcome;
}

/**
 * The tries of one form to put its details, one after the other, on a transit location. After a lost reply the next
 * try goes on where the last one ended; after a refusal it starts from the first, since the operator may have had to
 * choose another place.
 */
export function transitPut(details: PickingTaskDetail[]) {
  const lieAt = new Map<PickingTaskDetail, string>();

  return async ({ book, user }: FlowTools, locationCode: string): Promise<void> => {
    const put = (detail: PickingTaskDetail, before = detail.fromTransitLoc || '') =>
      book({
        // None of them is moved while it is unknown where another one lies.
        about: details.map(aboutPut),
        request: {
          userCode: user.loginName,
          warehouseCode: user.warehouse!.value,
          taskDetailId: detail.id,
          locationCode,
        },
        goods: { ...goodsOf(detail, detail.fromQty), to: locationCode },
        post: ({ orlend }, request) => orlend.putTaskOnTransitLocation(request),
        look: async (server, { taskDetailId }) => {
          const found = await readDetail(server, taskDetailId);
          if (!found) return 'unclear';
          const now = found.fromTransitLoc || '';
          if (now.toUpperCase() === locationCode.toUpperCase()) return 'in';
          return now === before ? 'not in' : 'unclear';
        },
      });

    try {
      for (const detail of details.filter(detail => lieAt.get(detail) !== locationCode)) {
        if (!(await put(detail)).isAsAsked) return;
        lieAt.set(detail, (detail.fromTransitLoc = locationCode));
      }
    } catch (failure) {
      if (failure instanceof Refusal) lieAt.clear();
      throw failure;
    }
  };
}
