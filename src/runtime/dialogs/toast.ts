import { Component, ElementRef, ViewEncapsulation, afterNextRender, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MAT_SNACK_BAR_DATA, MatSnackBarRef } from '@angular/material/snack-bar';
import type { ToastData } from '@core/dialogs/dialogs';
import { Cursor } from '@core/input/cursor';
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
    <button type="button" (mousedown)="$event.preventDefault()" (click)="toast.dismissWithAction()">
      {{ 'OK' | translate }}
    </button>
  `,
  styleUrl: './toast.scss',
  host: { '[class.long]': 'data.texts.length > 1' },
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
    afterNextRender(() => {
      document.documentElement.style.setProperty('--toast-height', `${element.offsetHeight}px`);
      document.activeElement?.scrollIntoView?.({ block: 'nearest' });
    });
  }
}
