/*
 * Checks what a press makes of the selection, for single choice case by case and then for several
 * rows.
 */
import { selectionAfter, type Row } from './row-selection';

const marked: Row = { code: 'marked', vSelected: true };
/**
 * In the selection but without a mark, so a press takes it again instead of letting it go.
 */
const held: Row = { code: 'held and handed on' };
const other: Row = { code: 'other' };

it.each([
  ['a tap selects a row', [], other, undefined, [other]],
  ['a tap on another row moves the selection', [marked], other, undefined, [other]],
  ['a second tap lets the row go', [marked], marked, undefined, []],
  ['a tap on the row handed on before is a second try', [held], held, undefined, [held]],
  ['a button selects the row handed on before once more', [held], held, true, [held]],
  ['a button never lets a row go', [marked], marked, true, [marked]],
  ['who asks for "not selected" leaves other rows alone', [marked], other, false, [marked]],
  ['who asks for "not selected" lets the row go', [marked], marked, false, []],
])('%s', (_, selection, row, wanted, after) => {
  expect(selectionAfter(selection, row, { wanted })).toEqual(after);
});

it('several rows are chosen and let go one by one', () => {
  // With `multiSelect` the row's own mark decides and `wanted` has no say: false still adds
  // `other`, true still lets `marked` go.
  expect(selectionAfter([marked], other, { multiSelect: true, wanted: false })).toEqual([marked, other]);
  expect(selectionAfter([marked, other], marked, { multiSelect: true, wanted: true })).toEqual([other]);
});
