import { CdkTrapFocus } from '@angular/cdk/a11y';
import { Directive, inject } from '@angular/core';
import { COMPONENT_CONTROL, escapesFrom, type OverlayContext } from '@core/dialogs/popover';
import { okAndCancel } from '../dialog-frame';

/** A popover that asks for one value. Like a dialog it has the keys for as long as it is open. */
@Directive({ hostDirectives: [CdkTrapFocus] })
export abstract class InputOverlay<Data> {
  readonly data = inject<Data & OverlayContext>(COMPONENT_CONTROL);
  readonly actions = okAndCancel(
    () => this.close(),
    () => this.cancel(),
  );

  constructor() {
    inject(CdkTrapFocus).autoCapture = true;
    escapesFrom(this.data.overlayRef).subscribe(() => this.cancel());
  }

  /** What OK would answer; nothing while nothing is chosen. */
  protected abstract get answer(): unknown;

  close(): void {
    if (this.answer != null) this.leave(this.answer);
  }

  cancel(): void {
    this.leave(null);
  }

  protected leave(answer: unknown): void {
    this.data.overlayEmitter.emit(answer);
    this.data.overlayRef.dispose();
  }
}
