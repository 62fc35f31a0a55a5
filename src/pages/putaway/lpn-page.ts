/*
 * Asks for the id of a pallet and reports nothing else.
 */
import { Component } from '@angular/core';
import { isKnown } from '@projects/warehouse/records/codes';
import { FlowPage, formPage, GeneratedPage, PAGE_FRAME, PageFrame } from '../family';

@FlowPage('VelkorNextHandset', 'LPNPage')
@Component({ selector: 'lpn-page', imports: [PageFrame], template: PAGE_FRAME })
export class LPNPage extends GeneratedPage {
  /**
   * A code for which `isKnown` holds is refused at the entry. The caption says Pallet Id, but the
   * value is reported as `LPN`.
   */
  readonly view = formPage<'VelkorNextHandset.KVR.page:LPNPage'>('LPN', {
    name: 'LPNForm',
    entries: [
      { field: 'LPN', label: 'Pallet Id', names: 'pallet', refuses: isKnown, span: 6, required: true },
    ],
  });
}
