import { onceEach } from '@core/records/ids';
import { mergeInto } from '@core/records/merge';

const openFigures = ['openQty', 'fromQty', 'toQty'] as const;

type Open = Partial<Record<(typeof openFigures)[number], number>>;

/** Where more was done than planned some servers count on below zero. Nothing is left then. */
export function atLeastNothing<Row extends object>(row: Row): Row {
  const open: Open = row;
  for (const figure of openFigures) if (open[figure]! < 0) open[figure] = 0;
  return row;
}

/** Brings a piece of work, in place, up to what the server has answered. */
export const renewWork = <Row extends object>(row: Row, fresh: unknown): Row =>
  atLeastNothing(mergeInto(row, fresh));

/** For every list that is worked off: each piece of work is there once, with what is left of it. */
export const workRows = <Row extends { id: unknown }>(rows: readonly Row[] | null | undefined): Row[] =>
  onceEach(rows).map(atLeastNothing);
