import { Component } from '@angular/core';
import { FlowPage } from '../family/flow-page';
import { GeneratedPage } from '../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../family/page-frame';
import { formPage } from '../family/page-view';

/** The cart, and the position on it, where the goods are placed. */
@FlowPage('VelkorNextHandset', 'ReceivingCartPage')
@Component({ selector: 'receiving-cart-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReceivingCartPage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:ReceivingCartPage'>('Cart', {
    name: 'ReceivingCartForm',
    entries: [
      { field: 'detailCartId', label: 'Cart Id', required: true },
      { field: 'detailCartPos', label: 'Position', required: true },
    ],
  });
}
