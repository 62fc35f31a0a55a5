import { Component, input, output } from '@angular/core';
import { isEntry, isShown, type Cell } from './entry';
import { EntryField } from './entry-field';
import { FieldGrid } from './field-grid';

const COLUMNS = 12;

/** The columns of each cell, the last of a row taking what is left of it. */
export function fillRows(cells: readonly Pick<Cell, 'span'>[]): number[] {
  const spans: number[] = cells.map(({ span = 6 }) => span);
  let used = 0;
  return spans.map((span, index) => {
    const left = COLUMNS - used;
    const isLast = span + (spans[index + 1] ?? COLUMNS) > left;
    used = isLast ? 0 : used + span;
    return isLast ? left : span;
  });
}

/** The entries of a form in their rows; the inputs are those of `EntryField`, and the outputs name the field. */
@Component({
  selector: 'entry-grid',
  imports: [EntryField],
  hostDirectives: [FieldGrid],
  host: { class: 'field-grid' },
  template: `
    @let cells = shownCells();
    @let spans = fillRows(cells);
    @for (cell of cells; track cell) {
      @if (isEntry(cell)) {
        <entry-field
          [style.grid-column-end]="'span ' + spans[$index]"
          [class.narrow]="spans[$index] <= 4"
          [entry]="cell"
          [values]="values()"
          [body]="body()"
          [readonly]="readonly()"
          (changed)="changed.emit(cell.field)"
          (completed)="completed.emit(cell.field)"
        />
      } @else {
        <span [style.grid-column-end]="'span ' + spans[$index]"></span>
      }
    }
  `,
})
export class EntryGrid {
  readonly entries = input.required<readonly Cell[]>();
  readonly values = input.required<object>();
  readonly body = input<object>({});
  readonly readonly = input(false);
  readonly changed = output<string>();
  readonly completed = output<string>();
  protected readonly fillRows = fillRows;
  protected readonly isEntry = isEntry;

  protected shownCells(): Cell[] {
    return this.entries().filter(cell => isShown(cell, this.body()));
  }
}
