import { Component } from '@angular/core';
import { FlowPage, GeneratedPage, listPage, PAGE_FRAME, PageFrame } from '../family';

const project = 'OrlendReceivingNextHandset';

/** The containers of a receipt line, to pick the one whose check-in is taken back. */
@FlowPage(project, 'OrlendReceiptContainerListPage')
@Component({ selector: 'orlend-receipt-container-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class OrlendReceiptContainerListPage extends GeneratedPage {
  readonly view = listPage('Receipt container list', project, 'OrlendReceiptContainerList');
}
