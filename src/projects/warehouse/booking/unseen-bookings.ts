import { Injectable, inject } from '@angular/core';
import type { FlowRoute } from '@core/flow/flow-route';
import { NavigationEventType } from '@core/records/events';
import { AppState } from '@core/state/app-state';
import { sumBy } from 'es-toolkit';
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

/**
 * What is booked while the screen still asks for it. Mostly the next page says all there is to say. Where a failure,
 * Back or Home comes first, the operator would take it for not booked.
 */
@Injectable({ providedIn: 'root' })
export class UnseenBookings {
  private readonly appState = inject(AppState);
  private readonly news = inject(BookingNews);
  private unseen: Goods[] = [];
  private watch?: Subscription;

  add(goods: Goods): void {
    this.unseen.push(goods);
    this.watch?.unsubscribe();
    this.watch = endOfScreen(this.appState.activeFlowRoute).subscribe(end =>
      end === 'left' ? this.tell() : this.forget(),
    );
  }

  /** The details of one group are one handful to him. */
  tell(): void {
    for (const alike of groupsBy(this.unseen, ({ unit, item, lpn, from, to }) => [unit, item, lpn, from, to]))
      this.news.booked({
        ...alike[0],
        quantity: roundQuantity(sumBy(alike, ({ quantity }) => Number(quantity))),
      });
    this.forget();
  }

  forget(): void {
    this.unseen = [];
    this.watch?.unsubscribe();
  }
}
