/*
 * Shows ItemSerialNumberComponent in the shared page frame; the page only names its title and this
 * one pagelet, and the capture does the work.
 */
import { Component } from '@angular/core';
import { FlowPage, GeneratedPage, PAGE_FRAME, PageFrame, pageletPage } from '../family';
import { ItemSerialNumberComponent } from './item-serial-number';

@FlowPage('VelkorNextHandset', 'ItemSerialNumberPage')
@Component({ selector: 'item-serial-number-page', imports: [PageFrame], template: PAGE_FRAME })
export class ItemSerialNumberPage extends GeneratedPage {
  readonly view = pageletPage('Item Serial Number', { ItemSerialNumberComponent });
}
