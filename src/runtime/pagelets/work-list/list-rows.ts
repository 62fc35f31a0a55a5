import { Directive, Input, inject, signal } from '@angular/core';
import type { MatPaginator } from '@angular/material/paginator';
import type { MatSort, SortDirection } from '@angular/material/sort';
import { omitBy } from 'es-toolkit/object';
import { isEmptyObject, isNil } from 'es-toolkit/predicate';
import { Subject } from 'rxjs';
import type { ConditionFieldKey, ConditionHolder } from '@core/holders/condition-holder';
import { ListView } from '@core/holders/list-view';
import type { Watcher } from '@core/holders/watched-holder';
import { PageletBase } from '@core/pages/pagelet-base';
import { deepCopy } from '@core/records/merge';
import { ChangeWatch, type WatchOptions } from '../work-form/change-watch';
import { ColumnFilters } from './column-filters';
import {
  LocalTableDataSource,
  QueryTableDataSource,
  type QueryHandler,
  type ShownPage,
} from './data-sources';
import { listDefaults, type ListFieldDef, type WorkListOptions } from './list-options';
import { isSameRow, type Row } from './row-selection';

/** What a table lends its list, which sorts and pages the rows by them. */
interface ListControls {
  sort?: MatSort;
  paginator?: MatPaginator;
}

/** The press was meant for this control alone, not for the row or header around it. */
export function stop(event?: Event): void {
  event?.preventDefault();
  event?.stopPropagation();
}

type Sorting = Readonly<Record<string, SortDirection>>;

/** How a list was left. */
export interface LeftList extends ShownPage {
  /** What was chosen there. */
  row?: Row;
  /** The conditions of a search. */
  asked?: object | null;
  /** What he has set there himself. It holds on the way back alone. */
  view?: {
    /** What he searched for, and the names of what that belongs to: each page has settings of its own. */
    holder?: ConditionHolder;
    query?: string;
    pointCut?: string;
    filters?: ColumnFilters['inForce'];
    sorting?: Sorting;
  };
}

/** The ground of `work-list`: its settings, and which rows it shows in which order. */
@Directive()
export abstract class ListRows extends PageletBase {
  /** Where the list lies in a form; travels with what it reports. */
  @Input() propertyPath?: string;

  /** The list notes here how it was left. Whoever comes back goes on there. */
  @Input() cameFrom?: LeftList;

  readonly source = signal<LocalTableDataSource | QueryTableDataSource>(new LocalTableDataSource());
  readonly filters = inject(ColumnFilters);
  /** Marks on the rows or the headers have changed. */
  readonly marked = new Subject<void>();
  total = 0;
  protected settings = listDefaults;
  /** What the page gave; `rows` may be a copy. */
  protected given: Row[] = [];
  private rows = this.given;
  private readonly changeWatch = inject(ChangeWatch);
  private controls: ListControls = {};
  /** The table has lent its controls, if it has any. */
  protected isAttached = false;
  private shownPage?: ShownPage | null;
  private startSorting?: Sorting | null;
  private asked?: object | null;

  // Settings

  get options(): WorkListOptions {
    return this.settings;
  }

  @Input() set options(options: WorkListOptions | null | undefined) {
    if (!options || isEmptyObject(options)) return;
    const { mode, pageSizeOptions } = this.settings;
    this.settings = { ...listDefaults, mode, pageSizeOptions, ...omitBy(options, isNil) };
  }

  /** The same as URI-encoded JSON. */
  @Input() set optionsStr(text: string) {
    this.options = this.parseJSON(text);
  }

  get fields(): ListFieldDef[] {
    return this.settings.fields;
  }

  get displayedColumns(): string[] {
    return this.fields.filter(({ visible }) => visible).map(({ field }) => field);
  }

  get pageSizeOptions(): number[] {
    return this.settings.pageSizeOptions;
  }

  get hasPaginator(): boolean {
    return !!this.settings.hasPaginator;
  }

  get enableSubmitSelection(): boolean {
    return this.settings.enableSubmitSelection;
  }

  // Rows

  get data(): Row[] {
    return this.rows;
  }

  @Input() set data(rows: Row[] | null | undefined) {
    this.setData(rows);
  }

  setData(rows: Row[] | null | undefined, copy = this.settings.forceRefresh): void {
    const given = (this.given = rows ?? []);
    const isFirst = !this.rows.length;
    if (given instanceof ListView) this.rows = given.clone({ watcher: this.watcher });
    else this.rows = copy ? [...given] : given;
    this.total = given.length;
    this.doFilter();
    if (isFirst && given.length && this.isLocal) this.openPageLeft();
  }

  setItem(index: number, row: Row): void {
    if (this.rows instanceof ListView) this.rows.set(index, row);
    else this.rows[index] = row;
    this.doFilter();
  }

  /** Asks the server again, or draws the rows anew. */
  doRefresh(): void {
    if (this.dataSource instanceof QueryTableDataSource) this.conditions = deepCopy(this.asked ?? {});
    // No copy: what is added next must reach the page's list as well.
    else this.setData(this.rows, false);
  }

  get dataSource(): LocalTableDataSource | QueryTableDataSource {
    return this.source();
  }

  /** Whether the rows lie in memory, not on the server. */
  protected get isLocal(): boolean {
    return this.dataSource instanceof LocalTableDataSource;
  }

