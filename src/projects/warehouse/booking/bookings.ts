import { Injectable, inject } from '@angular/core';
import { Dialogs } from '@core/dialogs/dialogs';
import { PageService } from '@core/pages/page-service';
import { Refusal } from '@core/records/reply';
import { AppState } from '@core/state/app-state';
import { isEqual } from 'es-toolkit';
import { NEVER, firstValueFrom, from, merge, take, type Observable } from 'rxjs';
import { hasLoginExpired, ifTurnedDown } from '../client/failures';
import { serverAddress } from '../client/request-headers';
import { roundQuantity } from '../records/quantities';
import type { FlowTools } from '../steps/flow-tools';
import { isChange, type Booking, type Finding, type Goods, type Outcome } from './booking';
import { BookingNews, changeText } from './booking-news';
import { UnseenBookings, endOfScreen, type Handful } from './unseen-bookings';

/** Whoever books: a step of a flow, or a pagelet. */
export interface Booker {
  /** Answers also after the operator has left, and blocks no screen. */
  server: FlowTools;
  loginName: string;
  isLive(): boolean;
  /** He has left behind what still runs, and waits for none of it. */
  isInBackground: boolean;
}

/** A request that has gone out, until a screen reflects what has become of it. */
class Posted {
  /** Settles, without failing, when the request has ended. */
  ended?: Promise<unknown>;
  hasEnded = false;
  /**
   * Absent while nobody knows. "Not in" holds until it is on its way, and after a refusal. A look does not settle it:
   * a server may book after it was asked.
   */
  certain?: Finding = 'not in';
  /** The last look has not found it, so the failure that was shown is all there is to tell. */
  seemsNotIn = false;
  /** The form that asked for it is gone: an equal request is new work, not a second try. */
  isLeft = false;
  /** What the operator has been told of it. */
  told?: Finding;

  constructor(
    /** Where the records of its goods are kept. */
    readonly books: string,
    public booking: Booking,
    readonly handful: Handful,
    readonly booker: Booker,
  ) {}

  /** Fails only where the server has not answered: a look that it turns down must not bar the goods for good. */
  async look(): Promise<Finding> {
    await this.ended;
    const { booking, booker } = this;
    const finding: Finding =
      this.certain ??
      (await booking
        .look(booker.server, booking.request, booker.loginName)
        .catch(failure => ifTurnedDown<Finding>(failure, 'unclear')));
    this.seemsNotIn = finding === 'not in';
    if (!this.seemsNotIn) this.certain = finding;
    return finding;
  }

  get isIn(): boolean {
    return this.certain === 'in' || typeof this.certain === 'object';
  }

  get reply(): unknown {
    return typeof this.certain === 'object' ? this.certain.reply : undefined;
  }

  get goods(): Goods {
    const { goods } = this.booking;
    return typeof goods === 'function' ? goods(this.reply) : goods;
  }

  /** What he has asked for in vain, when the form that could ask for it again is gone. */
  get unbooked(): Goods {
    return this.booking.unbooked?.() ?? this.goods;
  }

  /** Whoever corrects the form means the goods that were on it; on a new one only the same, where no more of them is to come. */
  isMeantBy({ request }: Booking): boolean {
    return !this.isLeft || (!this.unbooked.quantity && isEqual(this.booking.request, request));
  }

  /** Nobody waits for it any more. */
  makeUp(): void {
    if (this.isIn) this.booking.makeUp?.(this.booker.server, this.reply);
  }
}

/** He may sign in again with his name in other letters. */
const handOf = (books: string, loginName: string, lineId: number) =>
  `${books} ${loginName.toUpperCase()} ${lineId}`;

const NEVER_ENDING = new Promise<never>(() => undefined);

/**
 * The one rule for all that changes stock. A reply can be lost after the server has booked, and the operator can
 * leave while it works. Then the outcome is unknown, and nothing more is posted about the same thing until the
 * server has been read. It outlives pages and flows; steps and pagelets reach it through their tools.
 */
@Injectable({ providedIn: 'root' })
export class Bookings {
  readonly unseen = inject(UnseenBookings);
  readonly news = inject(BookingNews);
  private readonly appState = inject(AppState);
  private readonly dialogs = inject(Dialogs);
  private readonly pageService = inject(PageService);
  private readonly open = new Set<Posted>();
  /** What each operator has picked and not put away, in eaches. The server's records do not tell whose it is. */
  private readonly hands = new Map<string, number>();
  /** The task lines whose place is an operator's own choice. The server gives it like one that was planned. */
  private readonly ownPlaces = new Set<string>();

