import { Injectable, NgZone, inject } from '@angular/core';
import { Subject, filter, takeUntil } from 'rxjs';
import { Logger } from '../logger';
import type { NativeAction } from '../records/native-action';
import type { OpenValue } from '../records/open';
import { ResponseMessage, errorText } from '../records/reply';
import { later, oneAtATime } from './timing';

/** What a listener receives. */
export interface ReceiverEvent<T = OpenValue> {
  eventType?: string;
  correlationId?: string;
  response: ResponseMessage<T>;
}

export type ReceiverHandler = (event: ReceiverEvent) => unknown;

interface Registration {
  target: unknown;
  handler: ReceiverHandler;
  dispose: () => void;
}

/** The listeners of one channel, told apart by one key of the event. */
class ListenerList {
  private readonly events = new Subject<ReceiverEvent>();
  private registrations: Registration[] = [];

  constructor(
    private readonly key: 'eventType' | 'correlationId',
    private readonly logger: Logger,
  ) {}

  post(event: ReceiverEvent): void {
    this.events.next(event);
  }

  add(wanted: string, handler: ReceiverHandler, target: unknown): () => void {
    const known = this.registrations.find(entry => entry.target === target && entry.handler === handler);
    if (known) return known.dispose;
    const disposed = new Subject<void>();
    this.events
      .pipe(
        // What it is at work on goes on, and is logged if it fails.
        takeUntil(disposed),
        filter(event => event[this.key] === wanted),
        oneAtATime(
          event => handler.call(target, event),
          failure => this.logger.error(errorText(failure)),
        ),
      )
      .subscribe();
    const dispose = () => {
      this.registrations = this.registrations.filter(entry => entry.dispose !== dispose);
      disposed.next();
    };
    this.registrations.push({ target, handler, dispose });
    return dispose;
  }
}

/**
 * The one switchboard for events: from the phone shell, and from one part of the terminal to another.
 * Listeners always run on a later turn, inside the zone, and never inside the call that posted the event.
 */
@Injectable({ providedIn: 'root' })
export class AppMessageReceiver {
  private readonly zone = inject(NgZone);
  private readonly logger = inject(Logger);
  private readonly typed = new ListenerList('eventType', this.logger);
  private readonly correlated = new ListenerList('correlationId', this.logger);

  /** The phone shell's entry point for events; `reply` is a URI-encoded JSON `ResponseMessage`. */
  onMessage(eventType: string, reply: string): void {
    if (reply) this.deliver(this.typed, { eventType, response: decode(reply) });
  }

  /** The phone shell's entry point for answers and progress of asynchronous actions. */
  onCorrelatedMessage(correlationId: string, reply: string): void {
    if (reply) this.deliver(this.correlated, { correlationId, response: decode(reply) });
  }

  /** Posts inside the terminal; with a correlation id only the listeners of that id hear it. */
  onPlainMessage(eventType: NativeAction | '', response: ResponseMessage, correlationId?: string): void {
    if (correlationId) this.deliver(this.correlated, { correlationId, eventType, response });
    else this.deliver(this.typed, { eventType, response });
  }

  /** Registering the same handler of the same target again yields the first dispose function. */
  addListener(eventType: string, handler: ReceiverHandler, target: unknown): () => void {
    return this.typed.add(eventType, handler, target);
  }

  addCorrelationListener(correlationId: string, handler: ReceiverHandler, target: unknown): () => void {
    return this.correlated.add(correlationId, handler, target);
  }

  private deliver(list: ListenerList, event: ReceiverEvent): void {
    this.zone.run(() => later(() => list.post(event)));
  }
}

const decode = (reply: string): ResponseMessage => JSON.parse(decodeURIComponent(reply));