  /** With a handler the rows come from the server, page by page. */
  @Input() set queryHandler(handler: QueryHandler | null | undefined) {
    this.changeQueryHandler(handler);
  }

  changeQueryHandler(handler?: QueryHandler | null): void {
    this.dataSource.disconnect();
    this.source.set(handler ? new QueryTableDataSource(handler) : new LocalTableDataSource());
    this.conditions = this.asked;
    this.connect();
  }

  @Input() set conditions(conditions: object | null | undefined) {
    this.asked = conditions;
    if (this.dataSource instanceof QueryTableDataSource) this.dataSource.conditions = conditions;
  }

  /** Called by the table as soon as it stands. */
  attach(controls: ListControls): void {
    this.controls = controls;
    this.isAttached = true;
    this.connect();
  }

  private connect(): void {
    const { sort, paginator } = this.controls;
    const { filters = this.filters.inForce, sorting = this.startSorting } = this.cameFrom?.view ?? {};
    this.filters.inForce = filters;
    // Rows first: the page that was left may no longer exist.
    this.doFilter();
    if (sort) this.dataSource.sort = sort;
    this.sortDef = sorting;
    this.openPageLeft();
    if (paginator && this.hasPaginator) this.dataSource.paginator = paginator;
  }

  /** Once more with the first rows, which may come late: a list without any has a single page. */
  private openPageLeft(): void {
    const { paginator } = this.controls;
    if (paginator && this.hasPaginator) this.pagination = this.pageLeft(paginator);
  }

  isLeft(row: Row): boolean {
    const { row: left } = this.cameFrom ?? {};
    return !!left && isSameRow(row, left);
  }

  /** The page on which the chosen row stands now, or the one that was noted. */
  private pageLeft(paginator: MatPaginator): ShownPage | undefined | null {
    const { dataSource, cameFrom, shownPage } = this;
    if (dataSource instanceof QueryTableDataSource) {
      dataSource.asked = cameFrom?.asked;
      return shownPage ?? cameFrom;
    }
    const at = dataSource.placeOf(row => this.isLeft(row));
    if (at < 0) return shownPage;
    const page = shownPage ?? cameFrom!;
    page.pageIndex = Math.floor(at / (page.pageSize ?? paginator.pageSize));
    return page;
  }

  /** Shows the rows that pass the column filters. Nothing is drawn before a paginator could say which of them. */
  doFilter(): void {
    if (this.hasPaginator && !this.isAttached) return;
    if (this.dataSource instanceof LocalTableDataSource) this.dataSource.data = this.filters.keep(this.rows);
  }

  /** Opens the stored filter form under a header, and narrows the rows by what it holds when it closes. */
  async filterColumn(
    origin: HTMLElement,
    templateName: string,
    key: ConditionFieldKey,
    event: Event,
  ): Promise<void> {
    stop(event);
    if (!this.isLocal || !(await this.filters.ask(origin, templateName, key, this.body))) return;
    this.doFilter();
    this.controls.paginator?.firstPage();
    this.marked.next();
  }

  /** The flow's own record: on completion the list writes the page into it and so comes back to it later. */
  @Input() set pagination(page: ShownPage | null | undefined) {
    this.shownPage = page;
    const paginator = this.controls.paginator;
    if (!page || !paginator) return;
    const previousPageIndex = paginator.pageIndex;
    paginator.pageSize = page.pageSize ?? paginator.pageSize;
    paginator.pageIndex = page.pageIndex ?? paginator.pageIndex;
    const { pageIndex, pageSize, length } = paginator;
    paginator.page.emit({ previousPageIndex, pageIndex, pageSize, length });
  }

  /** The column to sort by at first, and in which direction. */
  @Input() set sortDef(sorting: Sorting | null | undefined) {
    this.startSorting = sorting;
    const sort = this.controls.sort;
    const [active, direction] = Object.entries(sorting ?? {}).at(-1) ?? [];
    if (!sort || !active || !direction) return;
    // Asked to sort by the column that it sorts by already, it would turn the direction round.
    Object.assign(sort, { active, direction });
    sort.sortChange.emit({ active, direction });
    this.marked.next();
  }

  /** Notes the row that was chosen and the page on which it stands, for whoever comes back. */
  protected notePlace(row: Row): void {
    const { shownPage, cameFrom, asked, controls } = this;
    const paginator = this.hasPaginator ? controls.paginator : undefined;
    const page = paginator && { pageIndex: paginator.pageIndex, pageSize: paginator.pageSize };
    const sorting = controls.sort && { [controls.sort.active]: controls.sort.direction };
    const view = { ...cameFrom?.view, sorting, filters: this.filters.inForce };
    if (cameFrom) Object.assign(cameFrom, page, { row, asked, view });
    if (shownPage) Object.assign(shownPage, page);
  }

  get watchOptions(): WatchOptions | undefined {
    return this.changeWatch.options;
  }

  get watchCorrelationId(): string | undefined {
    return this.changeWatch.correlationId;
  }

  /** From now on, changes to rows that are the view of a field are reported. */
  protected watch(options: WatchOptions, correlationId?: string): void {
    Object.assign(this.changeWatch, { options, correlationId });
    if (this.rows instanceof ListView) this.rows.watcher = this.watcher;
  }

  private get watcher(): Watcher | null {
    return this.changeWatch.watcherOf(this.propertyPath ?? '');
  }
}
