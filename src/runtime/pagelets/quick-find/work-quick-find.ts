import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ContentChild,
  DestroyRef,
  ElementRef,
  Input,
  inject,
  viewChild,
  viewChildren,
  type AfterContentInit,
  type OnInit,
  type TemplateRef,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { isEmptyObject } from 'es-toolkit/predicate';
import { EMPTY, catchError, concatMap, forkJoin, map, of, skip, take, tap, type Observable } from 'rxjs';
import { later } from '@core/events/timing';
import { Cursor } from '@core/input/cursor';
import { InputGate } from '@core/input/input-gate';
import type { PageletInit } from '@core/pages/page-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType, type PageletEvent } from '@core/records/events';
import type { DataService } from '@core/services/data-service';
import { AppConfig } from '@core/state/app-config';
import { DebounceDirective } from '@core/widgets/debounce';
import type { QueryHandler, QueryResult } from '../work-list/data-sources';
import type { LeftList } from '../work-list/list-rows';
import type { WorkListComponent } from '../work-list/work-list';
import { ENTRY_COMPLETE, FakeEventDirective } from './fake-event';
import { QueryPagelet } from './query-pagelet';
import type { QuickFindOptions } from './quick-find-options';

/**
 * Searches the server with the conditions that the operator fills in, and shows the hits in the list that its user
 * puts into it as `#quickFindResult`. What is chosen there goes from the list straight to that user.
 */
@RuntimeMixin
@Component({
  selector: 'work-quick-find',
  imports: [
    DebounceDirective,
    FakeEventDirective,
    MatButton,
    MatFormField,
    MatIcon,
    MatIconButton,
    MatLabel,
    MatOption,
    MatSelect,
    NgTemplateOutlet,
    TranslatePipe,
  ],
  templateUrl: './work-quick-find.html',
  styleUrl: './work-quick-find.scss',
  host: {
    '[attr.querystyle]': 'queryStyle',
    '[class.selected]': 'isFilterOpen',
    '(document:keydown.escape)': 'onEscape($event)',
  },
})
export class WorkQuickFindComponent extends QueryPagelet implements OnInit, AfterContentInit {
  @Input() pageletInit?: Observable<PageletInit>;
  /** Names its entry in the settings file. */
  @Input() nodePath = '';
  /** The resource that is asked, such as "VelkorNextBase.KVR.resource:WMSDataSource". */
  @Input() dataSource = '';
  @Input() propertyPath?: string;
  /** Node path of a service that reshapes every result. */
  @Input() transformer?: string;

  readonly appConfig = inject(AppConfig);
  dataService?: DataService;
  /** Every result goes through these on its way to the list. */
  resultFilterChain: ((result: QueryResult) => QueryResult)[] = [];
  popoverTemplate?: TemplateRef<unknown>;
  /** He fills in the next search: an answer to an earlier one leaves him the cursor. */
  isFilterOpen = false;
  /** Where the cursor has stood as he searched from the filter, and what has stood there, until he touches that again. */
  protected searchedIn?: { field: HTMLInputElement; text: string };
  private readonly allConditions = {
    icon: 'format_list_bulleted',
    label: 'All conditions',
    run: () => this.displayAllConditions(),
  };
  private readonly refresh = { icon: 'refresh', label: 'Refresh', run: () => this.doSearch() };
  private readonly filter = { icon: 'search', label: 'Filter', run: () => this.openFilter() };
  private readonly destroyRef = inject(DestroyRef);
  private readonly cursor = inject(Cursor);
  private readonly gate = inject(InputGate);
  private readonly panel = viewChild<ElementRef<HTMLElement>>('panel');
  private readonly hits = viewChild.required<ElementRef<HTMLElement>>('hits');
  private readonly toolButtons = viewChildren('toolButton', { read: ElementRef });
  private settings: QuickFindOptions = {};
  private list?: WorkListComponent;
  /** The hits that stay where a search fails that nobody has asked for. */
  private standing?: QueryResult;
  /** Its message is of interest until he searches again, and must not stand over the hits. */
  private hasFailed = false;

  get options(): QuickFindOptions {
    return this.settings;
  }

  set options(options: QuickFindOptions | null | undefined) {
    if (!options || isEmptyObject(options as object)) return;
    options.databaseType ||= 'relational';
    this.settings = options;
    this.takeQueries(options.queryList);
  }

