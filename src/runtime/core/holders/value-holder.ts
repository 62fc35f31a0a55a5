import type { OpenRecord, OpenValue } from '../records/open';
import { getAt, setAt } from '../records/paths';

/**
 * Stands between a template and a record: the template binds one property of the holder for each declared
 * field, and what it reads and writes lies at the right place of `$value`.
 */
export abstract class ValueHolder<T extends object = OpenRecord> {
  [field: string]: OpenValue;

  /** The declared fields; a copy, since pages share their lists of names. */
  protected _fields: string[] = [];
  /** For fields that store codes and show texts: from either to the other. */
  readonly fieldValueMap: Record<string, ReadonlyMap<string, unknown>> = {};

  constructor(public $value: T) {}

  /** The path inside `$value` at which the value of a field lies. */
  abstract getFieldAccessor(name: string): string;
  /** Gives the holder its properties for these names. */
  abstract initFields(names: readonly string[]): void;
  /** Empties the given fields, by default all. */
  abstract reset(names?: readonly string[]): void;

  get fields(): readonly string[] {
    return this._fields;
  }

  set fields(names: readonly string[]) {
    this._fields = [...names];
    this.initFields(names);
  }

  addField(name: string): void {
    if (!this._fields.includes(name)) this._fields.push(name);
  }

  /** Lets the field's property show the texts of `map` while the record keeps its codes. */
  initValueMap(field: string, map: Record<string, unknown>): void {
    const pairs = Object.entries(map ?? {});
    if (!pairs.length) return;
    const counterparts = new Map(
      pairs.flatMap(([code, text]) => [[String(text), code] as const, [code, text]]),
    );
    const translate = (value: unknown) => counterparts.get(String(value)) ?? value;
    this.fieldValueMap[field] = counterparts;
    this.defineField(
      field,
      () => translate(this.readField(field)),
      value => this.writeField(field, translate(value)),
    );
  }

  protected readField(name: string): unknown {
    return getAt(this.$value, this.getFieldAccessor(name));
  }

  protected writeField(name: string, value: unknown): void {
    setAt(this.$value, this.getFieldAccessor(name), value);
  }

  protected defineField(name: string, read: () => unknown, write?: (value: OpenValue) => void): void {
    Object.defineProperty(this, name, { get: read, set: write, enumerable: true, configurable: true });
  }
}
