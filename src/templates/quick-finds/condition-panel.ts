/*
 * Shows a heading button that folds the content below it. Folding only sets the hidden attribute:
 * the projected inputs stay in the page and keep their state. A press toggles the panel, and a
 * scan that arrives in the content opens it.
 */
import { Component, inject, input, model } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { Cursor } from '@core/input/cursor';

/** Folds conditions away under their heading. */
@Component({
  selector: 'condition-panel',
  imports: [MatIcon, TranslatePipe],
  template: `
    <h3>
      <button type="button" [attr.aria-expanded]="isOpen()" (click)="toggle(content)">
        {{ heading() && (heading() | translate) }}
        <mat-icon>{{ isOpen() ? 'expand_less' : 'expand_more' }}</mat-icon>
      </button>
    </h3>
    <div #content [hidden]="!isOpen()" (scanComes)="unfold(content)"><ng-content /></div>
  `,
  styles: `
    :host {
      display: block;
    }

    :where(button) {
      display: flex;
      align-items: center;
      justify-content: space-between;
      width: 100%;
      min-height: 48px;
      padding: 0 12px;
      border: 0;
      border-bottom: 1px solid var(--line);
      background: var(--ground);
      color: inherit;
      font: var(--strong-text);
      text-align: left;
    }
  `,
})
export class ConditionPanel {
  /**
   * May be empty; then nothing is translated and the button shows only its arrow.
   */
  readonly heading = input.required<string>();
  readonly isOpen = model(false);
  private readonly cursor = inject(Cursor);

  protected toggle(content: HTMLElement): void {
    this.isOpen.update(isOpen => !isOpen);
    // Only opening moves the cursor. The content is still hidden at this moment, as the template
    // has not been redrawn yet, and the cursor gets a function that returns it.
    if (this.isOpen()) this.cursor.moveTo(() => content);
  }

  /** The first key of a scan does not wait for the next drawing. */
  protected unfold(content: HTMLElement): void {
    // Both steps are needed: the signal keeps the state and tells the parent, while the attribute
    // takes effect at once instead of at the next change detection.
    this.isOpen.set(true);
    content.hidden = false;
  }
}
