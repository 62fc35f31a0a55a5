/*
 * Shows the containers held in the page body and prints a label for the one whose button is
 * pressed. The work list sends an event to printLabel, which filters it and starts doPrint; that
 * reads the template, fills it in here and hands the finished text to the print step. Both server
 * steps go through one helper that adds the current message. This class emits no result of its
 * own, so printing does not move the flow on.
 */
import { Component, Input, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { TextTemplate } from '@core/expressions/text-template';
import { FlowService } from '@core/flow/flow-service';
import { InputGate } from '@core/input/input-gate';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType, type PageletEvent } from '@core/records/events';
import { WorkListComponent } from '@pagelets/work-list/work-list';
import { renderContainerLabel, reprintLabel } from '@projects/warehouse/labels/container-label';
import type { ReceiptContainer } from '@projects/warehouse/records';
import { ListTable } from '@templates/lists/list-table';
import type { ListTableDef } from '@templates/lists/list-table-def';

const containerTable: ListTableDef = {
  actsAtOnce: () => true,
  columns: [
    { field: 'containerCode', header: 'LPN', cell: 'code', share: 1.3, sorts: true },
    { field: 'itemName', header: 'Name', below: 3, sorts: true },
    { field: 'lot', header: 'Lot', sorts: true },
    { field: 'quantity', header: 'Quantity', cell: 'cases', width: 76, narrowWidth: 68, sorts: true },
    { field: 'submitHolder', header: '', cell: 'select', width: 60 },
  ],
};

/** The containers of a receipt line, each with a button that prints its label anew. */
@RuntimeMixin
@Component({
  selector: 'orlend-receipt-container-print-list',
  imports: [ListTable, WorkListComponent],
  template: `
    <work-list
      [autoFocus]="true"
      [options]="options"
      [data]="body['receiptContainerList']"
      (onHandle)="printLabel($event)"
    >
      <ng-template><list-table [table]="table" /></ng-template>
    </work-list>
  `,
  styles: ':host { display: block; height: 100%; }',
})
export class OrlendReceiptContainerPrintListComponent extends PageletBase {
  @Input() pageletInit?: Observable<PageletInit>;
  readonly table = containerTable;
  readonly options = { immediateSubmit: true, forceRefresh: true, hasPaginator: false };
  private readonly flowService = inject(FlowService);
  private readonly gate = inject(InputGate);

  printLabel({ type, data }: PageletEvent): boolean {
    // An event of another type, or one without rows, is declined; otherwise true is returned at
    // once, before the print has finished.
    if (type !== PageletEventType.SELECTION_DONE || !data.length) return false;
    // The promise may go unawaited because doPrint itself catches what fails while reading,
    // filling in or printing.
    void this.doPrint(data[0]);
    return true;
  }

  async doPrint(container: ReceiptContainer): Promise<void> {
    const { containerLabelTemplateFile, receiptDetail } = this.body;
    // A message from an earlier attempt must not be read as the outcome of this one.
    this.dismissToast();
    try {
      const template: TextTemplate = await this.call('readReceivingLabelFile', {
        containerLabelTemplateFile,
      });
      const label = reprintLabel(receiptDetail, container, key => this.translate(key));
      // The gate below is told only after this step has succeeded; a failed print skips it and
      // shows the error.
      await this.call('printZebraLabel', { labelContent: renderContainerLabel(template, label) });
      // A finger that bounces wants no second label.
      this.gate.noteNewScreen();
    } catch (failure) {
      await this.showError(failure);
    }
  }

  private call<T>(step: string, body: object): Promise<T> {
    const nodePath = `OrlendReceivingNextHandset.KVR.service:${step}`;
    return this.flowService.doInvocation(nodePath, this.message, body);
  }
}
