import { DestroyRef, Directive, Input, ViewChild, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, Validators, type ValidatorFn } from '@angular/forms';
import { compact, difference, pull } from 'es-toolkit';
import { Subject, concatMap, filter, repeat, switchMap, takeWhile, tap, type Observable } from 'rxjs';
import { CommonService } from '@core/common/common-service';
import { FlowService } from '@core/flow/flow-service';
import { Cursor } from '@core/input/cursor';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType } from '@core/records/events';
import { FlowMessage } from '@core/records/flow-message';
import { unbroken } from '@core/texts/unbroken';
import type { Entry } from '@pagelets/entry/entry';
import { EntryField } from '@pagelets/entry/entry-field';
import { readPattern } from '@pagelets/entry/read-pattern';
import type { SerialNumberCheck } from '@projects/warehouse/records';
import { isItemOf, isKnown, type KnownLabels } from '@projects/warehouse/records/codes';
import { packsFor } from '@projects/warehouse/records/quantities';

/** What the capture is given; numbers may come as text. */
export interface SerialNumberPageBody extends Omit<SerialNumberCheck, 'serialNumbers'>, KnownLabels {
  total?: number | string | null;
  minLength?: number | string | null;
  maxLength?: number | string | null;
  /** Matches the whole number. */
  pattern?: string | null;
}

/**
 * Collects the serial number of every piece. The operator scans on while earlier numbers are still being
 * checked: they wait for one another, and none is lost. What the server is asked differs between goods that
 * arrive and goods that leave.
 */
@RuntimeMixin
@Directive({ host: { '(click)': 'focusInput()' } })
export abstract class SerialNumberCapture extends PageletBase implements OnInit {
  @Input({ required: true }) pageletInit!: Observable<PageletInit>;
  @ViewChild(EntryField) private input?: EntryField;
  /** The newest first. A new visit has a list of its own, so that no late answer reaches it. */
  serialNums: string[] = [];
  serialNumber = '';
  checkOneByOne = false;
  total = 1;
  /** The requests under way: none of them keeps a scan from the page. */
  protected checks = 0;
  /** What stands in the input has been typed since the last Enter, perhaps only the head of a scan. */
  protected isNewer = false;
  protected readonly entry: Entry<SerialNumberPageBody> = {
    field: 'serialNumber',
    label: 'Serial number',
    names: 'piece',
    // On the goods the label of the item stands beside that of the piece.
    refuses: (code, body) => isItemOf(body, code) || isKnown(code, body),
    check: text => this.faultsOf(text),
  };
  /** Scanned, and neither in the list nor refused so far. */
  private waiting = new Set<string>();
  /** Scanned, but the server could not be asked: they are tried again with the next scan. */
  private unchecked = new Set<string>();
  /** They have passed, and a try that failed may have booked some: the server would refuse those now. */
  private handedBack: string[] = [];
  private limits: ValidatorFn | null = null;
  private readonly submissions = new Subject<string>();
  private readonly cursor = inject(Cursor);
  private readonly flowService = inject(FlowService);
  private readonly commonService = inject(CommonService);
  private readonly destroyRef = inject(DestroyRef);

  protected abstract readonly checkNodePath: string;
  /** The numbers that the reply to a check of these numbers refuses. */
  protected abstract refused(numbers: string[], reply: unknown): string[];
  /** Whether the reply to a check of a single number lets it in. */
  protected abstract takes(reply: unknown): boolean;

  protected checksOnEntry(): boolean {
    return true;
  }

