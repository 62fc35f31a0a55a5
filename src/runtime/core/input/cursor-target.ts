import { ElementRef } from '@angular/core';
import type { MatDatepicker } from '@angular/material/datepicker';
import type { MatRadioGroup } from '@angular/material/radio';
import type { MatSelect } from '@angular/material/select';

/** A control that stands in an element; lists and calendars open, so that the next tap chooses. */
export interface CursorControl {
  readonly element: HTMLElement;
  open?(): void;
}

/** A field, a row, a button, or what holds one. */
export type CursorTarget = HTMLElement | ElementRef<HTMLElement> | CursorControl;

/** What tells where a list, check box, radio group or date picker stands, and opens it. */
type MaterialControl = Partial<
  Pick<MatSelect, '_elementRef' | 'open'> &
    Pick<MatRadioGroup, '_radios'> &
    Pick<MatDatepicker<unknown>, 'datepickerInput'>
>;

/** What takes typed text. */
export const TEXT_FIELDS = 'input:not([type=checkbox], [type=radio], [type=button]), textarea';

/** What is typed in, editors included. */
export const TYPED = `${TEXT_FIELDS}, [contenteditable]`;

export const LISTS = 'select, mat-select';

/** What answers characters. */
export const FIELDS = `${TYPED}, ${LISTS}`;

/** No request has a time-out, and not every host has a back key: these stay usable, and confirm nothing. */
export const leadsAway = (target: EventTarget | null): boolean =>
  target instanceof Element && !!target.closest('[leads-away]:not([leads-away=exit])');

/** An entry that must be filled in, and is not. */
export const MISSING = 'input:invalid';

/** It has the cursor, and what is typed next takes the place of all that stands there. */
export const isTypedOver = (element: Element): boolean => {
  const { selectionStart, selectionEnd, value } = element as HTMLInputElement;
  return document.activeElement === element && selectionStart === 0 && selectionEnd === value.length;
};

/** What takes no input now. */
export const UNAVAILABLE = ':disabled, [readonly], [aria-disabled=true]';

const FOCUSABLE =
  ':is(input, textarea, select, button, a[href], [contenteditable], [tabindex]):not(:disabled)';

/** What fades or slides away covers nothing any more. */
export const CALENDAR = '.mat-datepicker-content:not(.mat-datepicker-content-exit)';

/** What lies over the page and asks the operator something. Toasts, tooltips and the lists of fields do not. */
export const COVERS = `${CALENDAR}, mat-dialog-container, mat-bottom-sheet-container:not([mat-exit]), .popoverOverlay:not(.flexibleOverlay), .commonInputPopoverOverlay, .popoverDialog`;

export const elementOf = (target: CursorTarget): HTMLElement =>
  target instanceof Element ? target : 'nativeElement' in target ? target.nativeElement : target.element;

/** Also takes the controls of Material, told by their members so that none of them loads with the first screen. */
export function targetOf(given: object): CursorTarget | undefined {
  if (given instanceof HTMLElement || given instanceof ElementRef || (given as CursorControl).element)
    return given as CursorTarget;
  const control: MaterialControl = given;
  const radio = control._radios?.find(({ checked }) => checked) ?? control._radios?.first;
  const host =
    radio?._inputElement ?? control.datepickerInput?.getConnectedOverlayOrigin() ?? control._elementRef;
  return host && { element: host.nativeElement, open: () => control.open?.() };
}

/** The uppermost sheet, dialog or popover, unless the element stands in it or above it. */
export function coverOf(element: Element): HTMLElement | undefined {
  const covers = document.querySelector('.cdk-overlay-container')?.querySelectorAll<HTMLElement>(COVERS);
  const top = covers?.[covers.length - 1];
  return top && top !== element && !(top.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING)
    ? top
    : undefined;
}

/** The entry under a tap, but not one whose list is open. */
export function entryAt({ x, y }: MouseEvent): HTMLElement | undefined {
  const entries = document
    .elementsFromPoint(x, y)
    .flatMap(
      element => element.closest('entry-field, mat-form-field')?.querySelector<HTMLElement>(FIELDS) ?? [],
    );
  return entries.find(entry => !entry.matches('[aria-expanded=true]'));
}

/** Where a sheet or dialog wants its first key. */
export const startOf = (cover: HTMLElement): HTMLElement =>
  cover.querySelector<HTMLElement>('[cdkFocusInitial]') ?? cover.querySelector(FOCUSABLE) ?? cover;

export const firstEntryOfPage = (): HTMLElement | null =>
  document.querySelector(`[work-page] [form-entry]:not(${UNAVAILABLE})`);

/** A checkbox hands the cursor to its box, a radio group to its chosen button or else its first. */
export const receiverOf = (element: HTMLElement): HTMLElement =>
  element.matches(FOCUSABLE) && !element.matches('mat-checkbox, mat-radio-group')
    ? element
    : (element.querySelector<HTMLElement>('input:checked') ?? element.querySelector(FOCUSABLE) ?? element);
