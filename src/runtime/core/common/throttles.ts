import { Injectable } from '@angular/core';
import { Subject, delay, identity, type Subscription } from 'rxjs';
import { oneAtATime } from '../events/timing';

export interface Throttle<A extends unknown[] = unknown[]> {
  /** Takes the argument list of each call; a push without one calls without arguments. */
  subject: Subject<A | void | null>;
  /** Its owner ends the throttle with it. */
  subscription: Subscription;
}

@Injectable({ providedIn: 'root' })
export class Throttles {
  /**
   * Keeps the calls of `fn` apart: what is pushed while one still runs is dropped, so that a second tap on
   * Submit or Print does nothing. `fn` shows its own failures.
   */
  createThrottle<A extends unknown[]>(fn: (...args: A) => unknown, thisArg?: unknown, ms = 0): Throttle<A> {
    const subject = new Subject<A | void | null>();
    const subscription = subject
      .pipe(
        ms > 0 ? delay(ms) : identity,
        oneAtATime(args => fn.apply(thisArg, args || ([] as unknown[] as A))),
      )
      .subscribe();
    return { subject, subscription };
  }
}
