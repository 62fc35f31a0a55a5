import { isPlainObject } from 'es-toolkit/predicate';
import type { OpenRecord } from './open';

/** Keys that would reach the prototype of every object: no file and no reply may write them. */
const RESERVED = new Set(['__proto__', 'constructor', 'prototype']);

export const isSafeKey = (key: string): boolean => !RESERVED.has(key);

/** Anything that has fields, lists and dates included. */
export const isObject = (value: unknown): value is OpenRecord => typeof value === 'object' && value !== null;

const isTree = (value: unknown): value is Record<string, unknown> | unknown[] =>
  (Array.isArray(value) || isPlainObject(value)) && !Object.isFrozen(value);

/**
 * Merges `source` deeply into `target`: records key by key, lists by position. An absent value never
 * replaces one, a null does. Functions, dates and frozen records are shared, everything else is copied.
 */
export function mergeInto<T extends object>(target: T, source: unknown): T {
  const tree = target as Record<string, unknown>;
  for (const [key, value] of Object.entries((source ?? {}) as Record<string, unknown>)) {
    if (!isSafeKey(key) || (value === undefined && key in tree)) continue;
    if (!isTree(value)) {
      tree[key] = value;
      continue;
    }
    const present = Object.hasOwn(tree, key) ? tree[key] : undefined;
    const fits = isTree(present) && Array.isArray(present) === Array.isArray(value);
    tree[key] = mergeInto(fits ? present : Array.isArray(value) ? [] : {}, value);
  }
  return target;
}

/** Takes everything out of a record that others may still hold. */
export function emptyOut(record: object): void {
  for (const key of Object.keys(record)) Reflect.deleteProperty(record, key);
}

/** A copy that shares only functions, dates and frozen records with its original. */
export const deepCopy = <T>(value: T): T =>
  isTree(value) ? (mergeInto(Array.isArray(value) ? [] : {}, value) as T) : value;
