import { Component } from '@angular/core';
import { FlowPage, GeneratedPage, PAGE_FRAME, PageFrame, pageletPage } from '../family';
import { ItemListComponent } from './item-list';

const view = pageletPage('Detail List', { ItemListComponent });

/** The lines of a receipt, to pick the one to work on. */
@FlowPage('VelkorNextHandset', 'ReceivingItemListPage')
@Component({ selector: 'receiving-item-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReceivingItemListPage extends GeneratedPage {
  readonly view = view;
}

/** The same under a name of its own. */
@FlowPage('VelkorNextHandset', 'ItemListPage')
@Component({ selector: 'item-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class ItemListPage extends GeneratedPage {
  readonly view = view;
}
