import { Component } from '@angular/core';
import { FlowPage } from '../family/flow-page';
import { GeneratedPage } from '../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../family/page-frame';
import { pageletPage } from '../family/page-view';
import { OrlendReceiptContainerPrintListComponent } from './receipt-container-print-list';

/** The operator prints labels here for as long as he likes, and leaves with the back key. */
@FlowPage('OrlendReceivingNextHandset', 'OrlendReceiptContainerPrintListPage')
@Component({
  selector: 'orlend-receipt-container-print-list-page',
  imports: [PageFrame],
  template: PAGE_FRAME,
})
export class OrlendReceiptContainerPrintListPage extends GeneratedPage {
  readonly view = pageletPage('', { OrlendReceiptContainerPrintListComponent });
}
