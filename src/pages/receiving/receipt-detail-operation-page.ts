/*
 * Places the receiving component in the common page frame under the title Receiving. The class
 * holds only this description; the entries and their rules are in the component, and the rest
 * comes from the base class.
 */
import { Component } from '@angular/core';
import { FlowPage, GeneratedPage, PAGE_FRAME, PageFrame, pageletPage } from '../family';
import { OrlendReceiptDetailOperationComponent } from './receipt-detail-operation';

@FlowPage('OrlendReceivingNextHandset', 'OrlendReceiptDetailOperationPage')
@Component({
  selector: 'orlend-receipt-detail-operation-page',
  imports: [PageFrame],
  template: PAGE_FRAME,
})
export class OrlendReceiptDetailOperationPage extends GeneratedPage {
  readonly view = pageletPage('Receiving', { OrlendReceiptDetailOperationComponent });
}
