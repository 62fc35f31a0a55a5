import { cellKind } from './cells';
import type { Column } from './list-table-def';

/**
 * Lays out the columns that the settings leave of a table. A lower column needs its place under the first line: where
 * that has become too short, the foremost lower columns move up into it, and the others span what is left.
 */
export function closeGaps(columns: readonly Column[]): Column[] {
  const lower = columns.filter(({ below }) => below);
  const upper = columns.filter(({ below, details, cell }) => !below && !details && !cellKind(cell).button);
  const risen = lower.splice(0, Math.max(0, Math.ceil((lower.length - upper.length) / 2)));
  let room = upper.length + risen.length;
  let waiting = lower.length;
  return columns.map(column => {
    if (!column.below) return column;
    if (risen.includes(column)) return { ...column, below: undefined };
    const below = Math.min(column.below, room - --waiting);
    room -= below;
    return { ...column, below };
  });
}
