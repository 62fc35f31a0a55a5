import {
  Component,
  ViewContainerRef,
  inputBinding,
  input,
  outputBinding,
  viewChild,
  type OnInit,
} from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageletEvent } from '@core/records/events';
import { DebounceDirective } from '@core/widgets/debounce';
import type { GeneratedPage } from './generated-page';

/** The template of every page class. */
export const PAGE_FRAME = '<page-frame [page]="this" />';

/** The page header and, below it, the page's one pagelet. */
@Component({
  selector: 'page-frame',
  imports: [DebounceDirective, MatIcon, TranslatePipe],
  templateUrl: './page-frame.html',
  styleUrl: './page-frame.scss',
})
export class PageFrame implements OnInit {
  readonly page = input.required<GeneratedPage>();
  private readonly area = viewChild.required('area', { read: ViewContainerRef });

  ngOnInit(): void {
    const page = this.page();
    const { component, inputs = {} } = page.view.content;
    const { instance } = this.area().createComponent(component, {
      bindings: [
        inputBinding('message', () => page.message),
        inputBinding('body', () => page.body),
        inputBinding('pageletInit', () => page.pageletInit),
        ...Object.entries(inputs).map(([name, read]) => inputBinding(name, () => read(page))),
        outputBinding<PageletEvent>('onHandle', event => page.onPageLetEvent(event)),
      ],
    });
    page.hostPagelet(instance);
  }
}
