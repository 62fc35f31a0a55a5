import { Component } from '@angular/core';
import { FlowPage, formPage, GeneratedPage, PAGE_FRAME, PageFrame } from '../family';

/** The cart, and the position on it, where the goods are placed. */
@FlowPage('VelkorNextHandset', 'ReceivingCartPage')
@Component({ selector: 'receiving-cart-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReceivingCartPage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:ReceivingCartPage'>('Cart', {
    name: 'ReceivingCartForm',
    entries: [
      { field: 'detailCartId', label: 'Cart Id', names: 'cart', required: true },
      { field: 'detailCartPos', label: 'Position', names: 'place', required: true },
    ],
  });
}
