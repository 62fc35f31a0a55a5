import { once } from 'es-toolkit';
import type { PickingTaskDetail, SerialNumberEntry, TaskListingPref } from '../records';
import { holder, leftToPick, locationToPickFrom, markPicked } from '../records/picking-details';
import { isOpen } from '../records/status';
import type { FlowTools } from '../steps/flow-tools';
import type { Services } from '../steps/service-clients';
import {
  byQuantityLeft,
  ifOther,
  isChange,
  isSameCode,
  provided,
  recordOf,
  type Booking,
  type Change,
  type Goods,
  type Outcome,
} from './booking';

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

const readDetail = async ({ orlend }: Services, taskDetailId: number) =>
  recordOf(taskDetailId, await orlend.getPickingTaskDetailById({ taskDetailId }));

const isCounted = (detail?: PickingTaskDetail): detail is PickingTaskDetail =>
  !!detail && (detail.fromQty != null || !isOpen(detail));

/**
 * Finds out whether the details are of another lot now, or at a place that is none of those which the operator `knows`;
 * mostly that is the one where they all lay. Where one press books `all` of them, there must be as much as he has on his
 * screen, too. It is asked once for all that one press books: he is told before the first of them.
 */
export const changeAmong = (
  details: PickingTaskDetail[],
  {
    all = false,
    field = 'locationCode',
    knows = (_: PickingTaskDetail): (string | undefined)[] => [locationToPickFrom(details[0])],
  } = {},
): ((server: Services) => Promise<Change | undefined>) =>
  once(async server => {
    const now = await Promise.all(details.map(({ id }) => readDetail(server, id)));
    const changes: Change[] = details.map((detail, index) => ({
      place: ifOther(now[index] && locationToPickFrom(now[index]), ...knows(detail)),
      lot: ifOther(now[index]?.lot, detail.lot),
      field,
    }));
    if (all && now.every(isCounted) && leftToPick(now) < leftToPick(details))
      changes.push({ left: leftToPick(now), field });
    return changes.find(isChange);
  });

/** Books a pick of one detail, or of several. */
async function bookPick<Request extends PickRequest, Reply>(
  { book }: FlowTools,
  details: PickingTaskDetail[],
  request: Request,
  post: Booking<Request, Reply>['post'],
  prepare = changeAmong(details),
): Promise<Outcome<Reply>> {
  const goods = goodsOf(details[0], request.qty);
  const ids = details.map(({ id }) => id);
  const before = leftToPick(details);
  const outcome = await book<Request, Reply>({
    about: details.map(aboutPick),
    request,
    goods,
    prepare,
    post,
    async look(server, { qty }, loginName) {
      const now = await Promise.all(ids.map(id => readDetail(server, id)));
      if (!now.every(isCounted)) return 'unclear';
      const isOwn =
        now.some(detail => !holder(detail, loginName)) &&
        !now.some(detail => ifOther(locationToPickFrom(detail), goods.from));
      // A server that takes more than is open cannot have lowered the details by more than that.
      return provided(isOwn, byQuantityLeft(before, Math.min(qty, before), leftToPick(now)));
    },
  });
  markPicked(details, Number(outcome.booked?.quantity ?? 0));
  return outcome;
}

export const pickDetail = (
  tools: FlowTools,
  detail: PickingTaskDetail,
  pick: PickRequest,
  prepare?: Booking['prepare'],
) =>
  bookPick(
    tools,
    [detail],
    { pickMethod: 'DEFAULT', taskDetailId: detail.id, ...pick },
    ({ base }, request) => base.confirmPickingTaskDetail(request),
    prepare,
  );

/** The server spends the quantity over the open `details`, in their order. */
export const pickPartOf = (tools: FlowTools, details: PickingTaskDetail[], pick: PickRequest) =>
  bookPick(
    tools,
    details,
    { pickMethod: 'DEFAULT', taskDetailIds: details.map(({ id }) => id), ...pick },
    ({ base }, request) => base.confirmPartialPickingTaskDetail(request),
  );

/**
 * Puts details, one after the other, on a transit location. What lies there already stays as it is. Goods that a
 * colleague has put elsewhere stay there, too, and the operator is told.
 */
export async function putOnTransit(
  { book, user }: FlowTools,
  details: PickingTaskDetail[],
  locationCode: string,
): Promise<void> {
  const rest = details.filter(({ fromTransitLoc }) => !isSameCode(fromTransitLoc, locationCode));
  const prepare = changeAmong(rest, {
    field: 'fromTransitLoc',
    knows: ({ fromLoc, fromTransitLoc }) => [fromLoc, fromTransitLoc, locationCode],
  });
  for (const detail of rest) {
    const before = detail.fromTransitLoc || '';
    const { isAsAsked } = await book({
      // None of them is moved while it is unknown where another one lies.
      about: details.map(aboutPut),
      request: {
        userCode: user.loginName,
        warehouseCode: user.warehouse!.value,
        taskDetailId: detail.id,
        locationCode,
      },
      goods: { ...goodsOf(detail, detail.fromQty), to: locationCode },
      prepare,
      post: ({ orlend }, request) => orlend.putTaskOnTransitLocation(request),
      look: async (server, { taskDetailId }) => {
        const found = await readDetail(server, taskDetailId);
        if (!found) return 'unclear';
        const now = found.fromTransitLoc || '';
        if (isSameCode(now, locationCode)) return 'in';
        return now === before ? 'not in' : 'unclear';
      },
    });
    if (!isAsAsked) return;
    detail.fromTransitLoc = locationCode;
  }
}
