import { Injectable, inject } from '@angular/core';
import type { FlowRoute } from '@core/flow/flow-route';
import { NavigationEventType } from '@core/records/events';
import { AppState } from '@core/state/app-state';
import { compact, sumBy, uniq } from 'es-toolkit';
import { EMPTY, filter, map, merge, take, type Observable, type Subscription } from 'rxjs';
import { groupsBy } from '../records/ordering';
import { roundQuantity } from '../records/quantities';
import type { Goods } from './booking';
import { BookingNews } from './booking-news';

/** How the screen that stands now comes to its end: the operator leaves it, or the flow shows the next. */
export const endOfScreen = (route: FlowRoute | undefined): Observable<'left' | 'followed'> =>
  route
    ? merge(
        route.abandoned.pipe(map(() => 'left' as const)),
        route.eventSource.pipe(
          filter(({ type }) => type === NavigationEventType.NAVIGATION_DONE),
          map(() => 'followed' as const),
        ),
      ).pipe(take(1))
    : EMPTY;

const kindOf = ({ unit, item, from, to, deed }: Goods) => [unit, item, from, to, deed];

/** The LPNs of a whole truck would push the rest of the message off the screen. */
const inShort = (lpns: string[]) => (lpns.length > 3 ? `${lpns[0]} … ${lpns.at(-1)}` : lpns.join(', '));

/** What one press has booked. The details of a group are one handful to the operator, so he is told their sum. */
export class Handful {
  private readonly booked = new Set<{ goods: Goods }>();
  /** Once he has been told a part, he must be told the whole. */
  private isSpokenOf = false;
  private hasGrown = false;

  constructor(private readonly news: BookingNews) {}

  add(booking: { goods: Goods }, { wasInDoubt = false } = {}): void {
    this.booked.add(booking);
    this.isSpokenOf ||= wasInDoubt;
    this.hasGrown = true;
  }

  tell(): void {
    for (const alike of groupsBy([...this.booked], ({ goods }) => kindOf(goods))) {
      const quantity = roundQuantity(sumBy(alike, ({ goods }) => Number(goods.quantity)));
      const lpn = inShort(uniq(compact(alike.map(({ goods }) => goods.lpn))));
      this.news.booked({ ...alike[0].goods, quantity, lpn }, alike[0]);
      this.isSpokenOf = true;
    }
    this.hasGrown = false;
  }

  tellTheRest(): void {
    if (this.isSpokenOf && this.hasGrown) this.tell();
  }
}

/**
 * What is booked while the screen still asks for it. Mostly the next page says all there is to say. Where a failure,
 * Back or Home comes first, the operator would take it for not booked.
 */
@Injectable({ providedIn: 'root' })
export class UnseenBookings {
  private readonly appState = inject(AppState);
  private readonly news = inject(BookingNews);
  private current?: Handful;
  private watch?: Subscription;

  /** Gives what the press now at work has booked, and watches for the end of its screen. */
  watchHandful(): Handful {
    this.watch?.unsubscribe();
    this.watch = endOfScreen(this.appState.activeFlowRoute).subscribe(end =>
      end === 'left' ? this.cutShort() : this.finish(),
    );
    return (this.current ??= new Handful(this.news));
  }

  /** Before a failure is shown that the work outlives. */
  tell(): void {
    this.current?.tell();
  }

  /** The work has failed, or was left. */
  cutShort(): void {
    this.tell();
    this.finish();
  }

  /** The screen shows what has become of the work. */
  finish(): void {
    this.current?.tellTheRest();
    this.current = undefined;
    this.watch?.unsubscribe();
  }
}