  ngOnInit(): void {
    this.pageletInit
      .pipe(
        // What he has scanned stands, whatever was refused.
        filter(({ refused }) => !refused),
        // A new body is the next container.
        tap(({ body }) => this.start(body)),
        switchMap(() =>
          this.submissions.pipe(
            tap(text => text && this.waiting.add(text)),
            concatMap(text => this.pass(text)),
            // What was scanned after the last number has no place in the full list.
            takeWhile(isHandedBack => !isHandedBack),
            repeat(),
          ),
        ),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
    // No late answer tells of a list that was given up.
    this.destroyRef.onDestroy(() => (this.serialNums = []));
  }

  submit(): void {
    this.cursor.afterScan(() => this.takeText());
  }

  /** Enter counts when it is released. */
  onKeyUp(event: KeyboardEvent): void {
    event.stopPropagation();
    event.preventDefault();
    if (event.key === 'Enter') this.takeText();
  }

  removeSerialNumber(number: string): void {
    pull(this.serialNums, [number]);
  }

  async removeAll(): Promise<void> {
    const { serialNums } = this;
    const isSure = await this.showBasicConfirm('Whether to remove', 'Do you want to remove all', undefined, {
      OKText: 'Yes',
      CancelText: 'No',
    });
    if (isSure) serialNums.length = 0;
  }

  async validateAll(): Promise<void> {
    if (!this.serialNums.length) return;
    try {
      await this.removeRefused(this.serialNums);
    } catch (failure) {
      void this.showError(failure);
    }
  }

  resetForm(): void {
    this.cursor.afterScan(() => this.emptyForm());
  }

  /** Whatever was tapped, the next scan goes into the input. */
  protected focusInput(): void {
    if (document.activeElement !== this.input?.element) this.cursor.moveTo(this.input);
  }

  /** At once: the next scan may replace it. */
  private takeText(): void {
    this.cursor.moveTo(this.input);
    this.dismissToast();
    this.isNewer = false;
    const waiting = new Set([...this.unchecked, this.serialNumber]);
    this.unchecked.clear();
    waiting.forEach(text => this.submissions.next(text));
  }

  private emptyForm(): void {
    this.serialNumber = '';
    this.checkOneByOne = false;
    this.unchecked.clear();
    this.cursor.moveTo(() => this.input);
  }

  private start(body: SerialNumberPageBody): void {
    this.body = body;
    // A part of a piece, or of a case, has a number of its own.
    this.total = packsFor(Number(body.total ?? 1), 1);
    this.limits = limitsOf(body);
    this.serialNums = [];
    this.unchecked = new Set();
    this.waiting = new Set();
    this.handedBack = [];
    this.emptyForm();
  }

  /** Brings one number into the list; true when the full list has been handed back. */
  private async pass(text: string): Promise<boolean> {
    const { serialNums, unchecked, waiting } = this;
    try {
      const faults = this.faultsOf(text);
      if (faults)
        await this.showTranslatedError(this.commonService.translateValidationError(faults).join(','));
      if (faults || !text) return false;
      if (!serialNums.includes(text)) await this.take(text, serialNums);
      if (serialNums.length === this.total) return await this.complete(serialNums);
    } catch (failure) {
      if (!serialNums.includes(text)) unchecked.add(text);
      await this.showError(failure);
      return false;
    } finally {
      waiting.delete(text);
    }
    if (this.serialNumber === text && !this.isNewer) this.serialNumber = '';
    return false;
  }

  private async take(text: string, serialNums: string[]): Promise<void> {
    const isRefused =
      this.checkOneByOne &&
      this.checksOnEntry() &&
      !this.handedBack.includes(text) &&
      !this.takes(await this.check([text]));
    if (isRefused) this.tell('Invalid serial number: {{numbers}}', [text], serialNums);
    else if (serialNums.length < this.total) serialNums.unshift(text);
  }

  private async complete(serialNums: string[]): Promise<boolean> {
    if (!this.checkOneByOne && this.checksOnEntry()) await this.removeRefused(serialNums);
    if (serialNums !== this.serialNums || serialNums.length !== this.total) return false;
    this.handedBack.push(...serialNums);
    void this.commonService.showNews('Input complete');
    this.tell('Not taken: {{numbers}}', difference([...this.waiting], serialNums), serialNums);
    // The flow keeps what it is given.
    this.onHandle.emit({ type: PageletEventType.NAVIGATION_NEXT, data: [...serialNums] });
    return true;
  }

  private async removeRefused(serialNums: string[]): Promise<void> {
    const asked = difference(serialNums, this.handedBack);
    const refused = asked.length ? this.refused(asked, await this.check(asked)) : [];
    pull(serialNums, refused);
    this.tell('Invalid serial number: {{numbers}}', refused, serialNums);
  }

  /** The operator scans on, and may have filled the list by the time he reads which piece is meant. */
  private tell(key: string, numbers: string[], serialNums: string[]): void {
    if (numbers.length && serialNums === this.serialNums)
      void this.commonService.showNews(key, { numbers: inShort(numbers) }, true);
  }

  /** Fails when the server gives no answer: what was not checked counts as neither taken nor refused. */
  private async check(serialNumbers: string[]): Promise<unknown> {
    const { warehouseCode, companyCode, itemCode } = this.body;
    const body: SerialNumberCheck = { warehouseCode, companyCode, itemCode, serialNumbers };
    this.checks++;
    try {
      return await this.flowService.doInvocation(this.checkNodePath, new FlowMessage(), body, {
        runInBackground: true,
      });
    } finally {
      this.checks--;
    }
  }

  private faultsOf(text: string) {
    return this.limits?.(new FormControl(text)) ?? null;
  }
}

/** The numbers of a whole pallet would leave no room for the page. */
const inShort = (numbers: string[]) =>
  unbroken(numbers.slice(0, 5).join(', ')) + (numbers.length > 5 ? ', …' : '');

function limitsOf({ minLength, maxLength, pattern }: SerialNumberPageBody): ValidatorFn | null {
  const [least, most] = [Number(minLength ?? 0), Number(maxLength ?? 0)];
  return Validators.compose(
    compact([
      least > 0 && Validators.minLength(least),
      most > 0 && most >= least && Validators.maxLength(most),
      readPattern(pattern),
    ]),
  );
}
