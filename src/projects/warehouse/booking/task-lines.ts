import { Refusal } from '@core/records/reply';
import type { TaskDetail } from '../records';
import { isExactCode, isSameCode } from '../records/codes';
import { canBeHisWork } from '../records/picking-details';
import { roundQuantity } from '../records/quantities';
import type { FlowTools } from '../steps/flow-tools';
import type { Services } from '../steps/service-clients';
import { byQuantityLeft, ifOther, naming, provided, recordOf, type Booking, type Outcome } from './booking';

/** The figure of a task line that says how much of the work is left. */
export type OpenQuantity = 'fromQty' | 'toQty';

/** A booking that works off a task line. */
export interface LineBooking<Request = unknown> extends Booking<Request, void> {
  line: TaskDetail;
  open: OpenQuantity;
  hand: NonNullable<Booking['hand']>;
  /** The line as the server holds it now; nothing when it has none any more. */
  read(server: Services): Promise<TaskDetail | undefined>;
}

export const aboutOverride = ({ id }: Pick<TaskDetail, 'id'>) => `override ${id}`;

/** What the bookings of these lines are about, for `afresh`. A pick changes what there is to put away. */
export const aboutLines = (lines: TaskDetail[]) =>
  lines.flatMap(line => [`pick ${line.id}`, `putaway ${line.id}`, aboutOverride(line)]);

/** There is a call for the line of a pick or a putaway; that of a replenishment is searched for. */
export const readLine = async ({ base }: Services, id: number) =>
  recordOf(id, await base.getPutawayTaskDetailById({ taskDetailId: id }));
const queryLine = async ({ base }: Services, id: number) => recordOf(id, await base.queryTaskDetail({ id }));

/** The lists of a replenishment bring none. */
export async function readBarcodes(server: Services, line: TaskDetail): Promise<void> {
  line.barcodes ??= (await readLine(server, line.id))?.barcodes;
}

const lineBooking =
  <Request extends { qty: number; lpn?: string }>(
    work: 'pick' | 'putaway',
    open: OpenQuantity,
    read: (server: Services, id: number) => ReturnType<LineBooking['read']>,
    post: (server: Services) => (request: Request) => Promise<void>,
  ) =>
  (line: TaskDetail, request: Request): LineBooking<Request> => {
    const [side, place] = work === 'pick' ? (['from', 'fromLoc'] as const) : (['to', 'toLoc'] as const);
    const { id, itemName: item, lot, [place]: seen } = line;
    const { qty, lpn } = request;
    let before = line[open];
    return {
      line,
      open,
      read: server => read(server, id),
      about: `${work} ${id}`,
      request,
      goods: { quantity: qty, item, lpn, [side]: seen },
      hand: { lineId: id, takes: work === 'pick' ? qty : -qty },
      async prepare(server) {
        const now = await read(server, id);
        // A colleague may have worked on the line since it was listed.
        before = now?.[open] ?? before;
        // Nobody would find the goods again.
        if (work === 'putaway' && now && !now[place] && !seen)
          throw new Refusal('No location is planned for this position.');
        return { place: ifOther(now?.[place], seen), lot: ifOther(now?.lot, lot), field: place };
      },
      post: (server, request) =>
        work === 'pick'
          ? post(server)(request)
          : naming(post(server)(request), () => (qty > (before ?? qty) ? 'quantity' : place)),
      async look(server, _, loginName) {
        const now = await read(server, id);
        const isOwn =
          now &&
          canBeHisWork(now, loginName) &&
          !ifOther(now[place], seen) &&
          (!lpn || isSameCode(now.currentLPN, lpn));
        return provided(isOwn, byQuantityLeft(before, qty, now?.[open]));
      },
    };
  };

export const taskPick = lineBooking('pick', 'fromQty', readLine, ({ base }) => base.confirmPickingTaskDetail);
export const taskPutaway = lineBooking(
  'putaway',
  'fromQty',
  readLine,
  ({ base }) => base.confirmPutawayTaskDetail,
);
export const replenishmentPick = lineBooking(
  'pick',
  'fromQty',
  queryLine,
  ({ base }) => base.confirmReplPickTaskDetail,
);
export const replenishmentExecution = lineBooking(
  'pick',
  'fromQty',
  queryLine,
  ({ orlend }) => orlend.executeReplenishmentTaskDetail,
);
export const replenishmentPutaway = lineBooking(
  'putaway',
  'toQty',
  queryLine,
  ({ base }) => base.confirmReplPutawayTaskDetail,
);

/** Sends a line to another location than the server had planned. What is booked then is in `booked.to`. */
export const putawayOverride = (
  { id, itemName: item, toLoc: planned, isUnplanned }: TaskDetail,
  locationCode: string,
  qty: number,
): Booking<{ taskDetailId: number; locationCode: string; qty: number }, void> => ({
  about: aboutOverride({ id }),
  request: { taskDetailId: id, locationCode, qty },
  goods: { quantity: qty, item, to: locationCode, deed: 'plan' },
  namesPlaceOf: isUnplanned ? id : undefined,
  unbooked: () => ({ quantity: qty, item, to: locationCode }),
  post: ({ base }, request) => base.overridePutaway(request),
  look: async server => {
    const now = await readLine(server, id);
    if (isSameCode(now?.toLoc, locationCode)) return 'in';
    return now && isExactCode(now.toLoc, planned) ? 'not in' : 'unclear';
  },
});

/** Books a line and brings the record at hand, in place, up to what the server holds afterwards. */
export async function confirmLine<Request>(
  tools: FlowTools,
  booking: LineBooking<Request>,
): Promise<Outcome> {
  const outcome = await bookAndLower(tools, booking);
  await tools.tryTo(refreshLine(tools, booking));
  return outcome;
}

/** The same where other work follows, as at a cart: the server is only asked for what the terminal cannot know. */
export async function confirmOnCart<Request>(
  tools: FlowTools,
  booking: LineBooking<Request>,
): Promise<Outcome> {
  const outcome = await bookAndLower(tools, booking);
  if (!outcome.isAsAsked || booking.line.isUnplanned) await tools.tryTo(refreshLine(tools, booking));
  return outcome;
}

async function bookAndLower<Request>({ book }: FlowTools, booking: LineBooking<Request>): Promise<Outcome> {
  const { line, open, hand } = booking;
  const outcome = await book(booking);
  const { booked } = outcome;
  // A line of which nobody knows what is left is not offered again before it has been read.
  line[open] = booked ? Math.max(0, roundQuantity((line[open] ?? 0) - Number(booked.quantity))) : 0;
  // A place of his own may hold for this part alone: where the rest goes the server tells, or he does.
  if (line.isUnplanned && hand.takes < 0) line.toLoc = undefined;
  // What has left its place waits to be put away, also where the look that should say so fails.
  if (booked && hand.takes > 0) line.toQty = roundQuantity((line.toQty ?? 0) + Number(booked.quantity));
  return outcome;
}

/** A line that the server no longer has is done. Only a list can prove that: a refusal may have other reasons. */
export async function refreshLine<Request>(
  server: Services,
  { line, open, read }: Pick<LineBooking<Request>, 'line' | 'open' | 'read'>,
): Promise<TaskDetail> {
  const found = await read(server).catch(failure => {
    if (failure instanceof Refusal) return queryLine(server, line.id);
    throw failure;
  });
  const entity = found || { [open]: 0 };
  if (found && line.isUnplanned) line.toLoc = found.toLoc;
  return server.base.updateEntity({ entity, currentEntity: line });
}
