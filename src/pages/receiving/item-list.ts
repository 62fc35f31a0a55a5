import {
  Component,
  ElementRef,
  Injector,
  Input,
  afterNextRender,
  inject,
  viewChild,
  type OnChanges,
  type SimpleChanges,
} from '@angular/core';
import { FormsModule, type NgForm, type ValidationErrors } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { CommonService } from '@core/common/common-service';
import { later } from '@core/events/timing';
import { FlowService } from '@core/flow/flow-service';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType, type PageletEvent } from '@core/records/events';
import { AppState } from '@core/state/app-state';
import { DebounceDirective } from '@core/widgets/debounce';
import { confirmReset } from '@pagelets/entry/action-form';
import { WorkListComponent } from '@pagelets/work-list/work-list';
import type { ReceiptDetail } from '@projects/warehouse/records';
import { ListTable } from '@templates/lists/list-table';
import type { ListTableDef } from '@templates/lists/list-table-def';
import { matchingLines } from './matching-lines';

const lineTable: ListTableDef = {
  tapSelects: true,
  columns: [
    { field: 'itemCode', header: 'Item code', cell: 'code', minWidth: 78, sorts: true },
    { field: 'itemName', header: 'Item name', minWidth: 104, sorts: true },
    { field: 'totalQty', header: 'Quantity', cell: 'number', width: 63, sorts: true },
    { field: 'openQty', header: 'Open receiving quantity', cell: 'openQuantity', width: 103, sorts: true },
  ],
};

/**
 * Finds the line of a receipt that the goods in hand belong to: by a scan of their code, or by a tap on the
 * line. It reports the line as the server has it now.
 */
@RuntimeMixin
@Component({
  selector: 'item-list',
  imports: [
    DebounceDirective,
    FormsModule,
    ListTable,
    MatButton,
    MatError,
    MatFormField,
    MatIcon,
    MatInput,
    MatLabel,
    TranslatePipe,
    WorkListComponent,
  ],
  templateUrl: './item-list.html',
  styleUrl: './item-list.scss',
  host: { '(document:keydown)': 'catchKey($event)' },
})
export class ItemListComponent extends PageletBase implements OnChanges {
  @Input() pageletInit?: Observable<PageletInit>;
  itemCode = '';
  /** A hand-held shows all lines in one table, to be moved with the finger. */
  private readonly isHandset = inject(AppState).isHandset;
  readonly listOptions = { hasPaginator: !this.isHandset };
  readonly table = { ...lineTable, scrollPanel: !this.isHandset };
  private readonly commonService = inject(CommonService);
  private readonly flowService = inject(FlowService);
  private readonly injector = inject(Injector);
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly itemCodeInput = viewChild.required<ElementRef<HTMLInputElement>>('itemCodeInput');
  private tappedLine?: ReceiptDetail;
  /** Enter went down here; one that is still held from the page before picks nothing. */
  private isEnterDown = false;
  private complaint?: object;

  get lines(): ReceiptDetail[] {
    return this.body['receiptDetailList'] ?? [];
  }

  /** With each new showing the cursor is back in the field, and the next scan replaces the code in it. */
  ngOnChanges({ body }: SimpleChanges): void {
    if (body) afterNextRender(() => this.focusInput(), { injector: this.injector });
  }

  focusInput(): void {
    const input = this.itemCodeInput().nativeElement;
    input.focus();
    input.select();
  }

  onDetailSelectionDone({ type, data }: PageletEvent): boolean {
    if (type !== PageletEventType.SELECTION_DONE || !data.length) return false;
    this.endComplaint();
    [this.tappedLine] = data;
    this.itemCode = data[0].itemCode;
    // Enter opens the line, a scan replaces its code.
    later(() => this.focusInput());
    return true;
  }

  /** After a tap on a line or a button the field has lost the cursor, but the next scan belongs there. */
  catchKey(event: KeyboardEvent): void {
    const { target, key, repeat } = event;
    const input = this.itemCodeInput().nativeElement;
    const isFree = target === document.body;
    if (key === 'Enter' && (isFree || target === input)) {
      // The browser would submit as well, and sooner.
      event.preventDefault();
      this.isEnterDown ||= !repeat;
      if (isFree) this.focusInput();
    } else if (key.length === 1 && key !== ' ' && target !== input) {
      if (isFree || this.element.contains(target as Node)) this.focusInput();
    }
  }

  releaseEnter(event: Event, form: NgForm): void {
    if (this.isEnterDown) form.onSubmit(event);
    this.isEnterDown = false;
  }

  async doSubmit(errors: ValidationErrors | null): Promise<void> {
    this.endComplaint();
    // Whatever comes of this code, the next scan replaces it.
    this.focusInput();
    if (errors) return this.complain(...this.commonService.translateValidationError(errors));
    const id = await this.findLine();
    if (id !== undefined) await this.open(id);
  }

  async resetForm(form: NgForm): Promise<void> {
    if (!(await confirmReset(this))) return;
    form.resetForm();
    this.tappedLine = undefined;
    this.focusInput();
  }

  /** The operator goes on: what was wrong with the last code is of no interest any more. */
  endComplaint(): void {
    if (this.complaint) this.commonService.dismissToast();
    this.complaint = undefined;
  }

  /** A tapped line counts only while its code stands in the field: the goods in hand may be others by now. */
  private async findLine(): Promise<number | undefined> {
    const { itemCode, tappedLine } = this;
    if (tappedLine?.itemCode === itemCode) return tappedLine.id;
    const lines = matchingLines(this.lines, itemCode);
    if (!lines.length) return void this.complain('No matching record found', 'Must choose item to continue');
    if (lines.length === 1) return lines[0].id;
    const options = lines.map(({ id, itemName }) => ({ value: id, description: itemName }));
    const picked = await this.showSelectionConfirm('Receipt detail', options);
    if (!picked) return void this.complain('Must choose item to continue');
    return picked.value;
  }

  private async open(id: number): Promise<void> {
    const service = 'VelkorNextBase.KVR.service:getReceiptDetailById';
    try {
      const receiptDetail = await this.flowService.doInvocation<ReceiptDetail>(service, this.message, { id });
      this.onHandle.emit({ type: PageletEventType.NAVIGATION_NEXT, data: { receiptDetail } });
    } catch (failure) {
      this.complaint = {};
      // Only a refusal of the server has a message; the text of a broken connection is for nobody here.
      void this.showTranslatedError((failure as Error).message);
    }
  }

  /** One after the other, until the operator goes on. */
  private async complain(...texts: string[]): Promise<void> {
    const complaint = (this.complaint = {});
    for (const text of texts) if (this.complaint === complaint) await this.showError(text);
  }
}
