import { isObject, isSafeKey } from './merge';
import type { OpenValue } from './open';

type Tree = Record<string, unknown>;

/** The keys of a dotted path; none at all when one would reach the prototype of every object. */
const keysOf = (path: string): string[] | undefined => {
  const keys = path.split('.');
  return keys.every(isSafeKey) ? keys : undefined;
};

export const getAt = (tree: unknown, path: string): OpenValue =>
  keysOf(path)?.reduce((value, key) => (value == null ? undefined : (value as Tree)[key]), tree);

/** Sets the value at a dotted path and creates the records on the way. */
export function setAt(tree: object, path: string, value: unknown): void {
  const keys = keysOf(path);
  if (!keys) return;
  const last = keys.pop()!;
  const parent = keys.reduce<Tree>((record, key) => {
    if (!isObject(record[key])) record[key] = {};
    return record[key] as Tree;
  }, tree as Tree);
  parent[last] = value;
}

export function unsetAt(tree: object, path: string): void {
  const keys = keysOf(path);
  if (!keys) return;
  const last = keys.pop()!;
  const parent = keys.length ? getAt(tree, keys.join('.')) : tree;
  if (parent != null) delete parent[last];
}
