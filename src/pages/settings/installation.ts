import { Injectable, inject } from '@angular/core';
import { Observable, takeWhile, timeout } from 'rxjs';
import { Dialogs } from '@core/dialogs/dialogs';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { errorText, isSuccess, type ResponseMessage } from '@core/records/reply';

/** Seconds in which the phone shell must report again: a build is large, and the Wi-Fi is bad. */
export const INSTALL_PROGRESS = { maxWaitTimeout: 600 };

/** Knows whether the phone shell is installing a build. It goes on with that when the operator leaves the page. */
@Injectable({ providedIn: 'root' })
export class Installation {
  private readonly receiver = inject(AppMessageReceiver);
  private readonly dialogs = inject(Dialogs);

  /** The correlation id of the one that runs. */
  running?: string;

  /** It runs until it is done, fails or falls silent. */
  async follow(correlationId: string, start: () => Promise<unknown>): Promise<void> {
    this.running = correlationId;
    const reports = new Observable<ResponseMessage<{ percent: number }>>(out =>
      this.receiver.addCorrelationListener(correlationId, ({ response }) => out.next(response), this),
    );
    const watch = reports
      .pipe(
        timeout(1000 * INSTALL_PROGRESS.maxWaitTimeout),
        takeWhile(({ code, msg, data }) => {
          if (!isSuccess(code)) throw new Error(msg);
          return (data?.percent ?? 0) < 100;
        }),
      )
      .subscribe({ error: failure => this.tell(failure) });
    watch.add(() => (this.running = undefined));
    try {
      await start();
    } catch (failure) {
      watch.unsubscribe();
      throw failure;
    }
  }

  /** The spinner tells of a failure by itself, unless it has gone with the page. */
  private tell(failure: unknown): void {
    if (!document.querySelector('progress-spinner')) void this.dialogs.showError(errorText(failure));
  }
}
