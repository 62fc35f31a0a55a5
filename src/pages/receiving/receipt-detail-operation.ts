import { Component, DestroyRef, Input, ViewChild, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { MatFabButton } from '@angular/material/button';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { Cursor } from '@core/input/cursor';
import { LISTS } from '@core/input/cursor-target';
import { InputGate } from '@core/input/input-gate';
import { Scans } from '@core/input/scans';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType } from '@core/records/events';
import { DebounceDirective } from '@core/widgets/debounce';
import { BACK_IN, SvgIconDirective } from '@core/widgets/svg-icon';
import { FormActionsSheet } from '@dialogs/form-actions-sheet';
import { FormAction } from '@dialogs/sheet';
import { EntryChain } from '@pagelets/entry/entry-chain';
import { EntryGrid } from '@pagelets/entry/entry-grid';
import type { ReceiptContainerLotGroup } from '@projects/warehouse/records';
import type { PageContracts } from '@projects/warehouse/contracts/page-contracts';
import { ReceiptLineFacts } from './receipt-line-facts';
import { ReceivingHistory } from './receiving-history';
import {
  containersToReceive,
  emptyForm,
  expirationDateOf,
  firstComplaint,
  freshForm,
  manufactureDateOf,
  receivingEntries,
  type ReceivingForm,
  type ReceivingSetting,
} from './receiving-rules';

type Contract = PageContracts['OrlendReceivingNextHandset.KVR.page:OrlendReceiptDetailOperationPage'];

/** One line of a receipt: what is known of it, the form for what arrives, and what has arrived before. */
@RuntimeMixin
@Component({
  selector: 'orlend-receipt-detail-operation',
  imports: [
    DebounceDirective,
    EntryGrid,
    MatFabButton,
    MatTabsModule,
    ReceiptLineFacts,
    ReceivingHistory,
    SvgIconDirective,
    TranslatePipe,
  ],
  hostDirectives: [EntryChain],
  templateUrl: './receipt-detail-operation.html',
  styleUrl: './receipt-detail-operation.scss',
})
export class OrlendReceiptDetailOperationComponent extends PageletBase implements OnInit, ReceivingSetting {
  @Input({ required: true }) pageletInit!: Observable<PageletInit>;
  receivingPref?: ReceivingSetting['receivingPref'];
  receiptDetail: ReceivingSetting['receiptDetail'] = {};
  receiptDetailList: ReceivingSetting['receiptDetailList'];
  inventoryStsList: ReceivingSetting['inventoryStsList'] = [];
  uomList: ReceivingSetting['uomList'] = [];
  chosenUnit: ReceivingSetting['chosenUnit'];
  receiptContainerList: ReceiptContainerLotGroup[] = [];
  form = emptyForm();
  isSheetOpen = false;
  protected readonly entries = receivingEntries;
  protected readonly chain = inject(EntryChain);
  protected readonly actionsIcon = {
    name: 'hamburgerCross',
    size: { w: 28, h: 28 },
    speed: 300,
    easing: BACK_IN,
  };
  /** The field with the cursor, which is there again after a look at the history. */
  protected place?: string;
  private isPassing = false;
  /** The dates that the terminal has filled in by itself. */
  private filled: Partial<ReceivingForm> = {};
  @ViewChild(SvgIconDirective) private icon?: SvgIconDirective;
  private readonly sheets = inject(MatBottomSheet);
  private readonly cursor = inject(Cursor);
  private readonly gate = inject(InputGate);
  private readonly scans = inject(Scans);
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit(): void {
    this.pageletInit.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(({ body, refused }) => {
      this.show(body as Contract['body']);
      if (refused) this.chain.pointAt(refused.field);
      else this.startWith(freshForm(this));
    });
    this.chain.finished.subscribe(() => this.openFormActionsSheet());
  }

  /** On every keystroke: a lot that is a date fills the dates, and takes them back when it goes on. */
  updateLot(): void {
    this.fill('manufactureDate', manufactureDateOf(this.form.lot));
    this.updateManufactureDate();
  }

