import { Component } from '@angular/core';
import { isKnown, isLabelOf } from '@projects/warehouse/records/codes';
import { FlowPage, formPage, GeneratedPage, PAGE_FRAME, PageFrame } from '../family';

/** The cart, and the position on it, where the goods are placed. */
@FlowPage('VelkorNextHandset', 'ReceivingCartPage')
@Component({ selector: 'receiving-cart-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReceivingCartPage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:ReceivingCartPage'>('Cart', {
    name: 'ReceivingCartForm',
    // Where a cart is full, another one is scanned.
    focusField: 'detailCartId',
    entries: [
      { field: 'detailCartId', label: 'Cart Id', names: 'cart', refuses: isKnown, required: true },
      {
        field: 'detailCartPos',
        label: 'Position',
        names: 'place',
        refuses: (code, body) => isKnown(code, body) || isLabelOf(code, body.lastCartId),
        required: true,
      },
    ],
  });
}
