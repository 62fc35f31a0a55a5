import { Component } from '@angular/core';
import { FlowPage, GeneratedPage, listPage, PAGE_FRAME, PageFrame, pageletPage } from '../../family';
import { OrlendPickingTaskListComponent } from './picking-task-list';

const project = 'OrlendReceivingNextHandset';

/** The owners of the goods, to choose whose to pick. */
@FlowPage(project, 'OrlendCompanySelectionPage')
@Component({ selector: 'orlend-company-selection-page', imports: [PageFrame], template: PAGE_FRAME })
export class OrlendCompanySelectionPage extends GeneratedPage {
  readonly view = listPage('Company selection', project, 'OrlendCompanySelectionList');
}

/** The three roads to the work: by pick, by order and by load. */
@FlowPage(project, 'OrlendTaskListingPrefSelectionPage')
@Component({
  selector: 'orlend-task-listing-pref-selection-page',
  imports: [PageFrame],
  template: PAGE_FRAME,
})
export class OrlendTaskListingPrefSelectionPage extends GeneratedPage {
  readonly view = listPage('Task listing preference', project, 'OrlendTaskListingPrefList');
}

/** By order: the loads, whose shipments come next. */
@FlowPage(project, 'OrlendGroupedShipmentListPage')
@Component({ selector: 'orlend-grouped-shipment-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class OrlendGroupedShipmentListPage extends GeneratedPage {
  readonly view = listPage('Load selection', project, 'OrlendGroupedShipmentList');
}

/** By pick: the shipments that the server has put together for picking. */
@FlowPage(project, 'OrlendGroupedPickingShipmentListPage')
@Component({
  selector: 'orlend-grouped-picking-shipment-list-page',
  imports: [PageFrame],
  template: PAGE_FRAME,
})
export class OrlendGroupedPickingShipmentListPage extends GeneratedPage {
  readonly view = listPage('', project, 'OrlendGroupedPickingShipmentList');
}

/** The shipments of the chosen load or pick. */
@FlowPage(project, 'OrlendShipmentListPage')
@Component({ selector: 'orlend-shipment-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class OrlendShipmentListPage extends GeneratedPage {
  readonly view = listPage('Shipment selection', project, 'OrlendShipmentList');
}

/** By load: the loads, whose tasks come next. */
@FlowPage(project, 'OrlendLoadListPage')
@Component({ selector: 'orlend-load-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class OrlendLoadListPage extends GeneratedPage {
  readonly view = listPage('Load selection', project, 'OrlendLoadList');
}

/** What is to pick, a row for each item, lot and location. */
@FlowPage(project, 'OrlendGroupedPickingTaskListPage')
@Component({ selector: 'orlend-grouped-picking-task-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class OrlendGroupedPickingTaskListPage extends GeneratedPage {
  readonly view = listPage('Task selection', project, 'OrlendGroupedPickingTaskList');
}

/** The details of a group that waits on its transit location, to take one of them. */
@FlowPage(project, 'OrlendPickingTaskListPage')
@Component({ selector: 'orlend-picking-task-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class OrlendPickingTaskListPage extends GeneratedPage {
  readonly view = pageletPage('Task selection', { OrlendPickingTaskListComponent });
}
