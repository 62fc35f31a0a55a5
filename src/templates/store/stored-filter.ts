/*
 * Makes the stored template that draws a single entry field inside a filter popover. The column is
 * looked up once, when the row of the store is built, and travels as an input to the component,
 * which derives the entry from it. Values and the completion event go straight to the popover,
 * which arrives as the host of the context.
 */
import { Component, computed, inject, input } from '@angular/core';
import { OperatorLabelPipe } from '@core/texts/operator-label';
import type { FilterPopover } from '@dialogs/filter-popover';
import type { Entry } from '@pagelets/entry/entry';
import { EntryField } from '@pagelets/entry/entry-field';
import { filterKey, filterOperator, filterTemplateName } from '../lists/column-filter-names';
import type { Column } from '../lists/list-table-def';
import { listTables } from '../lists/list-tables';
import { StoredComponent, type StoredTemplate } from './stored-template';

/** The one entry that filters a column: a text, or a choice among options of the list's body. */
@Component({
  selector: 'stored-filter',
  imports: [EntryField],
  providers: [OperatorLabelPipe],
  template: `
    @let popover = context().host;
    <entry-field
      [entry]="entry()"
      [values]="popover.holder"
      [body]="popover"
      (completed)="popover.onEntryComplete()"
    />
  `,
  styles: ':host { display: grid; height: 65px; }',
})
class StoredFilter extends StoredComponent<FilterPopover> {
  readonly column = input.required<Column>();
  private readonly caption = inject(OperatorLabelPipe);

  /**
   * Only a filter given as an object brings options; for other kinds they stay undefined.
   */
  protected readonly entry = computed((): Entry => {
    const column = this.column();
    return {
      field: filterKey(column),
      label: this.caption.transform(column.header, filterOperator(column)),
      options: typeof column.filter === 'object' ? column.filter.options : undefined,
    };
  });
}

/** The row of a column that says `filter` in the table of its list. */
export function storedFilter(nodePath: string, field: string): StoredTemplate {
  // An unknown path throws here; when two columns share a field, the first wins.
  const column = listTables[nodePath].columns.find(column => column.field === field)!;
  // The column is part of the name's input because one list may have several filters.
  return { name: filterTemplateName(nodePath, column), component: StoredFilter, inputs: { column } };
}
