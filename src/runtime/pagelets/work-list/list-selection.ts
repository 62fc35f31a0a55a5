import { Directive } from '@angular/core';
import { ListMode, PageletEventType } from '@core/records/events';
import { ListRows } from './list-rows';
import { QueryTableDataSource, type QueryHandler } from './data-sources';
import { selectionAfter, selectionAmong, unmark, type Row } from './row-selection';

const NO_ROWS: readonly Row[] = [];

/** The part of `work-list` that keeps what the operator has chosen, and hands it to the page. */
@Directive()
export abstract class ListSelection extends ListRows {
  private selection = NO_ROWS;
  private readonly detailSelections = new Map<string, readonly Row[]>();

  get selectionList(): readonly Row[] {
    return this.selection;
  }

  override setData(rows: Row[] | null | undefined, copy?: boolean): void {
    super.setData(rows, copy);
    // What the operator no longer sees is not handed on.
    if (this.isLocal) this.select(this.selection.filter(row => this.data.includes(row)));
  }

  /** The same holds for the pages that a server sends. */
  override changeQueryHandler(handler?: QueryHandler | null): void {
    super.changeQueryHandler(handler);
    const source = this.dataSource;
    if (!(source instanceof QueryTableDataSource)) return;
    source.connect().subscribe(rows => {
      const marked = this.selection.filter(({ vSelected }) => vSelected);
      this.select(selectionAmong(marked, rows, source.otherRows));
      this.markSelection();
    });
  }

  toggleSelectRow(row: Row, wanted?: boolean): void {
    const { multiSelect, immediateSubmit } = this.settings;
    // The row may have come with a mark that is not of this list.
    this.select(selectionAfter(this.selection, row, { multiSelect, wanted }), [...this.selection, row]);
    this.markSelection();
    if (!row.vSelected) return this.report(PageletEventType.SELECTION_CANCEL, row);
    this.onHandle.emit({ type: PageletEventType.SELECTION_DONE, data: [...this.selection] });
    if (immediateSubmit) this.handOn(this.selection);
    // Nobody takes a row from the list of a field: it stays marked for the buttons there.
    if (this.propertyPath && this.isLocal) this.markSelection();
  }

  clearSelection(): void {
    if (!this.selection.length) return;
    // A row that was handed on is held without its mark.
    this.markSelection();
    for (const row of this.selection) this.toggleSelectRow(row);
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
    if (this.settings.mode === ListMode.EDIT) this.handOn(this.data);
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
    this.notePlace(rows[0]);
    this.report(PageletEventType.NAVIGATION_NEXT, [...rows]);
  }

  protected markSelection(): void {
    this.selection.forEach(row => (row.vSelected = true));
    this.marked.next();
  }

  private select(rows: readonly Row[], marked = this.selection): void {
    marked.filter(row => !rows.includes(row)).forEach(unmark);
    this.selection = rows;
  }

  private report(type: PageletEventType, data: unknown): void {
    this.onHandle.emit({ type, data, ext: { propertyPath: this.propertyPath } });
  }
}
