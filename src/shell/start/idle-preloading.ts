import { Injectable, inject } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { ReplaySubject, switchMap, take, type Observable } from 'rxjs';
import { Dialogs } from '@core/common/dialogs';

/**
 * Loads the rest of the terminal as soon as the first screen can be used: neither does the start wait for it,
 * nor the operator later.
 */
@Injectable({ providedIn: 'root' })
export class IdlePreloading implements PreloadingStrategy {
  private readonly dialogs = inject(Dialogs);
  private readonly idle = new ReplaySubject<void>(1);

  start(): void {
    requestIdleCallback(() => {
      this.dialogs.preloadDialogs().catch(() => undefined); // each is loaded on its first use then
      this.idle.next();
    });
  }

  preload(_route: Route, load: () => Observable<unknown>): Observable<unknown> {
    return this.idle.pipe(take(1), switchMap(load));
  }
}
