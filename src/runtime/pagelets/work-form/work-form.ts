import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ContentChild,
  DestroyRef,
  Input,
  TemplateRef,
  ViewEncapsulation,
  inject,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { NgForm } from '@angular/forms';
import type { Observable } from 'rxjs';
import { isEqual } from 'es-toolkit/predicate';
import { lendMembers } from '@core/common/with-members-of';
import { oneAtATime } from '@core/events/timing';
import { FlowService } from '@core/flow/flow-service';
import { WatchedHolder } from '@core/holders/watched-holder';
import { Cursor } from '@core/input/cursor';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import {
  ConfigureType,
  PageletEventType,
  PublisherEventType,
  type PublisherEvent,
} from '@core/records/events';
import { FORM_APPLY_CHANGE_ON_ORIGNAL_BODY_HEADER_KEY } from '@core/records/keys';
import { deepCopy } from '@core/records/merge';
import { getAt, setAt } from '@core/records/paths';
import { takeOver } from '@core/records/take-over';
import { confirmReset, swipeDown, swipeUp } from '../entry/action-form';
import { EntryChain } from '../entry/entry-chain';
import { handOnConfiguration, type Publisher } from '../configuration';
import { ChangeWatch, type FieldChange, type WatchOptions } from './change-watch';
import { CodeFields } from './field-helpers/code-fields';
import { InputServices } from './field-helpers/input-services';
import { ListFields } from './field-helpers/list-fields';
import { NestedForms } from './field-helpers/nested-forms';
import { checksOf, type FormChecks } from './form-checks';

type Values = Record<string, unknown>;

/** What the service in `beforeSubmit` has against the values. */
export interface ValidationResult {
  field?: string;
  msg: string;
  interpolateParams?: object;
}

/** Where nothing was, a list or record begins that is only shown. Nobody has entered that. */
const entered = (value: unknown): unknown =>
  isEqual(value, []) || isEqual(value, {}) ? null : (value ?? null);

const copyOf = (record: Values, fields: readonly string[]): Values =>
  deepCopy(Object.fromEntries(fields.map(field => [field, getAt(record, field)])));

type Lent<Helper> = Pick<Helper, keyof Helper>;

/* eslint-disable @typescript-eslint/no-unsafe-declaration-merging -- the constructor lends these members */
export interface WorkFormComponent
  extends Lent<ListFields>, Lent<CodeFields>, Lent<InputServices>, Lent<NestedForms> {}

/**
 * The form on which every input page stands. Its content binds the fields of `holder`; the form leads from
 * entry to entry, checks the values and hands them to its page.
 */
@RuntimeMixin
@Component({
  selector: 'work-form',
  imports: [NgTemplateOutlet],
  hostDirectives: [EntryChain],
  providers: [ChangeWatch],
  template: `
    @if (isReady && contentTemplate) {
      <ng-container *ngTemplateOutlet="contentTemplate; context: { $implicit: this }" />
    }
  `,
  styleUrl: './work-form.scss',
  // The cards belong to the content, not to its own view.
  encapsulation: ViewEncapsulation.None,
  host: {
    '[attr.node-path]': 'nodePath',
    '[attr.focus-field]': 'focusField',
  },
})
export class WorkFormComponent extends PageletBase implements OnInit {
  @Input() pageletInit?: Observable<PageletInit>;
  @Input() pageletPublisher?: Publisher;
  @Input() pageletConfigurePublisher?: Publisher;
  /** Where in the body the record lies that this form edits; the body itself when empty. */
  @Input({ transform: (path: string | null | undefined) => path ?? '' }) propertyPath = '';
  @Input() nodePath = '';
  @Input() fields: readonly string[] = [];
  /** A number and its unit. */
  @Input() figure: readonly string[] = [];
  @Input() readonly = false;
  @Input() autoFocus = false;
  /** The field where the cursor starts; the first entry that takes input when empty. */
  @Input() focusField?: string;
  /** The service that answers a change. */
  @Input() onChange = '';
  /** The service that has the last word before the values leave. */
  @Input() beforeSubmit = '';
  @ContentChild(TemplateRef) contentTemplate?: TemplateRef<unknown>;

