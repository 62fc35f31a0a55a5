import { Observable, catchError, defer, of, tap, throttleTime, type OperatorFunction } from 'rxjs';
import { RestartableSubject } from '../events/restartable-subject';
import type { PageNavigation } from '../pages/page-navigation';
import type { PageMap, PageService } from '../pages/page-service';
import type { FlowMessage } from '../records/flow-message';
import type { Cursor } from '../input/cursor';
import type { AppConfig } from '../state/app-config';
import { FlowRoute, type FlowLoop } from './flow-route';
import type { FlowService } from './flow-service';
import { work, type Step } from './steps';

/** What a flow class lends to the runs of its flows. */
export interface FlowGround<T> {
  flowService: FlowService;
  pageService: PageService;
  appConfig: AppConfig;
  cursor: Cursor;
  /** What a function between two pages works with; once `isLive` is false its calls must do nothing more. */
  tools(message: FlowMessage, isLive: () => boolean): T;
  /** Shows a failure to the operator; completes when the toast has gone. */
  showError(error: unknown): Observable<never>;
}

/** One start of a flow: joins its steps into a chain and answers their failures. */
export class FlowRun<T> {
  readonly route: FlowRoute;
  /** Begins the next round of the loop around the steps that are being joined. */
  readonly startOver?: PageNavigation['startOver'];

  constructor(
    nodePath: string,
    private readonly ground: FlowGround<T>,
  ) {
    this.route = new FlowRoute(nodePath);
  }

  start<P extends object>(steps: Step<P, T>[]): FlowRoute {
    const { route } = this;
    const flowObservable = route.initiator.pipe(
      throttleTime(this.ground.appConfig.shortDuration),
      this.chain(steps),
      tap(() => this.ground.flowService.endPass(route)),
    );
    const name = route.nodePath.split(':').pop()!;
    route.navigations.set(name, {
      messageSubject: route.initiator,
      pageSubject: new RestartableSubject(),
      flowObservable,
    });
    return route.run(flowObservable);
  }

  /** Joins steps in their order; each works for the newest message it has received. */
  chain<P extends object>(steps: Step<P, T>[]): OperatorFunction<FlowMessage<P>, FlowMessage<P>> {
    return source =>
      steps.reduce(
        (stream, step) => stream.pipe(typeof step === 'function' ? work(this, step) : step.build(this)),
        source,
      );
  }

  /** The same run, for the steps of a loop. */
  within(startOver: PageNavigation['startOver']): FlowRun<T> {
    return Object.assign(Object.create(this), { startOver });
  }

  tools(...given: Parameters<FlowGround<T>['tools']>): T {
    return this.ground.tools(...given);
  }

  showTruth(failure: unknown): void {
    void this.ground.pageService.showTruth(failure);
  }

  createNavigation(
    parent: string,
    step: string,
    page: string,
    setIn: PageMap,
    setOut: PageMap,
  ): PageNavigation {
    const { navigations } = this.route;
    const onFailure = (error: unknown) => this.showError(error);
    return this.ground.pageService.createNavigation(
      '',
      parent,
      step,
      page,
      navigations,
      setIn,
      setOut,
      undefined,
      onFailure,
    );
  }

  prepareLoop(step: string): FlowLoop {
    return this.ground.flowService.prepareLoop(step, this.route.loops);
  }

  /** The configuration's seconds, taken as milliseconds here: just long enough for the loop to have settled. */
  get loopExitMs(): number {
    return this.ground.appConfig.shortTimeout;
  }

  /** Reads something of the payload; a failure is shown like that of a service. */
  guard<V>(read: () => V): Observable<V> {
    return defer(() => of(read())).pipe(catchError(error => this.showError(error)));
  }

  /** The page shown before stays live, so the operator corrects the input, or scans over it, and submits again. */
  showError(error: unknown): Observable<never> {
    const { ground, route } = this;
    ground.cursor.selectText();
    return ground.showError(error).pipe(tap({ complete: () => ground.flowService.endPass(route) }));
  }
}
