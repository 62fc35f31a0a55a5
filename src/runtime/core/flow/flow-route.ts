import { BehaviorSubject, Subject, type Observable, type Subscription } from 'rxjs';
import { RestartableSubject } from '../events/restartable-subject';
import { beforeNextKey } from '../events/timing';
import type { FlowMessage } from '../records/flow-message';
import type { NavigationEvent, PageNavigation, RouteData } from '../pages/page-navigation';
import type { OpenRecord } from '../records/open';

export type Direction = 'Forward' | 'Backward';

/** What the engine needs of the page that shows a flow's current step. */
export interface FlowPage {
  navigation?: PageNavigation;
  /** The flow's message itself. */
  message: FlowMessage;
  /** True once the page has left the screen. */
  isGone: boolean;
  takeVisit(visit: RouteData, flowRoute?: FlowRoute): void;
  /** Shows a new visit, or what has changed under the operator, who is still at it. */
  initData(body: OpenRecord, message: FlowMessage, refused?: { field?: string }): void;
  back(): void;
  updateAnimationLeaveState(): void;
  stay(): void;
}

/** The two channels of a loop step. */
export interface FlowLoop {
  /** Each message runs one iteration. */
  loopSubject: RestartableSubject<FlowMessage>;
  /** Takes the message that leaves the loop. */
  nextSubject: RestartableSubject<FlowMessage>;
}

/** One running flow. */
export class FlowRoute {
  /** Every message put in here starts a new pass at the first step. */
  readonly initiator = new RestartableSubject<FlowMessage>();
  readonly eventSource = new Subject<NavigationEvent>();
  readonly navigations = new Map<string, PageNavigation>();
  readonly loops = new Map<string, FlowLoop>();
  direction: Direction = 'Forward';
  /** The last page that registered itself; absent until the flow has shown one. */
  activePage?: FlowPage;
  /** The list that is being read before it is shown. */
  awaited?: PageNavigation;
  /** How often work that he has left has changed stock. */
  readonly lateBookings = new BehaviorSubject(0);
  /** How much of that the latest reading of a list was to show, and how much it does: it may have failed. */
  askedBookings = 0;
  shownBookings = 0;
  /** Emits when the work behind the page on screen is left behind by Back or Home. */
  readonly abandoned = new Subject<void>();
  /** Emits when the operator goes on from what is on screen: what was read for it comes too late. */
  readonly wentOn = new Subject<void>();
  /** Emits when the flow has shown its next page, has failed, or was left. */
  readonly workEnded = new Subject<void>();
  private running = 0;
  private pass?: Subscription;

  constructor(readonly nodePath: string) {}

  /** True from one page to the next: a further result of the page that is still on screen would book twice. */
  get isWorking(): boolean {
    return this.running > 0;
  }

  /** Counts a piece of work as running until the returned function is called. */
  startWork(): () => void {
    this.wentOn.next();
    this.running++;
    return () => {
      this.running--;
      // A loop ends one round just before it begins the next.
      beforeNextKey(() => this.isWorking || this.workEnded.next());
    };
  }

  run(chain: Observable<unknown>): this {
    this.pass = chain.subscribe();
    return this;
  }

  /** Ends the flow: nothing it has begun goes on in the terminal, and it takes no new message. */
  dispose(): void {
    this.pass?.unsubscribe();
    for (const { messageSubject } of this.navigations.values()) messageSubject.complete();
    for (const { loopSubject, nextSubject } of this.loops.values()) {
      loopSubject.complete();
      nextSubject.complete();
    }
    this.navigations.clear();
    this.loops.clear();
    this.eventSource.complete();
  }
}
