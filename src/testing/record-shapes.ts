/** Gives a field of a reply, or a list in it, the form in which a server writes it. */
export type RecordShape = (field: string, value: unknown) => unknown;

/**
 * Case matters: `id` and `taskId` match, `paid` doesn't.
 */
const isId = (field: string) => /^id$|Id$/.test(field);
/**
 * The first group matches the beginning of a name, `Active` its end, and the last group only whole
 * names.
 */
const isFlag = (field: string) =>
  /^(verify|allow|auto|track|use)|Active$|^(twoPhaseFlag|hasTransitLoc|groupPutaway)$/.test(field);

const onFlags =
  (yes: unknown, no: unknown): RecordShape =>
  (field, value) => {
    if (!isFlag(field)) return value;
    // Compared as text, so 1 and "1" count alike: `autoClose: 1` becomes "Y" under the shape for
    // "Y" and "N". A value outside these four, such as null or true, stays as it came.
    return ['1', 'Y'].includes(String(value)) ? yes : ['0', 'N'].includes(String(value)) ? no : value;
  };

const isRecord = (row: unknown): row is { id?: unknown } => !!row && typeof row === 'object';

/**
 * `write` returns a list, which `flatMap` flattens, so one row can become two; plain values in a
 * list stay. As a `JSON.parse` reviver it meets inner lists first: with rows doubled, an inner
 * list of 2 already holds 4 when its outer row is copied.
 */
const onRows =
  (write: (row: { id?: unknown }) => unknown[]): RecordShape =>
  (_, value) =>
    Array.isArray(value) ? value.flatMap(row => (isRecord(row) ? write(row) : [row])) : value;

/** The same records as the demo server's, as other servers write them. */
export const recordShapes = {
  'as the demo server writes them': (_, value) => value,
  'with figures as text': (field, value) =>
    typeof value === 'number' && !isId(field) ? String(value) : value,
  'with flags as true and false': onFlags(true, false),
  'with flags as "true" and "false"': onFlags('true', 'false'),
  'with flags as "Y" and "N"': onFlags('Y', 'N'),
  'with flags as "y" and "n"': onFlags('y', 'n'),
  'with flags as "TRUE" and "FALSE", filled up': onFlags('TRUE ', 'FALSE'.padEnd(8)),
  'with each row twice': onRows(row => [row, structuredClone(row)]),
  'with ids as text in lists': onRows(row => [row.id === undefined ? row : { ...row, id: String(row.id) }]),
  'with the columns of names and places filled up': (field, value) =>
    /^(assignedUser|toLoc|fromLoc|fromTransitLoc)$/.test(field) && typeof value === 'string'
      ? value.toUpperCase().padEnd(12)
      : value,
} satisfies Record<string, RecordShape>;
