import type { FlowService } from '@core/flow/flow-service';
import type { FlowMessage } from '@core/records/flow-message';
import type { AppState, LoginUser } from '@core/state/app-state';
import type { Booking, Goods, Outcome } from '../booking/booking';
import type { Booker, Bookings } from '../booking/bookings';
import { PASS_DROPPED } from './dropped-pass';
import { serviceClients, type Services } from './service-clients';

/** What the functions of a flow work with. They are made anew for each run of a function. */
export type FlowTools = Services & {
  /** The signed-in operator. */
  readonly user: LoginUser;
  /** The same tools, for work that goes on to its end when the operator leaves, and does not block where he is then. */
  readonly lasting: FlowTools;
  /** Changes stock, once: see `Bookings`. What follows it must not fail the step, whose form would stay armed. */
  book<Request, Reply>(booking: Booking<Request, Reply>): Promise<Outcome<Reply>>;
  /** Reads the figures from which the operator will book; `about` names them as their bookings do. */
  afresh<R>(read: (isAgain: boolean) => Promise<R>, about: (result: R) => Booking['about']): Promise<R>;
  /** Names what has failed `about` this and may be in all the same; false when there is nothing. */
  tellDoubts(about: string): boolean;
  /** What the operator has picked of a task line and not put away, as far as this terminal knows. */
  inHand(lineId: number): number;
  /** Whether the place of a task line was planned by nobody, but named on this terminal. */
  hasNamedPlace(lineId: number): boolean;
  /** Ends the pass and shows the operator why, and which `field` of the page is at fault. */
  stop(text: string, field?: string): Promise<never>;
  /** Shows the failure of a call as `tellFailure` does, and goes on. */
  tryTo<R>(call: Promise<R>, without?: string | Goods): Promise<R | undefined>;
  /**
   * Shows a failure, after what is booked by then. Where the `{{reason}}` alone would leave the operator guessing, the
   * text around it says what he has to do without, or which goods are not booked.
   */
  tellFailure(failure: unknown, without?: string | Goods): void;
};

/** Where a run that was left behind waits, so that nothing which follows in it happens any more. */
const forever = () => new Promise<never>(() => undefined);

interface Ground {
  flowService: FlowService;
  appState: AppState;
  bookings: Bookings;
}

export function flowTools(ground: Ground, message: FlowMessage, isLive: () => boolean): FlowTools {
  const { flowService, appState, bookings } = ground;
  const call = async (nodePath: string, body?: unknown) => {
    if (!isLive()) await forever();
    try {
      return await flowService.doInvocation(nodePath, message, body);
    } finally {
      if (!isLive()) await forever();
    }
  };

  const clients = serviceClients(call);
  const booker = (): Booker => {
    // Some requests take an id from the payload, which will have moved on when a booking is looked into.
    const server = flowTools(ground, message.inBackground(), () => true);
    const { isInBackground } = message;
    return { server, loginName: appState.loginUser!.loginName, isLive, isInBackground };
  };
  const { art } = clients;
  const tellFailure: FlowTools['tellFailure'] = (failure, without = '{{reason}}') => {
    if (failure === PASS_DROPPED) throw failure;
    bookings.unseen.tell();
    if (typeof without === 'string') bookings.news.failed(without, { reason: failure });
    else bookings.news.refused(without, failure);
  };

  return {
    ...clients,
    get user() {
      return appState.loginUser!;
    },
    get lasting() {
      return booker().server;
    },
    book: booking => (isLive() ? bookings.book(booking, booker()) : forever()),
    afresh: (read, about) => bookings.afresh(read, about, booker()),
    tellDoubts: about => bookings.tellDoubts(about),
    inHand: lineId => bookings.inHand(lineId, appState.loginUser!.loginName),
    hasNamedPlace: lineId => bookings.hasNamedPlace(lineId),
    stop: (error, field) => art.throwError({ error, ...(field && { field }) }),
    tellFailure,
    tryTo: (call, without) =>
      call.catch(failure => {
        tellFailure(failure, without);
        return undefined;
      }),
  };
}
