import { Component } from '@angular/core';
import type { PageContracts } from '@projects/warehouse/contracts/page-contracts';
import { FlowPage, formPage, GeneratedPage, PAGE_FRAME, PageFrame } from '../family';

type Body = PageContracts['VelkorNextHandset.KVR.page:ReceivingCartPage']['body'];

/** At once: the right label is read next, and shall find its entry. */
const isOther = (code: string, body: Body) => body.isOther?.(code);

/** The cart, and the position on it, where the goods are placed. */
@FlowPage('VelkorNextHandset', 'ReceivingCartPage')
@Component({ selector: 'receiving-cart-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReceivingCartPage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:ReceivingCartPage'>('Cart', {
    name: 'ReceivingCartForm',
    // Where a cart is full, another one is scanned.
    focusField: 'detailCartId',
    entries: [
      { field: 'detailCartId', label: 'Cart Id', names: 'cart', refuses: isOther, required: true },
      { field: 'detailCartPos', label: 'Position', names: 'place', refuses: isOther, required: true },
    ],
  });
}
