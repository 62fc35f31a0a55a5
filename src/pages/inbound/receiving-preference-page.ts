/*
 * Asks the operator for one required choice and takes the options from the body. The class adds
 * nothing but the declaration of this form to the frame and base class that it shares with other
 * pages.
 */
import { Component } from '@angular/core';
import type { EntryOption } from '@pagelets/work-form/form-view';
import { FlowPage } from '../family/flow-page';
import { GeneratedPage } from '../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../family/page-frame';
import { formPage } from '../family/page-view';

@FlowPage('VelkorNextHandset', 'ReceivingPreferencePage')
@Component({ selector: 'receiving-preference-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReceivingPreferencePage extends GeneratedPage {
  /**
   * The first type is the body, the second what is entered. `options` names a key of the one and
   * `field` a key of the other, so rename them together.
   */
  readonly view = formPage<{ receivingPrefOptions: EntryOption[] }, { receivingPrefId: number }>(
    'Receiving Preference',
    {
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
    },
  );
}
