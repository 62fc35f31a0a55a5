/* eslint-disable @typescript-eslint/no-explicit-any -- The one place: everything else names its type or says `unknown`. */

/**
 * A value whose type only its two ends know, because a text joins them and no import: the body and result of a call
 * by node path, the data of an event, a field of a holder, the context of a stored template.
 */
export type OpenValue = any;

/** A record whose fields a flow, a declaration or a settings file decides: the body of a page, the row of a list. */
export type OpenRecord = Record<string, OpenValue>;
