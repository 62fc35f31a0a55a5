import { EMPTY, Observable, catchError, defer, exhaustMap, from, timer, type OperatorFunction } from 'rxjs';

/** Runs `work` on a later turn, after the current work and its screen updates have finished. */
export function later(work: () => unknown, ms = 0): ReturnType<typeof setTimeout> {
  return setTimeout(work, ms);
}

/** Runs `work` when the listener at work has ended, and before the next key of a scan arrives. */
export const beforeNextKey = (work: () => unknown): unknown => Promise.resolve().then(work);

/**
 * Emits when the current work has finished. After a reply that is within the same turn, since each further turn has
 * the screen checked and painted once more. A key or a tap first comes to its end, which is not for the next page.
 */
export const afterCurrentWork = (): Observable<unknown> =>
  window.event instanceof UIEvent ? timer(0) : from(Promise.resolve());

/** Resolves after `ms`, on a later turn in any case. */
export const pause = (ms = 0): Promise<void> => new Promise(resolve => later(resolve, ms));

/**
 * Hands items to `handler` one at a time: while its promise is pending, further items are dropped. A
 * failure, thrown or rejected, goes to `onFailure` and the next item is taken as after a success.
 */
export function oneAtATime<T>(
  handler: (item: T) => unknown,
  onFailure: (failure: unknown) => void = () => undefined,
): OperatorFunction<T, unknown> {
  return exhaustMap(item =>
    defer(() => from(Promise.resolve(handler(item)))).pipe(
      catchError((failure: unknown): Observable<never> => {
        onFailure(failure);
        return EMPTY;
      }),
    ),
  );
}
