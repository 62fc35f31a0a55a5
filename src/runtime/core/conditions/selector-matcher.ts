import { isEqual, isPlainObject } from 'es-toolkit/predicate';

/**
 * A condition over plain records: `{ lot: 'L1' }`, `{ lastUpdated: { $lte: 5 } }`, several keys joined by
 * "and", or `{ $or: [selector, …] }`. An empty selector is met by every record.
 */
export interface Selector {
  $and?: Selector[];
  $or?: Selector[];
  [field: string]: unknown;
}

type Test<T> = (value: T) => boolean;

/** Dates are stored as a date or as its milliseconds: both count the same. An absent value counts as null. */
const plain = (value: unknown): unknown => (value instanceof Date ? value.getTime() : (value ?? null));

const equals = (wanted: unknown): Test<unknown> => {
  const known = plain(wanted);
  return value => isEqual(plain(value), known);
};

/** Only values of one type have an order: a record without the field lies neither before nor after. */
const ordered = (holds: <T extends number | string>(value: T, limit: T) => boolean) => (wanted: unknown) => {
  const limit = plain(wanted);
  return (value: unknown) =>
    typeof plain(value) === typeof limit && limit !== null && holds(plain(value) as number, limit as number);
};

const operators: Record<string, (wanted: never) => Test<unknown>> = {
  $ne: wanted => {
    const same = equals(wanted);
    return value => !same(value);
  },
  $gt: ordered((value, limit) => value > limit),
  $gte: ordered((value, limit) => value >= limit),
  $lt: ordered((value, limit) => value < limit),
  $lte: ordered((value, limit) => value <= limit),
  $in: (wanted: unknown[]) => {
    const known = new Set(wanted.map(plain));
    return value => known.has(plain(value));
  },
  $regex: (wanted: string | RegExp) => {
    const pattern = new RegExp(wanted);
    return value =>
      (typeof value === 'string' || typeof value === 'number') && String(value).search(pattern) >= 0;
  },
};

const isOperation = (wanted: unknown): wanted is Record<string, unknown> =>
  isPlainObject(wanted) && Object.keys(wanted).some(key => key.startsWith('$'));

function fieldTest(wanted: unknown): Test<unknown> {
  if (!isOperation(wanted)) return equals(wanted);
  const tests = Object.entries(wanted).map(([name, operand]) => {
    if (!Object.hasOwn(operators, name)) throw new Error(`Unknown condition: ${name}`);
    return operators[name](operand as never);
  });
  return value => tests.every(test => test(value));
}

/** Reads a selector once and tests any number of records with it: `rows.filter(matches(selector))`. */
export function matches(selector?: Selector | null): Test<object> {
  const tests = Object.entries(selector ?? {}).map(([key, wanted]): Test<object> => {
    if (key === '$and' || key === '$or') {
      const parts = (wanted as Selector[]).map(part => matches(part));
      return key === '$and'
        ? record => parts.every(part => part(record))
        : record => parts.some(part => part(record));
    }
    const test = fieldTest(wanted);
    return record => test((record as Record<string, unknown>)[key]);
  });
  return record => tests.every(test => test(record));
}
