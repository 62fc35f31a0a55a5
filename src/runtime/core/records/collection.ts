import {
  add,
  differenceInDays,
  differenceInHours,
  differenceInMilliseconds,
  differenceInMinutes,
  differenceInMonths,
  differenceInSeconds,
  differenceInWeeks,
  differenceInYears,
} from 'date-fns';
import { readDate, writeDate } from './date-patterns';
import { deepCopy, isSafeKey, mergeInto } from './merge';
import { getAt, setAt } from './paths';

type Row = Record<string, unknown>;

/** Unit names are taken with and without the plural s: "day" and "days". */
const wholeUnits: Record<string, (later: Date, earlier: Date) => number> = {
  year: differenceInYears,
  month: differenceInMonths,
  week: differenceInWeeks,
  day: differenceInDays,
  hour: differenceInHours,
  minute: differenceInMinutes,
  second: differenceInSeconds,
  millisecond: differenceInMilliseconds,
};

const utility = { get: getAt, set: setAt, merge: mergeInto, cloneDeep: deepCopy };

/** Milliseconds, a date or a text in the pattern; null for anything that is no date. */
function toDateTime(value: unknown, format?: string): Date | null {
  if (typeof value === 'string') return readDate(value, format);
  if (typeof value !== 'number' && !(value instanceof Date)) return null;
  const date = new Date(value);
  return Number.isNaN(date.getTime()) ? null : date;
}

/** Reads a text as servers write dates and times. A day without a time is that day here, not in Greenwich. */
function createDateTime(value: unknown): Date {
  if (typeof value !== 'string') return toDateTime(value) ?? new Date(NaN);
  const [day, ...time] = value.split(/[T ]/);
  const date = readDate(day) ?? readDate(day, 'YYYY-MM-DD');
  if (!date) return new Date(NaN);
  return time.length ? new Date(`${writeDate(date, 'YYYY-MM-DD')}T${time.join('')}`) : date;
}

/** An empty text for anything that is no date. */
function formatDate(value: unknown, format?: string): string {
  return writeDate(createDateTime(value), format);
}

const helpers = {
  createDateTime,
  toDateTime,
  parseDateTime: toDateTime,
  parseDate: toDateTime,
  formatDateTime: formatDate,
  formatDate,
  dateDiff: (from: unknown, to: unknown, unit: string): number =>
    wholeUnits[unit.replace(/s$/, '')](createDateTime(to), createDateTime(from)),
  after: (amount: number, unit: string): Date =>
    unit.startsWith('millisecond')
      ? new Date(Date.now() + amount)
      : add(new Date(), { [unit.replace(/s?$/, 's')]: amount }),
  put<T extends object | null | undefined>(record: T, key: string, value: unknown): T {
    if (record && isSafeKey(key)) (record as Row)[key] = value;
    return record;
  },
  /** Takes the key out of the record and answers what it held. */
  del(record: Row, key: string): unknown {
    const value = record[key];
    delete record[key];
    return value;
  },
  /** `['A', 'B']` and "code" give `[{ code: 'A' }, { code: 'B' }]`. */
  transformToObject: (list: unknown, key: string): Row[] =>
    Array.isArray(list) ? list.map(element => ({ [key]: element })) : [],
};

/** What pages, pagelets and their templates call as `_`. */
export type Collection = typeof utility & typeof helpers;

/** Adds the date and record helpers to a fresh instance of the collection utility. */
export const mixinHelpers = (instance: typeof utility = { ...utility }): Collection =>
  Object.assign(instance, helpers);
