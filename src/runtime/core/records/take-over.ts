import { cloneDeep, mergeWith } from 'es-toolkit/object';

/** Merges records and replaces lists: merged by position, a list would keep the elements that it has lost. */
export const takeOver = <T extends object>(target: T, source: object): T =>
  mergeWith(target, cloneDeep(source), (before, after) =>
    Array.isArray(before) || Array.isArray(after) ? after : undefined,
  );
