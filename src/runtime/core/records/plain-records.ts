import { Injectable } from '@angular/core';
import { isObject } from './merge';
import type { OpenRecord } from './open';
import { getAt, setAt } from './paths';

export interface ValueRow<T = unknown> {
  _list_value_: T;
}

/** Visits every record and list at every depth, each once. */
function walk(root: unknown, visit: (tree: OpenRecord) => void): void {
  const trees = new Set([root].filter(isObject));
  for (const tree of trees) {
    visit(tree);
    for (const value of Object.values(tree)) if (isObject(value)) trees.add(value);
  }
}

/** Views and clean-ups of records that no holder watches. */
@Injectable({ providedIn: 'root' })
export class PlainRecords {
  /** The list at the path as rows; `push` and `splice` change the list as well. */
  getOrInitArrayOfObjectLike<T = unknown>(
    record: object | null | undefined,
    path: string,
  ): ValueRow<T>[] | null {
    if (!record) return null;
    const list: T[] = getAt(record, path) ?? [];
    setAt(record, path, list);
    const rows = list.map(_list_value_ => ({ _list_value_ }));
    const splice = (start: number, count = Infinity, ...added: ValueRow<T>[]) => {
      list.splice(start, count, ...added.map(row => row._list_value_));
      return Array.prototype.splice.call(rows, start, count, ...added);
    };
    const push = (...added: ValueRow<T>[]) => {
      splice(rows.length, 0, ...added);
      return rows.length;
    };
    return Object.defineProperties(rows, { splice: { value: splice }, push: { value: push } });
  }

  /** Takes out every entry that is null; a list keeps its length. */
  pruneNull<T>(record: T): T {
    walk(record, tree => {
      if (!Array.isArray(tree)) for (const key of Object.keys(tree)) if (tree[key] === null) delete tree[key];
    });
    return record;
  }

  /** Takes the selection mark from the rows of every list. */
  pruneVSelected<T>(record: T): T {
    walk(record, tree => {
      if (Array.isArray(tree)) for (const row of tree.filter(isObject)) delete row['vSelected'];
    });
    return record;
  }
}
