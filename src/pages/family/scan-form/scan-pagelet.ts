import { Directive, Input, inject, type OnChanges, type SimpleChanges } from '@angular/core';
import { Cursor } from '@core/input/cursor';
import { PageletBase } from '@core/pages/pagelet-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType } from '@core/records/events';
import type { OpenRecord } from '@core/records/open';
import { errorText } from '@core/records/reply';
import { confirmReset } from '@pagelets/entry/action-form';
import { complaintOf } from '@pagelets/entry/entry';
import { EntryChain } from '@pagelets/entry/entry-chain';
import { injectWork } from '@projects/warehouse/steps/pagelet-tools';
import { isMissing } from './fact-tiles';
import type { ScanForm } from './scan-form';

/** The habits of every scan form. A pagelet only declares the form for a body. */
@RuntimeMixin
@Directive({ hostDirectives: [EntryChain] })
export abstract class ScanPagelet<Body, Values extends object, Result>
  extends PageletBase
  implements OnChanges
{
  /** Not listened to: a new body says all that it would. */
  @Input() pageletInit?: unknown;
  form!: ScanForm<Values, Result>;
  values: Partial<Values> = {};
  private readonly chain = inject(EntryChain);
  private readonly cursor = inject(Cursor);
  private readonly work = injectWork();

  constructor() {
    super();
    this.chain.finished.subscribe(() => this.form.byButtons || this.submit());
  }

  protected abstract formFor(body: Body): ScanForm<Values, Result>;

  /** A page that is shown again gets a new body, whose record may be the same one, changed in place. */
  ngOnChanges(changes: SimpleChanges): void {
    if (!changes['body']) return;
    this.form = this.formFor(this.body as Body);
    this.startWith(this.form.preset);
  }

  submit(): void {
    this.chain.submit(() =>
      this.doSubmit().catch(failure => this.chain.complain({ text: errorText(failure) })),
    );
  }

  async resetForm(): Promise<void> {
    if (this.form.byButtons || (await confirmReset(this))) this.startWith(this.form.afterReset);
  }

  private startWith(values?: Partial<Values>): void {
    this.values = { ...values };
    if (!this.form.byButtons) this.chain.start();
  }

  private async doSubmit(): Promise<void> {
    const { form, chain } = this;
    const complaint = form.facts.some(isMissing)
      ? { field: '', errors: { required: true } }
      : complaintOf(form.entries, this.values, {});
    if (complaint) {
      this.offerAgain(complaint.field);
      return chain.complain(complaint);
    }

    const values = { ...this.values } as Values;
    await this.work(this.message, async tools => {
      const failed = await form.verify?.(values, tools);
      if (failed) return this.refuse(failed);
      const data = await form.carryOut(values, tools);
      if (data) this.onHandle.emit({ type: PageletEventType.NAVIGATION_NEXT, data });
      // Should the page stay, the next scan replaces the last.
      this.cursor.selectText();
    });
  }

  /** A code that belongs to the entry at fault may have been scanned over the quantity that was offered. */
  private offerAgain(fault: string): void {
    const values: OpenRecord = this.values;
    for (const [field, offered] of Object.entries(this.form.preset ?? {}))
      if (field !== fault) values[field] ??= offered;
  }

  private refuse(field: string): void {
    const { label } = this.form.entries.find(entry => entry.field === field)!;
    const text = this.translate('Task execution verification failed on field {{field}}.', {
      field: this.translate(label),
    });
    this.chain.complain({ field, text });
  }
}
