import { partition } from 'es-toolkit/array';
import type { Subject } from 'rxjs';
import { isObject } from '../records/merge';
import type { OpenRecord, OpenValue } from '../records/open';
import { setAt } from '../records/paths';
import { ListView, viewKinds, viewSuffixes, type ViewSuffix, type ViewedField } from './list-view';
import { ValueHolder } from './value-holder';

export interface ChangeNotice {
  /** The field's path inside the form's body. */
  propertyPath: string;
  oldValue: unknown;
}

/** Who is told of changes, and where in the body the holder lies. */
export interface Watcher {
  watchSubject: Subject<ChangeNotice>;
  propertyPath: string;
}

/** Keeps the JSON text of a field beside its views. */
const JSON_TEXT = '_J_';
type AnySuffix = ViewSuffix | typeof JSON_TEXT;

const fits = (suffix: ViewSuffix, value: unknown): boolean =>
  isObject(value) && Array.isArray(value) === viewKinds[suffix].ofList;
const join = (path: string, name: string): string => (path ? `${path}.${name}` : name);

/** What an input gives back unchanged: 5 and "5" are the same, an emptied field and 0 or 1 and "01" are not. */
function isSame(a: unknown, b: unknown): boolean {
  if (a === b || (a ?? b ?? null) === null) return true;
  const kinds = [typeof a, typeof b];
  return kinds.includes('number') && kinds.includes('string') && String(a) === String(b);
}

/** Whether a field is the holder's own, and not one of a record inside. */
const isOwn = (name: string): boolean => !name.includes('.');

/**
 * The holder that forms and lists bind. It knows which fields were written, tells its watcher of every
 * change, keeps a holder of its own for each nested record, and shows lists and records as editable rows.
 * A field's name is its path: `holder['detail.lot']` is the lot of the detail, as `holder.detail.lot` is.
 * Its fields are its properties, so what it keeps to itself has a name with "#": a field may be called `store`.
 */
export class WatchedHolder extends ValueHolder<OpenRecord> {
  /** The fields written since the holder was made, in order of their first change. */
  readonly dirtyFields: string[] = [];
  canWatch = true;
  /** What the views have shown last, by their names: it counts for as long as the fields still hold it. */
  readonly #temp: OpenRecord = {};
  readonly #nestedHolders = new Map<string, WatchedHolder>();

  constructor(
    $value: OpenRecord,
    public watcher: Watcher | null = null,
  ) {
    super($value);
  }

  getFieldAccessor(name: string): string {
    return name;
  }

  initFields(names: readonly string[]): void {
    for (const name of names) {
      const [first, ...rest] = name.split('.');
      if (rest.length) {
        const [nested, path] = [this.#nest(first, true), rest.join('.')];
        nested.initFields([path]);
        if (!(name in this))
          this.defineField(
            name,
            () => nested[path],
            value => (nested[path] = value),
          );
      } else if (!(name in this)) {
        this.addField(name);
        this.defineField(
          name,
          () => this.$value[name],
          value => this.#change(name, value),
        );
      }
    }
  }

  removeField(name: string): void {
    if (!this._fields.includes(name)) return;
    this.disableWatch();
    const [holder, field] = this.#locate(name);
    holder.pruneFieldTypeOfArray(field);
    holder.pruneTemp(field + JSON_TEXT);
    holder.#nestedHolders.delete(field);
    delete holder.$value[field];
    holder.#forget(field);
    this.#forget(name);
  }

  /** With a record go the fields in it. */
  #forget(name: string): void {
    const [gone, left] = partition(this._fields, each => `${each}.`.startsWith(`${name}.`));
    for (const each of gone) delete this[each];
    this._fields = left;
  }

  /** The holder of a nested record, declared and made on the way where it is missing. */
  getOrInitObject(path: string): WatchedHolder {
    return path.split('.').reduce<WatchedHolder>((holder, name) => holder.#nest(name, true), this);
  }

  #nest(name: string, declared = false): WatchedHolder {
    if (declared) this.addField(name);
    const known = this.#nestedHolders.get(name);
    if (known) return known;
    const record = (): OpenRecord => {
      if (!isObject(this.$value[name])) this.$value[name] = {};
      return this.$value[name];
    };
    const nested = new WatchedHolder(record(), this.createChildWatcher(name));
    // Whoever replaces the record past this holder replaces it there as well.
    Object.defineProperty(nested, '$value', { get: record, set: value => (this.$value[name] = value) });
    nested.canWatch = this.canWatch;
    this.#nestedHolders.set(name, nested);
    this.defineField(
      name,
      () => nested,
      value => nested.#refill(value ?? {}),
    );
    return nested;
  }

