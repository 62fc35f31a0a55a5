import type { DestroyRef } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { BehaviorSubject, ReplaySubject, mergeMap, type Observable } from 'rxjs';
import { oneAtATime } from '@core/events/timing';
import type { PageletBase } from '@core/pages/pagelet-base';
import { ConfigureType, PublisherEventType, type PublisherEvent } from '@core/records/events';
import { deepCopy } from '@core/records/merge';

/** What hosts tell their pagelets, one event or several at a time. */
export type Publisher = Observable<PublisherEvent | PublisherEvent[]>;

interface HostedPagelet extends PageletBase {
  pageletPublisher?: Publisher;
  pageletConfigurePublisher?: Publisher;
}

/** Lets a pagelet do what its host tells it; what comes while it is still at work is dropped. */
export function followHost(
  pagelet: HostedPagelet,
  destroyRef: DestroyRef,
  onFailure?: (failure: unknown) => void,
): void {
  pagelet.pageletPublisher
    ?.pipe(
      oneAtATime(events => pagelet.handlePublisherEvent(events), onFailure),
      takeUntilDestroyed(destroyRef),
    )
    .subscribe();
}

/** Lets a pagelet take its configuration, and then hands that on to the pagelets that open from it. */
export function handOnConfiguration(pagelet: HostedPagelet, destroyRef: DestroyRef): void {
  if (!pagelet.pageletConfigurePublisher) return;
  const handedOn = new ReplaySubject<PublisherEvent | PublisherEvent[]>();
  pagelet.pageletConfigurePublisher
    .pipe(
      takeUntilDestroyed(destroyRef),
      mergeMap(async events => {
        const own = deepCopy(events);
        await pagelet.handlePublisherEvent(own);
        return own;
      }),
    )
    .subscribe(handedOn);
  pagelet.pageletConfigurePublisher = handedOn;
}

/** What a pagelet hands to one that opens from it: its own configuration, or else just that changes are watched. */
export const configurationOf = (own: Publisher | undefined, watched?: { propertyPath: string }): Publisher =>
  own ??
  new BehaviorSubject([
    {
      type: PublisherEventType.CONFIGURE,
      data: { type: ConfigureType.WatchOptions, value: { ...watched, extended: {} } },
    },
  ]);
