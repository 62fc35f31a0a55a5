import type {
  CheckInContainer,
  CheckInReply,
  CheckInRequest,
  PutawayRequest,
  ReceiptContainer,
} from '../records';
import type { Services } from '../steps/service-clients';
import { byQuantityLeft, type Booking } from './booking';

export const aboutCheckIn = (lineId: number) => `check-in ${lineId}`;
export const aboutContainer = (lpn: string) => `container ${lpn}`;

/** The containers of the line in the payload. */
export const containersOfLine = async ({ orlend }: Services): Promise<ReceiptContainer[]> =>
  (await orlend.getReceiptContainersByDetailId({})) ?? [];

type CheckIn = Booking<CheckInRequest, CheckInReply>;

const checkIn = (request: CheckInRequest, look: CheckIn['look']): CheckIn => {
  const { receiptDetailId, quantity, itemName, containerCode } = request.container;
  return {
    about: aboutCheckIn(receiptDetailId),
    request,
    goods: reply => ({ quantity, item: itemName, lpn: reply?.containerCode ?? containerCode }),
    post: ({ base }, request) => base.confirmCheckIn(request),
    look,
  };
};

const holds = (found: ReceiptContainer, posted: CheckInContainer): boolean =>
  found.quantity === posted.quantity &&
  (['lot', 'batch', 'containerCode'] as const).every(
    field => !posted[field] || found[field] === posted[field],
  );

/**
 * A check-in that is told by its container, and so gets its LPN also without a reply. Where more has come in than
 * the `known` containers and that one, a colleague works on the line, and nobody can say which is whose.
 */
export function labelledCheckIn(request: CheckInRequest, known: readonly number[]): CheckIn {
  const booking = checkIn(request, async (server, { container }) => {
    const [found, ...others] = (await containersOfLine(server)).filter(({ id }) => !known.includes(id));
    if (!found) return 'not in';
    if (others.length || !holds(found, container)) return 'unclear';
    return { reply: { containerId: found.id, containerCode: found.containerCode } };
  });
  return {
    ...booking,
    // A reply without the container is as good as lost: there is no label in it.
    post: async (server, request) =>
      (await booking.post(server, request)) ?? Promise.reject(new Error('Empty response')),
  };
}

/** A check-in that is told by the open quantity of its line, which it never exceeds. */
export function countedCheckIn(request: CheckInRequest, openQty: number): CheckIn {
  return checkIn(request, async ({ base }, { container: { receiptDetailId: id, quantity } }) =>
    byQuantityLeft(openQty, quantity, (await base.getReceiptDetailById({ id })).openQty),
  );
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
    goods: { quantity: -quantity, item: itemName, lpn: containerCode },
    post: ({ base }, request) => base.cancelCheckIn(request),
    look: async server => ((await containersOfLine(server)).some(one => one.id === id) ? 'not in' : 'in'),
  };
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
      const container = (await base.getReceiptContainerByLpn({ lpn }))?.container;
      if (container?.id === id && Number(container.status) !== 900)
        return byQuantityLeft(held, qty, container.quantity);
      // It has left the dock: for its place, or because its check-in was cancelled.
      const [stored] = (await base.queryReceiptContainerStatus({ id })) ?? [];
      return qty === held && Number(stored?.status) === 900 ? 'in' : 'unclear';
    },
  };
}