  holder = new WatchedHolder({});
  /** For a content that draws its own fields and actions. */
  readonly swipeUp = swipeUp;
  readonly swipeDown = swipeDown;
  protected isReady = false;
  /** The fields as they came. */
  private given: Values = {};
  private checks?: FormChecks;
  private defaultValues: Values = {};
  private defaultsOf?: (body: Values) => Values;
  private readonly chain = inject(EntryChain);
  private readonly cursor = inject(Cursor);
  private readonly destroyRef = inject(DestroyRef);
  private readonly flowService = inject(FlowService);
  private readonly changeWatch = inject(ChangeWatch);

  constructor() {
    super();
    const lists = new ListFields(this);
    for (const helper of [lists, new CodeFields(this), new InputServices(this, lists), new NestedForms(this)])
      lendMembers(this, helper);
    this.chain.finished.subscribe(() => this.submit());
  }

  /** A form that stands in the content itself. */
  @ContentChild('tForm') set tForm(form: NgForm | undefined) {
    if (form) this.attachForm(checksOf(form));
  }

  /** What fields start with, and go back to after a reset; the names may be dotted. A function takes them from each body. */
  @Input() set defaults(defaults: Values | ((body: Values) => Values) | undefined) {
    this.defaultsOf = typeof defaults === 'function' ? defaults : undefined;
    if (typeof defaults === 'object') this.takeDefaults(defaults);
    this.fillIn(this.fields);
    this.refreshListData();
  }

  /** Lets an entry finish the form when all entries behind it are locked. */
  @Input() set autoCommit(autoCommit: boolean) {
    this.chain.autoCommit = autoCommit;
  }

  get autoCommit(): boolean {
    return this.chain.autoCommit;
  }

  /** Whether nothing stands against a submit. */
  get isFormValid(): boolean {
    return this.checks?.valid ?? true;
  }

  get watchOptions(): WatchOptions | undefined {
    return this.changeWatch.options;
  }

  get watchCorrelationId(): string | undefined {
    return this.changeWatch.correlationId;
  }

  ngOnInit(): void {
    this.holder = this.createHolder();
    this.prepareHolder();
    this.changeWatch.changes.pipe(oneAtATime(change => this.answerChange(change))).subscribe();
    this.listen(this.pageletInit, init => this.takeBody(init));
    this.listen(this.pageletPublisher, events => this.handlePublisherEvent(events));
    handOnConfiguration(this, this.destroyRef);
    if (!this.pageletInit) this.show();
    this.onHandle.emit({ type: PageletEventType.PAGELET_INITIALIZED, data: this });
  }

  /** A content that draws its form in a component of its own hands over the checks. */
  attachForm(checks: FormChecks): void {
    this.checks = checks;
  }

  /** Calls a service from the content; it finds the form as `owner`. */
  async invokeOnService(nodePath: string, body: object, event: Event): Promise<void> {
    event.stopPropagation();
    await this.handlePublisherEvent({ type: PublisherEventType.SERVICE, data: { nodePath, body } });
  }

  /** Reports a change that the content has made past the holder. */
  notifyChange(oldValue: unknown, field: string): void {
    this.holder.notifyChange(oldValue, field);
  }

  /** Lets a field show texts and keep their codes. */
  initValueMap(field: string, map: Record<string, unknown>): WatchedHolder['fieldValueMap'] {
    this.holder.initValueMap(field, map);
    return this.holder.fieldValueMap;
  }

  submit(): void {
    this.chain.submit(() => this.doSubmit());
  }

