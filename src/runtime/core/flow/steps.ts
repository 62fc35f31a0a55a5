import {
  Observable,
  Subject,
  catchError,
  defer,
  finalize,
  ignoreElements,
  merge,
  of,
  switchMap,
  takeUntil,
  tap,
  timer,
  type OperatorFunction,
} from 'rxjs';
import { afterCurrentWork } from '../events/timing';
import { MAIN_PAGE } from '../pages/page-service';
import type { FlowMessage } from '../records/flow-message';
import type { OpenValue } from '../records/open';
import type { FlowRun } from './flow-run';

/**
 * The words that flows are written in. What lies between two pages is one plain function; only what can
 * show a page again is declared: pages, loops, branches and sequences that hold pages.
 */
export type Step<P extends object, T = unknown> = Work<P, T> | Shape<P, T>;

/** Service calls, payload changes and decisions between two pages, in the order in which they happen. */
export type Work<P extends object, T = unknown> = (payload: P, tools: T) => unknown;

/** A declared step. It is built anew each time the code around it runs. */
export interface Shape<P extends object, T = unknown> {
  build(run: FlowRun<T>): OperatorFunction<FlowMessage<P>, FlowMessage<P>>;
}

export interface PageMaps<P extends object, B = unknown, R = OpenValue, T = unknown> {
  /** The page's body: a function of the payload, or the keys both share. */
  body?: ((payload: P) => B) | (keyof P & string)[];
  /** Takes the page's result: a function, or the keys both share; a key the result lacks is emptied. */
  take?: ((payload: P, result: R) => unknown) | (keyof P & string)[];
  /**
   * Brings the records that the page shows, which are those of the lists behind it, up to what the server holds. Asked
   * when the operator is refused on this page or a later one, or comes back to a list: mostly they are out of date then.
   * Answers false when the work that was begun here is void: then its form ends, and the loop around it begins anew.
   */
  readAgain?: (payload: NoInfer<P>, tools: T) => unknown;
  /** The page offers rows to choose from. */
  isList?: boolean;
  /** Route parent; only the way out of the terminal has another one. */
  parent?: string;
}

/** Passes a message on once the receiver listens. Its way there counts as work: the page on screen is done with. */
const handOver = (run: Pick<FlowRun<unknown>, 'route'>, moment: Observable<unknown>, pass: () => void) =>
  defer(() => moment.pipe(tap(pass), ignoreElements(), finalize(run.route.startWork())));

/** Shows a page and goes on each time it reports a result. */
export function page<P extends object, B = unknown, R = OpenValue, T = unknown>(
  step: string,
  nodePath: string,
  { body = [], take = [], readAgain, isList, parent = MAIN_PAGE }: PageMaps<P, B, R, T> = {},
): Shape<P, T> {
  const setIn = ({ payload }: FlowMessage<P>, record: Record<string, unknown>) =>
    Array.isArray(body)
      ? body.forEach(key => (record[key] = payload[key]))
      : void Object.assign(record, body(payload));
  const setOut = ({ payload }: FlowMessage<P>, result: OpenValue) =>
    Array.isArray(take) ? take.forEach(key => (payload[key] = result?.[key])) : void take(payload, result);

  return {
    build: run => {
      const navigation = run.createNavigation(parent, step, nodePath, setIn, setOut);
      navigation.startOver = run.startOver;
      navigation.isList = isList;
      navigation.readAgain =
        readAgain &&
        (async (message, isAwaited) => {
          const tools = run.tools(message, isAwaited);
          return (await readAgain(message.payload as P, tools)) !== false;
        });
      return switchMap(message =>
        merge(
          navigation.flowObservable as Observable<FlowMessage<P>>,
          handOver(run, afterCurrentWork(), () => {
            run.route.direction = 'Forward';
            navigation.messageSubject.next(message);
          }),
        ),
      );
    },
  };
}

export const always = (): true => true;

/** Runs its steps again and again while `goesOn` holds for the payload; then the flow goes on behind it. */
export function loop<P extends object, T = unknown>(
  step: string,
  goesOn: (payload: P) => unknown,
  steps: Step<P, T>[],
): Shape<P, T> {
  return {
    build: run => {
      const { loopSubject, nextSubject } = run.prepareLoop(step);
      const inside = run.within(message => loopSubject.next(message));
      const enter = (message: FlowMessage<P>) =>
        handOver(run, afterCurrentWork(), () => loopSubject.next(message));
      // On a turn of its own, so that a loop which never waits cannot freeze the terminal.
      const iterate = (message: FlowMessage<P>) => handOver(run, timer(0), () => loopSubject.next(message));
      const leave = (message: FlowMessage<P>) =>
        handOver(run, timer(run.loopExitMs), () => nextSubject.next(message));
      const iterations = loopSubject.pipe(
        switchMap(message =>
          run
            .guard(() => !!goesOn(message.payload))
            .pipe(
              switchMap(again =>
                again
                  ? of(message as FlowMessage<P>).pipe(inside.chain(steps), switchMap(iterate))
                  : leave(message as FlowMessage<P>),
              ),
            ),
        ),
      );
      return switchMap(message =>
        merge(nextSubject as Observable<FlowMessage<P>>, iterations, enter(message)),
      );
    },
  };
}

/** Takes the steps that the payload asks for; with none the flow goes on at once. */
export function choose<P extends object, T = unknown>(
  pick: (payload: P) => Step<P, T>[] | undefined,
): Shape<P, T> {
  return {
    build: run =>
      switchMap(message =>
        run
          .guard(() => pick(message.payload) ?? [])
          .pipe(switchMap(steps => of(message).pipe(run.chain(steps)))),
      ),
  };
}

/** Runs its steps for each item of a list, one after the other; `itemKey` of the payload holds the item. */
export function each<P extends object, T = unknown>(
  itemKey: keyof P & string,
  list: (payload: P) => readonly unknown[] | null | undefined,
  steps: Step<P, T>[],
): Shape<P, T> {
  return {
    build: run =>
      switchMap(message =>
        run
          .guard(() => list(message.payload) ?? [])
          .pipe(
            switchMap(items => {
              const from = (index: number): Observable<FlowMessage<P>> => {
                if (index >= items.length) return of(message);
                message.payload[itemKey] = items[index] as P[keyof P & string];
                const skipped = new Subject<void>();
                const inside = run.within(() => skipped.next());
                return merge(of(message).pipe(inside.chain(steps)), skipped).pipe(
                  switchMap(() => from(index + 1)),
                );
              };
              return from(0);
            }),
          ),
      ),
  };
}

/** One function between two pages: its result is the same message, or nothing when it fails or is left behind. */
export function work<P extends object, T>(
  run: FlowRun<T>,
  perform: Work<P, T>,
): OperatorFunction<FlowMessage<P>, FlowMessage<P>> {
  return switchMap(message =>
    new Observable<FlowMessage<P>>(out => {
      const done = run.route.startWork();
      const tools = run.tools(message, () => !out.closed);
      const passOn = () => {
        out.next(message);
        out.complete();
      };
      Promise.resolve()
        .then(() => perform(message.payload, tools))
        .then(passOn, error => out.error(error));
      return done;
    }).pipe(
      catchError(failure => {
        const told = run.showError(failure);
        run.showTruth(failure);
        return told;
      }),
      takeUntil(run.route.abandoned),
    ),
  );
}
