import { Component } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { DebounceDirective } from '@core/widgets/debounce';
import { ButtonArrows } from './button-arrows';
import { FormAction, Sheet } from './sheet';

/** Offers the actions of a form from the foot of the screen. */
@Component({
  selector: 'form-actions-sheet',
  imports: [DebounceDirective, MatIcon, TranslatePipe],
  hostDirectives: [ButtonArrows],
  template: `
    <button type="button" cdkFocusInitial debounce (debounceClick)="onSubmit($event)">
      <mat-icon aria-hidden="true">check_circle</mat-icon>
      {{ 'Submit' | translate }}
    </button>
    <button type="button" debounce (debounceClick)="onReset($event)">
      <mat-icon aria-hidden="true">cancel</mat-icon>
      {{ 'Reset' | translate }}
    </button>
  `,
  styles: `
    button {
      display: flex;
      align-items: center;
      gap: 16px;
      width: 100%;
      height: 76px;
      padding: 0 16px;
      border: 0;
      background: var(--paper);
      color: var(--text);
      font: var(--sheet-text);

      &:first-child:not(:has(~ :focus)) {
        background: var(--signal);
        color: var(--on-signal);
        box-shadow: inset 0 0 0 3px var(--on-signal);
      }
    }

    .mat-icon {
      font-size: 30px;
    }
  `,
})
export class FormActionsSheet extends Sheet {
  onSubmit(event?: Event): void {
    this.leave(FormAction.SUBMIT, event);
  }

  onReset(event?: Event): void {
    this.leave(FormAction.RESET, event);
  }
}