  async doSubmit(): Promise<void> {
    try {
      const complaint = this.checks?.firstInvalid();
      if (complaint) return this.chain.complain(complaint);
      const data = this.holder.collectValue();
      const [refusal] = await this.validateBeforeSubmit(data);
      if (refusal) return void this.showError(refusal.msg, refusal.interpolateParams);
      this.onHandle.emit({
        type: PageletEventType.NAVIGATION_NEXT,
        data,
        ext: { propertyPath: this.propertyPath },
      });
      // If the flow refuses the code, the page stays and the next scan replaces it.
      this.cursor.selectText();
    } catch (failure) {
      void this.showError(failure);
    }
  }

  async validateBeforeSubmit(
    formValue: unknown,
    containsNestedFormValue = false,
  ): Promise<ValidationResult[]> {
    const complaint = this.checks?.firstInvalid();
    if (complaint) return [{ field: complaint.field, msg: this.chain.textOf(complaint) }];
    if (!this.flowService.hasService(this.beforeSubmit)) return [];
    const { validationResults, affectedFields } = await this.flowService.doInvocation(
      this.beforeSubmit,
      this.message,
      { owner: this, formValue, containsNestedFormValue },
      { runInBackground: true },
    );
    this.resetListData(affectedFields ?? []);
    return validationResults ?? [];
  }

  /** Empties what the operator can fill in, and nothing else. */
  async resetForm(): Promise<void> {
    if (!(await confirmReset(this))) return;
    const fields = this.chain.availableEntries.map(({ field }) => field);
    this.holder.reset(fields);
    this.fillIn(fields);
    this.startAt();
  }

  /** Brings the cursor to the entry of a field, or to where the form begins. */
  startAt(field = this.focusField): void {
    this.chain.start(field);
  }

  /** Lets the operator edit the value of a field as JSON, or without a field those of the whole form. */
  async editJsonContent(event: Event, field?: string): Promise<void> {
    event.stopPropagation();
    const value = field ? this.holder[field] : this.holder;
    const content = value instanceof WatchedHolder ? value.collectValue() : value;
    const edited = await this.doInvocation<{ content: Values } | null>(
      'Runtime.pub.art.service:showPageletDialog',
      { title: 'Edit', nodePath: 'Foundation.KVR.form:JsonContentForm', data: { content } },
    );
    if (!edited) return;
    if (field) {
      this.holder.populateValue(field, edited.content);
      return this.refreshListData([field]);
    }
    const { fields } = this.holder;
    this.endListData();
    this.forgetCodeControls();
    this.holder = new WatchedHolder(edited.content ?? {}, this.changeWatch.watcherOf(this.propertyPath));
    this.holder.fields = fields;
    this.feedNestedForms();
  }

  /** Edits arrive in a copy of the body, unless its owner wants them in the body itself. */
  private takeBody({ body, message, refused }: PageletInit): void {
    this.message = message;
    if (this.defaultsOf) this.takeDefaults(this.defaultsOf(body));
    if (refused) {
      this.showAnew(body);
      if (refused.field !== undefined) this.chain.pointAt(refused.field || this.focusField);
      return;
    }
    if (body instanceof WatchedHolder) this.holder = body;
    else {
      this.body = message.headers[FORM_APPLY_CHANGE_ON_ORIGNAL_BODY_HEADER_KEY] ? body : { ...body };
      this.pageInfo = body['pageInfo'] ?? this.pageInfo;
      this.holder = this.createHolder();
    }
    this.prepareHolder();
    this.showFields();
    this.feedNestedForms();
    this.show();
  }

  /** What stands as it came is shown as it is now; what the operator has entered stays. */
  private showAnew(body: Values): void {
    const { $value } = this.holder;
    const isEntered = (field: string) => !isEqual(entered(getAt($value, field)), entered(this.given[field]));
    const isKept = (field: string) => (this.figure.includes(field) ? this.figure : [field]).some(isEntered);
    const untouched = this.fields.filter(field => !isKept(field));
    const record = this.recordIn(body);
    for (const field of untouched) setAt($value, field, getAt(record, field));
    Object.assign(this.given, copyOf($value, untouched));
    this.showFields();
  }

