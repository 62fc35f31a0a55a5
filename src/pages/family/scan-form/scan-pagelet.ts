import { DestroyRef, Directive, Input, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Cursor } from '@core/input/cursor';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType } from '@core/records/events';
import { Failure } from '@core/records/reply';
import { confirmReset } from '@pagelets/entry/action-form';
import { complaintOf } from '@pagelets/entry/entry';
import { EntryChain } from '@pagelets/entry/entry-chain';
import { injectWork } from '@projects/warehouse/steps/pagelet-tools';
import { isEqual, pickBy } from 'es-toolkit';
import type { Observable } from 'rxjs';
import { isMissing, type Fact } from './fact-tiles';
import type { ScanForm } from './scan-form';

const unitOf = ({ unit }: Fact) => unit;

/** The habits of every scan form. A pagelet only declares the form for a body. */
@RuntimeMixin
@Directive({ hostDirectives: [EntryChain] })
export abstract class ScanPagelet<Body, Values extends object, Result> extends PageletBase implements OnInit {
  @Input({ required: true }) pageletInit!: Observable<PageletInit>;
  form!: ScanForm<Values, Result>;
  values: Partial<Values> = {};
  private readonly chain = inject(EntryChain);
  private readonly cursor = inject(Cursor);
  private readonly work = injectWork();
  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    super();
    this.chain.finished.subscribe(() => this.form.byButtons || this.submit());
  }

  protected abstract formFor(body: Body): ScanForm<Values, Result>;

  ngOnInit(): void {
    this.pageletInit.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(init => this.takeBody(init));
  }

  submit(): void {
    this.chain.submit(async () => {
      // Why the work was refused is of interest also where the form ends with it.
      await this.doSubmit().catch(failure => void this.showError(failure));
      // Should the page stay, the next scan replaces the last.
      this.cursor.selectText();
    });
  }

  async resetForm(): Promise<void> {
    if (this.form.byButtons || (await confirmReset(this))) this.startWith(this.form.afterReset);
  }

  private takeBody({ body, refused }: PageletInit): void {
    const before = this.form;
    this.form = this.formFor(body as Body);
    // The very entries stay, and with them the cursor.
    const fresh = this.form.entries;
    if (before) this.form.entries = before.entries.map((entry, index) => Object.assign(entry, fresh[index]));
    if (!refused) return this.startWith(this.form.preset);
    // What stands as it was offered is offered anew.
    const isRecounted = !isEqual(this.form.facts.map(unitOf), before.facts.map(unitOf));
    const isAsOffered = (_: unknown, field: keyof Values) =>
      isRecounted || this.values[field] === before.preset?.[field];
    Object.assign(this.values, pickBy(this.form.preset ?? {}, isAsOffered));
    this.chain.pointAt(refused.field);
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
    if (complaint) return chain.complain(complaint);

    const values = { ...this.values } as Values;
    await this.work(this.message, async tools => {
      const failed = await form.verify?.(values, tools);
      if (failed) return this.refuse(failed);
      const data = await form.carryOut(values, tools);
      if (data) this.onHandle.emit({ type: PageletEventType.NAVIGATION_NEXT, data });
    });
  }

  private refuse(field: string): void {
    const { label } = this.form.entries.find(entry => entry.field === field)!;
    const reason = new Failure('Task execution verification failed on field {{field}}.', {
      field: this.translate(label),
    });
    this.chain.complain({ field, reason });
  }
}
