import { Component } from '@angular/core';
import { FlowPage } from '../family/flow-page';
import { GeneratedPage } from '../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../family/page-frame';
import { pageletPage } from '../family/page-view';
import { OutboundItemSerialNumberComponent } from './outbound-item-serial-number';

@FlowPage('VelkorNextHandset', 'OutboundItemSerialNumberPage')
@Component({ selector: 'outbound-item-serial-number-page', imports: [PageFrame], template: PAGE_FRAME })
export class OutboundItemSerialNumberPage extends GeneratedPage {
  readonly view = pageletPage('Item Serial Number', { OutboundItemSerialNumberComponent });
}
