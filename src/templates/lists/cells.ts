import type { Row } from '@pagelets/work-list/row-selection';
import type { WorkListComponent } from '@pagelets/work-list/work-list';
import { inCases, type Translate } from '@projects/warehouse/records/quantities';

/** How a cell shows its field. */
export interface CellKind {
  /** Class of the cell and of its header. */
  look?: 'code' | 'number' | 'open-quantity' | 'expand';
  /** Without it the cell shows the field as it is. */
  text?(value: any, row: Row, translate: Translate): string;
  /** A button in place of a text; a round one shows its icon only. */
  button?: { icon: string; name: string; isRound?: boolean; press(list: WorkListComponent, row: Row): void };
}

/** Some replies write a status as text. */
export const isDone = (status: unknown): boolean => Number(status) === 900;

/** The kinds of cells. A new kind is one more entry here. */
export const cells = {
  text: {},
  code: { look: 'code' },
  number: { look: 'number' },
  openQuantity: { look: 'open-quantity' },
  /** Whole cases where there is at least one, else eaches: 2Case, 7Each. */
  cases: {
    look: 'number',
    text(quantity, { csQty }, translate) {
      const { number, word } = inCases(quantity, csQty);
      return number + translate(word);
    },
  },
  /** The same in two cells: the number, and the unit of the row's `quantity`. */
  caseNumber: { look: 'number', text: (quantity, { csQty }) => String(inCases(quantity, csQty).number) },
  caseUnit: { text: (_, { quantity, csQty }, translate) => translate(inCases(quantity, csQty).word) },
  /** The button that shows and hides the row's details. */
  expand: { look: 'expand' },
  finished: {
    text: (status, _, translate) => translate(isDone(status) ? 'Finished' : 'Not finished'),
  },
  translated: { text: (key, _, translate) => (key ? translate(key) : '') },
  /** Selects the row, and hands it on where the list submits at once. */
  select: {
    button: {
      icon: 'check',
      name: 'Submit',
      isRound: true,
      press: (list, row) => list.toggleSelectRow(row, true),
    },
  },
  /** Hands on the row and selects nothing. */
  print: { button: { icon: 'print', name: 'Print', press: (list, row) => list.completeOnRow(row) } },
} satisfies Record<string, CellKind>;

export type Cell = keyof typeof cells;

export const cellKind = (cell: Cell = 'text'): CellKind => cells[cell];
