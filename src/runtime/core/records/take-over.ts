import { cloneDeep, mergeWith } from 'es-toolkit/object';

/** Merges records and replaces lists: merged by position, a list would keep the elements that it has lost. */
export const takeOver = <T extends object>(target: T, source: object): T =>
  mergeWith(target, cloneDeep(source), (_before, after) => (Array.isArray(after) ? after : undefined));
