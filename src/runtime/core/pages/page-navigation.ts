import type { Observable } from 'rxjs';
import type { RestartableSubject } from '../events/restartable-subject';
import type { FlowRoute } from '../flow/flow-route';
import type { NavigationEventType } from '../records/events';
import type { FlowMessage } from '../records/flow-message';
import type { OpenRecord } from '../records/open';

/** One page step of a flow. */
export interface PageNavigation {
  /** The step's name, such as `Receiving_3_4_2`; none for the entry of the flow itself. */
  flowStep?: string;
  /** A message put in here makes the step show its page. */
  messageSubject: RestartableSubject<FlowMessage>;
  /** The results the page reports. */
  pageSubject: RestartableSubject<unknown>;
  /** The messages that leave the step. */
  flowObservable?: Observable<FlowMessage>;
  /** What the page is given, made of the message as it is now. */
  bodyOf?: (message: FlowMessage) => OpenRecord;
  /**
   * Reads the records anew that the page offers; false when the work that was begun with them is void. It never ends once
   * nobody awaits it any more.
   */
  readAgain?: (message: FlowMessage, isAwaited: () => boolean) => Promise<boolean>;
  /** It offers rows to choose from, which must be true for whoever comes back to them. */
  isList?: boolean;
  /** What was chosen or entered there last. */
  choice?: string;
  /** How he has left its list, as long as the work is the same, and all that he has chosen before it. */
  cameFrom?: { view?: object };
  /** Begins the next round of the loop in which the step stands, or with the next item; or goes on behind the last. */
  startOver?: (message: FlowMessage) => void;
  /** The step that Back leads to; none on the first page of a flow. */
  previous?: PageNavigation;
}

/** Reported on a flow's `eventSource` around every visit of a page. */
export interface NavigationEvent {
  type: NavigationEventType;
  from?: PageNavigation;
  to?: PageNavigation;
}

/** What a page receives through its route. */
export interface RouteData {
  /** The flow's message itself, not a copy. */
  message: FlowMessage;
  body: OpenRecord;
  navigation?: PageNavigation;
  flowRoute?: FlowRoute;
}
