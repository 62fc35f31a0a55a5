import { roundQuantity } from '../records/quantities';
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
}

/**
 * What the server's records say of a request whose reply never came. It is "unclear" when they have changed in a
 * way that the request does not explain. A `reply` means "in", and stands for the reply that was lost.
 */
export type Finding<Reply = unknown> = 'in' | 'not in' | 'unclear' | { reply: Reply };

/**
 * One request that changes stock. `post` and `look` may run when their page or flow is long gone: they call
 * through the `server` they are handed, and compare with values that were copied before the post.
 */
export interface Booking<Request = unknown, Reply = unknown> {
  /** What must not be booked twice, such as "pick 17": the kind of work and the record that it changes. */
  about: string | readonly string[];
  request: Request;
  /** A function where the reply tells more, such as a new LPN. */
  goods: Goods | ((reply?: Reply) => Goods);
  post(server: Services, request: Request): Promise<Reply>;
  /** Asks the server what stands now. */
  look(server: Services, request: Request): Promise<Finding<Reply>>;
}

/** How a booking has ended, unless it has failed. The form that asked for it must not come back as it was. */
export interface Outcome<Reply = unknown> {
  /**
   * False when an earlier booking has come to light in its place, or nobody can tell what is in. The operator
   * has been told; bookings that were to follow rest on old figures and are left out.
   */
  isAsAsked: boolean;
  /** What is in now; absent when that is unclear. */
  booked?: Goods;
  /** Absent when it was lost and the look at the server has brought none. */
  reply?: Reply;
}

/** The finding for work that lowers a quantity: what was left `before` the post, and what is left `now`. */
export function byQuantityLeft(before: number, posted: number, now: number): Finding<never> {
  const gone = roundQuantity(before - now);
  if (gone === roundQuantity(posted)) return 'in';
  return gone === 0 ? 'not in' : 'unclear';
}
