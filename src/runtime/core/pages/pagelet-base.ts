import { Directive, EventEmitter, Input, Output } from '@angular/core';
import { PublisherEventType, type PageletEvent, type PublisherEvent } from '../records/events';
import { FlowMessage } from '../records/flow-message';
import type { OpenRecord } from '../records/open';
import { announce, componentInfo, type NodeInfo } from '../registry/markers';
import { HelperBase } from './helper-base';

/** The base of every pagelet and of every component that a page or dialog hosts. */
@Directive()
export abstract class PageletBase extends HelperBase {
  @Input() message = new FlowMessage();
  @Input() body: OpenRecord = {};
  @Output() readonly onHandle = new EventEmitter<PageletEvent>();
  extended: OpenRecord = {};
  /** The page that this pagelet works for. */
  pageInfo?: NodeInfo;

  constructor() {
    super();
    announce('addComponentRegistration', componentInfo(this.constructor));
  }

  /** Calls a member of this pagelet by name, as a host does from outside. */
  invokeOnPageletComponent(functionName: string, ...args: unknown[]): Promise<void> {
    return this.handlePublisherEvent({ type: PublisherEventType.INVOKE, data: { functionName, args } });
  }

  /** Handles events in order, each to its end before the next. */
  async handlePublisherEvent(events: PublisherEvent | PublisherEvent[]): Promise<void> {
    for (const event of [events].flat()) await this.handleEvent({ ...event, data: event.data ?? {} });
  }

  /** Pagelets add the event types they answer. */
  protected async handleEvent({ type, data }: PublisherEvent): Promise<void> {
    if (type !== PublisherEventType.INVOKE) return;
    const { functionName, args = [] } = data;
    const members = this as Record<string, unknown>;
    if (functionName in Object.prototype) return;
    if (typeof members[functionName] === 'function') await members[functionName](...args);
    else if (functionName in members && args.length) Reflect.set(members, functionName, args[0]);
  }
}