  /** The options as URI-encoded JSON; an entry in the settings file takes their place. */
  @Input() set optionsMapStr(text: string) {
    this.options = this.parseJSON(text);
  }

  get queryStyle(): QuickFindOptions['queryStyle'] {
    return this.settings.queryStyle;
  }

  /** The icon buttons in the head. Where the operator may fill in no condition, there is nothing to filter by. */
  protected get tools() {
    if (this.queryStyle === 'row') return [this.allConditions];
    return this.pickedPointcut ? [this.refresh, this.filter] : [this.refresh];
  }

  get extraButtonsTemplate(): TemplateRef<unknown> | undefined {
    return this.templatesNamed('ExtraButtonTemplate').at(-1);
  }

  get quickFindResult(): WorkListComponent | undefined {
    return this.list;
  }

  @ContentChild('quickFindResult') set quickFindResult(list: WorkListComponent | undefined) {
    if (!list || list === this.list) return;
    this.list = list;
    const dates = list.fields.filter(({ type }) => type === 'datetime').map(({ field }) => field);
    if (dates.length) this.resultFilterChain = [result => this.readDates(result, dates)];
    list.changeQueryHandler(this.resultQueryHandler);
  }

  ngOnInit(): void {
    this.options = this.appState.context.$pageletSettings?.[this.nodePath] as QuickFindOptions | undefined;
    this.pageletInit?.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(init => {
      this.takeBody(init);
      this.initWithMessage();
      const isBack = this.takeUpSearch();
      // The list makes one request of searches that follow each other at once.
      if (isBack || this.settings.startInstantly) later(() => this.doSearch());
    });
    this.appState.activeFlowRoute?.lateBookings
      .pipe(skip(1), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.searchAgain());
    this.onHandle.emit({ type: PageletEventType.PAGELET_INITIALIZED, data: this });
  }

  ngAfterContentInit(): void {
    this.lookUpTemplates();
  }

  initWithMessage(): void {
    if (this.message) this.dataService = this.dataServiceOf(this.dataSource);
  }

  doSearch(): void {
    this.standing = undefined;
    const { list, holder, pickedQueryName: query, pickedPointcutName: pointCut } = this;
    if (list) list.conditions = this.asksDocuments ? this.documentSelector() : this.pointCutConditions();
    if (list?.cameFrom) list.cameFrom.view = { ...list.cameFrom.view, holder, query, pointCut };
    // The next scan is the next search.
    this.cursor.selectText();
    this.cursor.hideKeyboard();
    const field = document.activeElement as HTMLInputElement;
    this.searchedIn = this.isFilterOpen ? { field, text: field.value } : undefined;
  }

  openFilter(): void {
    const path = this.pickedPointcutTemplatePath;
    if (!path) return;
    this.popoverTemplate = this.pointcutTemplateList.find(
      ({ templatePath }) => templatePath === path,
    )?.template;
    this.initHolder();
    this.isFilterOpen = true;
    this.searchedIn = undefined;
    this.cursor.moveTo(() => this.panel());
  }

  protected onEscape(event: Event): void {
    if (!this.isFilterOpen || event.defaultPrevented) return;
    event.preventDefault();
    this.closeFilter();
  }

  /** Where he has searched he goes on with the hits, also with those still to come. */
  closeFilter(): void {
    this.isFilterOpen = false;
    this.cursor.moveTo(this.toolButtons().at(-1));
    if (this.searchedIn) this.cursor.moveTo(() => this.firstHit);
  }

  async displayAllConditions(): Promise<void> {
    await this.askForQuery();
  }

  onPointcutNameChange({ value }: { value?: string }): void {
    this.pickPointcut(this.pointcutList.find(({ name }) => name === value));
  }

  /** Enter in a condition input; the `fake-event` around it starts the search. */
  onEntryComplete({ target }: Event): void {
    target?.dispatchEvent(new CustomEvent(ENTRY_COMPLETE, { bubbles: true, cancelable: true }));
  }

  onPageLetEvent(event: PageletEvent): void {
    if (event.type === PageletEventType.NAVIGATION_NEXT) this.onHandle.emit(event);
  }

  // What changes the rows of the list is followed by a search.

