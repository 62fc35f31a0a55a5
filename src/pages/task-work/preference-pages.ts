/*
 * Declares one form page each for the picking, putaway and replenishment preference. Every form
 * has a single required entry, and `formPage` turns the title and this description into the page's
 * `view`. The entry gives its field and its options by name, so no choices are listed here.
 */
import { Component } from '@angular/core';
import { FlowPage, formPage, GeneratedPage, PAGE_FRAME, PageFrame } from '../family';

@FlowPage('VelkorNextHandset', 'PickingPreferencePage')
@Component({ selector: 'picking-preference-page', imports: [PageFrame], template: PAGE_FRAME })
export class PickingPreferencePage extends GeneratedPage {
  /**
   * The type argument names the page in full for the compiler and is gone at run time, so it has
   * to be kept in step with the decorator by hand. The entry spans 6, half of the 12 that the line
   * forms use for a full-width entry.
   */
  readonly view = formPage<'VelkorNextHandset.KVR.page:PickingPreferencePage'>('Picking Preference', {
    name: 'PickingPrefForm',
    entries: [
      {
        field: 'pickingPrefId',
        label: 'Picking preference',
        options: 'pickingPrefOptions',
        span: 6,
        required: true,
      },
    ],
  });
}

@FlowPage('VelkorNextHandset', 'PutawayPreferencePage')
@Component({ selector: 'putaway-preference-page', imports: [PageFrame], template: PAGE_FRAME })
export class PutawayPreferencePage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:PutawayPreferencePage'>('Putaway Preference', {
    name: 'PutawayPrefForm',
    entries: [
      {
        field: 'putawayPrefId',
        label: 'Putaway preference',
        options: 'putawayPrefOptions',
        span: 6,
        required: true,
      },
    ],
  });
}

@FlowPage('VelkorNextHandset', 'ReplenishmentPreferencePage')
@Component({ selector: 'replenishment-preference-page', imports: [PageFrame], template: PAGE_FRAME })
export class ReplenishmentPreferencePage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:ReplenishmentPreferencePage'>(
    'Replenishment Preference',
    {
      name: 'ReplenishmentPrefForm',
      entries: [
        {
          field: 'replenishmentPrefId',
          label: 'Replenishment Preference',
          options: 'replenishmentPrefOptions',
          span: 6,
          required: true,
        },
      ],
    },
  );
}
