import { once } from 'es-toolkit';
import type { PickingTaskDetail, SerialNumberEntry, TaskListingPref } from '../records';
import { isSameCode } from '../records/codes';
import {
  canBeHisWork,
  isTaken,
  leftToPick,
  locationToPickFrom,
  markPicked,
} from '../records/picking-details';
import { isOpen } from '../records/status';
import { atLeastNothing } from '../records/work-rows';
import type { FlowTools } from '../steps/flow-tools';
import type { Services } from '../steps/service-clients';
import {
  byQuantityLeft,
  ifOther,
  isChange,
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

/** What differs from pick to pick. */
type Circumstances = Pick<Booking, 'claim' | 'prepare' | 'unbooked'>;

const aboutPick = ({ id }: PickingTaskDetail) => `pick ${id}`;
const aboutPut = ({ id }: PickingTaskDetail) => `transit put ${id}`;

/** All that can be booked from these details, for `afresh`. */
export const aboutPicking = (details: PickingTaskDetail[]): string[] =>
  details.flatMap(detail => [aboutPick(detail), aboutPut(detail)]);

export const goodsOf = (detail: PickingTaskDetail, quantity: number): Goods => ({
  quantity,
  item: detail.itemName ?? detail.itemCode,
  from: locationToPickFrom(detail),
});

export async function readDetail({ orlend }: Services, taskDetailId: number) {
  const found = recordOf(taskDetailId, await orlend.getPickingTaskDetailById({ taskDetailId }));
  return found && atLeastNothing(found);
}

/** Writes the owner into the record itself, so that every list which holds it shows him. */
export async function acquireDetail(
  { orlend }: Services,
  detail: PickingTaskDetail,
  userCode: string,
): Promise<void> {
  await orlend.acquireTask({ taskDetailId: detail.id, userCode });
  detail.assignedUser = userCode;
}

/** The same, unless the server has it under his very name. */
export const makeHisOwn: typeof acquireDetail = async (server, detail, loginName) =>
  isTaken(detail, loginName) ? undefined : acquireDetail(server, detail, loginName);

const isCounted = (detail?: PickingTaskDetail): detail is PickingTaskDetail =>
  !!detail && (detail.fromQty != null || !isOpen(detail));

const readDetails = (server: Services, details: PickingTaskDetail[]) =>
  Promise.all(details.map(({ id }) => readDetail(server, id)));

/**
 * Whether the details are of another lot `now`, or at a place that is none of those which the operator `knows`; mostly
 * that is the one where they all lay. Or whether less of them is left than the eaches `needed`.
 */
function changeIn(
  now: (PickingTaskDetail | undefined)[],
  details: PickingTaskDetail[],
  {
    needed = (): number => 0,
    field = 'locationCode',
    knows = (_: PickingTaskDetail): (string | undefined)[] => [locationToPickFrom(details[0])],
  } = {},
): Change | undefined {
  const changes: Change[] = details.map((detail, index) => ({
    place: ifOther(now[index] && locationToPickFrom(now[index]), ...knows(detail)),
    lot: ifOther(now[index]?.lot, detail.lot),
    field,
  }));
  if (now.every(isCounted) && leftToPick(now) < needed()) changes.push({ left: leftToPick(now), field });
  return changes.find(isChange);
}

/** Asked once for all that one press books: the operator is told before the first of them. */
export const changeAmong = (
  details: PickingTaskDetail[],
  options?: Parameters<typeof changeIn>[2],
): ((server: Services) => Promise<Change | undefined>) =>
  once(async server => changeIn(await readDetails(server, details), details, options));

/** Books a pick of one detail, or of several. */
async function bookPick<Request extends PickRequest, Reply>(
  { book }: FlowTools,
  details: PickingTaskDetail[],
  request: Request,
  post: Booking<Request, Reply>['post'],
  more: Circumstances = {},
): Promise<Outcome<Reply>> {
  const goods = goodsOf(details[0], request.qty);
  /** What is open of them when they go out, and how much. */
  let [open, before] = [details, 0];
  const outcome = await book<Request, Reply>({
    about: details.map(aboutPick),
    request,
    goods,
    prepare: changeAmong(details),
    ...more,
    post(server, request) {
      open = details.filter(isOpen);
      before = leftToPick(open);
      return post(server, request);
    },
    async look(server, { qty }, loginName) {
      const now = await readDetails(server, open);
      if (!now.every(isCounted)) return 'unclear';
      const isOwn =
        now.some(detail => canBeHisWork(detail, loginName)) &&
        !now.some(detail => ifOther(locationToPickFrom(detail), goods.from));
      // Where nothing was left, only the status tells that a detail is finished.
      if (!before) return provided(isOwn, now.some(isOpen) ? 'not in' : 'in');
      // A server that takes more than is open cannot have lowered the details by more than that.
      return provided(isOwn, byQuantityLeft(before, Math.min(qty, before), leftToPick(now)));
    },
  });
  if (outcome.booked) markPicked(details, Number(outcome.booked.quantity));
  return outcome;
}

export const pickDetail = (
  tools: FlowTools,
  detail: PickingTaskDetail,
  pick: PickRequest,
  more?: Circumstances,
) =>
  bookPick(
    tools,
    [detail],
    { pickMethod: 'DEFAULT', taskDetailId: detail.id, ...pick },
    ({ base }, request) => base.confirmPickingTaskDetail(request),
    more,
  );

/**
 * The server spends the quantity over the open `details`, in their order. Were one among them that a colleague has just
 * finished, it would turn all of them down; and one of which more was picked than planned would be set off against them.
 */
export const pickPartOf = (tools: FlowTools, details: PickingTaskDetail[], pick: PickRequest) =>
  bookPick(
    tools,
    details,
    { pickMethod: 'DEFAULT', ...pick },
    ({ base }, request) =>
      base.confirmPartialPickingTaskDetail({
        ...request,
        taskDetailIds: details.filter(detail => isOpen(detail) && detail.fromQty !== 0).map(({ id }) => id),
      }),
    {
      async prepare(server) {
        const now = await readDetails(server, details);
        const change = changeIn(now, details, { needed: () => pick.qty });
        if (!change && now.every(isCounted))
          now.forEach(({ status, fromQty }, index) => Object.assign(details[index], { status, fromQty }));
        return change;
      },
    },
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
  const notThere = () => details.filter(({ fromTransitLoc }) => !isSameCode(fromTransitLoc, locationCode));
  const rest = notThere();
  const prepare = changeAmong(rest, {
    needed: () => leftToPick(rest),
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
      unbooked: () => ({ ...goodsOf(detail, leftToPick(notThere())), to: locationCode }),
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
