/*
 * Chooses one message from how the list's current source has fared, and draws nothing while there
 * is no message. A failure becomes a button that searches again; the other messages are plain
 * text.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { WorkListComponent } from './work-list';

/** Says in the place of rows why there are none: what has failed, or still runs, must not read as an empty shelf. */
@Component({
  selector: 'no-rows',
  imports: [TranslatePipe],
  template: `
    @if (reason; as text) {
      @if (outcome === 'failed') {
        <button type="button" (click)="list.doRefresh()">{{ text | translate }}</button>
      } @else {
        <p>{{ text | translate }}</p>
      }
    }
  `,
  styles: `
    p,
    button {
      box-sizing: border-box;
      width: 100%;
      min-height: 60px;
      margin: 0;
      padding: 12px;
      border: solid var(--line);
      border-width: 0 0 1px;
      background: var(--paper);
      color: var(--text);
      font: var(--strong-text);
      text-align: left;
      align-content: center;
    }

    button {
      border: 3px solid var(--wrong);
      background: var(--wrong-soft);
      color: var(--wrong);
    }
  `,
  host: { role: 'status' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoRows {
  /**
   * Must stand inside a `work-list`, or the injection throws.
   */
  protected readonly list = inject(WorkListComponent);

  protected get outcome() {
    return this.list.source().outcome();
  }

  protected get reason(): string {
    // Rows in sight come before any outcome: even a failure stays unsaid while some are drawn.
    if (this.list.drawnRows().length) return '';
    switch (this.outcome) {
      case 'local':
        // `data` has the rows before filtering: three there and none drawn means that the filter
        // hides them.
        return this.list.data.length ? 'The filter hides all rows.' : 'The list is empty.';
      case 'found':
        return 'No matching record found';
      case 'failed':
        return 'The search has failed. Search again.';
      default:
        // Stays empty until the list counts as slow, so a quick answer brings no flicker.
        return this.list.isSlow() ? 'The search is running.' : '';
    }
  }
}
