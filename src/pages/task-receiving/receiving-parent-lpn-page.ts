import { Component } from '@angular/core';
import { isKnown } from '@projects/warehouse/records/codes';
import { FlowPage, formPage, GeneratedPage, PAGE_FRAME, PageFrame } from '../family';

/** The pallet of the goods, where they bring one along or the server assigns none. */
@FlowPage('VelkorNextHandset', 'ReceivingParentLPNPage')
@Component({ selector: 'receiving-parent-lpn-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReceivingParentLPNPage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:ReceivingParentLPNPage'>('Parent LPN', {
    name: 'ReceivingParentLPNForm',
    entries: [
      { field: 'detailContainerCode', label: 'Pallet Id', names: 'pallet', refuses: isKnown, required: true },
    ],
  });
}
