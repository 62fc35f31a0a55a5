import { addDays } from 'date-fns';
import { readDate, writeDate } from './date-patterns';

/** Dates are typed and shown as eight digits, "20240115": anything else, and a 30th of February, is none. */
export const readEightDigits = (text: string | null | undefined): Date | undefined =>
  (text && readDate(text)) || undefined;

/** The date so many days later (or earlier), again as eight digits; none when the text is no date. */
export function daysAfter(text: string | null | undefined, days: number): string | undefined {
  const date = readEightDigits(text);
  return date && writeDate(addDays(date, days));
}

/** "20240115" as the warehouse server writes it: "2024-01-15". */
export const hyphenated = (text: string) => text.replace(/^(\d{4})(\d{2})(\d{2})$/, '$1-$2-$3');
