import { DataSource } from '@angular/cdk/collections';
import { signal } from '@angular/core';
import type { MatPaginator, PageEvent } from '@angular/material/paginator';
import type { MatSort } from '@angular/material/sort';
import { MatTableDataSource } from '@angular/material/table';
import { isEqual } from 'es-toolkit/predicate';
import {
  BehaviorSubject,
  EMPTY,
  catchError,
  defaultIfEmpty,
  defer,
  finalize,
  merge,
  of,
  startWith,
  switchMap,
  tap,
  timer,
  type Observable,
  type Subscription,
} from 'rxjs';
import type { Row } from './row-selection';

/** Rows in memory, sorted and paged on the terminal. */
export class LocalTableDataSource extends MatTableDataSource<Row> {
  readonly loading$ = of(false);
  readonly outcome = () => 'local' as const;

  /** Where a row stands among those of all pages. */
  placeOf(isMeant: (row: Row) => boolean): number {
    return this._orderData(this.data).findIndex(isMeant);
  }
}

export interface QueryResult {
  data?: Row[] | null;
  /** All hits; absent when the query did not count them. */
  total?: number | null;
}

/** The page of a long list that the operator looks at. */
export interface ShownPage {
  pageIndex?: number;
  pageSize?: number;
}

/** Asks for the rows of one page, and `counts` all of them. `pagination` is empty for a list without pages. */
export type QueryHandler = (
  sort: MatSort | null,
  conditions: object,
  pagination: ShownPage,
  counts?: boolean,
) => Observable<QueryResult | null | undefined>;

/** A new condition, the page restored and the first sorting arrive together and ask once. */
const BURST_MS = 200;

/** Whoever turns several pages does not pause so long. He has seen that nothing comes, and presses once more. */
const REPEAT_MS = 1500;

const isSameTurn = (one: PageEvent, other: PageEvent): boolean =>
  one.pageSize === other.pageSize &&
  one.pageIndex - one.previousPageIndex! === other.pageIndex - other.previousPageIndex!;

const startWithNow = (changes: Observable<unknown> = EMPTY): Observable<unknown> =>
  changes.pipe(startWith(null));

/** Shows one page of a query on the server, and asks again when conditions, sorting or page change. */
export class QueryTableDataSource extends DataSource<Row> {
  readonly loading$ = new BehaviorSubject(false);
  /** What has come of the latest search; nothing as long as it runs. */
  readonly outcome = signal<'found' | 'failed' | undefined>(undefined);
  private readonly rows = new BehaviorSubject<Row[]>([]);
  private readonly handler$: BehaviorSubject<QueryHandler>;
  private readonly conditions$ = new BehaviorSubject<object | null | undefined>(null);
  private readonly sort$ = new BehaviorSubject<MatSort | null>(null);
  private readonly paginator$ = new BehaviorSubject<MatPaginator | null>(null);
  private readonly queries: Observable<unknown>;
  private asking?: Subscription;
  /** The conditions of the latest search. */
  asked?: unknown;
  /** The page whose rows have come last: whoever turns it and gets no answer is there still. */
  private reached?: ShownPage;
  /** The page to which he has turned, as long as its rows have not come. */
  private awaited?: PageEvent & { since: number };
  /** The rows of each page, as the operator has seen them since the search or the order has changed. */
  private seen: Row[][] = [];

  constructor(handler: QueryHandler) {
    super();
    this.handler$ = new BehaviorSubject(handler);
    const sorting = this.sort$.pipe(switchMap(sort => startWithNow(sort?.sortChange)));
    const paging = this.paginator$.pipe(
      switchMap(paginator => startWithNow(paginator?.page.pipe(tap(turn => this.turn(paginator, turn))))),
    );
    const searches = merge(this.handler$, this.conditions$, sorting).pipe(tap(() => (this.seen = [])));
    this.queries = merge(searches, paging).pipe(
      // Only the newest question counts: no answer to an earlier one may come any more.
      switchMap(() => timer(BURST_MS).pipe(switchMap(() => this.ask()))),
    );
    this.connect();
  }

  set queryHandler(handler: QueryHandler) {
    this.handler$.next(handler);
  }

  /** Nothing is asked before these have been set; an empty record asks for everything. */
  get conditions(): object | null | undefined {
    return this.conditions$.value;
  }

  set conditions(conditions: object | null | undefined) {
    // The rows of an earlier question must not stand under this one, not even until its answer comes.
    if (!isEqual(this.conditions, conditions)) this.empty();
    this.conditions$.next(conditions);
  }

  set sort(sort: MatSort | null) {
    this.sort$.next(sort);
  }

  set paginator(paginator: MatPaginator | null) {
    this.paginator$.next(paginator);
  }

  /** What the operator has seen on the pages beside the shown one. */
  get otherRows(): Row[] {
    return this.seen.filter(page => page !== this.rows.value).flat();
  }

  /** Begins to ask, also anew: a table that was hidden may come back. */
  override connect(): Observable<Row[]> {
    this.asking ??= this.queries.subscribe();
    return this.rows;
  }

  override disconnect(): void {
    this.asking?.unsubscribe();
    this.asking = undefined;
    this.loading$.next(false);
  }

  /** The same press asks for the awaited page again: the one behind it would pass over places that he has not seen. */
  private turn(paginator: MatPaginator, page: PageEvent): void {
    const { awaited } = this;
    const since = performance.now();
    if (awaited && since - awaited.since >= REPEAT_MS && isSameTurn(awaited, page)) {
      paginator.pageIndex = awaited.pageIndex;
      awaited.since = since;
    } else this.awaited = { ...page, since };
  }

  private ask(): Observable<unknown> {
    const { conditions } = this;
    const paginator = this.paginator$.value;
    if (conditions == null) return EMPTY;
    // The page of an earlier search may lie behind the last hit of this one.
    if (paginator && this.asked && !isEqual(this.asked, conditions)) paginator.pageIndex = 0;
    this.asked = conditions;
    this.outcome.set(undefined);
    this.loading$.next(true);
    const { pageIndex = 0, pageSize } = paginator ?? {};
    const pagination = paginator ? { pageIndex, pageSize } : {};
    // A list that opens on a later page does not know it yet.
    const counts = !!paginator && !(pageIndex && paginator.length);
    return defer(() => this.handler$.value(this.sort$.value, conditions, pagination, counts)).pipe(
      catchError(() => of(null)),
      defaultIfEmpty(null),
      tap(result => this.show(result, pagination)),
      finalize(() => this.loading$.next(false)),
    );
  }

  private show(result: QueryResult | null | undefined, page: ShownPage): void {
    const { pageIndex = 0 } = page;
    const paginator = this.paginator$.value;
    const rows = result?.data ?? [];
    if (paginator && result?.total != null) paginator.length = result.total;
    this.awaited = undefined;
    this.seen[pageIndex] = rows;
    this.rows.next(rows);
    this.loading$.next(false);
    // Others have finished what stood on this page; the work that is left stands before it.
    if (result?.data && !rows.length && pageIndex) return paginator?.previousPage();
    this.outcome.set(result?.data ? 'found' : 'failed');
    if (result?.data) this.reached = page;
    // The same press asks for the page that was lost.
    else if (paginator) Object.assign(paginator, this.reached);
  }

  private empty(): void {
    const paginator = this.paginator$.value;
    if (paginator) paginator.length = 0;
    this.reached = undefined;
    this.outcome.set(undefined);
    this.rows.next([]);
  }
}
