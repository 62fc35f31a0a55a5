import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  afterRenderEffect,
  computed,
  inject,
  input,
  signal,
  untracked,
  viewChild,
  type AfterViewInit,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatPaginator } from '@angular/material/paginator';
import { MatSort } from '@angular/material/sort';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { SCAN_MS } from '@core/input/scans';
import { providePaginatorTexts } from '@core/texts/paginator-texts';
import { later } from '@core/events/timing';
import { SwipeDirective } from '@core/widgets/swipe';
import { LocalTableDataSource } from '@pagelets/work-list/data-sources';
import { ListKeys } from '@pagelets/work-list/list-keys';
import { listDefaults } from '@pagelets/work-list/list-options';
import { NoRows } from '@pagelets/work-list/no-rows';
import type { Row } from '@pagelets/work-list/row-selection';
import { WorkListComponent } from '@pagelets/work-list/work-list';
import { cellKind, cellText, isFigure, type CellKind } from './cells';
import { filterKey, filterTemplateName } from './column-filter-names';
import type { Column, ListTableDef } from './list-table-def';
import { listTables } from './list-tables';
import { RowDetails } from './row-details';
import { closeGaps } from './shown-columns';
import { ScrollPanel } from './scroll-panel';

/** Fill the screen: a row is 60 px high, the heads of page and table take 114. */
const FIRST_ROWS = Math.max(4, Math.ceil((innerHeight - 114) / 60));
const MORE_ROWS = 100;

/** No column is narrower than what cannot wrap in it; the narrowest hand-held has 320 pixels. */
function widthOf({ width, narrowWidth = width, share = 1 }: Column): string {
  const wanted = width ? `min(${width}px, ${narrowWidth}px + max(0px, 100vw - 320px))` : `${share}fr`;
  return `minmax(min-content, ${wanted})`;
}

/** Where the column lies in a row of one or two lines. A button is as high as the row. */
const areaOf = ({ below, details }: Column, { button }: CellKind, lines: number): string =>
  details
    ? `${lines + 1} / 1 / auto / -1`
    : below
      ? `2 / span ${below}`
      : button
        ? `1 / -2 / span ${lines}`
        : '1';

/**
 * Draws the rows of the `work-list` it stands in, as its table says. A list named in `listTables` finds its
 * table by itself; any other is given one: `<work-list …><ng-template><list-table [table]="…" />`.
 */
@Component({
  selector: 'list-table',
  imports: [MatPaginator, MatSort, NoRows, RowDetails, ScrollPanel, SwipeDirective, TranslatePipe],
  hostDirectives: [ListKeys],
  providers: [providePaginatorTexts()],
  templateUrl: './list-table.html',
  styleUrl: './list-table.scss',
  // A scan brings dozens of key events, and each would look at every cell.
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListTable implements OnInit, AfterViewInit {
  readonly table = input<ListTableDef>();
  readonly list = inject(WorkListComponent);
  private readonly translator = inject(TranslateService);
  private readonly keys = inject(ListKeys);
  private readonly sort = viewChild.required(MatSort);
  private readonly paginator = viewChild(MatPaginator);
  protected readonly isFigure = isFigure;
  readonly def = computed(() => this.table() ?? this.ownTable());
  readonly columns = computed(() => {
    const { columns } = this.def();
    const lines = columns.some(({ below }) => below) ? 2 : 1;
    return columns.map(column => {
      const kind = cellKind(column.cell);
      // Once for all rows: each pipe would listen to the translations by itself.
      const buttonName = kind.button && this.translator.instant(kind.button.name);
      return {
        ...column,
        ...kind,
        buttonName,
        area: areaOf(column, kind, lines),
        filterKey: filterKey(column),
      };
    });
  });
  readonly widths = computed(() =>
    this.columns()
      .filter(({ below, details }) => !below && !details)
      .map(widthOf)
      .join(' '),
  );
  private readonly rows = this.list.drawnRows;
  private readonly limit = signal(FIRST_ROWS);
  /** Where the cursor begins. */
  readonly start = computed(() => {
    const rows = this.rows();
    const choices = rows.filter(row => this.canChoose(row));
    return rows.indexOf(choices.find(row => this.list.isLeft(row)) ?? choices[0]);
  });
  readonly shownRows = computed(() => this.rows().slice(0, Math.max(this.limit(), this.start() + 1)));

  constructor() {
    // A long list stands at once with the rows that fit the screen; the others join them between two scans,
    // at first in small steps: that is when the first key comes.
    const drawMore = () => this.limit.update(limit => limit + Math.min(limit, MORE_ROWS));
    afterRenderEffect(() => {
      // Counted from the paint, which on a slow processor comes later than the pause would end.
      if (this.limit() < this.rows().length) requestAnimationFrame(() => later(drawMore, SCAN_MS));
    });
    afterRenderEffect(() => {
      const canGoOn = this.rows().length || this.list.source().outcome() === 'failed';
      if (canGoOn) untracked(() => this.keys.onNewRows());
    });
    const view = inject(ChangeDetectorRef);
    this.list.marked.pipe(takeUntilDestroyed()).subscribe(() => view.markForCheck());
  }

  ngOnInit(): void {
    // Nobody has said what comes of a choice: the work goes on.
    if (!this.table() && this.list.options === listDefaults) this.list.options = { immediateSubmit: true };
  }

  ngAfterViewInit(): void {
    const { dataSource } = this.list;
    if (dataSource instanceof LocalTableDataSource) this.sortByShown(dataSource);
    this.list.attach({ sort: this.sort(), paginator: this.paginator() });
  }

  textOf(column: Column & CellKind, row: Row): unknown {
    const value = column.value ? column.value(row) : row[column.field];
    return cellText(column, value, row, this.translator);
  }

  canChoose(row: Row): boolean {
    return this.def().canChoose?.(row) ?? true;
  }

  tap(row: Row): void {
    const { tapSelects } = this.def();
    if (tapSelects) this.list.toggleSelectRow(row, tapSelects === 'always' || undefined);
  }

  private sortByShown(rows: LocalTableDataSource): void {
    const byField = rows.sortingDataAccessor;
    rows.sortingDataAccessor = (row, field) => {
      const { sorts, value } = this.columns().find(column => column.field === field) ?? {};
      return byField(sorts === 'shown' && value ? { [field]: value(row) } : row, field);
    };
  }

  sortBy({ field, sorts }: Column): void {
    if (sorts) this.sort().sort({ id: field, start: 'asc', disableClear: false });
  }

  orderOf({ field }: Column): 'ascending' | 'descending' | null {
    const { active, direction } = this.sort();
    if (active !== field || !direction) return null;
    return direction === 'asc' ? 'ascending' : 'descending';
  }

  async filter(column: Column, label: HTMLElement, event: Event): Promise<void> {
    const templateName = filterTemplateName(this.list.nodePath, column);
    await this.list.filterColumn(label, templateName, filterKey(column), event);
    if (this.rows().length) this.keys.toFirstOpenRow();
  }

  /** The columns that the settings show, in the order of the settings; all where those name none. */
  private ownTable(): ListTableDef {
    const { nodePath, fields, displayedColumns, body } = this.list;
    const table = listTables[nodePath];
    const named = displayedColumns.flatMap(shown => table.columns.filter(({ field }) => field === shown));
    const columns = (fields.length ? named : table.columns).map(({ fieldFrom = '', ...column }) => ({
      ...column,
      field: body[fieldFrom] ?? column.field,
    }));
    return { ...table, columns: closeGaps(columns) };
  }
}
