/*
 * Swaps the correlation id of a CONFIGURE event for one of its own, so that the notices sent back
 * under that id gather in a list here instead of reaching the opener. Posting replays the list in
 * its order under the opener's id; without it the list goes down with the dialog. It has to be
 * created in an injection context, as it injects its receiver and ends its subscriptions with the
 * surrounding component.
 */
import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReplaySubject, map } from 'rxjs';
import { v1 as timeBasedId } from 'uuid';
import { AppMessageReceiver, type ReceiverEvent } from '@core/events/message-receiver';
import { PublisherEventType, type PublisherEvent } from '@core/records/events';
import { deepCopy } from '@core/records/merge';
import type { NativeAction } from '@core/records/native-action';
import type { Publisher } from '@pagelets/configuration';

type Events = PublisherEvent | PublisherEvent[];

/** Keeps the change notices of a dialog's pagelets back: what is cancelled has never changed. */
export class HeldChanges {
  /** The opener's configuration, by which the pagelets report to this dialog. */
  readonly configuration = new ReplaySubject<Events>();
  private readonly correlationId = timeBasedId();
  private readonly notices: ReceiverEvent[] = [];
  private readonly receiver = inject(AppMessageReceiver);

  constructor(given: Publisher) {
    const keep = (notice: ReceiverEvent) => this.notices.push(notice);
    inject(DestroyRef).onDestroy(this.receiver.addCorrelationListener(this.correlationId, keep, this));
    given
      .pipe(
        map(events => this.stamp(events)),
        takeUntilDestroyed(),
      )
      .subscribe(this.configuration);
  }

  post(formerCorrelationId?: string): void {
    for (const { eventType = '', response } of this.notices)
      this.receiver.onPlainMessage(eventType as NativeAction, response, formerCorrelationId);
  }

  private stamp(events: Events): Events {
    // An array passes through as it is, like an event of another type.
    if (Array.isArray(events) || events.type !== PublisherEventType.CONFIGURE) return events;
    // The opener's event keeps its own correlation id, since only a copy is stamped.
    return { ...deepCopy(events), correlationId: this.correlationId };
  }
}
