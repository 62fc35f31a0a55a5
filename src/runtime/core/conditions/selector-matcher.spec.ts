/*
 * A small set of rows is filtered by one selector after another, and the codes that remain are
 * compared as a single string, so order counts as well. An unknown operator has to fail loudly.
 */
import { matches, type Selector } from './selector-matcher';

/**
 * The rows differ on purpose: `received` is a Date, then milliseconds, then absent, and `lot` is
 * null in the last row.
 */
const rows = [
  { code: 'A1', lot: 'L(1', quantity: 5, received: new Date(2024, 0, 15) },
  { code: 'A2', lot: 'L2', quantity: 12, received: new Date(2024, 0, 16).getTime() },
  { code: 'B1', quantity: 0, lot: null },
];

// The pattern with the g flag must still find both lots, which holds because `search` starts from
// the beginning for each row.
it.each<[string, Selector | undefined, string]>([
  ['nothing asked', undefined, 'A1 A2 B1'],
  ['one field', { code: 'A2' }, 'A2'],
  ['two fields', { code: 'A1', quantity: 12 }, ''],
  ['a missing value like an empty one', { lot: null }, 'B1'],
  ['a number is not its text', { quantity: '5' }, ''],
  ['all but one', { code: { $ne: 'A1' } }, 'A2 B1'],
  ['a range', { quantity: { $gt: 0, $lte: 5 } }, 'A1'],
  ['a range that a missing value is never in', { received: { $gte: 0 } }, 'A1 A2'],
  ['a day, however it is kept', { received: { $lt: new Date(2024, 0, 16) } }, 'A1'],
  ['the last day too', { received: { $gte: new Date(2024, 0, 16).getTime() } }, 'A2'],
  ['one of a list', { code: { $in: ['A1', 'B1'] } }, 'A1 B1'],
  ['a pattern', { lot: { $regex: /^L/g } }, 'A1 A2'],
  ['a pattern as text, also over numbers', { quantity: { $regex: '2$' } }, 'A2'],
  [
    'a choice inside',
    { $and: [{ code: { $regex: '^A' } }, { $or: [{ quantity: 12 }, { lot: null }] }] },
    'A2',
  ],
])('finds the rows of a condition: %s', (_, selector, found) => {
  expect(
    rows
      .filter(matches(selector))
      .map(row => row.code)
      .join(' '),
  ).toBe(found);
});

it('refuses a condition it does not know instead of showing every row', () => {
  // The throw comes while the selector is read, before any row is tested.
  expect(() => matches({ code: { $near: 'A1' } })).toThrow('Unknown condition: $near');
});
