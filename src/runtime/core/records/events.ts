import type { OpenRecord, OpenValue } from './open';

/** What a pagelet or hosted component tells its page or dialog through `onHandle`. */
export interface PageletEvent<T = OpenValue> {
  type: PageletEventType;
  data?: T;
  ext?: OpenRecord;
}

export enum PageletEventType {
  /** The pagelet is done; `data` is its result, which the page hands to its flow step. */
  NAVIGATION_NEXT = 'NAVIGATION_NEXT',
  /** `data` is the list of selected items. */
  SELECTION_DONE = 'SELECTION_DONE',
  SELECTION_CANCEL = 'SELECTION_CANCEL',
  /** `data` is the pagelet itself. */
  PAGELET_INITIALIZED = 'PAGELET_INITIALIZED',
}

/** What a page or dialog sends into a pagelet through its publisher stream. */
export interface PublisherEvent<T = OpenValue> {
  type: PublisherEventType;
  data?: T;
  correlationId?: string;
}

export enum PublisherEventType {
  INIT = 'INIT',
  /** The host asks the pagelet to complete: a form submits, a camera captures. */
  PROMPT_COMPLETE = 'PROMPT_COMPLETE',
  /** `data`: `functionName`, `args` and, for forms, `propertyPath`. */
  INVOKE = 'INVOKE',
  /** `data`: `type` (a `ConfigureType`) and `value`. */
  CONFIGURE = 'CONFIGURE',
  /** `data`: `nodePath`, `body`. */
  SERVICE = 'SERVICE',
  /** The last three: `data` holds `propertyPath`, `field`, `value`. */
  FIELD_ADD = 'FIELD_ADD',
  FIELD_REMOVE = 'FIELD_REMOVE',
  FIELD_SET = 'FIELD_SET',
}

export enum ConfigureType {
  /** Hands a pagelet its watch options; the event's correlation id becomes that of its change notices. */
  WatchOptions = 'WatchOptions',
}

export enum NavigationEventType {
  WILL_NAVIGATE = 'WILL_NAVIGATE',
  NAVIGATION_DONE = 'NAVIGATION_DONE',
}

export enum ListMode {
  SELECTION = 'SELECTION',
  EDIT = 'EDIT',
}

export enum CrudOperation {
  CREATE = 'CREATE',
  UPDATE = 'UPDATE',
  DELETE = 'DELETE',
}

/** The unit of the document store's archive period. */
export enum StorageDuration {
  DAY = 0,
  WEEK = 1,
  MONTH = 2,
}
