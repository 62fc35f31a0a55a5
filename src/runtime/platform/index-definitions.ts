/** What the caller of a table asks for. */
export interface IndexItem {
  fields?: string[] | null;
  name?: string;
  /** No two records of the table may agree in all of `fields`. */
  unique?: boolean;
  [setting: string]: unknown;
}

/** What is kept of it with the table. */
export interface IndexDefinition {
  index: IndexItem & { fields: string[]; ddoc?: string };
}

type Fields = Record<string, unknown>;

const UNIQUE = 'Unique_';

export function defineIndexes(items: readonly IndexItem[]): IndexDefinition[] {
  let uniqueItems = 0;
  return items.map(item => {
    const name = item.unique ? UNIQUE + [++uniqueItems, item.name].filter(Boolean).join('_') : item.name;
    return { index: { ...item, fields: item.fields ?? [], name, ddoc: name } };
  });
}

export const isUnique = ({ index }: IndexDefinition): boolean => index.name?.startsWith(UNIQUE) ?? false;

/** The record's key in an index; a record that lacks one of the fields has none. */
export function keyIn({ index: { fields } }: IndexDefinition, record: Fields): string | undefined {
  const values = fields.map(field => record[field]);
  return !values.length || values.includes(undefined) ? undefined : JSON.stringify(values);
}

/** Whether a changed row would share a unique key with another one; rows left alone may be as they are. */
export function hasDuplicates(
  changed: readonly Fields[],
  others: readonly Fields[],
  uniqueIndexes: readonly IndexDefinition[],
): boolean {
  return uniqueIndexes.some(index => {
    const taken = new Set(others.map(row => keyIn(index, row)));
    return changed
      .map(row => keyIn(index, row))
      .some(key => key !== undefined && (taken.has(key) || !taken.add(key)));
  });
}
