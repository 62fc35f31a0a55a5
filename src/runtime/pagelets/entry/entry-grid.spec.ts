import type { Cell } from './entry';
import { fillRows } from './entry-grid';

it.each<[Cell['span'][], number[]]>([
  [[undefined], [12]],
  [
    [6, 6, 6, 12],
    [6, 6, 12, 12],
  ],
  [
    [4, 4, 4, 4, 6, 3, 3, 6, 6],
    [4, 4, 4, 4, 8, 3, 3, 6, 12],
  ],
])('lets the last cell of a row fill the row: %j', (spans, filled) => {
  expect(fillRows(spans.map(span => ({ span })))).toEqual(filled);
});