  #refill(record: OpenRecord): void {
    for (const name of this._fields.filter(isOwn))
      if (record[name] == null) this.reset([name]);
      else this[name] = record[name];
  }

  /** The holder in which a path ends, and the field's name there. */
  #locate(path: string, create = false): [WatchedHolder, string] {
    const [first, ...rest] = path.split('.');
    const nested = create && rest.length ? this.#nest(first) : this.#nestedHolders.get(first);
    return rest.length && nested ? nested.#locate(rest.join('.'), create) : [this, path];
  }

  #change(name: string, value: unknown): void {
    const oldValue = this.$value[name];
    if (isSame(oldValue, value)) return;
    this.$value[name] = value;
    this.emitChange(oldValue, name);
  }

  /** Gives a field another content, unless it has list views and none of them can show that. */
  populateValue(path: string, value: unknown): void {
    const [holder, name] = this.#locate(path);
    const views = holder.#listViewsOf(name);
    // Of a path into a plain field only the field counts.
    const [field] = name.split('.');
    // A copy: what the views change next is not the giver's.
    if (views.some(suffix => fits(suffix, value)))
      holder.#change(name, Array.isArray(value) ? [...value] : { ...(value as OpenRecord) });
    else if (!views.length && field in holder) holder[field] = value;
  }

  #listViewsOf(name: string): ViewSuffix[] {
    return viewSuffixes.filter(suffix => name + suffix in this);
  }

  /** The result of the form: the declared fields that have a value or a null. */
  collectValue(): OpenRecord {
    const result: OpenRecord = {};
    for (const name of this._fields.filter(isOwn)) {
      const value = this.#collectField(name);
      if (value !== undefined) result[name] = value;
    }
    return Object.defineProperty(result, 'dirtyFields', { get: () => this.dirtyFields });
  }

  #collectField(name: string): unknown {
    const nested = this.#nestedHolders.get(name);
    if (nested) return nested.collectValue();
    const value = this.$value[name];
    if (`${name}_AX_` in this && Array.isArray(value)) {
      for (const row of value.filter(isObject)) {
        delete row['vSelected'];
        delete row['vExpanded'];
      }
    }
    return value;
  }

  /** Empties the given fields, by default all. */
  override reset(names: readonly string[] = this._fields.filter(isOwn)): void {
    for (const path of names) {
      const [holder, name] = this.#locate(path);
      const view = holder.#listViewsOf(name).find(suffix => fits(suffix, holder.$value[name]));
      const nested = holder.#nestedHolders.get(name);
      if (view) holder.resetTemp(name + view);
      else if (nested) nested.reset();
      else setAt(holder.$value, name, null);
    }
  }

  // Watching

  emitChange(oldValue: unknown, name: string, watcher: Watcher | null = null): void {
    if (!this.dirtyFields.includes(name)) this.dirtyFields.push(name);
    this.#tell(watcher ?? this.watcher, oldValue, name);
  }

  notifyChange(oldValue: unknown, name: string): void {
    this.#tell(this.watcher, oldValue, name);
  }

  #tell(watcher: Watcher | null, oldValue: unknown, name: string): void {
    if (!this.canWatch) return;
    watcher?.watchSubject.next({ propertyPath: join(watcher.propertyPath, name), oldValue });
  }

  createChildWatcher(name: string): Watcher | null {
    return this.watcher && { ...this.watcher, propertyPath: join(this.watcher.propertyPath, name) };
  }

  /** Gives a watcher to a holder that is already in use. */
  populateWatcher(watcher: Watcher | null): void {
    this.watcher = watcher;
    for (const [name, nested] of this.#nestedHolders) nested.populateWatcher(this.createChildWatcher(name));
  }

  disableWatch(): void {
    this.#watch(false);
  }

  enableWatch(): void {
    this.#watch(true);
  }

  #watch(on: boolean): void {
    this.canWatch = on;
    for (const nested of this.#nestedHolders.values()) nested.#watch(on);
  }

  // Views: they are made on first use and live until they are pruned.

  /** The entries of a record as rows of `_list_key_` and `_list_value_`. */
  getArrayLike(path: string): ListView {
    return this.#viewOf(path, '_A_');
  }

  /** The elements of a list, in a list of their own. */
  getOrInitArray(path: string): ListView {
    return this.#viewOf(path, '_AX_');
  }

  /** The elements of a list as rows of `_list_value_`. */
  getArrayOfObjectLike(path: string): ListView {
    return this.#viewOf(path, '_AOO_');
  }

  /** A record as indented JSON text; a text set before comes back as it was written. */
  getJsonLike(path: string): string | undefined {
    return this.#viewOf(path, JSON_TEXT);
  }

  /** Takes over the record that a text describes; a text that is not (yet) JSON changes nothing. */
  setJsonLike(path: string, text: string): void {
    const [holder, view] = this.#initView(path, JSON_TEXT);
    holder[view] = text;
  }

  // Makes a view that a template binds by its name, such as `holder.lines_AX_`.

  initArrayLike(path: string): void {
    this.#initView(path, '_A_');
  }

  initArray(path: string): void {
    this.#initView(path, '_AX_');
  }

  initArrayOfObjectLike(path: string): void {
    this.#initView(path, '_AOO_');
  }

  initJsonLike(path: string): void {
    this.#initView(path, JSON_TEXT);
  }

  #viewOf(path: string, suffix: AnySuffix): OpenValue {
    const [holder, view] = this.#initView(path, suffix);
    return holder[view];
  }

  /** Answers the holder that has the view, and the view's name there. */
  #initView(path: string, suffix: AnySuffix): [WatchedHolder, string] {
    const [holder, name] = this.#locate(path, true);
    const view = name + suffix;
    if (view in holder) return [holder, view];
    if (suffix === JSON_TEXT)
      holder.defineField(
        view,
        () => holder.#jsonOf(name),
        text => holder.#readJson(name, text),
      );
    else {
      const field = holder.#viewedField(name, suffix);
      holder.defineField(view, () => {
        const shown: ListView | undefined = holder.#temp[view];
        return shown?.isCurrent ? shown : field.show(new ListView(field));
      });
    }
    return [holder, view];
  }

  #viewedField(name: string, suffix: ViewSuffix): ViewedField {
    const kind = viewKinds[suffix];
    return {
      kind,
      value: () => {
        const value = this.#begun(name, kind.ofList);
        return fits(suffix, value) ? value : undefined;
      },
      changed: watcher => this.emitChange(null, name, watcher),
      show: view => (this.#temp[name + suffix] = view),
    };
  }

  /** The field's value. Where there is none yet, whoever looks at it begins an empty record or list. */
  #begun(name: string, ofList = false): OpenValue {
    if ((this.$value[name] ?? '') === '') this.#change(name, ofList ? [] : {});
    return this.$value[name];
  }

  #jsonOf(name: string): string | undefined {
    const value = this.#begun(name);
    if (!isObject(value)) return undefined;
    const json = JSON.stringify(value, null, 2);
    const written = this.#temp[name + JSON_TEXT];
    return written?.json === json ? written.text : json;
  }

  #readJson(name: string, text: string): void {
    let value: unknown;
    try {
      value = JSON.parse(text);
    } catch {
      return;
    }
    if (name in this) this[name] = value;
    else this.#change(name, value);
    this.#temp[name + JSON_TEXT] = { text, json: JSON.stringify(value, null, 2) };
  }

  /** Takes a view such as "lines_AX_" away; the next one shows what the field holds then. */
  pruneTemp(view: string): boolean {
    const [holder, name] = this.#locate(view);
    if (!(name in holder)) return false;
    delete holder[name];
    delete holder.#temp[name];
    return true;
  }

  /** Empties a view and with it its field. */
  resetTemp(view: string): boolean {
    const [holder, name] = this.#locate(view);
    if (!(name in holder)) return false;
    holder[name].splice(0);
    return true;
  }

  /** Takes away whichever list view a field has. */
  pruneFieldTypeOfArray(path: string): boolean {
    return viewSuffixes.some(suffix => this.pruneTemp(path + suffix));
  }

  resetArrayLike(path: string): boolean {
    return this.resetTemp(path + '_A_');
  }

  resetArray(path: string): boolean {
    return this.resetTemp(path + '_AX_');
  }

  resetArrayOfObjectLike(path: string): boolean {
    return this.resetTemp(path + '_AOO_');
  }

  /** Empties whichever list view a field has. */
  resetFieldTypeOfArray(path: string): boolean {
    return viewSuffixes.some(suffix => this.resetTemp(path + suffix));
  }
}
