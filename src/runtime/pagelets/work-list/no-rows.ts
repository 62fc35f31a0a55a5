import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { QueryTableDataSource } from './data-sources';
import { WorkListComponent } from './work-list';

/** Says in the place of rows why there are none: what has failed, or still runs, must not read as an empty shelf. */
@Component({
  selector: 'no-rows',
  imports: [TranslatePipe],
  template: `
    @if (reason; as text) {
      <p role="status" [class.failed]="outcome === 'failed'">{{ text | translate }}</p>
    }
  `,
  styles: `
    p {
      box-sizing: border-box;
      min-height: 60px;
      margin: 0;
      padding: 12px;
      border: solid var(--line);
      border-width: 0 0 1px;
      background: var(--paper);
      color: var(--text);
      font: var(--strong-text);
      align-content: center;
    }

    .failed {
      border: 3px solid var(--wrong);
      background: var(--wrong-soft);
      color: var(--wrong);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoRows {
  private readonly list = inject(WorkListComponent);

  protected get outcome(): 'local' | 'found' | 'failed' | undefined {
    const source = this.list.source();
    return source instanceof QueryTableDataSource ? source.outcome() : 'local';
  }

  protected get reason(): string {
    if (this.list.drawnRows().length) return '';
    switch (this.outcome) {
      case 'local':
        return this.list.data.length ? 'The filter hides all rows.' : 'The list is empty.';
      case 'found':
        return 'No matching record found';
      case 'failed':
        return 'The search has failed. Search again.';
      default:
        return this.list.isSlow() ? 'The search is running.' : '';
    }
  }
}
