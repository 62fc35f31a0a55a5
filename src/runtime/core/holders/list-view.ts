import { isSafeKey } from '../records/merge';
import type { OpenRecord, OpenValue } from '../records/open';
import type { Watcher } from './watched-holder';

type Rows = readonly OpenValue[];

interface ViewKind {
  /** Whether it shows a list; otherwise a record. */
  ofList: boolean;
  rows: (value: OpenValue) => unknown[];
  /** Changes the value as a splice has changed its rows. */
  splice: (value: OpenValue, start: number, count: number, added: Rows, removed: Rows) => void;
}

/** The list views of a field, by the suffix of the holder's property that shows them. */
export const viewKinds = {
  /** The entries of a record. */
  _A_: {
    ofList: false,
    rows: value => Object.entries(value).map(([key, entry]) => ({ _list_key_: key, _list_value_: entry })),
    splice: (value, start, _count, added, removed) => {
      for (const row of removed) if (row) delete value[row._list_key_];
      const behind = Object.keys(value).slice(start);
      for (const row of added) if (row && isSafeKey(row._list_key_)) value[row._list_key_] = row._list_value_;
      // A record keeps the order in which its entries have come.
      for (const key of behind) {
        const entry = value[key];
        delete value[key];
        value[key] = entry;
      }
    },
  },
  /** The elements of a list themselves. */
  _AX_: {
    ofList: true,
    rows: value => [...value],
    splice: (value, start, count, added) => value.splice(start, count, ...added),
  },
  /** The elements of a list, each in a row of its own, so that plain texts can be edited too. */
  _AOO_: {
    ofList: true,
    rows: value => value.map((element: unknown) => ({ _list_value_: element })),
    splice: (value, start, count, added) =>
      value.splice(start, count, ...added.map(row => (row ? row._list_value_ : null))),
  },
} satisfies Record<string, ViewKind>;

export type ViewSuffix = keyof typeof viewKinds;
export const viewSuffixes = Object.keys(viewKinds) as ViewSuffix[];

/** The field behind a view. */
export interface ViewedField {
  kind: ViewKind;
  /** The field's value as it is now; none where it is of a kind that the view cannot show. */
  value: () => object | undefined;
  changed: (watcher: Watcher | null) => void;
  /** Makes a list the one view that the holder shows. */
  show: (view: ListView) => ListView;
}

/** The rows of a field as a list of its own: what is added, replaced or removed here changes the field too. */
export class ListView extends Array<OpenValue> {
  /** Lists cut or mapped from a view are plain ones. */
  static override get [Symbol.species]() {
    return Array;
  }

  readonly #field: ViewedField;
  #watcher: Watcher | null = null;

  constructor(field: ViewedField, rows?: Rows) {
    super();
    this.#field = field;
    const value = field.value();
    for (const row of rows ?? (value ? field.kind.rows(value) : [])) super.push(row);
  }

  /** Whether the rows are still what the field holds, whoever has changed that. */
  get isCurrent(): boolean {
    const { kind, value } = this.#field;
    const held: OpenRecord = value() ?? {};
    const made: OpenRecord = kind.ofList ? [] : {};
    kind.splice(made, 0, 0, this, []);
    const keys = Object.keys(made);
    return keys.length === Object.keys(held).length && keys.every(key => Object.is(made[key], held[key]));
  }

  /** Hears of this view's changes in place of the holder's watcher. */
  get watcher(): Watcher | null {
    return this.#watcher;
  }

  set watcher(watcher: Watcher | null) {
    this.#watcher = watcher;
  }

  override push(...rows: unknown[]): number {
    this.splice(Infinity, 0, ...rows);
    return this.length;
  }

  override splice(start: number, count = Infinity, ...rows: unknown[]): OpenValue[] {
    const value = this.#field.value();
    if (!value) return [];
    const removed = super.splice(start, count, ...rows);
    this.#field.kind.splice(value, start, count, rows, removed);
    this.#field.changed(this.#watcher);
    return removed;
  }

  set(index: number, row: unknown): void {
    this.splice(index, 1, row);
  }

  extend(extra: object): this {
    return Object.assign(this, extra);
  }

  /** The same rows in a new list, so that a table sees a change; it takes the place of this one. */
  clone(extra: object = {}): ListView {
    return this.#field.show(new ListView(this.#field, this)).extend(extra);
  }
}
