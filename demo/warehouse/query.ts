import type { Operator } from './people';
import type { Warehouse } from './warehouse';

export interface Asking {
  /** Who asks, known by the token. */
  operator: Operator;
  /**
   * Whether a record meets the condition sent for a point cut, by default "ReadonlyPointCut". It stands where the
   * query's text has its placeholder; a point cut that was not sent restricts nothing.
   */
  meets(record: object, pointCut?: string): boolean;
}

/** What the server answers in place of running a query's text. */
export interface Query {
  /** All hits; the server sorts, pages and counts them. */
  rows(warehouse: Warehouse, asking: Asking): object[];
  /** The fields that conditions may touch. */
  conditions: string[];
  columns: string[];
  limit?: number;
}

/** By node path. */
export type Queries = Record<string, Query>;
