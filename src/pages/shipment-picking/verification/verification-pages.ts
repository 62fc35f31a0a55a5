/*
 * Wraps the four verification components as pages that the flow can open. The pages hold no logic
 * of their own: FlowPage ties a class to the flow and the page name, PAGE_FRAME is the common
 * template, and pageletPage joins a title with the component to show. The page names are also the
 * ends of the contract keys that the components take their bodies from, so the two have to be
 * changed together.
 */
import { Component } from '@angular/core';
import { FlowPage, GeneratedPage, PAGE_FRAME, PageFrame, pageletPage } from '../../family';
import { OrlendPickingGroupVerificationComponent } from './picking-group-verification';
import { OrlendPickingVerificationComponent } from './picking-verification';
import { OrlendTransitiveLocationGroupPutawayComponent } from './transitive-location-group-putaway';
import { OrlendTransitiveLocationPutawayComponent } from './transitive-location-putaway';

@FlowPage('OrlendReceivingNextHandset', 'OrlendPickingGroupVerificationPage')
@Component({ selector: 'orlend-picking-group-verification-page', imports: [PageFrame], template: PAGE_FRAME })
export class OrlendPickingGroupVerificationPage extends GeneratedPage {
  /**
   * The shorthand property passes the class under its own name, so renaming the component also
   * renames this key.
   */
  readonly view = pageletPage('Task execution', { OrlendPickingGroupVerificationComponent });
}

@FlowPage('OrlendReceivingNextHandset', 'OrlendPickingVerificationPage')
@Component({ selector: 'orlend-picking-verification-page', imports: [PageFrame], template: PAGE_FRAME })
export class OrlendPickingVerificationPage extends GeneratedPage {
  readonly view = pageletPage('Task execution', { OrlendPickingVerificationComponent });
}

@FlowPage('OrlendReceivingNextHandset', 'OrlendTransitiveLocationGroupPutawayPage')
@Component({
  selector: 'orlend-transitive-location-group-putaway-page',
  imports: [PageFrame],
  template: PAGE_FRAME,
})
export class OrlendTransitiveLocationGroupPutawayPage extends GeneratedPage {
  /**
   * The page for one detail has the same title, so the title does not tell which of the two is
   * open.
   */
  readonly view = pageletPage('Put to transitive location', {
    OrlendTransitiveLocationGroupPutawayComponent,
  });
}

@FlowPage('OrlendReceivingNextHandset', 'OrlendTransitiveLocationPutawayPage')
@Component({
  selector: 'orlend-transitive-location-putaway-page',
  imports: [PageFrame],
  template: PAGE_FRAME,
})
export class OrlendTransitiveLocationPutawayPage extends GeneratedPage {
  readonly view = pageletPage('Put to transitive location', { OrlendTransitiveLocationPutawayComponent });
}
