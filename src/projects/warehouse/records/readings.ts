import { readDecimal } from '@core/input/value-checks';

/** The one form in which the terminal has a value, however a server writes it. */
export type Reading = (value: unknown) => unknown;

export const asNumber: Reading = value => (typeof value === 'string' ? (readDecimal(value) ?? value) : value);

const yesAndNo = new Map<unknown, number>([
  [true, 1],
  ['true', 1],
  ['Y', 1],
  [false, 0],
  ['false', 0],
  ['N', 0],
]);

export const asFlag: Reading = value => yesAndNo.get(value) ?? asNumber(value);

/** A column that is filled up with blanks to its width holds nothing where it is all blanks. */
export const asText: Reading = value => (typeof value === 'string' && !value.trim() ? '' : value);
