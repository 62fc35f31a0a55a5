import { Refusal } from '@core/records/reply';

/** Kept in the payload of flows that book goods. */
export interface Posting {
  /** What went wrong with the last booking when no answer came, so that it may have been done all the same. */
  unanswered?: unknown;
}

/** Books something, and remembers in the payload when nobody knows whether it was done. */
export async function post<R>(payload: Posting, booking: () => Promise<R>): Promise<R> {
  // It stays when the operator leaves the page while the server still works.
  payload.unanswered = 'Empty response';
  try {
    const reply = await booking();
    payload.unanswered = undefined;
    return reply;
  } catch (failure) {
    payload.unanswered = failure instanceof Refusal ? undefined : failure;
    throw failure;
  }
}
