import { CdkTrapFocus } from '@angular/cdk/a11y';
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { COMPONENT_CONTROL, type OverlayContext } from '@core/dialogs/popover';
import { Progress, type ProgressOptions } from '@core/dialogs/progress';
import { later } from '@core/events/timing';
import { BusyPlate } from './busy-plate';

interface ProgressData extends OverlayContext<true> {
  /** Under this id the progress is reported. */
  correlationId: string;
  options?: ProgressOptions;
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
  readonly percent = signal(0);

  constructor() {
    const { correlationId, options, overlayEmitter } = this.data;
    const reports = inject(Progress)
      .follow(correlationId, options)
      .subscribe({
        next: percent => this.percent.set(percent),
        error: failure => this.leave(() => overlayEmitter.error(failure)),
        complete: () => this.leave(() => overlayEmitter.emit(true)),
      });
    inject(DestroyRef).onDestroy(() => reports.unsubscribe());
  }

  /** On a later turn, so that the report at hand is dealt with first. */
  private leave(tell: () => void): void {
    later(() => {
      tell();
      this.data.overlayRef.dispose();
    });
  }
}