  private recordIn(body: Values): Values {
    return (this.propertyPath ? getAt(body, this.propertyPath) : body) ?? {};
  }

  private createHolder(): WatchedHolder {
    return new WatchedHolder(this.recordIn(this.body), this.changeWatch.watcherOf(this.propertyPath));
  }

  private prepareHolder(): void {
    if (this.fields.length) this.holder.fields = this.fields;
    this.given = copyOf(this.holder.$value, this.fields);
    this.fillIn(this.fields);
  }

  /** Lists and code draw what the fields hold now. */
  private showFields(): void {
    this.initCodeControls();
    this.resetListData();
  }

  private takeDefaults(defaults: Values): void {
    this.defaultValues = {};
    for (const [path, value] of Object.entries(defaults)) setAt(this.defaultValues, path, value);
  }

  private fillIn(fields: readonly string[]): void {
    for (const field of fields) {
      const value = getAt(this.defaultValues, field);
      if (value === undefined) continue;
      // A default for a part of a record leaves the rest of it alone.
      const before = deepCopy({ value: getAt(this.holder.$value, field) });
      this.holder[field] = takeOver(before, { value }).value;
    }
  }

  private show(): void {
    this.isReady = true;
    if (this.autoFocus) this.startAt();
  }

  /** What the service changes is no change of the operator's. */
  private async answerChange(change: FieldChange): Promise<void> {
    if (!this.flowService.hasService(this.onChange)) return;
    const { holder } = this;
    holder.disableWatch();
    const call = { owner: this, holder, change };
    const changed = await this.doInvocation<string[]>(this.onChange, call, { runInBackground: true });
    this.resetListData(changed ?? []);
    holder.enableWatch();
  }

  private listen<T>(source: Observable<T> | undefined, handler: (item: T) => unknown): void {
    source?.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(handler);
  }

  protected override async handleEvent(event: PublisherEvent): Promise<void> {
    const { type, data, correlationId } = event;
    const isMine = (data.propertyPath || '') === this.propertyPath;
    const hasField = isMine && this.fields.includes(data.field);
    switch (type) {
      case PublisherEventType.FIELD_SET:
        if (hasField) this.holder[data.field] = data.value;
        // The outermost form edits the body itself: what is meant for another must not land in its own fields.
        if (isMine || this.propertyPath || !this.fields.includes(data.field))
          setAt(this.body, data.field, data.value);
        if (hasField) this.resetListData([data.field]);
        break;
      case PublisherEventType.FIELD_ADD:
      case PublisherEventType.FIELD_REMOVE:
        if (!hasField) break;
        (type === PublisherEventType.FIELD_ADD ? addTo : removeFrom)(
          this.fieldGetOrInitArray(data.field),
          data.value,
        );
        this.refreshListData([data.field]);
        break;
      case PublisherEventType.PROMPT_COMPLETE:
        if (!this.readonly) await this.doSubmit();
        break;
      case PublisherEventType.INVOKE:
        if (isMine) await super.handleEvent(event);
        break;
      case PublisherEventType.SERVICE:
        await this.doInvocation(data.nodePath, { owner: this, ...data.body });
        break;
      case PublisherEventType.CONFIGURE:
        if (data.type !== ConfigureType.WatchOptions) break;
        this.changeWatch.options = data.value;
        this.changeWatch.correlationId = correlationId;
        this.holder.populateWatcher(this.changeWatch.watcherOf(this.propertyPath));
    }
  }
}

const addTo = (list: unknown[], items: unknown[]): unknown =>
  list.push(...items.filter(item => !list.includes(item)));

/** A list given as its own items has been changed by its owner already. */
function removeFrom(list: unknown[], items: readonly unknown[]): void {
  if (items === list) return;
  for (const item of items) if (list.includes(item)) list.splice(list.indexOf(item), 1);
}
