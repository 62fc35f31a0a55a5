import { Component } from '@angular/core';
import { FlowPage } from '../family/flow-page';
import { GeneratedPage } from '../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../family/page-frame';
import { formPage } from '../family/page-view';

@FlowPage('VelkorNextHandset', 'ReceiptIdPage')
@Component({ selector: 'receipt-id-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReceiptIdPage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:ReceiptIdPage'>('Receipt Id', {
    name: 'ReceiptIdForm',
    entries: [{ field: 'code', label: 'Receipt Id', span: 6, required: true }],
  });
}