  /** Fails when nothing is booked as far as anyone can tell; never ends for a booker who has left. */
  async book<Request, Reply>(booking: Booking<Request, Reply>, booker: Booker): Promise<Outcome<Reply>> {
    // A second press may have posted while this one waited.
    for (let earlier; (earlier = this.openAbout(booking.about)).length;) {
      const found = await this.findOut(earlier, booker);
      if (!booker.isLive()) return NEVER_ENDING;
      if (found.length) return this.goOnFrom(found, booking, booker);
      this.close(earlier);
    }
    return this.post(booking, booker);
  }

  /**
   * Reads the figures that a page is about to offer. Where a booking `about` them is still open, it finds out what
   * has become of that; only then may they be booked from. It reads them again if that has changed stock, or may have.
   */
  async afresh<R>(
    read: (isAgain: boolean) => Promise<R>,
    about: (result: R) => Booking['about'],
    booker: Booker,
  ): Promise<R> {
    const result = await read(false);
    const earlier = this.openAbout(about(result)).filter(posted => posted.hasEnded || !booker.isInBackground);
    if (!earlier.length) return result;

    const found = await this.findOut(earlier, booker);
    const fresh = found.length ? await read(true) : result;
    if (!booker.isLive()) return NEVER_ENDING;
    this.close(earlier);
    for (const posted of found) this.tell(posted);
    return fresh;
  }

  /** Names what has failed `about` this and may be in all the same; false when there is nothing. */
  tellDoubts(about: string): boolean {
    const doubtful = this.openAbout(about).filter(({ seemsNotIn }) => !seemsNotIn);
    doubtful.forEach(posted => this.tell(posted));
    return doubtful.length > 0;
  }

  /** What an operator holds of a task line, whenever and on whichever page he has picked it. */
  inHand(lineId: number, loginName: string): number {
    return this.hands.get(handOf(this.books, loginName, lineId)) ?? 0;
  }

  /** Whether an operator has named the place of a task line for which none was planned. */
  hasNamedPlace(lineId: number): boolean {
    return this.ownPlaces.has(`${this.books} ${lineId}`);
  }

  private async post<Request, Reply>(
    booking: Booking<Request, Reply>,
    booker: Booker,
  ): Promise<Outcome<Reply>> {
    const { books } = this;
    const request = structuredClone(booking.request);
    const posted = new Posted(books, { ...booking, request } as Booking, this.unseen.watchHandful(), booker);
    this.open.add(posted);
    // Whatever becomes of the reply.
    if (booking.namesPlaceOf) this.ownPlaces.add(`${books} ${booking.namesPlaceOf}`);
    const left: Observable<void> = this.appState.activeFlowRoute?.abandoned ?? NEVER;
    // The work may be left from a later page, with what is in still waiting for its rest.
    left.pipe(take(1)).subscribe(() => posted.makeUp());
    const send = async () => {
      // While a read hangs nothing has been sent: whoever leaves is told so at once.
      await firstValueFrom(merge(from(this.prepare(posted, booker)), left));
      if (!booker.isLive()) throw new Refusal('It was left before it was sent.');
      posted.certain = undefined;
      posted.certain = { reply: await booking.post(booker.server, request) };
    };
    const sending = send().catch((failure: unknown) => {
      if (failure instanceof Refusal) posted.certain = 'not in';
      return { failure };
    });
    posted.ended = sending.then(() => {
      posted.hasEnded = true;
      posted.isLeft = !booker.isLive();
    });

    const failed = await this.dialogs.showLoading(async () => {
      const failed = await sending;
      // Mostly it is only the reply that was lost, and the operator need not even try again.
      if (this.books === books) await posted.look().catch(() => undefined);
      return failed;
    }, this);
    const isRefused = posted.certain === 'not in';
    if (isRefused) this.close([posted]);

    if (!booker.isLive()) {
      posted.isLeft = true;
      if (isRefused) this.news.refused(posted.unbooked, failed!.failure);
      else {
        this.tell(posted);
        if (this.books === books) this.pageService.renewList();
      }
      return NEVER_ENDING;
    }
    if (failed) {
      this.keepInMind(posted);
      // The form goes with the login.
      if (isRefused && hasLoginExpired(failed.failure)) this.news.refused(posted.unbooked, failed.failure);
      if (isRefused || !posted.certain) throw failed.failure;
      return this.goOnFrom([posted], booking, booker);
    }
    this.close([posted]);
    posted.handful.add(posted);
    return { isAsAsked: true, booked: posted.goods, reply: posted.reply as Reply };
  }