  /** Only when the date is complete: half a date would fill a wrong one. */
  updateManufactureDate(): void {
    this.fill('expirationDate', expirationDateOf(this.form.manufactureDate, this.receiptDetail));
  }

  /** A date that the terminal has filled in is the operator's once he enters the same; a scan taken back enters none. */
  protected claim(field: string): void {
    const name = field as keyof ReceivingForm;
    if (this.form[name] === this.filled[name] && !this.scans.code?.isDead) delete this.filled[name];
  }

  protected keepPlace({ type, target, key }: Event & { key?: string }): void {
    // Whoever goes to the history with the Tab key only passes the fields on his way.
    if (type !== 'focusin') this.isPassing = key === 'Tab' || key === 'Shift';
    if (!this.isPassing) this.place = (target as Element).getAttribute('name') ?? this.place;
  }

  protected showTab(): void {
    this.gate.noteNewScreen();
    this.chain.start(this.place);
  }

  openFormActionsSheet(): void {
    this.cursor.afterScan(() => this.offerActions());
  }

  /** Hands the containers to the flow, or says why they cannot be received as entered. */
  doSubmit(): void {
    const complaint = firstComplaint(this.form, this.receiptDetail);
    if (complaint) return this.chain.complain(complaint);
    const result = containersToReceive(this.form, this);
    if ('refusal' in result) this.chain.complain({ reason: result.refusal, field: 'quantity' });
    else this.report({ ...result, chosenUnit: this.form.uom! });
  }

  /** Asks for the labels of one lot again, whatever the form holds. */
  printPreview({ containers }: ReceiptContainerLotGroup): void {
    this.report({ operation: 'PRINT', receiptContainerListToPrint: containers });
  }

  private async offerActions(): Promise<void> {
    if (this.isSheetOpen || this.destroyRef.destroyed) return;
    this.turnIcon(true);
    const ariaLabel = this.translate('Actions');
    // Whoever leaves the sheet again may scan the next item, whose code must take the place of no LPN. The list at the end
    // of other forms refuses it as well.
    const last = this.chain.availableEntries.at(-1)!.element;
    if (last !== document.activeElement || !last.matches(LISTS)) this.chain.pointAt('quantity');
    // The sheet asks for the cursor by itself, at once.
    const sheet = this.sheets.open(FormActionsSheet, { data: {}, autoFocus: false, ariaLabel });
    const action = await firstValueFrom(sheet.afterDismissed());
    if (this.destroyRef.destroyed) return;
    this.turnIcon(false);
    // From there a form that is refused can be submitted again.
    if (action) this.cursor.moveTo(last);
    if (action === FormAction.SUBMIT) this.chain.submit(() => this.doSubmit());
    if (action === FormAction.RESET) this.cursor.afterScan(() => this.startWith(emptyForm()));
  }

  private show(body: Contract['body']): void {
    this.receivingPref ??= body.receivingPref;
    this.receiptDetail = body.receiptDetail;
    this.receiptDetailList = body.receiptDetailList;
    this.inventoryStsList = body.inventoryStsList;
    this.uomList = body.uomList;
    this.chosenUnit = body.chosenUnit;
    this.receiptContainerList = body.receiptContainerList;
  }

  private startWith(form: ReceivingForm): void {
    this.form = form;
    this.filled = {};
    this.place = undefined;
    this.chain.start();
  }

  /** What the operator has entered himself stays, and so does what he has emptied. */
  private fill(field: 'manufactureDate' | 'expirationDate', date: string | null): void {
    const { form, filled } = this;
    if ((form[field] || null) === (filled[field] ?? null)) form[field] = filled[field] = date;
  }

  private turnIcon(isSheetOpen: boolean): void {
    this.isSheetOpen = isSheetOpen;
    void this.icon?.show(isSheetOpen);
  }

  private report(data: Contract['result']): void {
    this.onHandle.emit({ type: PageletEventType.NAVIGATION_NEXT, data });
  }
}
