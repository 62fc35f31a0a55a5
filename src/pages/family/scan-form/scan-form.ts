import type { Entry, FieldOf } from '@pagelets/entry/entry';
import type { FlowTools } from '@projects/warehouse/steps/flow-tools';
import type { Fact } from './fact-tiles';

/** An entry whose caption also names it when it fails its check. */
export type ScanEntry<Values> = Entry<object, Values> & { label: string };

/** The field that fails its check; nothing when all pass. */
export type Failed<Values> = FieldOf<object, Values> | undefined;

/** A form on which the operator proves, scan by scan, that he stands at the right place with the right goods. */
export interface ScanForm<Values, Result> {
  facts: Fact[];
  entries: ScanEntry<Values>[];
  /** No entry takes the cursor by itself, Enter does not submit, and Reset asks nothing. */
  byButtons?: true;
  /** What the entries start with. */
  preset?: Partial<Values>;
  /** What they hold after Reset; all are empty when absent. */
  afterReset?: Partial<Values>;
  /** Asked when every required entry is filled. */
  verify?(values: Values, tools: FlowTools): Failed<Values> | Promise<Failed<Values>>;
  /** Gives what the page reports. Without a result, or with a failure, the form stays as it is. */
  carryOut(values: Values, tools: FlowTools): Result | Promise<Result | undefined>;
}

/** The first of the checks that has not passed. */
export const firstFailed = <Field extends string>(passed: Record<Field, boolean>): Field | undefined =>
  (Object.keys(passed) as Field[]).find(field => !passed[field]);
