import { Component } from '@angular/core';
import { FlowPage } from '../family/flow-page';
import { GeneratedPage } from '../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../family/page-frame';
import { formPage } from '../family/page-view';

@FlowPage('VelkorNextHandset', 'ReceivingPreferencePage')
@Component({ selector: 'receiving-preference-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReceivingPreferencePage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:ReceivingPreferencePage'>('Receiving Preference', {
    name: 'ReceivingPrefForm',
    entries: [
      {
        field: 'receivingPrefId',
        label: 'Receiving preference',
        options: 'receivingPrefOptions',
        span: 6,
        required: true,
      },
    ],
  });
}
