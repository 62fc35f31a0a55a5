import { Component } from '@angular/core';
import { FlowPage, GeneratedPage, PAGE_FRAME, PageFrame, pageletPage } from '../family';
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
