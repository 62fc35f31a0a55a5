import { Component, DestroyRef, Input, inject, viewChild, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { FlowService } from '@core/flow/flow-service';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType, type PageletEvent } from '@core/records/events';
import { isSameId } from '@core/records/ids';
import { AppState } from '@core/state/app-state';
import { DebounceDirective } from '@core/widgets/debounce';
import { confirmReset } from '@pagelets/entry/action-form';
import { complaintOf, type Entry } from '@pagelets/entry/entry';
import { EntryChain } from '@pagelets/entry/entry-chain';
import { EntryField } from '@pagelets/entry/entry-field';
import { WorkListComponent } from '@pagelets/work-list/work-list';
import type { ReceiptDetail } from '@projects/warehouse/records';
import { isExactCode } from '@projects/warehouse/records/codes';
import { isOpen } from '@projects/warehouse/steps/receipt-lines';
import { ListTable } from '@templates/lists/list-table';
import type { ListTableDef } from '@templates/lists/list-table-def';
import { choicesAmong, matchingLines } from './matching-lines';

const lineTable: ListTableDef = {
  tapSelects: 'always',
  columns: [
    { field: 'itemCode', header: 'Item code', cell: 'code', share: 0.85, sorts: true },
    { field: 'itemName', header: 'Item name', sorts: true },
    {
      field: 'totalQty',
      header: 'Quantity',
      cell: 'casesNote',
      width: 63,
      // The narrowest hand-held has no room for both quantities beside the item.
      below: innerWidth < 360 ? 3 : undefined,
      sorts: true,
    },
    {
      field: 'openQty',
      header: 'Open receiving quantity',
      cell: 'openQuantity',
      width: 103,
      narrowWidth: 70,
      sorts: true,
    },
  ],
};

const unchosen = 'Must choose item to continue';

/** What stands in the field for a tapped line; one without code goes by its name. */
const shownFor = ({ itemCode, itemName }: ReceiptDetail) => itemCode || itemName;

/**
 * Finds the line of a receipt that the goods in hand belong to: by a scan of their code, or by a tap on the
 * line. It reports the line as the server has it now.
 */
@RuntimeMixin
@Component({
  selector: 'item-list',
  imports: [DebounceDirective, EntryField, ListTable, TranslatePipe, WorkListComponent],
  hostDirectives: [EntryChain],
  templateUrl: './item-list.html',
  styleUrl: './item-list.scss',
})
export class ItemListComponent extends PageletBase implements OnInit {
  @Input() pageletInit?: Observable<PageletInit>;
  protected readonly entry: Entry = {
    field: 'itemCode',
    label: 'Item code',
    expects: code => this.lines.some(({ itemCode }) => isExactCode(itemCode, code)),
    required: true,
  };
  protected values = { itemCode: '' };
  /** A hand-held shows all lines in one table, to be moved with the finger. */
  private readonly isHandset = inject(AppState).isHandset;
  readonly listOptions = { hasPaginator: !this.isHandset };
  readonly table = { ...lineTable, scrollPanel: !this.isHandset };
  private readonly list = viewChild.required(WorkListComponent);
  private readonly chain = inject(EntryChain);
  private readonly flowService = inject(FlowService);
  private readonly destroyRef = inject(DestroyRef);
  private tappedLine?: ReceiptDetail;
  /** A code has come since the tap. */
  private isCodeRead = false;

  get lines(): ReceiptDetail[] {
    return this.body['receiptDetailList'] ?? [];
  }

  /**
   * With each new showing the cursor is back in the field, and the next scan replaces the code in it. Lines that are only
   * renewed leave him to type on.
   */
  ngOnInit(): void {
    this.pageletInit
      ?.pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(({ refused }) => refused || this.focusInput());
  }

  focusInput(): void {
    this.chain.start();
  }

  onDetailSelectionDone({ type, data }: PageletEvent): boolean {
    if (type !== PageletEventType.SELECTION_DONE || !data.length) return false;
    this.chain.endComplaint();
    [this.tappedLine] = data;
    this.isCodeRead = false;
    this.values.itemCode = shownFor(data[0]);
    // Enter opens the line, a scan replaces its code.
    this.focusInput();
    return true;
  }

  /** Marked is only what Enter opens: by now the goods in hand may be others. */
  protected takeCode(): void {
    this.isCodeRead = true;
    this.list().clearSelection();
  }

  /** A tapped line counts while it stands in the field. A label that reads the same means none on which nothing is to do. */
  private get chosenLine(): ReceiptDetail | undefined {
    const { tappedLine, isCodeRead, body, lines } = this;
    const line = tappedLine && lines.find(({ id }) => isSameId(id, tappedLine.id));
    if (!line || !isExactCode(shownFor(line), this.values.itemCode)) return undefined;
    const isOffered: typeof isOpen = body['isOffered'] ?? isOpen;
    return !isCodeRead || isOffered(line) ? line : undefined;
  }

  submit(): void {
    this.chain.submit(() => this.doSubmit());
  }

  async doSubmit(): Promise<void> {
    // Whatever comes of this code, the next scan replaces it.
    this.focusInput();
    const { chosenLine } = this;
    if (chosenLine) return this.open(chosenLine.id);
    const complaint = complaintOf([this.entry], this.values, this.body);
    if (complaint) return this.chain.complain(complaint);
    const id = await this.findLine();
    if (id !== undefined) await this.open(id);
  }

  async resetForm(): Promise<void> {
    if (!(await confirmReset(this))) return;
    this.values = { itemCode: '' };
    this.tappedLine = undefined;
    this.list().clearSelection();
    this.focusInput();
  }

  private async findLine(): Promise<number | undefined> {
    const { itemCode } = this.values;
    const lines = matchingLines(this.lines, itemCode);
    if (!lines.length) return void this.chain.complain({ reason: ['No matching record found', unchosen] });
    if (lines.length === 1) return lines[0].id;
    const choices = choicesAmong(lines, itemCode, key => this.translate(key));
    const picked = await this.showSelectionConfirm('Receipt detail', choices);
    if (!picked) return void this.chain.complain({ reason: unchosen });
    return picked.value;
  }

  private async open(id: number): Promise<void> {
    const service = 'VelkorNextBase.KVR.service:getReceiptDetailById';
    try {
      const receiptDetail = await this.flowService.doInvocation<ReceiptDetail>(service, this.message, { id });
      this.onHandle.emit({ type: PageletEventType.NAVIGATION_NEXT, data: { receiptDetail } });
    } catch (reason) {
      this.chain.complain({ reason });
    }
  }
}
