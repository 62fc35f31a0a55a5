import { AsyncPipe, NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ContentChild,
  DestroyRef,
  Input,
  TemplateRef,
  inject,
  signal,
  type OnDestroy,
  type OnInit,
  type Type,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { MatPaginator } from '@angular/material/paginator';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import type { MatSort, SortDirection } from '@angular/material/sort';
import { isEmptyObject } from 'es-toolkit/predicate';
import { Subject, type Observable } from 'rxjs';
import { oneAtATime } from '@core/events/timing';
import { ListView } from '@core/holders/list-view';
import { WatchedHolder, type Watcher } from '@core/holders/watched-holder';
import { bodyKeysOf } from '@core/pages/body-keys';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import {
  ConfigureType,
  ListMode,
  PageletEventType,
  PublisherEventType,
  type PublisherEvent,
} from '@core/records/events';
import { deepCopy } from '@core/records/merge';
import { AppState } from '@core/state/app-state';
import { handOnConfiguration, type Publisher } from '../configuration';
import { ChangeWatch } from '../work-form/change-watch';
import { LocalTableDataSource, QueryTableDataSource, type QueryHandler } from './data-sources';
import { listDefaults, type ListFieldDef, type WorkListOptions } from './list-options';
import { selectionAfter, unmark, type Row } from './row-selection';

/** What a table lends its list, which sorts and pages the rows by them. */
export interface ListControls {
  sort?: MatSort;
  paginator?: MatPaginator;
}

/** The page of a long list that the operator looks at. */
export interface ShownPage {
  pageIndex?: number;
  pageSize?: number;
}

/** The inputs that a body may set by their names. */
const settableByBody = [
  'data',
  'options',
  'optionsStr',
  'pagination',
  'sortDef',
  'conditions',
  'queryHandler',
  'readonly',
];

const NO_ROWS: readonly Row[] = [];

const holderOf = (record: object, field: string): WatchedHolder =>
  Object.assign(new WatchedHolder(record), { fields: [field] });

/**
 * The list behind every list screen: it keeps the rows, their selection, order and page, and hands the chosen
 * rows to its page. How it looks is up to the table that its user puts into it.
 */
@RuntimeMixin
@Component({
  selector: 'work-list',
  imports: [AsyncPipe, MatProgressSpinner, NgComponentOutlet, NgTemplateOutlet],
  template: `
    @if (dataSource.loading$ | async) {
      <mat-progress-spinner mode="indeterminate" />
    }
    @if (isReady()) {
      @if (contentTemplate) {
        <ng-container *ngTemplateOutlet="contentTemplate; context: { $implicit: this }" />
      } @else {
        <ng-container *ngComponentOutlet="table" />
      }
    }
  `,
  styles: `
    :host {
      position: relative;
      display: flex;
      flex-direction: column;
      height: 100%;
      overflow: hidden;
    }

    mat-progress-spinner {
      position: fixed;
      inset: 0;
      z-index: 1;
      margin: auto;
    }
  `,
  providers: [ChangeWatch],
  host: {
    '[attr.enable-submit-selection]': 'enableSubmitSelection',
    '[attr.enable-pagination]': 'hasPaginator',
  },
})
export class WorkListComponent extends PageletBase implements OnInit, OnDestroy {
  @Input() pageletInit?: Observable<PageletInit>;
  @Input() pageletPublisher?: Publisher;
  @Input() pageletConfigurePublisher?: Publisher;
  /** Where the list lies in a form; travels with what it reports. */
  @Input() propertyPath?: string;
  /** Names the list's entry in the settings file. */
  @Input() nodePath = '';
  @Input() readonly = false;
  /** Draws the list when its user puts no template into it. */
  @Input() table: Type<unknown> | null = null;
  @ContentChild(TemplateRef) contentTemplate?: TemplateRef<{ $implicit: WorkListComponent }>;

  readonly isReady = signal(false);
  readonly source = signal<LocalTableDataSource | QueryTableDataSource>(new LocalTableDataSource());
  /** Marks on the rows have changed. */
  readonly marked = new Subject<void>();
  total = 0;
  private readonly appState = inject(AppState);
  private readonly destroyRef = inject(DestroyRef);
  private readonly changeWatch = inject(ChangeWatch);
  private readonly takeBodyKeys = bodyKeysOf(this, settableByBody);
  private settings = listDefaults;
  /** What the page gave; `rows` may be a copy. */
  private given: Row[] = [];
  private rows = this.given;
  private selection = NO_ROWS;
  private readonly detailSelections = new Map<string, readonly Row[]>();
  private controls?: ListControls;
  private shownPage?: ShownPage | null;
  private startSorting?: Readonly<Record<string, SortDirection>> | null;
  private asked?: any;

  // Settings

  get options(): WorkListOptions {
    return this.settings;
  }

  @Input() set options(options: WorkListOptions | null | undefined) {
    if (!options || isEmptyObject(options)) return;
    this.settings = { ...listDefaults, ...options, hasPaginator: !!(options.hasPaginator ?? true) };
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

  ngOnInit(): void {
    this.options = this.appState.context.$pageletSettings?.[this.nodePath];
    this.setData(this.given);
    this.onHandle.emit({ type: PageletEventType.PAGELET_INITIALIZED, data: this });
    this.isReady.set(!this.pageletInit);
    this.pageletInit?.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(init => this.takeBody(init));
    this.pageletPublisher
      ?.pipe(
        oneAtATime(events => this.handlePublisherEvent(events)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
    this.pageletConfigurePublisher &&= handOnConfiguration(
      this.pageletConfigurePublisher.pipe(takeUntilDestroyed(this.destroyRef)),
      events => this.handlePublisherEvent(events),
    );
  }

  ngOnDestroy(): void {
    this.dataSource.disconnect();
  }

  private takeBody({ body, message }: PageletInit): void {
    this.body = { ...body };
    this.message = message;
    this.takeBodyKeys(body);
    // A flow may have changed the very rows that it gave before.
    this.setData(this.given);
    this.isReady.set(true);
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
    if (given instanceof ListView) this.rows = given.clone({ watcher: this.watcher });
    else this.rows = copy ? [...given] : given;
    this.total = given.length;
    // What the operator no longer sees is not handed on.
    if (this.dataSource instanceof LocalTableDataSource)
      this.selection = this.selection.filter(row => this.rows.includes(row));
    this.showRows();
  }

  setItem(index: number, row: Row): void {
    if (this.rows instanceof ListView) this.rows.set(index, row);
    else this.rows[index] = row;
    this.showRows();
  }

  /** Asks the server again, or draws the rows anew. */
  doRefresh(): void {
    if (this.dataSource instanceof QueryTableDataSource) this.conditions = deepCopy(this.asked ?? {});
    else this.setData(this.rows, true);
  }

  get dataSource(): LocalTableDataSource | QueryTableDataSource {
    return this.source();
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

  @Input() set conditions(conditions: any) {
    this.asked = conditions;
    if (this.dataSource instanceof QueryTableDataSource) this.dataSource.conditions = conditions;
  }

  /** Called by the table as soon as it stands. */
  attach(controls: ListControls): void {
    this.controls = controls;
    this.connect();
  }

  private connect(): void {
    if (!this.controls) return;
    const { sort, paginator } = this.controls;
    // Rows first: the page that was left may no longer exist.
    this.showRows();
    if (sort) this.dataSource.sort = sort;
    this.sortDef = this.startSorting;
    if (!paginator || !this.hasPaginator) return;
    this.pagination = this.shownPage;
    this.dataSource.paginator = paginator;
  }

  /** Nothing is drawn before the paginator says which rows. */
  private showRows(): void {
    if (this.controls && this.dataSource instanceof LocalTableDataSource) this.dataSource.data = this.rows;
  }

  /** The flow's own record: on completion the list writes the page into it and so comes back to it later. */
  @Input() set pagination(page: ShownPage | null | undefined) {
    this.shownPage = page;
    const paginator = this.controls?.paginator;
    if (!page || !paginator) return;
    const previousPageIndex = paginator.pageIndex;
    paginator.pageSize = page.pageSize ?? paginator.pageSize;
    paginator.pageIndex = page.pageIndex ?? paginator.pageIndex;
    const { pageIndex, pageSize, length } = paginator;
    paginator.page.emit({ previousPageIndex, pageIndex, pageSize, length });
  }

  /** The column to sort by at first, and in which direction. */
  @Input() set sortDef(sorting: Readonly<Record<string, SortDirection>> | null | undefined) {
    this.startSorting = sorting;
    for (const [id, start] of Object.entries(sorting ?? {}))
      this.controls?.sort?.sort({ id, start, disableClear: true });
  }

  // Selection

  get selectionList(): readonly Row[] {
    return this.selection;
  }

  toggleSelectRow(row: Row, wanted?: boolean): void {
    const { multiSelect, immediateSubmit } = this.settings;
    const before = this.selection;
    this.selection = selectionAfter(before, row, { multiSelect, wanted });
    if (this.selection !== before) {
      before.filter(each => !this.selection.includes(each)).forEach(unmark);
      if (this.selection.includes(row)) row.vSelected = true;
    }
    this.marked.next();
    if (!row.vSelected) return this.report(PageletEventType.SELECTION_CANCEL, row);
    this.onHandle.emit({ type: PageletEventType.SELECTION_DONE, data: [...this.selection] });
    if (immediateSubmit) this.handOn(this.selection);
  }

  clearSelection(): void {
    for (const row of this.selection) {
      // A row that was handed on is held without its mark.
      row.vSelected = true;
      this.toggleSelectRow(row);
    }
  }

  /** One row at a time under each key; the page hears nothing of it. */
  toggleSelectDetailRow(key = '', row: Row, event: Event): void {
    event.stopPropagation();
    const before = this.getDetailSelectionList(key);
    before.forEach(held => delete held.vSelected);
    const isReleased = before.includes(row);
    if (!isReleased) row.vSelected = true;
    this.detailSelections.set(key, isReleased ? NO_ROWS : [row]);
    this.marked.next();
  }

  getDetailSelectionList(key: string): readonly Row[] {
    return this.detailSelections.get(key) ?? NO_ROWS;
  }

  async toggleExpandRow(row: Row, nodePath: string, event: Event): Promise<void> {
    event.stopPropagation();
    if (nodePath && !row.vExpanded) await this.doInvocation(nodePath, { owner: this, row });
    row.vExpanded = !row.vExpanded;
    this.marked.next();
  }

  // Completion

  complete(): void {
    if (this.settings.mode === ListMode.EDIT) this.handOn(this.rows);
    else if (this.selection.length) this.handOn(this.selection);
  }

  /** Hands on the given rows, whatever is selected. */
  completeOnRow(...rows: Row[]): void {
    if (rows.length) this.onHandle.emit({ type: PageletEventType.NAVIGATION_NEXT, data: rows });
  }

  /** The flow keeps what it is given, so it gets a list of its own. */
  private handOn(rows: readonly Row[]): void {
    rows.forEach(unmark);
    this.marked.next();
    const paginator = this.hasPaginator ? this.controls?.paginator : undefined;
    if (paginator && this.shownPage)
      Object.assign(this.shownPage, { pageIndex: paginator.pageIndex, pageSize: paginator.pageSize });
    this.report(PageletEventType.NAVIGATION_NEXT, [...rows]);
  }

  private report(type: PageletEventType, data: unknown): void {
    this.onHandle.emit({ type, data, ext: { propertyPath: this.propertyPath } });
  }

  // Views of a field of any record, such as a row: what changes in them changes the record.

  getOrInitArray(record: object, field: string): ListView {
    return holderOf(record, field).getOrInitArray(field);
  }

  getArrayLike(record: object, field: string): ListView {
    return holderOf(record, field).getArrayLike(field);
  }

  getOrInitArrayOfObjectLike(record: object, field: string): ListView {
    return holderOf(record, field).getArrayOfObjectLike(field);
  }

  getOrInitObject(record: object, field: string): WatchedHolder {
    return holderOf(record, field).getOrInitObject(field);
  }

  /** The field as text: a record as JSON, anything else as it is. */
  getCode(record: object, field: string, type = 'object'): any {
    const holder = holderOf(record, field);
    return type === 'object' ? holder.getJsonLike(field) : holder[field];
  }

  protected override async handleEvent(event: PublisherEvent): Promise<void> {
    const { type, data, correlationId } = event;
    switch (type) {
      case PublisherEventType.PROMPT_COMPLETE:
        return this.complete();
      case PublisherEventType.INVOKE:
        if ((data.propertyPath || '') === (this.propertyPath || '')) await super.handleEvent(event);
        break;
      case PublisherEventType.SERVICE:
        await this.doInvocation(data.nodePath, { owner: this, ...data.body });
        break;
      case PublisherEventType.CONFIGURE:
        if (data.type !== ConfigureType.WatchOptions) break;
        Object.assign(this.changeWatch, { options: data.value, correlationId });
        if (this.rows instanceof ListView) this.rows.watcher = this.watcher;
    }
  }

  private get watcher(): Watcher | null {
    return this.changeWatch.watcherOf(this.propertyPath ?? '');
  }
}
