import { DOCUMENT, Injectable, inject } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { ReplaySubject, catchError, switchMap, take, type Observable } from 'rxjs';
import { Dialogs } from '@core/common/dialogs';
import { pause } from '@core/events/timing';
import { errorText } from '@core/records/reply';
import { RegisteredServices } from './registered-services';

/** How often a terminal that could not be loaded whole looks for its server. */
const RETRY_MS = 3000;

/**
 * Loads the rest of the terminal as soon as the first screen can be used: neither does the start wait for it,
 * nor the operator later.
 */
@Injectable({ providedIn: 'root' })
export class IdlePreloading implements PreloadingStrategy {
  private readonly services = inject(RegisteredServices);
  private readonly dialogs = inject(Dialogs);
  private readonly document = inject(DOCUMENT);
  private readonly idle = new ReplaySubject<void>(1);

  start(): void {
    requestIdleCallback(() => {
      for (const part of [this.services.create(), this.dialogs.preloadDialogs()])
        part.catch(failure => this.startAnew(failure));
      this.idle.next();
    });
  }

  preload(_route: Route, load: () => Observable<unknown>): Observable<unknown> {
    return this.idle.pipe(
      take(1),
      switchMap(load),
      catchError(failure => this.startAnew(failure)),
    );
  }

  /** A web view never asks again for a script that it failed to import, so the terminal starts once more. */
  private async startAnew(failure: unknown): Promise<void> {
    if (!/import/i.test(errorText(failure))) throw failure;
    const { baseURI, location } = this.document;
    const isReachable = () =>
      fetch(baseURI, { method: 'HEAD' }).then(
        ({ ok }) => ok,
        () => false,
      );
    do await pause(RETRY_MS);
    while (!(await isReachable()));
    location.reload();
  }
}
