/*
 * Declares two stock searches that share title, frame and base class. They differ in the quick
 * find that they name and in the page name under which they are registered.
 */
import { Component } from '@angular/core';
import { FlowPage, GeneratedPage, PAGE_FRAME, PageFrame, quickFindPage } from '../family';

@FlowPage('VelkorNextHandset', 'LocationInventoryPage')
@Component({ selector: 'location-inventory-page', imports: [PageFrame], template: PAGE_FRAME })
export class LocationInventoryPage extends GeneratedPage {
  readonly view = quickFindPage('Inventory', 'LocationInventoryQuickFind');
}

@FlowPage('VelkorNextHandset', 'LocationInventoryOverviewPage')
@Component({ selector: 'location-inventory-overview-page', imports: [PageFrame], template: PAGE_FRAME })
export class LocationInventoryOverviewPage extends GeneratedPage {
  /**
   * The title is the same as above on purpose of neither name: only the quick find decides which
   * search this is.
   */
  readonly view = quickFindPage('Inventory', 'LocationInventoryOverviewQuickFind');
}
