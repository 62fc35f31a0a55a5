import { DataSource } from '@angular/cdk/collections';
import { signal } from '@angular/core';
import type { MatPaginator } from '@angular/material/paginator';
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
  /** They are the rows that stand there already, since no others have come. */
  isStanding?: boolean;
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

/** Whoever turns several pages at once does not pause so long. He has seen that nothing comes, and presses once more. */
const PATIENCE_MS = 1500 - BURST_MS;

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
  /** The rows of each page, as the operator has seen them since the search or the order has changed. */
  private seen: Row[][] = [];

  constructor(handler: QueryHandler) {
    super();
    this.handler$ = new BehaviorSubject(handler);
    const sorting = this.sort$.pipe(switchMap(sort => startWithNow(sort?.sortChange)));
    const paging = this.paginator$.pipe(switchMap(paginator => startWithNow(paginator?.page)));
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
    // Where nothing has come yet he stands on the first page that he has asked for.
    this.reached ??= pagination;
    const waiting = timer(PATIENCE_MS).subscribe(() => this.turnBack());
    return defer(() => this.handler$.value(this.sort$.value, conditions, pagination, counts)).pipe(
      catchError(() => of(null)),
      defaultIfEmpty(null),
      tap(result => this.show(result, pagination)),
      finalize(() => {
        waiting.unsubscribe();
        this.loading$.next(false);
      }),
    );
  }

  /** The same press asks for the page again that does not come: the one behind it would pass over rows unseen. */
  private turnBack(): void {
    if (this.paginator$.value) Object.assign(this.paginator$.value, this.reached);
  }

  private show(result: QueryResult | null | undefined, asked: ShownPage): void {
    const page = (result?.isStanding && this.reached) || asked;
    const { pageIndex = 0 } = page;
    const paginator = this.paginator$.value;
    const rows = result?.data ?? [];
    // It may have come late.
    if (paginator && result?.data) Object.assign(paginator, page);
    if (paginator && result?.total != null) paginator.length = result.total;
    this.seen[pageIndex] = rows;
    this.rows.next(rows);
    this.loading$.next(false);
    // Others have finished what stood on this page; the work that is left stands before it.
    if (result?.data && !rows.length && pageIndex) return paginator?.previousPage();
    this.outcome.set(result?.data ? 'found' : 'failed');
    if (result?.data) this.reached = page;
    else this.turnBack();
  }

  private empty(): void {
    const paginator = this.paginator$.value;
    if (paginator) paginator.length = 0;
    this.reached = undefined;
    this.outcome.set(undefined);
    this.rows.next([]);
  }
}
