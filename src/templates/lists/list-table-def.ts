import type { OpenRecord } from '@core/records/open';
import type { Row } from '@pagelets/work-list/row-selection';
import type { Cell } from './cells';

/** One column of a list. `{ field: 'lot', header: 'Lot' }` is all that an ordinary one needs. */
export interface Column {
  /** The row's field: what the cell shows and what the header sorts by. */
  field: string;
  /** The key under which the list's body may name another field to show here. */
  fieldFrom?: string;
  /** Translation key; empty for none. */
  header: string;
  /** How the cell shows the field; as plain text when absent. */
  cell?: Cell;
  /** What the cell shows where that is not the field itself. */
  value?(row: Row): unknown;
  /** Pixels. Columns without a width share what the others leave. A number takes more where it must. */
  width?: number;
  /** What is left of the width on the narrowest hand-held; all of it when absent. */
  narrowWidth?: number;
  /** How much of the rest a column without a width gets; 1 when absent. */
  share?: number;
  /** Stands in a second line, below as many of the other columns: a hand-held is narrow. */
  below?: number;
  /**
   * A tap on the header sorts the rows by the field, or by what is 'shown' in its place. A column that only holds a button
   * has none.
   */
  sorts?: true | 'shown';
  /** A tap on the header's label opens a filter: for a part of the text, or for one of the body's options. */
  filter?: 'text' | { options: string };
  /** Makes the column a line of its own, which shows these while the row is expanded. */
  details?: readonly Detail[];
}

/** One value among the details of a row. */
export interface Detail extends Pick<Column, 'field' | 'header' | 'cell'> {
  /** Columns of the twelve that a line has. */
  span: number;
}

/** All that differs between the tables of the terminal. */
export interface ListTableDef {
  columns: readonly Column[];
  /**
   * A tap anywhere on a row selects it. Without this only the row's own button does anything.
   * A second tap lets the row go, unless it 'always' selects.
   */
  tapSelects?: true | 'always';
  /** Whether a row can be chosen. The cursor goes to the first such row; the others are grey and have no button. */
  canChoose?(row: Row): boolean;
  /** Whether the cursor goes to the others first. */
  isLater?(row: Row): boolean;
  /** Whether the choice of a row books or prints, with no page in between on which he would see what. */
  actsAtOnce?(row: Row, body: OpenRecord): boolean;
  /** Offers two buttons that scroll by themselves. */
  scrollPanel?: boolean;
}

/**
 * Tables by the node path of their list. Where the list has an entry in the settings file, that says which columns
 * show, and in which order.
 */
export type ListTables = Readonly<Record<string, ListTableDef>>;
