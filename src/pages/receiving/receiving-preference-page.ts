/*
 * Declares a form page with one required choice, `receivingPrefId`. Its `options` names
 * `receivingPrefOptions` instead of listing values, so the choices are not fixed here.
 */
import { Component } from '@angular/core';
import { FlowPage, formPage, GeneratedPage, PAGE_FRAME, PageFrame } from '../family';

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
