import { Refusal } from '@core/records/reply';
import { once } from 'es-toolkit';
import type { PickingTaskDetail, SerialNumberEntry, TaskListingPref } from '../records';
import { holder, leftToPick, locationToPickFrom, markPicked } from '../records/picking-details';
import { isOpen } from '../records/status';
import type { FlowTools } from '../steps/flow-tools';
import type { Services } from '../steps/service-clients';
import {
  byQuantityLeft,
  Moved,
  isSamePlace,
  placeIfMoved,
  provided,
  recordOf,
  type Booking,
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
 * Finds a place where one of the details lies now that is none of those which the operator `knows`; mostly that is the
 * one where they all lay. It is asked once for all that one press books: he is told before the first of them.
 */
export const movedAmong = (
  details: PickingTaskDetail[],
  knows = (_: PickingTaskDetail): (string | undefined)[] => [locationToPickFrom(details[0])],
): ((server: Services) => Promise<string | undefined>) =>
  once(async server => {
    const now = await Promise.all(details.map(({ id }) => readDetail(server, id)));
    const moved = details.map((detail, index) =>
      placeIfMoved(now[index] && locationToPickFrom(now[index]), ...knows(detail)),
    );
    return moved.find(place => place);
  });

/** Books a pick of one detail, or of several. One of several picks comes with the `findMoved` that they share. */
async function bookPick<Request extends PickRequest, Reply>(
  { book }: FlowTools,
  details: PickingTaskDetail[],
  request: Request,
  post: Booking<Request, Reply>['post'],
  findMoved = movedAmong(details),
): Promise<Outcome<Reply>> {
  const goods = goodsOf(details[0], request.qty);
  const ids = details.map(({ id }) => id);
  const before = leftToPick(details);
  const outcome = await book<Request, Reply>({
    about: details.map(aboutPick),
    request,
    goods,
    findMoved,
    post,
    async look(server, { qty }, loginName) {
      const now = await Promise.all(ids.map(id => readDetail(server, id)));
      if (!now.every(isCounted)) return 'unclear';
      const isOwn =
        now.some(detail => !holder(detail, loginName)) &&
        !now.some(detail => placeIfMoved(locationToPickFrom(detail), goods.from));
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
  findMoved?: ReturnType<typeof movedAmong>,
) =>
  bookPick(
    tools,
    [detail],
    { pickMethod: 'DEFAULT', taskDetailId: detail.id, ...pick },
    ({ base }, request) => base.confirmPickingTaskDetail(request),
    findMoved,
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
 * The tries of one form to put its details, one after the other, on a transit location. After a lost reply the next
 * try goes on where the last one ended; after a refusal it starts from the first, since the operator may have had to
 * choose another place. Goods that a colleague has put stay where they are: the operator is told, and goes on.
 */
export function transitPut(details: PickingTaskDetail[]) {
  /** What lies elsewhere on a transit location is there by the hand of a colleague. */
  const putOn = new Map<PickingTaskDetail, string>();
  let startsAnew = false;

  return async ({ art, book, user }: FlowTools, locationCode: string): Promise<void> => {
    const rest = details.filter(detail => startsAnew || putOn.get(detail) !== locationCode);
    const findMoved = movedAmong(rest, detail => [detail.fromLoc, putOn.get(detail), locationCode]);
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
        findMoved,
        post: ({ orlend }, request) => orlend.putTaskOnTransitLocation(request),
        look: async (server, { taskDetailId }) => {
          const found = await readDetail(server, taskDetailId);
          if (!found) return 'unclear';
          const now = found.fromTransitLoc || '';
          if (isSamePlace(now, locationCode)) return 'in';
          return now === before ? 'not in' : 'unclear';
        },
      });

    try {
      for (const detail of rest) {
        if (!(await put(detail)).isAsAsked) return;
        putOn.set(detail, (detail.fromTransitLoc = locationCode));
      }
    } catch (failure) {
      startsAnew = failure instanceof Refusal;
      if (!(failure instanceof Moved)) throw failure;
      await art.showAlert({ title: 'Booking', text: failure.message });
    }
  };
}
