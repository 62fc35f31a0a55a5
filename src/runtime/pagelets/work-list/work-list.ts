import { NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ContentChild,
  DestroyRef,
  ElementRef,
  Injector,
  Input,
  NgZone,
  TemplateRef,
  afterRenderEffect,
  contentChild,
  effect,
  inject,
  signal,
  untracked,
  type OnDestroy,
  type OnInit,
  type Type,
} from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { MatPaginator } from '@angular/material/paginator';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSort } from '@angular/material/sort';
import { distinctUntilChanged, map, of, switchMap, timer, type Observable } from 'rxjs';
import { PATIENCE_MS } from '@core/dialogs/busy-screen';
import { beforeNextKey } from '@core/events/timing';
import type { ListView } from '@core/holders/list-view';
import { WatchedHolder } from '@core/holders/watched-holder';
import { bodyKeysOf } from '@core/pages/body-keys';
import type { PageletInit } from '@core/pages/page-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import {
  ConfigureType,
  PageletEventType,
  PublisherEventType,
  type PublisherEvent,
} from '@core/records/events';
import type { OpenValue } from '@core/records/open';
import { AppState } from '@core/state/app-state';
import { followHost, handOnConfiguration, type Publisher } from '../configuration';
import { ChangeWatch } from '../work-form/change-watch';
import { ColumnFilters } from './column-filters';
import { AutoScroll, liftTable, scrollToRow } from './list-motion';
import { ListEditing } from './list-editing';
import { findRow } from './list-search';
import { unmark, type Row } from './row-selection';

export type { ShownPage } from './data-sources';

/** The inputs that a body may set by their names. */
const settableByBody = [
  'data',
  'options',
  'optionsStr',
  'pagination',
  'cameFrom',
  'sortDef',
  'conditions',
  'queryHandler',
  'readonly',
  'propertyPath',
];

const holderOf = (record: object, field: string): WatchedHolder =>
  Object.assign(new WatchedHolder(record), { fields: [field] });

/**
 * The list behind every list screen: it keeps the rows, their selection, order and page, and hands the chosen
 * rows to its page. How it looks is up to the table that its user puts into it.
 */
@RuntimeMixin
@Component({
  selector: 'work-list',
  imports: [MatProgressSpinner, NgComponentOutlet, NgTemplateOutlet],
  template: `
    @if (isSlow()) {
      <mat-progress-spinner mode="indeterminate" />
    }
    @if (isReady()) {
      @if (contentTemplate) {
        <ng-container *ngTemplateOutlet="contentTemplate; context: { $implicit: this }" />
      } @else {
        <ng-container *ngComponentOutlet="drawnBy" />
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
      pointer-events: none;
    }
  `,
  providers: [ChangeWatch, ColumnFilters],
  host: {
    '[attr.node-path]': 'nodePath || null',
    '[attr.enable-submit-selection]': 'enableSubmitSelection',
    '[attr.enable-pagination]': 'hasPaginator',
  },
})
export class WorkListComponent extends ListEditing implements OnInit, OnDestroy {
  @Input() pageletInit?: Observable<PageletInit>;
  @Input() pageletPublisher?: Publisher;
  /** Names the list's entry in the settings file. */
  @Input() nodePath = '';
  /** The list is what its page is about: the cursor waits on its first open row. */
  @Input() autoFocus = false;
  /** Draws the list when its user puts no template into it. */
  @Input() drawnBy: Type<unknown> | null = null;
  @ContentChild(TemplateRef) contentTemplate?: TemplateRef<{ $implicit: WorkListComponent }>;

  readonly isReady = signal(false);
  /** The page of rows that the operator sees. */
  readonly drawnRows = toSignal(toObservable(this.source).pipe(switchMap(source => source.connect())), {
    initialValue: [] as Row[],
    // A flow may have changed the very list that it gave before.
    equal: () => false,
  });
  /** The server takes its time; a quick answer comes without a flicker. */
  readonly isSlow = toSignal(
    toObservable(this.source).pipe(
      switchMap(({ loading$ }) => loading$),
      distinctUntilChanged(),
      switchMap(isLoading => (isLoading ? timer(PATIENCE_MS).pipe(map(() => true)) : of(false))),
    ),
  );
  private readonly contentSort = contentChild(MatSort);
  private readonly contentPaginator = contentChild(MatPaginator);
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly appState = inject(AppState);
  private readonly destroyRef = inject(DestroyRef);
  private readonly autoScroll = new AutoScroll(inject(NgZone));
  private readonly injector = inject(Injector);
  private readonly takeBodyKeys = bodyKeysOf(this, settableByBody);

  constructor() {
    super();
    // A `list-table` lends its controls by itself; those of any other table are found in the template.
    effect(() => {
      const controls = { sort: this.contentSort(), paginator: this.contentPaginator() };
      if (controls.sort || controls.paginator) untracked(() => this.attach(controls));
    });
    // It may have none.
    afterRenderEffect(() => this.isReady() && beforeNextKey(() => this.isAttached || this.attach({})));
  }

  ngOnInit(): void {
    this.options = this.appState.context.$pageletSettings?.[this.nodePath];
    this.setData(this.given);
    this.onHandle.emit({ type: PageletEventType.PAGELET_INITIALIZED, data: this });
    this.isReady.set(!this.pageletInit);
    this.pageletInit?.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(init => this.takeBody(init));
    followHost(this, this.destroyRef);
    handOnConfiguration(this, this.destroyRef);
  }

  ngOnDestroy(): void {
    this.dataSource.disconnect();
    this.stopScroll();
    // The rows are the caller's, and may stand in another list.
    this.selectionList.forEach(unmark);
  }

  private takeBody({ body, message }: PageletInit): void {
    this.body = { ...body };
    this.message = message;
    this.takeBodyKeys(body);
    // A flow may have changed the very rows that it gave before.
    this.setData(this.given);
    this.isReady.set(true);
  }

  // Getting around

  /** Lets the operator find a row by a few letters, and scrolls to the element that has its value as id. */
  async searchItem(button: Element, nameField: string | null | undefined, valueField: string): Promise<void> {
    const id = await findRow(this.injector, button, this.data, nameField, valueField);
    if (id != null && id !== '') scrollToRow(this.element, String(id));
  }

  /** The arrows show where the rows go: up, until the last one is in sight. */
  toggleScrollUp(table: Element, button: Element): void {
    this.autoScroll.toggle(table, button, 1);
  }

  toggleScrollDown(table: Element, button: Element): void {
    this.autoScroll.toggle(table, button, -1);
  }

  stopScroll(): void {
    this.autoScroll.stop();
  }

  swipeUp(): void {
    liftTable(this.element, true);
  }

  swipeDown(): void {
    liftTable(this.element, false);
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
  getCode(record: object, field: string, type = 'object'): OpenValue {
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
        if (data.type === ConfigureType.WatchOptions) this.watch(data.value, correlationId);
    }
  }
}
