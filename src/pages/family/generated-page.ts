import { DOCUMENT, Directive, Input, inject, type OnInit } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import type { Observable } from 'rxjs';
import { FormValues, type ValueSource } from '@core/holders/form-values';
import { bodyKeysOf } from '@core/pages/body-keys';
import { PageBase, type AnimationState, type Refused } from '@core/pages/page-base';
import type { PageletBase } from '@core/pages/pagelet-base';
import { PageletEventType, type PageletEvent, type PublisherEvent } from '@core/records/events';
import type { FlowMessage } from '@core/records/flow-message';
import { HIDE_NAVIGATION_BAR_HEADER_KEY } from '@core/records/keys';
import type { OpenRecord } from '@core/records/open';
import { pageInfo } from '@core/registry/markers';
import { AppState } from '@core/state/app-state';
import { injectDialogHost, type PageHost } from './page-host';
import type { PageView } from './page-view';

/** What a page asks of the forms it hosts. */
interface HostedForm {
  propertyPath?: string;
  isFormValid: boolean;
  holder: ValueSource;
  validateBeforeSubmit(formValue: unknown, containsNestedValue?: boolean): Promise<unknown[]>;
}

const isForm = (pagelet?: object): pagelet is HostedForm => !!pagelet && 'isFormValid' in pagelet;

/**
 * A page that a flow step shows: one pagelet under the page header. It takes its body and message from the
 * step, hands them to the pagelet, and the pagelet's result back to the step. It calls no service. Opened with
 * `showModal`, it has the dialog in place of the step.
 */
@Directive({
  host: {
    'work-page': '',
    '[class.tab-page]': '!flowRoute',
    '[class.hideNavigationBar]': 'fullScreenMode && hideNavigationBar',
    '[attr.data-route-animation]': 'pageAnimationState || null',
    '(window:resize)': 'onResize()',
  },
})
export abstract class GeneratedPage extends PageBase implements OnInit {
  abstract readonly view: PageView;
  @Input() pageletPublisher?: Observable<PublisherEvent | PublisherEvent[]>;
  @Input() pageletConfigurePublisher?: Observable<PublisherEvent | PublisherEvent[]>;
  @Input() readonly = false;
  pageAnimationState: AnimationState = '';
  readonly formMap = new Map<string, HostedForm>();
  fullScreenMode = false;
  hideNavigationBar = false;
  readonly host: PageHost;
  private readonly document = inject(DOCUMENT);
  private readonly formValues = inject(FormValues);
  private readonly takeBodyKeys = bodyKeysOf(this, ['readonly']);
  private pagelet?: PageletBase;

  constructor() {
    super();
    const dialog = injectDialogHost();
    this.host = dialog ?? { report: result => super.navigate(result), back: () => this.navigateBack() };
    if (dialog) this.body = dialog.body;
    else this.onPageInit(inject(ActivatedRoute).snapshot.data, inject(AppState).activeFlowRoute);
  }

  ngOnInit(): void {
    this.pageAnimationState = this.getAnimationEnterState();
    // Once, and before the first drawing: handed over again, the body would wipe out the head of a quick scan.
    this.initData(this.body, this.message);
  }

  getChildPagelets(): PageletBase[] {
    return this.pagelet ? [this.pagelet] : [];
  }

  /** Takes the pagelet that the view has made, and tells it whose it is. */
  hostPagelet(pagelet: PageletBase): void {
    this.pagelet = pagelet;
    (this as Record<string, unknown>)[this.view.accessor] = pagelet;
    pagelet.pageInfo ??= pageInfo(this.constructor);
  }

  onResize(): void {
    this.fullScreenMode = !!this.document.fullscreenElement;
  }

  override initData(body: OpenRecord, message: FlowMessage, refused?: Refused): void {
    this.body = body;
    this.message = message;
    this.onResize();
    this.hideNavigationBar = !!message.headers[HIDE_NAVIGATION_BAR_HEADER_KEY];
    this.takeBodyKeys(this.body);
    this.pageletInit.next({ body, message, refused });
  }

  override navigate(result: unknown): void {
    this.host.report(result);
  }

  override updateAnimationLeaveState(): void {
    this.pageAnimationState = this.getAnimationLeaveState();
  }

  override stay(): void {
    this.pageAnimationState = '';
  }

  override onPageLetEvent(event: PageletEvent): void {
    super.onPageLetEvent(event);
    const { type, data } = event;
    if (type === PageletEventType.PAGELET_INITIALIZED && isForm(data))
      this.formMap.set(data.propertyPath ?? '', data);
  }

  /** The values of all forms as one record; none while a form is invalid. */
  override collectFormValue(): object | null {
    const forms = [...this.formMap];
    if (!forms.every(([, form]) => form.isFormValid)) return null;
    return this.formValues.collectFormValue(new Map(forms.map(([path, form]) => [path, form.holder])));
  }

  /** The complaints of the first form that has any. */
  override async validateBeforeSubmit(formValue: unknown): Promise<unknown[]> {
    for (const form of this.formMap.values()) {
      const complaints = await form.validateBeforeSubmit(formValue, true);
      if (complaints.length) return complaints;
    }
    return [];
  }
}
