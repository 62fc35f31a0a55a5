import { DestroyRef, Directive, Input, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Cursor } from '@core/input/cursor';
import { isTypedOver } from '@core/input/cursor-target';
import { UNSEEN_MS } from '@core/input/scans';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType } from '@core/records/events';
import { Failure } from '@core/records/reply';
import { confirmReset } from '@pagelets/entry/action-form';
import { complaintOf, type FieldOf } from '@pagelets/entry/entry';
import { EntryChain } from '@pagelets/entry/entry-chain';
import { injectWork } from '@projects/warehouse/steps/pagelet-tools';
import { isEqual, pickBy } from 'es-toolkit';
import type { Observable } from 'rxjs';
import { isMissing, type Fact } from './fact-tiles';
import type { ScanForm } from './scan-form';

const unitOf = ({ unit }: Fact) => unit;

/** He has typed digits, and more may come. */
const isTypingNumber = (): boolean =>
  !!document.activeElement?.matches('.quantity') && !isTypedOver(document.activeElement);

/** The habits of every scan form. A pagelet only declares the form for a body. */
@RuntimeMixin
@Directive({ hostDirectives: [EntryChain], host: { '(input)': 'onInput()' } })
export abstract class ScanPagelet<Body, Values extends object, Result> extends PageletBase implements OnInit {
  @Input({ required: true }) pageletInit!: Observable<PageletInit>;
  form!: ScanForm<Values, Result>;
  values: Partial<Values> = {};
  private readonly chain = inject(EntryChain);
  private readonly cursor = inject(Cursor);
  private readonly work = injectWork();
  private readonly destroyRef = inject(DestroyRef);
  /** Records that count the goods in another unit. They wait until he submits the number that he is typing. */
  private late?: PageletInit;
  /** When the unit of the goods has changed under his hands. */
  private recountedAt = -Infinity;
  /** He has begun his number before he could see that. */
  private isBlind = false;

  constructor() {
    super();
    this.chain.finished.subscribe(() => this.form.byButtons || this.submit());
  }

  protected abstract formFor(body: Body): ScanForm<Values, Result>;

  ngOnInit(): void {
    this.pageletInit.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(init => this.takeBody(init));
  }

  protected onInput(): void {
    this.isBlind ||= isTypingNumber() && performance.now() - this.recountedAt < UNSEEN_MS;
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
    if (!this.form.byButtons && !(await confirmReset(this))) return;
    if (this.late) this.takeBody(this.late, false);
    this.startWith(this.form.afterReset);
  }

  private takeBody(init: PageletInit, isAtNumber = isTypingNumber()): void {
    const { body, refused } = init;
    const before = this.form;
    const form = this.formFor(body as Body);
    const isRecounted = !!refused && !isEqual(form.facts.map(unitOf), before.facts.map(unitOf));
    // Half of his number would stand under either unit.
    this.late = isRecounted && isAtNumber ? init : undefined;
    if (this.late) return;
    this.form = form;
    // The very entries stay, and with them the cursor.
    const fresh = form.entries;
    if (before) form.entries = before.entries.map((entry, index) => Object.assign(entry, fresh[index]));
    if (!refused) return this.startWith(form.preset);
    // What stands as it was offered is offered anew.
    const isAsOffered = (_: unknown, field: keyof Values) => this.values[field] === before.preset?.[field];
    const offered = pickBy(form.preset ?? {}, isAsOffered);
    if (isRecounted) this.recountedAt = performance.now();
    // What he has counted in one unit never stands under another.
    if (isRecounted && this.number) this.values[this.number] = undefined;
    Object.assign(this.values, offered);
    this.chain.pointAt(refused.field);
  }

  private get number(): FieldOf<object, Values> | undefined {
    return this.form.entries.find(({ kind }) => kind === 'number')?.field;
  }

  /**
   * Whoever has begun his number before he could see its unit is asked for another, unless it is the number of pieces that are
   * left: the server has told him that.
   */
  private asksForNumber(): boolean {
    const { late, number, values, isBlind } = this;
    this.isBlind = false;
    if (!number || !(late || isBlind)) return false;
    const typed = values[number];
    if (late) this.takeBody(late, false);
    const isTold = this.form.facts.some(({ unit, value }) => unit === 'Each' && value === typed);
    values[number] = isTold ? typed : undefined;
    if (!isTold) this.chain.complain({ field: number, errors: { required: true } });
    return !isTold;
  }

  private startWith(values?: Partial<Values>): void {
    this.values = { ...values };
    if (!this.form.byButtons) this.chain.start();
  }

  private async doSubmit(): Promise<void> {
    if (this.asksForNumber()) return;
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
