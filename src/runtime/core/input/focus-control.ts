/** What can take the cursor, told apart by what it can do. */
export interface Focusable {
  focus?(): void;
  /** Lists and calendars open, so that the next tap chooses. */
  open?: (() => void) | boolean;
  /** A radio group hands the focus to one of its buttons. */
  selected?: unknown;
  _radios?: { first?: Focusable };
}

/** Brings the cursor to a control and opens it if it offers a choice. */
export function focusControl(control: Focusable): void {
  if (typeof control.open === 'function') control.open();
  const receiver = control._radios ? (control.selected ?? control._radios.first) : control;
  (receiver as Focusable | undefined)?.focus?.();
}

/** The next scan takes the place of what stands in the field with the cursor. */
export function selectFocusedText(): void {
  const field = document.activeElement;
  if (field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement) field.select();
}