  invokeOnService(nodePath: string, body?: object): Promise<void> {
    return this.searchAfter(list => list.invokeOnService(nodePath, body));
  }

  createListItemFromService(nodePath: string, event?: Event): Promise<void> {
    return this.searchAfter(list => list.createListItemFromService(nodePath, event));
  }

  createListItem(templateName: string, event?: Event): Promise<void> {
    return this.searchAfter(list => list.createListItem(templateName, event));
  }

  removeListItem(event?: Event): Promise<void> {
    return this.searchAfter(list => list.removeListItem(event));
  }

  /** One page of hits, and with the first page their number. A failure is shown and leaves no rows. */
  readonly resultQueryHandler: QueryHandler = (
    sort,
    conditions,
    pagination,
    counts = pagination.pageIndex === 0,
  ) => {
    const { dataService, message, body, standing } = this;
    this.standing = undefined;
    if (!dataService) return EMPTY;
    if (this.hasFailed && !standing) {
      this.dismissToast();
      this.hasFailed = false;
    }
    const request = { ...this.activeBody, conditions };
    const page = {
      ...request,
      pagination,
      sort: sort?.active ? { [sort.active]: sort.direction === 'asc' ? 1 : -1 } : {},
      ...(this.asksDocuments && { projection: this.projection }),
    };
    return forkJoin({
      data: dataService.doQuickFind<QueryResult['data']>(message, body, page),
      total: counts
        ? dataService.doQuickFindCount<QueryResult['total']>(message, body, request)
        : of(undefined),
    }).pipe(
      concatMap(result =>
        this.transformer
          ? this.doInvocation<QueryResult>(this.transformer, { ...result, owner: this })
          : of(result),
      ),
      map(result => this.resultFilterChain.reduce((filtered, filter) => filter(filtered), result ?? {})),
      tap(() => this.leadOn()),
      catchError(failure => {
        if (standing) return of(standing);
        this.hasFailed = true;
        void this.showError(failure);
        return of({});
      }),
    );
  };

  /** After a search the cursor waits in its input for the next scan; the down key leads on to the hits. */
  protected toHits(event: Event): void {
    event.preventDefault();
    this.cursor.moveTo(this.firstHit);
  }

  /** From the filter to the hits of his own search, unless he has gone on there. */
  private leadOn(): void {
    const { field, text } = this.searchedIn ?? {};
    if (field && field === document.activeElement && field.value === text)
      this.cursor.moveTo(() => this.firstHit);
  }

  private get firstHit(): HTMLElement | null {
    return this.hits().nativeElement.querySelector('tbody tr');
  }

  /** Back leads to what was searched for. */
  private takeUpSearch(): boolean {
    const { view }: LeftList = this.body['cameFrom'] ?? {};
    if (!view?.holder) return false;
    const query = this.queryList.find(({ name }) => name === view.query);
    if (query) this.switchQuery(query);
    if (view.pointCut !== this.pickedPointcutName) this.onPointcutNameChange({ value: view.pointCut });
    this.holder = view.holder;
    return true;
  }

  /** What was asked last is asked once more. He may be filling in the next search, and no row moves as he taps. */
  private searchAgain(): void {
    const { list } = this;
    if (!list?.cameFrom?.view?.holder) return;
    const data = list.drawnRows();
    // Where no search has brought any yet, that must not read as an empty shelf.
    this.standing = data.length || list.source().outcome() === 'found' ? { data, isStanding: true } : {};
    list.doRefresh();
    list.dataSource
      .connect()
      .pipe(skip(1), take(1))
      .subscribe(() => this.gate.noteNewScreen(true));
  }

  private async searchAfter(change: (list: WorkListComponent) => Promise<void>): Promise<void> {
    if (this.list) await change(this.list);
    this.doSearch();
  }

  private get asksDocuments(): boolean {
    return this.settings.databaseType === 'mongo';
  }

  private get projection(): Record<string, 1> {
    return Object.fromEntries(this.list!.fields.filter(({ lazy }) => !lazy).map(({ field }) => [field, 1]));
  }

  private readDates(result: QueryResult, fields: string[]): QueryResult {
    if (Array.isArray(result.data))
      for (const row of result.data) for (const field of fields) row[field] = this._.toDateTime(row[field]);
    return result;
  }
}
