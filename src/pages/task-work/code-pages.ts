import { Component } from '@angular/core';
import { FlowPage, formPage, GeneratedPage, PAGE_FRAME, PageFrame } from '../family';

/** Asks which replenishment task is to be put away. */
@FlowPage('VelkorNextHandset', 'TaskCodePage')
@Component({ selector: 'task-code-page', imports: [PageFrame], template: PAGE_FRAME })
export class TaskCodePage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:TaskCodePage'>('Task code', {
    name: 'TaskCodeForm',
    entries: [{ field: 'taskCode', label: 'Task code', span: 6, required: true }],
  });
}

/** Asks which item of a cart is to be put away. */
@FlowPage('VelkorNextHandset', 'PutawayItemCodePage')
@Component({ selector: 'putaway-item-code-page', imports: [PageFrame], template: PAGE_FRAME })
export class PutawayItemCodePage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:PutawayItemCodePage'>('Item code', {
    name: 'ItemCodeForm',
    entries: [{ field: 'itemCode', label: 'Item code', span: 6, required: true }],
  });
}
