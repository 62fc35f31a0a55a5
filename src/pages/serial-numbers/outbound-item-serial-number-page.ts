/*
 * Shows OutboundItemSerialNumberComponent in the shared page frame, under the same title as the
 * page for arriving goods; the two differ in the capture they name.
 */
import { Component } from '@angular/core';
import { FlowPage, GeneratedPage, PAGE_FRAME, PageFrame, pageletPage } from '../family';
import { OutboundItemSerialNumberComponent } from './outbound-item-serial-number';

@FlowPage('VelkorNextHandset', 'OutboundItemSerialNumberPage')
@Component({ selector: 'outbound-item-serial-number-page', imports: [PageFrame], template: PAGE_FRAME })
export class OutboundItemSerialNumberPage extends GeneratedPage {
  readonly view = pageletPage('Item Serial Number', { OutboundItemSerialNumberComponent });
}
