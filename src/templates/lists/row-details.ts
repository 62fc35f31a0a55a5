/*
 * Draws the details of an opened row as pairs of caption and value in a grid of twelve columns,
 * each pair as wide as its span. The heading, the details and the row come in as inputs; the
 * template asks for each value's text once, keeps it in a local variable and uses it both for
 * display and for the figure class. After the first drawing the element scrolls itself into view.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterNextRender,
  inject,
  input,
} from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { Row } from '@pagelets/work-list/row-selection';
import { cellKind, cellText, isFigure } from './cells';
import type { Detail } from './list-table-def';

/** What an expanded row shows below its cells. A tap in it does not choose the row. */
@Component({
  selector: 'row-details',
  imports: [TranslatePipe],
  template: `
    <h4>{{ heading() | translate }}</h4>
    <dl>
      @for (detail of details(); track detail) {
        <div [style.grid-column-end]="'span ' + detail.span">
          <dt>{{ detail.header | translate }}</dt>
          @let text = textOf(detail);
          <dd [class.figure]="isFigure(text)">{{ text }}</dd>
        </div>
      }
    </dl>
  `,
  styles: `
    :host {
      display: block;
      margin: 0 -12px -5px;
      padding: 6px 12px;
      background: var(--ground);
      color: var(--text);
    }

    h4,
    dt {
      margin: 0;
      font: var(--caption-text);
    }

    dl {
      display: grid;
      grid-template-columns: repeat(12, minmax(min-content, 1fr));
      gap: 4px;
      align-items: end;
      margin: 4px 0 0;
    }

    dt {
      color: var(--caption);
      overflow-wrap: normal;
    }

    dd {
      min-height: 19px;
      margin: 0;
      font: var(--strong-text);
    }

    // Two numbers must not read as one.
    .figure {
      padding-right: 8px;
    }
  `,
  host: { '(click)': '$event.stopPropagation()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RowDetails {
  readonly heading = input.required<string>();
  /**
   * Spans count in twelfths: 4 and 8 fill one line, and a pair that no longer fits starts the
   * next.
   */
  readonly details = input.required<readonly Detail[]>();
  /**
   * A new row object redraws the values; changing a field inside the same object does not by
   * itself, because the component is OnPush.
   */
  readonly row = input.required<Row>();
  protected readonly isFigure = isFigure;
  private readonly translator = inject(TranslateService);

  constructor() {
    // Below the conditions of a search little more than one open row fits.
    const element: HTMLElement = inject(ElementRef).nativeElement;
    // The element is fetched beforehand, since inject() works only during construction, not in
    // this callback. 'nearest' moves nothing if the row is fully visible, and the optional call
    // passes over a DOM without scrollIntoView.
    afterNextRender(() => element.scrollIntoView?.({ block: 'nearest' }));
  }

  /**
   * Hands over the single value together with its whole row, so the text of a cell can depend on
   * more than its own field.
   */
  protected textOf({ field, cell }: Detail): unknown {
    const row = this.row();
    return cellText(cellKind(cell), row[field], row, this.translator);
  }
}
