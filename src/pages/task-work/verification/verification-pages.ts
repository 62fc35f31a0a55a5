/*
 * Declares the picking and the putaway verification page under the names given to FlowPage. Both
 * share the frame and the title and differ in the one pagelet that each passes to pageletPage. The
 * checks and the results come from those pagelets, so nothing about a task line is decided here.
 */
import { Component } from '@angular/core';
import { FlowPage, GeneratedPage, PAGE_FRAME, PageFrame, pageletPage } from '../../family';
import { PickTaskExecutionComponent } from './pick-task-execution';
import { PutawayTaskExecutionComponent } from './putaway-task-execution';

@FlowPage('VelkorNextHandset', 'PickingVerificationPage')
@Component({ selector: 'picking-verification-page', imports: [PageFrame], template: PAGE_FRAME })
export class PickingVerificationPage extends GeneratedPage {
  readonly view = pageletPage('Task execution', { PickTaskExecutionComponent });
}

@FlowPage('VelkorNextHandset', 'PutawayVerificationPage')
@Component({ selector: 'putaway-verification-page', imports: [PageFrame], template: PAGE_FRAME })
export class PutawayVerificationPage extends GeneratedPage {
  readonly view = pageletPage('Task execution', { PutawayTaskExecutionComponent });
}
