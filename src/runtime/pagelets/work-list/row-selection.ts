import { omit } from 'es-toolkit/object';
import { isEqual } from 'es-toolkit/predicate';
import { isSameId } from '@core/records/ids';
import type { OpenRecord } from '@core/records/open';

/** A row of a list. The list marks it on the record itself. */
export interface Row extends OpenRecord {
  vSelected?: boolean;
  vExpanded?: boolean;
}

/** What a press on a row makes of the selection. Of a single row it may want a state, which it never turns round. */
export function selectionAfter(
  selection: readonly Row[],
  row: Row,
  { multiSelect = false, wanted }: { multiSelect?: boolean; wanted?: boolean } = {},
): readonly Row[] {
  const others = selection.filter(each => each !== row);
  if (multiSelect) return row.vSelected ? others : [...others, row];
  // A row that was handed on is held without its mark. Should its list still stand, the next press is a second try.
  const isChosen = !!row.vSelected && selection.includes(row);
  return (wanted ?? !isChosen) ? [row] : others;
}

const withoutMarks = (row: Row): object => omit(row, ['vSelected', 'vExpanded']);

/**
 * What stays selected when the server has sent `shown`. It sends a record anew each time: the new row takes the
 * place of the old one. Rows of `others`, the pages that are not shown, stay.
 */
export function selectionAmong(
  selection: readonly Row[],
  shown: readonly Row[],
  others: readonly Row[],
): readonly Row[] {
  const free = new Set(shown);
  return selection.flatMap(row => {
    const again = [...free].find(each => isEqual(withoutMarks(each), withoutMarks(row)));
    if (again) free.delete(again);
    return again ?? (others.includes(row) ? row : []);
  });
}

/** The server sends a record anew each time, and groups have no id. */
export const isSameRow = (one: Row, other: Row): boolean =>
  one['id'] === undefined
    ? isEqual(withoutMarks(one), withoutMarks(other))
    : isSameId(one['id'], other['id']);

export function unmark(row: Row): void {
  delete row.vSelected;
  delete row.vExpanded;
}
