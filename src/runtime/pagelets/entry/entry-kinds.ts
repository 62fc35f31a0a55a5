import type { ValidationErrors } from '@angular/forms';
import { readDecimal } from '@core/input/value-checks';
import { readEightDigits } from '@core/records/eight-digit-date';

interface Kind {
  /** What its field gets of the text in the entry. */
  read(text: string): unknown;
  /** What is wrong with a value, by the keys of the validation messages. */
  faultOf(value: unknown): ValidationErrors | null;
  /** Whether a scan, half of it or whole, can have brought what stands in the entry. */
  takes(text: string, isWhole: boolean): boolean;
  /** It is shown large, typed on the keypad, and never taken for a code. */
  isQuantity?: true;
  /** Left after a change it leads on, as with Enter: the day may have been chosen. */
  hasCalendar?: true;
}

const isDecimal = (text: string): boolean => readDecimal(text) !== undefined;

const quantity = {
  faultOf: value => (Number.isNaN(value) ? { number: true } : null),
  takes: isDecimal,
  isQuantity: true,
} satisfies Partial<Kind>;

const kinds = {
  number: { ...quantity, read: text => (text ? (readDecimal(text) ?? NaN) : null) },
  /** A number that stays the text it was typed as. */
  numeral: { ...quantity, read: text => (isDecimal(text) ? text : text ? NaN : null) },
  /** Eight digits. */
  date: {
    read: text => text,
    faultOf: value => (readEightDigits(String(value)) ? null : { datetime: true }),
    // A quick finger types the last digits like a scanner.
    takes: (text, isWhole) => !isWhole || /^\d{8}$/.test(text),
    hasCalendar: true,
  },
} satisfies Record<string, Kind>;

/** All that an entry can ask for beside codes and other texts. A new kind is one more row of the table. */
export type EntryKind = keyof typeof kinds;

export const kindOf = (kind?: EntryKind): Kind | undefined => kind && kinds[kind];

/** Blanks around what is typed are no part of it, and a Chinese keyboard has digits of full width. */
export const plainText = (text: string, kind?: EntryKind): string =>
  (kind ? text.normalize('NFKC') : text).trim();

export function readText(text: string, kind?: EntryKind): unknown {
  const plain = plainText(text, kind);
  return kind ? kinds[kind].read(plain) : plain;
}
