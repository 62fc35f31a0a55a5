/*
 * Draws a page's header and puts its single pagelet below it. A page whose content is a component
 * gets it created in `ngOnInit`, after the settings file has been read again if that is needed; a
 * form is part of the template and is found once the view stands. Both ways end in the page's
 * `hostPagelet`, while a page with projected content passes through with nothing to host. If the
 * settings cannot be read, `failure` holds the reason and the pagelet stays away.
 */
import {
  Component,
  DestroyRef,
  ViewContainerRef,
  inject,
  inputBinding,
  input,
  outputBinding,
  signal,
  viewChild,
  type AfterViewInit,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppFiles } from '@core/files/app-files';
import type { PageletEvent } from '@core/records/events';
import { AppState } from '@core/state/app-state';
import { FailureTexts } from '@core/texts/failure-texts';
import { DebounceDirective } from '@core/widgets/debounce';
import { LeadsAway } from '@core/widgets/marks';
import { injectRowHeight } from '@pagelets/entry/field-grid';
import { EntryForm } from '@pagelets/work-form/entry-form';
import { WorkFormComponent } from '@pagelets/work-form/work-form';
import type { GeneratedPage } from './generated-page';
import type { HostedComponent, HostedFormView } from './page-view';

/** The template of every page class. */
export const PAGE_FRAME = '<page-frame [page]="this" />';

/** The page header and, below it, the page's one pagelet. */
@Component({
  selector: 'page-frame',
  imports: [DebounceDirective, EntryForm, LeadsAway, TranslatePipe, WorkFormComponent],
  templateUrl: './page-frame.html',
  styleUrl: './page-frame.scss',
})
export class PageFrame implements OnInit, AfterViewInit {
  readonly page = input.required<GeneratedPage>();
  /**
   * Read as early as `ngOnInit`, so `#area` must stand in the template outside any conditional
   * block; otherwise this required query throws.
   */
  private readonly area = viewChild.required('area', { read: ViewContainerRef });
  private readonly workForm = viewChild(WorkFormComponent);
  private readonly appFiles = inject(AppFiles);
  private readonly appState = inject(AppState);
  private readonly destroyRef = inject(DestroyRef);
  private readonly failureTexts = inject(FailureTexts);
  private readonly rowHeight = injectRowHeight('pageRowHeight');

  /** Why the pagelet is not there. */
  protected readonly failure = signal('');

  /** The pagelet spans twelve rows; they share the page, unless those of a configured height need more. */
  protected get tileRow(): string | null {
    // A height of 40px gives `minmax(calc(12 * 40px), 1fr)`: at least 480px, and more where the
    // page has room.
    const height = this.rowHeight();
    return height ? `minmax(calc(12 * ${height}), 1fr)` : null;
  }

  protected get form(): HostedFormView | undefined {
    const { content } = this.page().view;
    return 'form' in content ? content.form : undefined;
  }

  ngOnInit(): void {
    const { content } = this.page().view;
    if (!('component' in content)) return;
    if (content.hasSettings && !this.appState.context.$pageletSettings) void this.hostWithSettings(content);
    else this.host(content);
  }

  /**
   * The form exists once the view has been drawn, so it cannot be handed to the page in
   * `ngOnInit`. For a component there is no form here, and `host` does the handing over.
   */
  ngAfterViewInit(): void {
    const workForm = this.workForm();
    if (workForm) this.page().hostPagelet(workForm);
  }

  /** The settings file was lost after the sign-in: it is read again for the first page that needs it. */
  private async hostWithSettings(content: HostedComponent): Promise<void> {
    // If the frame is destroyed before the file arrives, the stream ends without a value and
    // `firstValueFrom` rejects, so `host` is not reached for a view that is gone.
    const settings = this.appFiles.loadPageletSettings().pipe(takeUntilDestroyed(this.destroyRef));
    try {
      await this.page().showLoading(() => firstValueFrom(settings), this);
      this.host(content);
    } catch (failure) {
      this.failure.set(this.failureTexts.textOf(failure));
    }
  }

  private host({ component, pagelet, inputs = {} }: HostedComponent): void {
    const page = this.page();
    // The bindings are functions that Angular reads again at each check, so a new `message` or
    // `body` on the page reaches the pagelet without creating it anew. A name in `inputs` must be
    // a real input of the component.
    const { instance } = this.area().createComponent(component, {
      bindings: [
        inputBinding('message', () => page.message),
        inputBinding('body', () => page.body),
        inputBinding('pageletInit', () => page.pageletInit),
        ...Object.entries(inputs).map(([name, read]) => inputBinding(name, () => read(page))),
        outputBinding<PageletEvent>('onHandle', event => page.onPageLetEvent(event)),
      ],
    });
    // A component that merely frames the pagelet names the inner one through `pagelet`; without
    // that function the instance itself is handed over.
    page.hostPagelet(pagelet?.(instance) ?? instance);
  }
}
