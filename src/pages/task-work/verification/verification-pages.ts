import { Component } from '@angular/core';
import { FlowPage } from '../../family/flow-page';
import { GeneratedPage } from '../../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../../family/page-frame';
import { pageletPage } from '../../family/page-view';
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

export const taskVerificationPages = [PickingVerificationPage, PutawayVerificationPage];
