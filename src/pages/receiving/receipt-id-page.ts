/*
 * Declares a form page with a single required field, `code`, which `formPage` builds from a plain
 * description and the shared `PAGE_FRAME` template draws.
 */
import { Component } from '@angular/core';
import { FlowPage, formPage, GeneratedPage, PAGE_FRAME, PageFrame } from '../family';

@FlowPage('VelkorNextHandset', 'ReceiptIdPage')
@Component({ selector: 'receipt-id-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReceiptIdPage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:ReceiptIdPage'>('Receipt Id', {
    name: 'ReceiptIdForm',
    entries: [{ field: 'code', label: 'Receipt Id', span: 6, required: true }],
  });
}
