/** Set in a message's headers: pages hide their navigation bar while in full screen. */
export const HIDE_NAVIGATION_BAR_HEADER_KEY = 'HIDE_NAVIGATION_BAR_HEADER_KEY';
/** Set in a message's headers: the form edits the page body itself instead of a copy. */
export const FORM_APPLY_CHANGE_ON_ORIGNAL_BODY_HEADER_KEY = 'FORM_APPLY_CHANGE_ON_ORIGNAL_BODY_HEADER_KEY';
/** The stored template with the extra buttons of an editable list. */
export const LIST_EXTRA_BUTTONS = 'ListExtraButtons';

/** The data key of an open tab. Keys of flow page visits are time stamps and never have this form. */
export const tabDataKey = (name: string): string => `$${name}$`;
export const isTabDataKey = (key?: string | null): boolean => /^\$.+\$$/s.test(key ?? '');

export const emptyArgumentList: readonly never[] = Object.freeze([]);
export const emptyRecord: Readonly<Record<string, never>> = Object.freeze({});
export const nullHeaderBuilder = (_message?: unknown, _params?: unknown): undefined => undefined;
