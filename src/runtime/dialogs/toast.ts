import { Component, ElementRef, ViewEncapsulation, afterNextRender, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MAT_SNACK_BAR_DATA, MatSnackBarRef } from '@angular/material/snack-bar';
import type { ToastData } from '@core/dialogs/dialogs';
import { Cursor } from '@core/input/cursor';
import { ignoreTaps } from '@core/input/input-gate';
import { TranslatePipe } from '@ngx-translate/core';

/** A message across the foot of the screen. The field on the page keeps its focus for the next scan. */
@Component({
  selector: 'app-toast',
  imports: [MatIcon, TranslatePipe],
  template: `
    @if (data.isError) {
      <mat-icon aria-hidden="true">error</mat-icon>
    }
    <span>{{ data.texts.join('\\n') }}</span>
    <button type="button">{{ 'OK' | translate }}</button>
  `,
  styleUrl: './toast.scss',
  host: {
    '[class.long]': 'data.texts.length > 1',
    // Whoever taps what lies under it finds that there with the next tap.
    '(mousedown)': '$event.preventDefault()',
    '(click)': 'toast.dismissWithAction()',
  },
  // The container round the toast and the frame round the screen are not part of its own view.
  encapsulation: ViewEncapsulation.None,
})
export class Toast {
  readonly data = inject<ToastData>(MAT_SNACK_BAR_DATA);
  readonly toast = inject(MatSnackBarRef);

  constructor() {
    const { isError, isRest } = this.data;
    if (isError && !isRest) inject(Cursor).hideKeyboard();
    const element: HTMLElement = inject(ElementRef).nativeElement;
    // Where one stands already, the tap is for that.
    if (!document.querySelector('app-toast')) ignoreTaps(element);
    afterNextRender(() => {
      document.documentElement.style.setProperty('--toast-height', `${element.offsetHeight}px`);
      document.activeElement?.scrollIntoView?.({ block: 'nearest' });
    });
  }
}
