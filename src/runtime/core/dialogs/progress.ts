import { Injectable, inject } from '@angular/core';
import { Observable, finalize, share, takeWhile, tap, timeout } from 'rxjs';
import { AppMessageReceiver, type ReceiverEvent } from '../events/message-receiver';
import { isSuccess } from '../records/reply';
import { AppConfig } from '../state/app-config';
import { Dialogs } from './dialogs';

export interface ProgressOptions {
  /** The longest wait for the next report, in seconds. */
  maxWaitTimeout?: number;
}

/** Follows long works by what is reported under their correlation ids. */
@Injectable({ providedIn: 'root' })
export class Progress {
  private readonly receiver = inject(AppMessageReceiver);
  private readonly dialogs = inject(Dialogs);
  private readonly config = inject(AppConfig);
  private readonly followed = new Map<string, Observable<number>>();

  /**
   * The percentage of a work until it is done, fails or falls silent. All who follow the same work share one
   * stream: its failure is told once, also when the page that showed it has been left.
   */
  follow(
    correlationId: string,
    { maxWaitTimeout = this.config.requestTimeout }: ProgressOptions = {},
  ): Observable<number> {
    const known = this.followed.get(correlationId);
    if (known) return known;
    const reports = new Observable<number>(out => {
      const report = ({ response: { code, data, msg } }: ReceiverEvent<{ percent: number }>) => {
        if (!isSuccess(code)) out.error(msg);
        else if (data) out.next(data.percent);
      };
      return this.receiver.addCorrelationListener(correlationId, report, this);
    }).pipe(
      timeout(1000 * maxWaitTimeout),
      takeWhile(percent => percent < 100, true),
      tap({ error: failure => void this.dialogs.showError(failure) }),
      finalize(() => this.followed.delete(correlationId)),
      share(),
    );
    this.followed.set(correlationId, reports);
    return reports;
  }
}
