import { DestroyRef, Directive, Input, inject, type OnDestroy, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, concatMap, filter, finalize, from, switchMap, throttleTime, type Observable } from 'rxjs';
import type { PointCutConditions } from '@core/conditions/condition-tree';
import { later } from '@core/events/timing';
import type { PageletInit } from '@core/pages/page-base';
import type { DataQuery, DataService } from '@core/services/data-service';
import { AppConfig } from '@core/state/app-config';
import { QueryPagelet, bodyOfQuery } from '../quick-find/query-pagelet';
import type { QueryBody, QuickFindQuery } from '../quick-find/quick-find-options';

export interface PullOptions {
  /** The first is picked. */
  queryList?: QuickFindQuery[];
  /** The node path of a project's resources, ":" and the name of one of them. */
  dataSource?: string;
  /** Seconds between two automatic pulls; below ten there are none. */
  interval?: number;
  /** Searches whenever a body arrives. */
  startInstantly?: boolean;
  /** Handed to the data service with every pull. */
  cacheResult?: unknown;
}

const SCHEDULE = 'Runtime.pub.crossplatform.schedule.service';
const SHORTEST_INTERVAL_S = 10;
const FIRST_PULL_MS = 3000;
/** Timers are not exact: a pull every ten seconds must not find the gate of ten seconds still shut. */
const GATE_SLACK_MS = 250;
const inBackground = { runInBackground: true };

/** The half of the chart that asks the server: on demand, and by the clock. */
@Directive()
export abstract class PullingPagelet extends QueryPagelet implements OnInit, OnDestroy {
  @Input() pageletInit?: Observable<PageletInit>;
  /** Asks all queries at once; each answers for one data set. */
  @Input() multiQuery = false;
  /** The running periodic pull; empty when there is none. */
  intervalId = '';
  /** Absent until the chart has its body. */
  dataService?: DataService;
  protected readonly appConfig = inject(AppConfig);
  protected readonly destroyRef = inject(DestroyRef);
  private readonly searches = new Subject<PointCutConditions>();
  private readonly restarts = new Subject<void>();
  private pulling: PullOptions = {};
  private hasBody = false;
  private isAsking = false;

  /** What the server has answered. */
  protected readonly replies: Observable<unknown> = this.searches.pipe(
    throttleTime(this.appConfig.shortTimeout * 1000 - GATE_SLACK_MS),
    switchMap(conditions => {
      this.isAsking = true;
      return from(this.pull(conditions).catch(failure => void this.showError(failure))).pipe(
        finalize(() => (this.isAsking = false)),
      );
    }),
    filter(reply => reply != null),
  );

  get pullOptions(): PullOptions {
    return this.pulling;
  }

  @Input() set pullOptions(options: PullOptions | null | undefined) {
    if (!options) return;
    this.pulling = { ...options, dataSource: options.dataSource || this.pulling.dataSource };
    // The query picker marks the queries, and those of the settings file are frozen.
    this.takeQueries(options.queryList?.map(query => ({ ...query })));
    if (this.hasBody) this.initWithMessage();
    this.restarts.next();
  }

  /** The same as URI-encoded JSON. */
  @Input() set pullOptionsStr(text: string) {
    this.pullOptions = this.parseJSON(text);
  }

  ngOnInit(): void {
    this.lookUpTemplates();
    if (!this.pageletInit) this.initWithMessage();
    this.restarts
      .pipe(
        // Options that come while a pull is being started must not be lost.
        concatMap(() => this.startPeriodicalPull()),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
    this.restarts.next();
    this.pageletInit?.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(init => {
      this.takeBody(init);
      this.initWithMessage();
      if (this.pulling.startInstantly) later(() => this.doSearch(), this.appConfig.shortDuration);
    });
  }

  ngOnDestroy(): void {
    void this.stopPeriodicalPull();
  }

  initWithMessage(): void {
    this.hasBody = true;
    this.dataService = this.dataServiceOf(this.pulling.dataSource);
  }

  /** The clock may strike before the body is there; that must not use up the one search of ten seconds. */
  doSearch(): void {
    if (this.dataService) this.searches.next(this.pointCutConditions());
  }

  async openFilter(): Promise<void> {
    if (this.queryList.length && (await this.askForQuery())) this.doSearch();
  }

  async startPeriodicalPull(): Promise<void> {
    if (!this.pulling.dataSource || (this.pulling.interval ?? 0) < SHORTEST_INTERVAL_S) return;
    await this.stopPeriodicalPull();
    const job = {
      startDate: new Date(Date.now() + FIRST_PULL_MS),
      interval: this.pulling.interval,
      // The clock waits for a slow answer, which a new question would make void.
      func: async () => this.isAsking || this.doSearch(),
      params: {},
    };
    this.intervalId = (await this.doInvocation<string>(`${SCHEDULE}:startInterval`, job, inBackground)) ?? '';
    if (this.destroyRef.destroyed) await this.stopPeriodicalPull();
  }

  async stopPeriodicalPull(): Promise<void> {
    const { intervalId } = this;
    this.intervalId = '';
    if (intervalId) await this.doInvocation(`${SCHEDULE}:stopInterval`, { intervalId }, inBackground);
  }

  private async pull(conditions: PointCutConditions): Promise<unknown> {
    const { cacheResult } = this.pulling;
    const params = cacheResult === undefined ? this.body : { ...this.body, cacheResult };
    const ask = (request: DataQuery) => this.dataService?.doQuickFind(this.message, params, request);
    const find = (query: QueryBody) => ask({ ...query, conditions });
    if (!this.queryList.length) return ask({});
    return this.multiQuery ? Promise.all(this.queryList.map(bodyOfQuery).map(find)) : find(this.activeBody);
  }
}
