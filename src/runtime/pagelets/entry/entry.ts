import type { AbstractControl, ValidationErrors } from '@angular/forms';
import { isNil, sortBy } from 'es-toolkit';
import type { OpenRecord, OpenValue } from '@core/records/open';
import { kindOf, type KindName } from './entry-kinds';
import { readPattern } from './read-pattern';

/** What a form may show: what its page is given and what it reports. */
export type FieldOf<Body, Result> = keyof (Body & Result) & string;

/** What an entry that is a choice offers. */
export interface EntryOption {
  name: string;
  value: unknown;
}

type OptionsOf<Body> = {
  [Key in keyof Body & string]-?: NonNullable<Body[Key]> extends readonly EntryOption[] ? Key : never;
}[keyof Body & string];

/** Always so, or depending on what the page was given. */
type Rule<Body, Value> = Value | ((body: Body) => Value | null | undefined);

/** Always, or where the answer is truthy: servers send their flags as 0 and 1. */
type Flag<Body> = boolean | ((body: Body) => unknown);

interface Place<Body> {
  /** Columns of the twelve that a row has, 6 when absent. A row's last cell fills the row. */
  span?: 2 | 3 | 4 | 5 | 6 | 8 | 9 | 12;
  /** Always when absent. What is not shown is not checked either. */
  shown?: Flag<Body>;
}

/** One field of a form, with the cell it stands in. Its place in the list is its place in the Enter chain. */
export interface Entry<Body = OpenValue, Result = OpenValue> extends Place<Body> {
  /** The value that the entry shows and changes. Two entries may share one. */
  field: FieldOf<Body, Result>;
  /** Translation key of the caption. */
  label: Rule<Body, string>;
  /** Follows the caption as it stands. */
  hint?: Rule<Body, string>;
  /** Whether a code is the very one to be read here. Scanned into another entry of the form, it finds its way. */
  expects?: (code: string, body: Body) => unknown;
  /** Whether a code that is scanned is known to be the label of something else, which the form does not show. */
  refuses?: (code: string, body: Body) => unknown;
  /** What is typed; text when absent. */
  kind?: KindName;
  /** What the code is the label of: that of another such thing, on the form or scanned just before, is not taken for it. */
  names?: 'item' | 'pallet' | 'cart' | 'place' | 'piece';
  /** The caption is no key, but shown as it stands. */
  verbatim?: true;
  /** Makes the entry a choice: the options, or the key of the page's body that holds them. */
  options?: OptionsOf<Body> | Rule<Body, readonly EntryOption[]>;
  /** The value of the option that Enter takes while none is chosen; that of the first when absent. */
  marked?: (body: Body) => unknown;
  /** Whether what it shows is translated: the names of options are unless false, the value of a locked entry if true. */
  translated?: boolean;
  required?: Flag<Body>;
  /** Shows its value only: Enter, checks and Reset pass over it. */
  locked?: Flag<Body>;
  /** A regular expression for the whole text. An empty one is no rule, nor is one that cannot be read. */
  pattern?: Rule<Body, string>;
  /** The least number. */
  minimum?: number;
  /** A rule of its own for what is typed; the entry is drawn as wrong as soon as it is. */
  check?: (text: string) => ValidationErrors | null;
  /** Takes what is typed or scanned, nothing from the clipboard. */
  noPaste?: true;
}

/** An entry, or a cell that stays empty: `{ span: 4 }`. */
export type Cell<Body = OpenValue, Result = OpenValue> =
  Entry<Body, Result> | (Place<Body> & { field?: undefined });

/** What is wrong with a field. */
export interface Complaint {
  field: string;
  errors: ValidationErrors | null;
}

export const answerOf = <Value>(rule: Value | ((body: never) => Value), body: object): Value =>
  typeof rule === 'function' ? (rule as (body: object) => Value)(body) : rule;

export const isShown = ({ shown = true }: Cell, body: object): boolean => !!answerOf(shown, body);

export const isEntry = <Body, Result>(cell: Cell<Body, Result>): cell is Entry<Body, Result> => !!cell.field;

export const optionsOf = ({ options }: Entry, body: OpenRecord): readonly EntryOption[] =>
  (typeof options === 'string' ? body[options] : answerOf(options, body)) ?? [];

/** What is wrong with the value, by the keys of the validation messages. */
export function faultsOf(entry: Entry, value: unknown, body: object): ValidationErrors | null {
  if (answerOf(entry.locked, body) || !isShown(entry, body)) return null;
  if (isNil(value) || value === '') return answerOf(entry.required, body) ? { required: true } : null;
  const { minimum, kind } = entry;
  const fault = kindOf(kind).faultOf(value);
  if (fault) return fault;
  if (minimum !== undefined && Number(value) < minimum) return { minimum: { minimum } };
  const mismatch = readPattern(answerOf(entry.pattern, body))?.({ value } as AbstractControl);
  return mismatch ?? entry.check?.(String(value)) ?? null;
}

/** The fault to name first: by the given order, else what is typed before what is chosen. */
export function complaintOf(
  cells: readonly Cell[],
  values: OpenRecord,
  body: object,
  order?: readonly string[],
): Complaint | undefined {
  const rankOf = ({ field, options }: Entry) =>
    order?.includes(field) ? order.indexOf(field) - order.length : Number(!!options);
  return sortBy(cells.filter(isEntry), [rankOf])
    .map(entry => ({ field: entry.field, errors: faultsOf(entry, values[entry.field], body) }))
    .find(({ errors }) => errors);
}
