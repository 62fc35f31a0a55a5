import { uniqBy } from 'es-toolkit/array';

/** Some servers write an id as text in a list, and as a number in a single record. */
export const isSameId = (one: unknown, other: unknown): boolean => String(one) === String(other);

/**
 * One id is one piece of work: a join in the server's query brings its row once for each match. For every list that is
 * booked from.
 */
export const onceEach = <Row extends { id: unknown }>(rows: readonly Row[] | null | undefined): Row[] =>
  uniqBy(rows ?? [], row => (row.id == null ? row : String(row.id)));
