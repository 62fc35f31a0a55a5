import { isSameId } from '@core/records/ids';
import { Refusal } from '@core/records/reply';
import { isSameCode } from '../records/codes';
import { roundQuantity } from '../records/quantities';
import type { FlowTools } from '../steps/flow-tools';
import type { Services } from '../steps/service-clients';

/** What a booking moves, in the words of the message that tells the operator of it. */
export interface Goods {
  quantity: number | string;
  /** Translation key; eaches when absent. */
  unit?: string;
  item?: string;
  lpn?: string;
  from?: string;
  to?: string;
  /** When nothing moves: a "plan" changes where they shall go, a "cancellation" takes their check-in back. */
  deed?: 'plan' | 'cancellation';
}

/**
 * What the server's records say of a request whose reply never came. It is "in" or "not in" only when the record
 * that was asked for has come back and says so. A `reply` means "in", and stands for the reply that was lost.
 */
export type Finding<Reply = unknown> = 'in' | 'not in' | 'unclear' | { reply: Reply };

/**
 * One request that changes stock. `post` and `look` may run when their page or flow is long gone: they call
 * through the `server` they are handed, and compare with values that were copied before the post.
 */
export interface Booking<Request = unknown, Reply = unknown> {
  /**
   * What it changes, such as "stock 17". Bookings share a key where one would hide what has become of the other: until that is
   * known, the second does not go out.
   */
  about: string | readonly string[];
  /** An equal one about the same thing counts as the same work, so it also says what is done there. */
  request: Request;
  /** A function where the reply tells more, such as a new LPN. */
  goods: Goods | ((reply?: Reply) => Goods);
  /** What is not booked when it is refused for good, where more was to follow it. */
  unbooked?(): Goods;
  /** The eaches of a task line that it puts into the operator's hand; below 0 when it takes them out. */
  hand?: { lineId: number; takes: number };
  /** The task line to which it gives a place of the operator's own choice, since none was planned. */
  namesPlaceOf?: number;
  /** Takes the work for the operator. What is not given to him is not booked, whatever the server answers. */
  claim?(server: Services): Promise<unknown>;
  /**
   * The last look at the records before the post. When it finds other goods than the operator has on his screen, or
   * another place, nothing is posted, and he is told. A server that knows no such records holds nothing up.
   */
  prepare?(server: Services): Promise<Change | undefined>;
  post(server: Services, request: Request): Promise<Reply>;
  /** Asks the server what stands now; `loginName` is who has posted. */
  look(server: Services, request: Request, loginName: string): Promise<Finding<Reply>>;
  /**
   * Does what was still to follow, such as a label, when the work that asked for it has been left. It may be asked more
   * than once.
   */
  makeUp?(tools: FlowTools, reply: Reply): unknown;
}

/** How a booking has ended, unless it has failed. The form that asked for it must not come back as it was. */
export interface Outcome<Reply = unknown> {
  /**
   * False when an earlier booking has come to light in its place, or nobody can tell what is in. The operator
   * has been told; bookings that were to follow rest on old figures and are left out.
   */
  isAsAsked: boolean;
  /** What is in are the very goods that he has entered again, be it corrected or on a new form. */
  isInstead?: boolean;
  /** What is in now; absent when that is unclear. */
  booked?: Goods;
  /** Absent when it was lost and the look at the server has brought none. */
  reply?: Reply;
}

/** The record that was asked for, out of a reply that may hold none, or others. */
export const recordOf = <Row extends { id: number }>(
  id: number,
  reply: Row | Row[] | null | undefined,
): Row | undefined => ([reply].flat() as (Row | null)[]).find(row => isSameId(row?.id, id)) ?? undefined;

/** Where goods are now, or shall go now, which lot is wanted, or how much is left: other than on the operator's screen. */
export interface Change {
  place?: string;
  lot?: string;
  left?: number;
  /** The entry in which he proves that he is there. */
  field: string;
}

export const isChange = ({ place, lot, left }: Change): boolean => !!(place || lot || left !== undefined);

/** The code `now`, unless it is one that the operator `knows`. A record may name none. */
export const ifOther = (now: string | undefined, ...knows: (string | undefined)[]): string | undefined =>
  knows.some(code => code) && !knows.some(code => isSameCode(code, now)) ? now : undefined;

/** The server does not say which entry it refuses, so `fault` names it: the place, unless not as much was left; then the quantity. */
export const naming = <Reply>(post: Promise<Reply>, fault: () => string | undefined): Promise<Reply> =>
  post.catch(failure => {
    if (failure instanceof Refusal) Object.assign(failure, { field: fault() });
    throw failure;
  });

type Figure = number | null | undefined;

/**
 * The finding for work that lowers a quantity: what was left `before` the post, and what is left `now`. Where that is the
 * same, nothing tells of a booking, be it one of nothing.
 */
export function byQuantityLeft(before: Figure, posted: number, now: Figure): Finding<never> {
  const gone = roundQuantity((before ?? NaN) - (now ?? NaN));
  if (gone === 0) return 'not in';
  return gone === roundQuantity(posted) ? 'in' : 'unclear';
}

/** Less is left also where a colleague has done the work: "in" stands only where the rest of the record `agrees`. */
export const provided = (agrees: unknown, finding: Finding<never>): Finding<never> =>
  finding === 'in' && !agrees ? 'unclear' : finding;
