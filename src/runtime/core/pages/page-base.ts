import { Directive, Input, type AfterViewInit, type OnDestroy } from '@angular/core';
import { ReplaySubject, Subject, debounceTime, filter, mergeMap, take, type Subscription } from 'rxjs';
import type { FlowPage, FlowRoute } from '../flow/flow-route';
import { later } from '../events/timing';
import { PageletEventType, type PageletEvent } from '../records/events';
import { FlowMessage } from '../records/flow-message';
import type { OpenRecord } from '../records/open';
import { announce, pageInfo } from '../registry/markers';
import { HelperBase } from './helper-base';
import type { PageNavigation, RouteData } from './page-navigation';

/** What a page hands to its pagelets. */
export interface PageletInit {
  body: OpenRecord;
  message: FlowMessage;
  refused?: Refused;
}

/** The operator is still at it: what he has entered stays. */
export interface Refused {
  /** The entry at fault; empty when that is not known, and absent when only the records have changed since. */
  field?: string;
}

export type AnimationState = '' | 'ForwardEnter' | 'BackwardEnter' | 'ForwardLeave' | 'BackwardLeave';

/** Results that come closer together than this reach a `willNavigate` check as one. */
const GATE_MS = 100;

/** The base of every page: connects it to the step of the flow that shows it. */
@Directive()
export abstract class PageBase extends HelperBase implements FlowPage, AfterViewInit, OnDestroy {
  @Input() message = new FlowMessage();
  @Input() body: OpenRecord = {};
  navigation?: PageNavigation;
  flowRoute?: FlowRoute;
  readonly pageletInit = new ReplaySubject<PageletInit>(1);
  readonly navigateNextSubject = new Subject<unknown>();
  readonly Math = Math;
  isGone = false;
  private gate?: Subscription;

  constructor() {
    super();
    announce('addPageRegistration', pageInfo(this.constructor));
  }

  ngAfterViewInit(): void {
    if (this.body['skipOn'])
      later(() => this.onPageLetEvent({ type: PageletEventType.NAVIGATION_NEXT, data: {} }));
  }

  ngOnDestroy(): void {
    this.isGone = true;
    this.closeGate();
  }

  /** Pages take the new body and message and hand them to their pagelets. */
  initData(_body: OpenRecord, _message: FlowMessage, _refused?: Refused): void {}

  collectFormValue(): unknown {
    return undefined;
  }

  async validateBeforeSubmit(_submission: unknown): Promise<unknown> {
    return undefined;
  }

  /** Pages set their animation state to `getAnimationLeaveState()`. */
  updateAnimationLeaveState(): void {}

  /** The page that was to follow could not be shown: pages that have faded out come back. */
  stay(): void {}

  /** Called by every flow page from its constructor. */
  onPageInit(data: { routeData?: RouteData; pagePath?: string }, flowRoute?: FlowRoute): void {
    if (data.routeData) this.takeVisit(data.routeData, flowRoute);
  }

  /** Takes what a step hands over for one visit and becomes the page that answers it. */
  takeVisit({ message, body, navigation }: RouteData, flowRoute?: FlowRoute): void {
    // What is still being checked was meant for the last one.
    this.closeGate();
    this.message = message ?? this.message;
    this.body = body ?? this.body;
    this.navigation = navigation;
    if (!flowRoute) return;
    this.flowRoute = flowRoute;
    flowRoute.activePage = this;
  }

  /**
   * Hands a result to the flow. While a step behind this page is still at work the result is dropped: the
   * operator's second Enter must not book twice. A page whose flow is gone reports to nobody.
   */
  navigate(result: unknown): void {
    if (!this.navigation?.pageSubject.observed || this.flowRoute?.isWorking) return;
    // What went wrong before must not stand over what comes next.
    this.dismissToast();
    this.navigation.pageSubject.next(result);
  }

  /** Shows the previous page step again, with a body made of the payload as it is now. */
  back(): void {
    // Who presses it again while a list is being read for him goes on from there.
    let step = this.flowRoute?.awaited?.previous ?? this.navigation?.previous;
    // The page of a loop that has ended cannot be shown any more.
    while (step?.previous && !step.messageSubject.observed) step = step.previous;
    step?.messageSubject.next(this.message);
  }

  getAnimationEnterState(): AnimationState {
    return this.animationState('Enter');
  }

  getAnimationLeaveState(): AnimationState {
    return this.animationState('Leave');
  }

  onPageLetEvent(event: PageletEvent): void {
    if (event.type !== PageletEventType.NAVIGATION_NEXT) return;
    if (typeof this.body['willNavigate'] !== 'function') return this.navigate(event.data);
    // A second press does not wait at the gate until the work of the first has failed.
    if (this.flowRoute?.isWorking) return;
    this.gate ??= this.openGate();
    this.navigateNextSubject.next(event.data);
  }

  /** The first result that the body's check accepts passes; a null answer or a failure keeps the operator here. */
  private openGate(): Subscription {
    return this.navigateNextSubject
      .pipe(
        debounceTime(GATE_MS),
        mergeMap(result =>
          Promise.resolve(result)
            .then(this.body['willNavigate'])
            .catch(failure => void this.showError(failure)),
        ),
        filter(answer => answer != null),
        take(1),
      )
      .subscribe(answer => {
        this.gate = undefined;
        this.navigate(answer);
      });
  }

  private closeGate(): void {
    this.gate?.unsubscribe();
    this.gate = undefined;
  }

  private animationState(phase: 'Enter' | 'Leave'): AnimationState {
    return this.flowRoute && !this.body['skipOn'] ? `${this.flowRoute.direction}${phase}` : '';
  }
}
