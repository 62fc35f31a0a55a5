import { Component } from '@angular/core';
import { FlowPage } from '../family/flow-page';
import { GeneratedPage } from '../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../family/page-frame';
import { pageletPage } from '../family/page-view';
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
