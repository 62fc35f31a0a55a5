/*
 * Checks what `byQuantityLeft` concludes: 12 less 7 matches the 5 posted, hence 'in', while a
 * missing figure proves nothing, hence 'unclear'.
 */
import { byQuantityLeft } from './booking';

it.each([
  [12, 5, 7, 'in'],
  [12, 5, 12, 'not in'],
  [12, 5, 3, 'unclear'],
  [8.4, 4.2, 4.199999999999999, 'in'],
  // Work that leaves the line as it is.
  [12, 0, 12, 'not in'],
  [12, 0, 7, 'unclear'],
  [undefined, 0, undefined, 'unclear'],
])('of %s that were left, %s were posted, and %s are left now: %s', (before, posted, now, finding) =>
  expect(byQuantityLeft(before, posted, now)).toBe(finding),
);
