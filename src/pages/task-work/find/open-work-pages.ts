/*
 * Declares the handset's task list and quick-find screens for picking, putaway and replenishment
 * work. Each class adds only a `view`, which `quickFindPage` builds from a title and the name of a
 * quick find; behaviour and markup come from the shared base class and frame template. The page
 * name given to `FlowPage` equals the class name here. The folder's index takes in whatever is
 * exported, so an exported helper would end up among the pages.
 */
import { Component } from '@angular/core';
import { FlowPage, GeneratedPage, PAGE_FRAME, PageFrame, quickFindPage } from '../../family';

@FlowPage('VelkorNextHandset', 'PickingTaskListPage')
@Component({ selector: 'picking-task-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class PickingTaskListPage extends GeneratedPage {
  readonly view = quickFindPage('Picking Task List', 'PickingTaskQuickFind');
}

@FlowPage('VelkorNextHandset', 'PickingCartQuickFindPage')
@Component({ selector: 'picking-cart-quick-find-page', imports: [PageFrame], template: PAGE_FRAME })
export class PickingCartQuickFindPage extends GeneratedPage {
  readonly view = quickFindPage('Cart QuickFind', 'PickingCartQuickFind');
}

@FlowPage('VelkorNextHandset', 'PutawayQuickFindPage')
@Component({ selector: 'putaway-quick-find-page', imports: [PageFrame], template: PAGE_FRAME })
export class PutawayQuickFindPage extends GeneratedPage {
  readonly view = quickFindPage('Putaway QuickFind', 'PutawayTaskQuickFind');
}

@FlowPage('VelkorNextHandset', 'PutawayCartQuickFindPage')
@Component({ selector: 'putaway-cart-quick-find-page', imports: [PageFrame], template: PAGE_FRAME })
export class PutawayCartQuickFindPage extends GeneratedPage {
  /**
   * Has the same title as the picking cart page; the quick find's name tells them apart.
   */
  readonly view = quickFindPage('Cart QuickFind', 'PutawayCartQuickFind');
}

@FlowPage('VelkorNextHandset', 'ReplenishmentTaskListPage')
@Component({ selector: 'replenishment-task-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReplenishmentTaskListPage extends GeneratedPage {
  readonly view = quickFindPage('Replenishment Task List', 'ReplenishmentTaskQuickFind');
}

@FlowPage('VelkorNextHandset', 'ReplenishmentPutawayTaskListPage')
@Component({ selector: 'replenishment-putaway-task-list-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReplenishmentPutawayTaskListPage extends GeneratedPage {
  readonly view = quickFindPage('Replenishment Putaway Task List', 'ReplenishmentPutawayTaskQuickFind');
}
