/*
 * Runs `asFlag` over rows of spellings; the first entry of each row is the expected reading.
 */
import { asFlag } from './readings';

it.each([
  [1, true, 'true', 'TRUE', 'Y', 'y', ' y ', '1', ' 1'],
  [0, false, 'false', 'False', 'N', 'n  ', '0'],
  [3, 3, '3'],
  [null, null, '', '   '],
])('reads %j from all the forms in which servers write it', (flag, ...forms) =>
  expect(forms.map(asFlag)).toEqual(forms.map(() => flag)),
);
