import type { FlowMessage } from '@core/records/flow-message';
import type { ProjectService } from './project-service';

/** What a step sees of its call besides the body. */
export interface Call<Service = ProjectService> {
  message: FlowMessage;
  service: Service;
}

type Verb = 'GET' | 'POST' | 'PUT' | 'OPTIONS';

/** What ends the path: an id of the body or of the payload, or the operator's name. */
type Tail<B> = (body: B, call: Call) => string | number;

/**
 * One request to the warehouse server: `B` is the body its callers give, `R` what they get back. By default
 * it is signed, names the operator's warehouse and is answered by an envelope.
 */
export class Operation<B = never, R = unknown> {
  declare protected readonly result: R;
  /** The reply is the bare value instead of an envelope around it. */
  isRaw = false;
  /** What the operator must have by then: a sign-in has first no token and then no warehouse to name. */
  needs: 'nothing' | 'token' | 'warehouse' = 'warehouse';

  constructor(
    readonly verb: Verb,
    readonly path: string,
    readonly tail: Tail<B> = () => '',
  ) {}

  raw(): this {
    this.isRaw = true;
    return this;
  }

  unsigned(): this {
    this.needs = 'nothing';
    return this;
  }

  withoutWarehouse(): this {
    this.needs = 'token';
    return this;
  }
}

/**
 * A value as one part of an address, which it can neither leave nor lengthen. All else stays as it is, for servers that
 * compare the signed path with the one they are sent.
 */
export function segment(value: string): string {
  if (value === '.' || value === '..') throw new Error('Unknown error');
  // A browser drops control characters, and a blank at the end; some servers, what is behind a semicolon.
  return value.replace(/[/\\?#%;\p{Cc} ]/gu, encodeURIComponent);
}

const request =
  (verb: Verb) =>
  <B = void, R = void>(path: string, tail?: Tail<B>) =>
    new Operation<B, R>(verb, path, tail);

export const get = request('GET');
export const post = request('POST');
export const put = request('PUT');
export const options = request('OPTIONS');

/** A step that is no single request: it works on its body, or calls other steps. */
type LocalStep = (body: never, call: Call<never>) => unknown;

export type OperationTable = Record<string, Operation | LocalStep>;

type Callable<Entry> =
  Entry extends Operation<infer B, infer R>
    ? (message: FlowMessage, body: B) => Promise<R>
    : Entry extends (body: infer B, ...call: never[]) => infer R
      ? (message: FlowMessage, body: B) => Promise<Awaited<R>>
      : never;

/** The members of a service class made from a table: each operation and its twin with an underscore. */
export type Operations<Table> = {
  [Name in keyof Table]: Callable<Table[Name]>;
} & {
  [Name in keyof Table as `_${Name & string}`]: Callable<Table[Name]>;
};
