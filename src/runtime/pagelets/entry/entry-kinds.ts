import type { ValidationErrors } from '@angular/forms';
import { readDecimal } from '@core/input/value-checks';
import { readEightDigits } from '@core/records/eight-digit-date';

/** What follows from what an entry asks for. */
export interface EntryKind {
  /** What its field gets of what stands in the entry. */
  read(text: string): unknown;
  /** What is wrong with a value, by the keys of the validation messages. */
  faultOf(value: unknown): ValidationErrors | null;
  /** Whether a scan, half of it or whole, can have brought what stands in the entry. */
  takes(text: string, isWhole: boolean): boolean;
  /** It may be a code: nothing of it is changed, and it waits under a barcode. */
  isText?: true;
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
} satisfies Partial<EntryKind>;

/** All that an entry can ask for. A new kind is one more row. */
const kinds = {
  text: { read: text => text, faultOf: () => null, takes: () => true, isText: true },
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
} satisfies Record<string, EntryKind>;

export type KindName = keyof typeof kinds;

export const kindOf = (name: KindName = 'text'): EntryKind => kinds[name];

/** Blanks around what is typed are no part of it, and a Chinese keyboard has digits of full width. */
export const plainText = (text: string, { isText }: EntryKind): string =>
  (isText ? text : text.normalize('NFKC')).trim();

export const readText = (text: string, kind: EntryKind): unknown => kind.read(plainText(text, kind));
