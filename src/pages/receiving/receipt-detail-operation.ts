import { Component, DestroyRef, Input, ViewChild, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule, NgForm } from '@angular/forms';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { MatFabButton } from '@angular/material/button';
import type { ErrorStateMatcher } from '@angular/material/core';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { isEmptyObject } from 'es-toolkit';
import { Subject, distinctUntilKeyChanged, firstValueFrom, type Observable } from 'rxjs';
import { CommonService } from '@core/common/common-service';
import { later } from '@core/events/timing';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType } from '@core/records/events';
import { DebounceDirective } from '@core/widgets/debounce';
import { BACK_IN, SvgIconDirective } from '@core/widgets/svg-icon';
import { FormActionsSheet } from '@dialogs/form-actions-sheet';
import { FormAction } from '@dialogs/sheet';
import { complain } from '@pagelets/entry/complain';
import {
  completeEntry,
  focusFirstEntry,
  type EntryControl,
  type FormEntries,
} from '@pagelets/entry/entry-control';
import { FieldGrid } from '@pagelets/entry/field-grid';
import { FormEntryDirective } from '@pagelets/entry/form-entry';
import { HeldEnter } from '@pagelets/entry/held-enter';
import { SelectEntry } from '@pagelets/entry/select-entry';
import { EntryValue } from '@pagelets/work-form/entry-value';
import type { ReceiptContainerLotGroup } from '@projects/warehouse/records';
import type { PageContracts } from '@projects/warehouse/contracts/page-contracts';
import type { NameValueOption } from '@projects/warehouse/contracts/option';
import { CalendarButton } from './calendar-button';
import { ReceivingHistory } from './receiving-history';
import {
  containersToReceive,
  datesFromLot,
  datesFromManufacture,
  emptyForm,
  faultsOf,
  firstComplaint,
  freshForm,
  receivingEntries,
  receivingQuantity,
  type ReceivingForm,
  type ReceivingSetting,
} from './receiving-rules';

type Contract = PageContracts['OrlendReceivingNextHandset.KVR.page:OrlendReceiptDetailOperationPage'];

/** One line of a receipt: what is known of it, the form for what arrives, and what has arrived before. */
@RuntimeMixin
@Component({
  selector: 'orlend-receipt-detail-operation',
  imports: [
    CalendarButton,
    DebounceDirective,
    EntryValue,
    FieldGrid,
    FormEntryDirective,
    FormsModule,
    MatFabButton,
    MatInputModule,
    MatSelectModule,
    MatTabsModule,
    ReceivingHistory,
    SelectEntry,
    SvgIconDirective,
    TranslatePipe,
  ],
  hostDirectives: [HeldEnter],
  templateUrl: './receipt-detail-operation.html',
  styleUrl: './receipt-detail-operation.scss',
  host: { '(input)': 'answers.next()' },
})
export class OrlendReceiptDetailOperationComponent extends PageletBase implements OnInit, ReceivingSetting {
  @Input({ required: true }) pageletInit!: Observable<PageletInit>;
  receivingPref?: ReceivingSetting['receivingPref'];
  receiptDetail: ReceivingSetting['receiptDetail'] = {};
  inventoryStsList: ReceivingSetting['inventoryStsList'] = [];
  uomList: ReceivingSetting['uomList'] = [];
  receiptContainerList: ReceiptContainerLotGroup[] = [];
  form = emptyForm();
  isSheetOpen = false;
  /** The shown entries by name; Enter finds its way by them. */
  readonly formEntries: FormEntries = new Map();
  protected readonly entries = receivingEntries.map((entry, number) => ({
    ...entry,
    name: `entry_${number}`,
    next: `entry_${number + 1}`,
    matcher: this.matcherOf(entry.field),
  }));
  protected readonly actionsIcon = {
    name: 'hamburgerCross',
    size: { w: 28, h: 28 },
    speed: 300,
    easing: BACK_IN,
  };
  /** The operator fills something in. */
  protected readonly answers = new Subject<void>();
  /** Typed, and not completed yet. */
  protected changedDate?: EntryControl;
  @ViewChild(NgForm) private ngForm?: NgForm;
  @ViewChild(SvgIconDirective) private icon?: SvgIconDirective;
  private readonly sheets = inject(MatBottomSheet);
  private readonly commonService = inject(CommonService);
  private readonly destroyRef = inject(DestroyRef);

  get receivingQuantity(): string {
    return receivingQuantity(this.receiptDetail, key => this.translate(key));
  }

