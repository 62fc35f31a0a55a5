import { BehaviorSubject, ReplaySubject, mergeMap, type Observable } from 'rxjs';
import { ConfigureType, PublisherEventType, type PublisherEvent } from '@core/records/events';
import { deepCopy } from '@core/records/merge';

/** What hosts tell their pagelets, one event or several at a time. */
export type Publisher = Observable<PublisherEvent | PublisherEvent[]>;

/** Lets a pagelet take its configuration, and then hands that on to the pagelets that open from it. */
export function handOnConfiguration(
  publisher: Publisher,
  take: (events: PublisherEvent | PublisherEvent[]) => Promise<void>,
): Publisher {
  const handedOn = new ReplaySubject<PublisherEvent | PublisherEvent[]>();
  publisher
    .pipe(
      mergeMap(async events => {
        const own = deepCopy(events);
        await take(own);
        return own;
      }),
    )
    .subscribe(handedOn);
  return handedOn;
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
