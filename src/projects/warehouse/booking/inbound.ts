import { onceEach } from '@core/records/ids';
import type {
  CheckInContainer,
  CheckInReply,
  CheckInRequest,
  PutawayRequest,
  ReceiptContainer,
} from '../records';
import { ifTurnedDown } from '../client/failures';
import { isSameCode } from '../records/codes';
import { isDone } from '../records/status';
import type { Services } from '../steps/service-clients';
import { byQuantityLeft, recordOf, type Booking } from './booking';

export const aboutCheckIn = (lineId: number) => `check-in ${lineId}`;
/** An LPN that he has typed names the same container in other letters. */
export const aboutContainer = (lpn: string) => `container ${lpn}`.toUpperCase();

/** The containers of the line in the payload. Only a list can prove that one is missing. */
async function listedContainers({ orlend }: Services): Promise<ReceiptContainer[] | undefined> {
  const listed = await orlend.getReceiptContainersByDetailId({});
  return Array.isArray(listed) ? onceEach(listed) : undefined;
}

export const containersOfLine = async (server: Services) => (await listedContainers(server)) ?? [];

const openQty = async ({ base }: Services, id: number) =>
  recordOf(id, await base.getReceiptDetailById({ id }))?.openQty;

/** A colleague was quicker, and the server may take more than is open. */
const tooFew = (left: number, wanted: number) =>
  left < wanted ? { left: Math.max(0, left), field: 'quantity' } : undefined;

type CheckIn = Booking<CheckInRequest, CheckInReply>;

const checkIn = (request: CheckInRequest, look: CheckIn['look']): CheckIn => {
  const { receiptDetailId, quantity, itemName, containerCode } = request.container;
  return {
    about: aboutCheckIn(receiptDetailId),
    request,
    goods: reply => ({ quantity, item: itemName, lpn: reply?.containerCode ?? containerCode }),
    // An LPN that he has entered himself need not be in the reply.
    async post({ base }, request) {
      const reply = await base.confirmCheckIn(request);
      return reply && { ...reply, containerCode: reply.containerCode || containerCode };
    },
    look,
  };
};

const holds = (found: ReceiptContainer, posted: CheckInContainer): boolean =>
  found.quantity === posted.quantity &&
  (['lot', 'batch', 'containerCode'] as const).every(
    field => !posted[field] || isSameCode(found[field], posted[field]),
  );

/**
 * A check-in that is told by its container, and so gets its LPN also without a reply. Where more has come in since the
 * post than that one, a colleague works on the line, and nobody can say which is whose. It begins only where the eaches
 * `wanted`, those of the containers behind it included, are still to come.
 */
export function labelledCheckIn(request: CheckInRequest, wanted: number): CheckIn {
  let known: number[] | undefined;
  const booking = checkIn(request, async (server, { container }) => {
    const before = known;
    const listed = await listedContainers(server);
    if (!listed || !before) return 'unclear';
    const [found, ...others] = listed.filter(({ id }) => !before.includes(id));
    if (!found) return 'not in';
    if (others.length || !holds(found, container)) return 'unclear';
    return { reply: { containerId: found.id, containerCode: found.containerCode } };
  });
  return {
    ...booking,
    async prepare(server) {
      const [listed, left = wanted] = await Promise.all([
        containersOfLine(server),
        openQty(server, request.container.receiptDetailId).catch(failure => ifTurnedDown(failure, wanted)),
      ]);
      known = listed.map(({ id }) => id);
      return tooFew(left, wanted);
    },
    // A reply that does not name the container is as good as lost: there is no label in it.
    async post(server, request) {
      const reply = await booking.post(server, request);
      return reply?.containerId && reply.containerCode ? reply : Promise.reject(new Error('Empty response'));
    },
  };
}

/** A check-in that is told by the open quantity of its line, which it never exceeds, and by its LPN if it names one. */
export function countedCheckIn(request: CheckInRequest, openBefore: number): CheckIn {
  const { receiptDetailId: id, quantity, containerCode } = request.container;
  let before = openBefore;
  return {
    ...checkIn(request, async server => {
      const finding = byQuantityLeft(before, quantity, await openQty(server, id));
      if (finding !== 'in' || !containerCode) return finding;
      const listed = await containersOfLine(server);
      return listed.some(one => isSameCode(one.containerCode, containerCode)) ? 'in' : 'unclear';
    }),
    async prepare(server) {
      before = (await openQty(server, id)) ?? before;
      return tooFew(before, quantity);
    },
  };
}

export function cancelledCheckIn({
  id,
  containerCode,
  quantity,
  itemName,
}: ReceiptContainer): Booking<[number], void> {
  return {
    about: aboutContainer(containerCode),
    request: [id],
    goods: { quantity, item: itemName, lpn: containerCode, deed: 'cancellation' },
    post: ({ base }, request) => base.cancelCheckIn(request),
    async look(server) {
      const listed = await listedContainers(server);
      if (!listed) return 'unclear';
      return recordOf(id, listed) ? 'not in' : 'in';
    },
  };
}

/** The eaches that are still to be put away of a container. */
export async function heldAtDock(
  { base }: Services,
  { id, containerCode: lpn }: Partial<ReceiptContainer>,
): Promise<number> {
  const container = recordOf(id!, (await base.getReceiptContainerByLpn({ lpn: lpn! }))?.container);
  return container && !isDone(container.status) ? container.quantity : 0;
}

/** Puts away all the eaches that a container has `held`, or some of them. */
export function containerPutaway(
  request: PutawayRequest,
  { lpn, item, held }: { lpn: string; item?: string; held: number },
): Booking<PutawayRequest, void> {
  const { containerId: id, locationCode, qty } = request;
  return {
    about: aboutContainer(lpn),
    request,
    goods: { quantity: qty, item, lpn, to: locationCode },
    post: ({ base }) => (qty < held ? base.quickPutawayShort(request) : base.confirmDirectPutaway(request)),
    async look({ base }) {
      const container = recordOf(id, (await base.getReceiptContainerByLpn({ lpn }))?.container);
      // No record tells where the goods have gone that are missing: a colleague may have put them elsewhere.
      return container?.quantity === held && !isDone(container.status) ? 'not in' : 'unclear';
    },
  };
}
