import { Component } from '@angular/core';
import { FlowPage } from '../family/flow-page';
import { GeneratedPage } from '../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../family/page-frame';
import { formPage } from '../family/page-view';

@FlowPage('VelkorNextHandset', 'LPNPage')
@Component({ selector: 'lpn-page', imports: [PageFrame], template: PAGE_FRAME })
export class LPNPage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:LPNPage'>('LPN', {
    name: 'LPNForm',
    entries: [{ field: 'LPN', label: 'Pallet Id', span: 6, required: true }],
  });
}
