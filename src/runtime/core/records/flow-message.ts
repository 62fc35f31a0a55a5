import { mergeInto } from './merge';
import type { OpenRecord, OpenValue } from './open';

/** The value carried along a flow and handed to every service call. */
export class FlowMessage<P extends object = OpenValue> {
  /** The flow's working data; its steps change it in place. */
  readonly payload: P;
  /** Context that travels along: the application context and the flags in keys.ts. */
  readonly headers: OpenRecord;
  /** It belongs to work beside the flow: whatever is called with it, however deep, blocks no screen. */
  readonly isInBackground: boolean = false;
  private recorded: unknown;

  constructor(payload?: Partial<P>, headers?: object) {
    this.payload = mergeInto({}, payload) as P;
    this.headers = mergeInto({}, headers);
  }

  get error(): unknown {
    return this.recorded;
  }

  setError(error: unknown): void {
    this.recorded = error;
  }

  /** The same records for work beside the flow, in a payload of its own, which does not move on with it. */
  inBackground(): FlowMessage<P> {
    const { payload, headers } = this;
    return Object.assign(new FlowMessage<P>(), { payload: { ...payload }, headers, isInBackground: true });
  }

  /** A message with deep copies of both records and without the recorded error. */
  clone(): FlowMessage<P> {
    return new FlowMessage<P>(this.payload, this.headers);
  }
}
