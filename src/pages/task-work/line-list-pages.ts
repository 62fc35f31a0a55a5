/*
 * Declares the list pages for task lines and cart contents. Each class passes a title, the flow's
 * name and a list name to `listPage`, and inherits everything else from the shared base class. The
 * two cart lists share a title, so the list name is what distinguishes them.
 */
import { Component } from '@angular/core';
import { FlowPage, GeneratedPage, listPage, PAGE_FRAME, PageFrame } from '../family';

// The open lines of a task, or the groups of lines on a cart: one tap hands a row to the flow.

@FlowPage('VelkorNextHandset', 'PickingTaskDetailListPage')
@Component({ selector: 'picking-task-detail-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class PickingTaskDetailListPage extends GeneratedPage {
  /**
   * Flow and list name recur in the settings key
   * `VelkorNextHandset.KVR.list:PickingTaskDetailList`, under which columns can be set. Renaming
   * the list here alone would part it from such settings.
   */
  readonly view = listPage('Picking Task Detail List', 'VelkorNextHandset', 'PickingTaskDetailList');
}

@FlowPage('VelkorNextHandset', 'PutawayTaskDetailListPage')
@Component({ selector: 'putaway-task-detail-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class PutawayTaskDetailListPage extends GeneratedPage {
  readonly view = listPage('Putaway Task Detail List', 'VelkorNextHandset', 'PutawayTaskDetailList');
}

@FlowPage('VelkorNextHandset', 'ReplenishmentTaskDetailListPage')
@Component({ selector: 'replenishment-task-detail-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReplenishmentTaskDetailListPage extends GeneratedPage {
  readonly view = listPage(
    'Replenishment Task Detail List',
    'VelkorNextHandset',
    'ReplenishmentTaskDetailList',
  );
}

@FlowPage('VelkorNextHandset', 'PickingCartTaskListPage')
@Component({ selector: 'picking-cart-task-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class PickingCartTaskListPage extends GeneratedPage {
  /**
   * Unlike the detail lists, the quantity here is expected in plain eaches: 30 at 12 to a case
   * shows as 30Each.
   */
  readonly view = listPage('Task List', 'VelkorNextHandset', 'PickingCartTaskList');
}

@FlowPage('VelkorNextHandset', 'PutawayCartTaskListPage')
@Component({ selector: 'putaway-cart-task-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class PutawayCartTaskListPage extends GeneratedPage {
  readonly view = listPage('Task List', 'VelkorNextHandset', 'PutawayCartTaskList');
}