  ngOnInit(): void {
    this.pageletInit
      // The page repeats itself while it opens; only a new body is a new visit.
      .pipe(distinctUntilKeyChanged('body'), takeUntilDestroyed(this.destroyRef))
      .subscribe(({ body }) => this.show(body as Contract['body']));
    // The device's back key leaves the page also while its actions are open.
    this.destroyRef.onDestroy(() => this.sheets.dismiss());
  }

  registerFormEntry<C extends EntryControl>(name: string, control: C): C {
    this.formEntries.set(name, control);
    return control;
  }

  /** A manufacture date fills its expiration date only now: half a date would fill a wrong one. */
  onEntryComplete(entry: Event | EntryControl, field?: keyof ReceivingForm): void {
    if (field === 'manufactureDate') this.updateManufactureDate();
    if (!(entry instanceof Event)) this.answers.next();
    this.changedDate = undefined;
    completeEntry(entry, true);
  }

  /** On every keystroke: a lot that is a date fills the dates. */
  updateLot(): void {
    Object.assign(this.form, datesFromLot(this.form.lot, this.receiptDetail));
  }

  updateManufactureDate(): void {
    Object.assign(this.form, datesFromManufacture(this.form.manufactureDate, this.receiptDetail));
  }

  async openFormActionsSheet(): Promise<void> {
    if (this.isSheetOpen) return;
    this.turnIcon(true);
    const action = await firstValueFrom(this.sheets.open(FormActionsSheet, { data: {} }).afterDismissed());
    this.turnIcon(false);
    if (action === FormAction.SUBMIT) this.doSubmit();
    if (action === FormAction.RESET) this.startWith(emptyForm());
  }

  /** Hands the containers to the flow, or says why they cannot be received as entered. */
  doSubmit(): void {
    const complaint = firstComplaint(this.form, this.receiptDetail);
    if (complaint) return void complain(this.commonService, this.formEntries, complaint, this.answers);
    const result = containersToReceive(this.form, this);
    if ('refusal' in result) void this.showError(result.refusal);
    else this.report(result);
  }

  /** Asks for the labels of one lot again, whatever the form holds. */
  printPreview({ containers }: ReceiptContainerLotGroup): void {
    this.report({ operation: 'PRINT', receiptContainerListToPrint: containers });
  }

  protected optionsOf(field: keyof ReceivingForm): NameValueOption[] {
    return field === 'uom'
      ? this.uomList.map(({ name, stdName }) => ({ name, value: stdName }))
      : this.inventoryStsList;
  }

  /** Left after a change, a date leads on as with Enter. A button or a calendar that was tapped keeps the focus. */
  protected onDateLeft(date: EntryControl, field: keyof ReceivingForm): void {
    if (field === 'manufactureDate') this.updateManufactureDate();
    later(() => document.activeElement?.matches('body, [form-entry]') && this.onEntryComplete(date));
  }

  /** A date that was chosen leads on; without one the entry waits again. */
  protected onCalendarClosed(
    { name, field }: { name: string; field: keyof ReceivingForm },
    isChosen: boolean,
  ) {
    const date = this.formEntries.get(name)!;
    if (isChosen) this.onEntryComplete(date, field);
    else date.focus?.();
  }

  protected focusFirst(): void {
    later(() => focusFirstEntry(this.formEntries));
  }

  private show(body: Contract['body']): void {
    this.receivingPref ??= body.receivingPref;
    this.receiptDetail = body.receiptDetail;
    this.inventoryStsList = body.inventoryStsList;
    this.uomList = body.uomList;
    this.receiptContainerList = body.receiptContainerList;
    this.startWith(freshForm(this));
  }

  /** The controls are set as well: a number entry may show what is no number and stands in no form. */
  private startWith(form: ReceivingForm): void {
    this.form = form;
    this.ngForm?.resetForm({ ...form });
    this.focusFirst();
  }

  private turnIcon(isSheetOpen: boolean): void {
    this.isSheetOpen = isSheetOpen;
    void this.icon?.show(isSheetOpen);
  }

  private report(data: Contract['result']): void {
    this.onHandle.emit({ type: PageletEventType.NAVIGATION_NEXT, data });
  }

  /** An entry is drawn as wrong once it was filled in and left, or when the operator wants to submit. */
  private matcherOf(field: keyof ReceivingForm): ErrorStateMatcher {
    return {
      isErrorState: (control, form) =>
        !!(form?.submitted || (control?.dirty && control.touched)) &&
        !isEmptyObject(faultsOf(field, this.form, this.receiptDetail)),
    };
  }
}
