import { onceEach } from '@core/records/ids';

const openFigures = ['openQty', 'fromQty', 'toQty'] as const;

type Open = Partial<Record<(typeof openFigures)[number], number>>;

/** Where more was done than planned some servers count on below zero. Nothing is left then. */
export function atLeastNothing<Row extends Open>(row: Row): Row {
  for (const figure of openFigures) if (row[figure]! < 0) row[figure] = 0;
  return row;
}

/** For every list that is worked off: each piece of work is there once, with what is left of it. */
export const workRows = <Row extends Open & { id: unknown }>(
  rows: readonly Row[] | null | undefined,
): Row[] => onceEach(rows).map(atLeastNothing);
