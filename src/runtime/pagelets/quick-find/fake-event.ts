import { Directive, ElementRef, inject } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { debounceTime, fromEvent, tap } from 'rxjs';
import { AppConfig } from '@core/state/app-config';

/** What a condition input raises when it is complete. */
export const ENTRY_COMPLETE = 'fakeEntryComplete';

/** Makes one event of a burst of completed inputs inside it. Nothing further out hears of them. */
@Directive({ selector: '[fake-event]' })
export class FakeEventDirective {
  readonly onEvent = outputFromObservable(
    fromEvent<Event>(inject(ElementRef).nativeElement, ENTRY_COMPLETE).pipe(
      tap(event => {
        event.preventDefault();
        event.stopPropagation();
      }),
      debounceTime(inject(AppConfig).minuteDuration),
    ),
  );
}
