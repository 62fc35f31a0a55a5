/** The rows that agree in every part of their key, in the order in which each key first appears. */
export function groupsBy<Row>(rows: Row[], keyOf: (row: Row) => unknown[]): Row[][] {
  const groups = new Map<string, Row[]>();
  for (const row of rows) {
    // Not joined by a sign: a code may hold any.
    const key = JSON.stringify(keyOf(row).map(part => String(part ?? '')));
    const group = groups.get(key);
    if (group) group.push(row);
    else groups.set(key, [row]);
  }
  return [...groups.values()];
}

const emptiness = (value: unknown) => (value === undefined ? 2 : value === null ? 1 : 0);

const compare = <Value>(a: Value, b: Value) => emptiness(a) - emptiness(b) || (a < b ? -1 : a > b ? 1 : 0);

/** A copy in ascending order, field by field: values first, then null, then rows without the field. */
export const sortedBy = <Row>(rows: Row[], fields: readonly (keyof Row)[]): Row[] =>
  [...rows].sort((a, b) => fields.reduce((order, field) => order || compare(a[field], b[field]), 0));
