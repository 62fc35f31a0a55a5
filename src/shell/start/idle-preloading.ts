import { Injectable, inject } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { ReplaySubject, switchMap, take, type Observable } from 'rxjs';
import { Dialogs } from '@core/common/dialogs';
import { RegisteredServices } from './registered-services';

/**
 * Loads the rest of the terminal as soon as the first screen can be used: neither does the start wait for it,
 * nor the operator later.
 */
@Injectable({ providedIn: 'root' })
export class IdlePreloading implements PreloadingStrategy {
  private readonly services = inject(RegisteredServices);
  private readonly dialogs = inject(Dialogs);
  private readonly idle = new ReplaySubject<void>(1);

  start(): void {
    requestIdleCallback(() => {
      // What fails here is loaded again on its first use.
      this.services.create().catch(() => undefined);
      this.dialogs.preloadDialogs().catch(() => undefined);
      this.idle.next();
    });
  }

  preload(_route: Route, load: () => Observable<unknown>): Observable<unknown> {
    return this.idle.pipe(take(1), switchMap(load));
  }
}