  /** Whoever gives up on a form after a failure must not go off believing that nothing is booked. */
  private keepInMind(posted: Posted): void {
    endOfScreen(this.appState.activeFlowRoute).subscribe(() => {
      posted.isLeft = true;
      if (this.open.has(posted) && !posted.seemsNotIn) this.tell(posted);
    });
  }

  /** Goes on as after a success, and says what it is that was booked. */
  private async goOnFrom<Request, Reply>(
    found: Posted[],
    asked: Booking<Request, Reply>,
    booker: Booker,
  ): Promise<Outcome<Reply>> {
    const [{ isIn, isLeft, goods, reply, booking }] = found;
    const isAsAsked = found.length === 1 && isIn && !isLeft && isEqual(booking.request, asked.request);
    if (isAsAsked) {
      // Whoever asks now goes on with it.
      found[0].booking = asked as Booking;
      this.unseen.watchHandful().add(found[0], { wasInDoubt: true });
    } else {
      this.unseen.tell();
      for (const posted of found) {
        posted.makeUp();
        await this.news.stopsAt(posted.goods, posted.isIn ? 'alreadyBooked' : 'unclear');
      }
    }

    // Back takes the message away and leaves the old figures standing.
    if (!booker.isLive()) return NEVER_ENDING;
    this.close(found);
    const isInstead = isIn && !isAsAsked && found[0].isMeantBy(asked as Booking);
    return { isAsAsked, isInstead, booked: isIn ? goods : undefined, reply: reply as Reply };
  }

  /** Those that have changed stock, or may have. Fails when the server does not answer. */
  private findOut(earlier: Posted[], { isInBackground }: Booker): Promise<Posted[]> {
    const look = async () => {
      const findings = await Promise.all(earlier.map(posted => posted.look()));
      return earlier.filter((_, index) => findings[index] !== 'not in');
    };
    // He may be at a scan, which a screen that closes for a moment would lose.
    return isInBackground ? look() : this.dialogs.showLoading(look, this);
  }

  private async prepare({ booking, goods }: Posted, { server }: Booker): Promise<void> {
    await booking.claim?.(server);
    const change = await booking.prepare?.(server).catch(failure => {
      if (failure instanceof Refusal) throw failure;
      return ifTurnedDown(failure, undefined);
    });
    if (change && isChange(change))
      throw Object.assign(new Refusal(changeText(goods, change), change), { field: change.field });
  }

  /** Once: later it would read like a second booking. */
  private tell(posted: Posted): void {
    if (posted.certain && posted.told === posted.certain) return;
    posted.told = posted.certain;
    if (!posted.isIn) return this.news.uncertain(posted.goods, posted.certain ? 'unclear' : 'unknown');
    posted.handful.add(posted);
    posted.handful.tell();
    posted.makeUp();
  }

  private openAbout(about: Booking['about']): Posted[] {
    const { books } = this;
    const subjects = [about].flat();
    return [...this.open].filter(
      posted =>
        posted.books === books && [posted.booking.about].flat().some(subject => subjects.includes(subject)),
    );
  }

  private close(settled: Posted[]): void {
    for (const posted of settled) {
      const { books, booker, isIn, certain, booking } = posted;
      if (!this.open.delete(posted) || !booking.hand) continue;
      const { lineId, takes } = booking.hand;
      // What may have been put away is not offered again.
      if (!isIn && !(certain === 'unclear' && takes < 0)) continue;
      const hand = handOf(books, booker.loginName, lineId);
      // He may also put away what a colleague has picked.
      this.hands.set(hand, Math.max(0, roundQuantity((this.hands.get(hand) ?? 0) + takes)));
    }
  }

  /** Whose records are at hand: those of two servers, customers or warehouses may bear the same number. */
  private get books(): string {
    const { context } = this.appState;
    const server = context.$serverOption;
    return `${server && [serverAddress(context), server.extended?.customerId]} ${context.$loginUser?.warehouse?.value}`;
  }
}
