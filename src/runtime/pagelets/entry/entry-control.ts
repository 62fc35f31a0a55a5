import { beforeNextKey } from '@core/events/timing';
import type { Focusable } from '@core/input/focus-control';

/** An input element or a control that stands for one: a select, a checkbox, a radio group, a date picker. */
export type EntryControl = Focusable & { disabled?: boolean; readOnly?: boolean };

/** All entries of a form by name: "entry_0", "entry_1" ... in the order of the Enter key. */
export type FormEntries = Map<string, EntryControl>;

/** Asks an entry to take the cursor, and to open if it offers a choice. */
export const FOCUS_ENTRY = 'fakeClick';

/** Where each control stands on the screen. */
export const elementOf = new WeakMap<object, HTMLElement>();

export const isAvailable = (control: EntryControl): boolean => !control.disabled && !control.readOnly;

export const focusEntry = (element: Element): boolean => element.dispatchEvent(new CustomEvent(FOCUS_ENTRY));

/** The elements of the entries that take input, in the order of the Enter key. */
export const availableEntries = (entries: FormEntries): HTMLElement[] =>
  [...entries]
    .sort()
    .filter(([, control]) => isAvailable(control))
    .flatMap(([, control]) => elementOf.get(control) ?? []);

/** Brings the cursor to the first entry that takes input, or to the first of the given field. */
export function focusFirstEntry(entries: FormEntries, isWanted = (_: HTMLElement) => true): void {
  const entry = availableEntries(entries).find(isWanted);
  if (entry) focusEntry(entry);
}

/**
 * Reports an entry as complete: on Enter in an input, on a choice in a select, on a date from a calendar. A list
 * first closes and takes the cursor back, but the next scan may already be on its way.
 */
export function completeEntry(entry: Event | EntryControl, autoCommit: boolean): void {
  const target = entry instanceof Event ? (entry.target as Element) : elementOf.get(entry);
  if (entry instanceof Event) {
    entry.stopPropagation();
    entry.preventDefault();
  }
  beforeNextKey(() =>
    target?.dispatchEvent(new CustomEvent('fakeEntryComplete', { detail: { autoCommit } })),
  );
}
