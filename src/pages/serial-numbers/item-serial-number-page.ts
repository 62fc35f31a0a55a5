import { Component } from '@angular/core';
import { FlowPage } from '../family/flow-page';
import { GeneratedPage } from '../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../family/page-frame';
import { pageletPage } from '../family/page-view';
import { ItemSerialNumberComponent } from './item-serial-number';

@FlowPage('VelkorNextHandset', 'ItemSerialNumberPage')
@Component({ selector: 'item-serial-number-page', imports: [PageFrame], template: PAGE_FRAME })
export class ItemSerialNumberPage extends GeneratedPage {
  readonly view = pageletPage('Item Serial Number', { ItemSerialNumberComponent });
}
