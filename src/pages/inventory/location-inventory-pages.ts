import { Component } from '@angular/core';
import { FlowPage } from '../family/flow-page';
import { GeneratedPage } from '../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../family/page-frame';
import { quickFindPage } from '../family/quick-find-page';

@FlowPage('VelkorNextHandset', 'LocationInventoryPage')
@Component({ selector: 'location-inventory-page', imports: [PageFrame], template: PAGE_FRAME })
export class LocationInventoryPage extends GeneratedPage {
  readonly view = quickFindPage('Inventory', 'LocationInventoryQuickFind');
}

@FlowPage('VelkorNextHandset', 'LocationInventoryOverviewPage')
@Component({ selector: 'location-inventory-overview-page', imports: [PageFrame], template: PAGE_FRAME })
export class LocationInventoryOverviewPage extends GeneratedPage {
  readonly view = quickFindPage('Inventory', 'LocationInventoryOverviewQuickFind');
}
