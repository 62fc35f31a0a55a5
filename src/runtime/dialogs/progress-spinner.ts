import { CdkTrapFocus } from '@angular/cdk/a11y';
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Dialogs } from '@core/dialogs/dialogs';
import { COMPONENT_CONTROL, type OverlayContext } from '@core/dialogs/popover';
import { AppMessageReceiver, type ReceiverEvent } from '@core/events/message-receiver';
import { later } from '@core/events/timing';
import { errorText, isSuccess } from '@core/records/reply';
import { AppConfig } from '@core/state/app-config';
import { Subject, timeout } from 'rxjs';
import { BusyPlate } from './busy-plate';

interface ProgressData extends OverlayContext<true> {
  /** Under this id the progress is reported. */
  correlationId: string;
  /** The longest wait for the next report, in seconds. */
  options?: { maxWaitTimeout?: number };
}

/**
 * Shows how far a long work has got, until it is done, fails or falls silent. It holds the cursor: a key for the
 * button underneath would start the work once more.
 */
@Component({
  selector: 'progress-spinner',
  imports: [BusyPlate, CdkTrapFocus],
  template: `<busy-plate tabindex="0" cdkTrapFocus cdkTrapFocusAutoCapture [percent]="percent()" />`,
})
export class ProgressSpinner {
  private readonly data = inject<ProgressData>(COMPONENT_CONTROL);
  private readonly dialogs = inject(Dialogs);
  private readonly reports = new Subject<number>();
  readonly percent = signal(0);

  constructor() {
    const longestWait = this.data.options?.maxWaitTimeout ?? inject(AppConfig).requestTimeout;
    this.reports.pipe(timeout(longestWait * 1000), takeUntilDestroyed()).subscribe({
      next: percent => this.show(percent),
      error: failure => this.fail(failure),
    });
    const stopListening = inject(AppMessageReceiver).addCorrelationListener(
      this.data.correlationId,
      event => this.report(event),
      this,
    );
    inject(DestroyRef).onDestroy(stopListening);
  }

  private report({ response: { code, data, msg } }: ReceiverEvent<{ percent: number }>): void {
    if (!isSuccess(code)) this.reports.error(msg);
    else if (data) this.reports.next(data.percent);
  }

  private show(percent: number): void {
    this.percent.set(percent);
    if (percent >= 100) this.leave(() => this.data.overlayEmitter.emit(true));
  }

  private fail(failure: unknown): void {
    void this.dialogs.showError(errorText(failure));
    this.leave(() => this.data.overlayEmitter.error(failure));
  }

  /** On a later turn, so that the report at hand is dealt with first. */
  private leave(tell: () => void): void {
    later(() => {
      tell();
      this.data.overlayRef.dispose();
    });
  }
}
