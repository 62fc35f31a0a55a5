/*
 * Declares the two cart pages, each a frame around one pagelet, and the dialog such a pagelet
 * opens when a line wants to be verified. The dialog gets the line and the positions of the cart
 * in its body; the quantity it hands back is what the pagelet books.
 */
import { Component } from '@angular/core';
import { isExactCode, isItemOf } from '@projects/warehouse/records/codes';
import { FlowPage, formPage, GeneratedPage, PAGE_FRAME, PageFrame, pageletPage } from '../../family';
import { PickByGroupComponent, PutawayByGroupComponent } from './by-group';
import { complaintAbout } from './cart-rules';

@FlowPage('VelkorNextHandset', 'PickByCartPage')
@Component({ selector: 'pick-by-cart-page', imports: [PageFrame], template: PAGE_FRAME })
export class PickByCartPage extends GeneratedPage {
  readonly view = pageletPage('Pick By Cart', { PickByGroupComponent });
}

@FlowPage('VelkorNextHandset', 'PutawayByCartPage')
@Component({ selector: 'putaway-by-cart-page', imports: [PageFrame], template: PAGE_FRAME })
export class PutawayByCartPage extends GeneratedPage {
  readonly view = pageletPage('Putaway by Cart', { PutawayByGroupComponent });
}

/** Stands in a dialog over a cart page. */
@FlowPage('VelkorNextHandset', 'TaskDetailVerificationPage')
@Component({ selector: 'task-detail-verification-page', imports: [PageFrame], template: PAGE_FRAME })
export class TaskDetailVerificationPage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:TaskDetailVerificationPage'>('Task execution', {
    name: 'VerifyTaskDetailForm',
    entries: [
      {
        field: 'itemCode',
        label: 'Item code',
        expects: (code, { taskDetail }) => taskDetail && isItemOf(taskDetail, code),
        required: true,
      },
      {
        field: 'fromQty',
        label: 'Quantity',
        kind: 'number',
        // A position label read at this field could pass for a number. With the positions 3 and 5,
        // a scanned 3 is refused.
        refuses: (code, { positions }) => positions?.some(position => isExactCode(position, code)),
        required: true,
      },
    ],
    // Compares the item with the line only if verifyItem is set, but the quantity in either case.
    verify: (values, { taskDetail }) => taskDetail && complaintAbout(taskDetail, values),
  });
}
