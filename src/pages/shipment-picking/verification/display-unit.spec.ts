/*
 * Runs displayUnit over a table of totals, open quantities and pack sizes, and joins what comes
 * back into one string. The number after "at" is inEaches(1), so a row also pins the factor that
 * leads from the shown unit back to eaches.
 */
import { displayUnit } from './display-unit';

it.each([
  [48, 24, 12, 6, '2 of 4 Case at 12'],
  [48, 30, 12, 6, '5 of 8 MP at 6'],
  [30, 24, 12, 6, '4 of 5 MP at 6'],
  [48, 5, 12, 6, '5 of 48 Each at 1'],
  [48, 30, 12, undefined, '30 of 48 Each at 1'],
  [48, 24, 12, 12, '2 of 4 Case at 12'],
  [48, 0, 12, 6, '0 of 48 Each at 1'],
  [10, 0, 1, 0, '0 of 10 Case at 1'],
  [10, 2.5, 0, 0, '2.5 of 10 Each at 1'],
])(
  'of %d eaches %d are open, %d to a case and %s to a pack: %s',
  (totalQty, fromQty, csQty, mpQty, shown) => {
    const unit = displayUnit({ totalQty, fromQty, csQty, mpQty });
    expect(
      `${unit.convertedQty} of ${unit.convertedTotalQty} ${unit.convertedUnit} at ${unit.inEaches(1)}`,
    ).toBe(shown);
  },
);
