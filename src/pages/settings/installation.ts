import { Injectable, inject } from '@angular/core';
import { Progress } from '@core/dialogs/progress';

/** Seconds in which the phone shell must report again: a build is large, and the Wi-Fi is bad. */
export const INSTALL_PROGRESS = { maxWaitTimeout: 600 };

/** Knows whether the phone shell is installing a build. It goes on with that when the operator leaves the page. */
@Injectable({ providedIn: 'root' })
export class Installation {
  private readonly progress = inject(Progress);

  /** The correlation id of the one that runs. */
  running?: string;

  /** It runs until it is done, fails or falls silent. */
  async follow(correlationId: string, start: () => Promise<unknown>): Promise<void> {
    this.running = correlationId;
    const watch = this.progress.follow(correlationId, INSTALL_PROGRESS).subscribe({ error: () => undefined });
    watch.add(() => (this.running = undefined));
    try {
      await start();
    } catch (failure) {
      watch.unsubscribe();
      throw failure;
    }
  }
}
