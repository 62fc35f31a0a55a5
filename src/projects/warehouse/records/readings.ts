import { readDecimal } from '@core/input/value-checks';

/** The one form in which the terminal has a value, however a server writes it. */
export type Reading = (value: unknown) => unknown;

export const asNumber: Reading = value => (typeof value === 'string' ? (readDecimal(value) ?? value) : value);

/** A column that is filled up with blanks to its width holds nothing where it is all blanks. */
const isBlank = (value: unknown): boolean => typeof value === 'string' && !value.trim();

export const asText: Reading = value => (isBlank(value) ? '' : value);

const yesAndNo = new Map([
  ['TRUE', 1],
  ['Y', 1],
  ['FALSE', 0],
  ['N', 0],
]);

/** In any letter case. What says neither yes nor no is a number, for some flags have more than two values, or no flag at all. */
export const asFlag: Reading = value =>
  isBlank(value) ? null : (yesAndNo.get(String(value).trim().toUpperCase()) ?? asNumber(value));
