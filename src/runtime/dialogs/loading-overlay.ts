import { Component, inject } from '@angular/core';
import type { BusyLook } from '@core/dialogs/busy-screen';
import { COMPONENT_CONTROL } from '@core/dialogs/popover';
import { BusyPlate } from './busy-plate';

/** What the operator sees of a call that takes its time: the page fades until it ends, behind a turning ring. */
@Component({
  selector: 'loading-overlay',
  imports: [BusyPlate],
  template: `
    <div class="fade"></div>
    @if (look.isSpinning()) {
      <busy-plate [message]="look.message()" />
    }
  `,
  styles: `
    .fade {
      position: fixed;
      inset: 0;
      background: var(--ground);
      opacity: 0.6;
      pointer-events: none;
    }
  `,
})
export class LoadingOverlay {
  readonly look = inject<BusyLook>(COMPONENT_CONTROL);
}
