import { Component } from '@angular/core';
import { FlowPage } from '../../family/flow-page';
import { GeneratedPage } from '../../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../../family/page-frame';
import type { PageView } from '../../family/page-view';
import { OrlendPickingGroupVerificationComponent } from './picking-group-verification';
import { OrlendPickingVerificationComponent } from './picking-verification';
import { OrlendTransitiveLocationGroupPutawayComponent } from './transitive-location-group-putaway';
import { OrlendTransitiveLocationPutawayComponent } from './transitive-location-putaway';

@FlowPage('OrlendReceivingNextHandset', 'OrlendPickingGroupVerificationPage')
@Component({ selector: 'orlend-picking-group-verification-page', imports: [PageFrame], template: PAGE_FRAME })
export class OrlendPickingGroupVerificationPage extends GeneratedPage {
  readonly view: PageView = {
    title: 'Task execution',
    accessor: 'OrlendPickingGroupVerificationComponent',
    content: { component: OrlendPickingGroupVerificationComponent },
  };
}

@FlowPage('OrlendReceivingNextHandset', 'OrlendPickingVerificationPage')
@Component({ selector: 'orlend-picking-verification-page', imports: [PageFrame], template: PAGE_FRAME })
export class OrlendPickingVerificationPage extends GeneratedPage {
  readonly view: PageView = {
    title: 'Task execution',
    accessor: 'OrlendPickingVerificationComponent',
    content: { component: OrlendPickingVerificationComponent },
  };
}

@FlowPage('OrlendReceivingNextHandset', 'OrlendTransitiveLocationGroupPutawayPage')
@Component({
  selector: 'orlend-transitive-location-group-putaway-page',
  imports: [PageFrame],
  template: PAGE_FRAME,
})
export class OrlendTransitiveLocationGroupPutawayPage extends GeneratedPage {
  readonly view: PageView = {
    title: 'Put to transitive location',
    accessor: 'OrlendTransitiveLocationGroupPutawayComponent',
    content: { component: OrlendTransitiveLocationGroupPutawayComponent },
  };
}

@FlowPage('OrlendReceivingNextHandset', 'OrlendTransitiveLocationPutawayPage')
@Component({
  selector: 'orlend-transitive-location-putaway-page',
  imports: [PageFrame],
  template: PAGE_FRAME,
})
export class OrlendTransitiveLocationPutawayPage extends GeneratedPage {
  readonly view: PageView = {
    title: 'Put to transitive location',
    accessor: 'OrlendTransitiveLocationPutawayComponent',
    content: { component: OrlendTransitiveLocationPutawayComponent },
  };
}

export const pickingVerificationPages = [
  OrlendPickingGroupVerificationPage,
  OrlendPickingVerificationPage,
  OrlendTransitiveLocationGroupPutawayPage,
  OrlendTransitiveLocationPutawayPage,
];
