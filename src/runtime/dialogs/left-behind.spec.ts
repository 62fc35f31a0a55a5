/*
 * Checks that letting go of the dialogs ends a confirm question and a popover that are both still
 * unanswered. Both must settle with undefined, so that no caller waits forever, and nothing may
 * remain in the overlay container.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { DIALOG_COMPONENTS } from '@core/common/dialog-components';
import { Dialogs } from '@core/common/dialogs';
import { provideTranslateService } from '@ngx-translate/core';
import { dialogComponents } from './dialog-components';

@Component({ template: 'Filter' })
class Filter {}

it('takes its questions along when the operator leaves the work', async () => {
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: DIALOG_COMPONENTS, useValue: dialogComponents },
      { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
    ],
  });
  const dialogs = TestBed.inject(Dialogs);
  // Neither is awaited yet, as both stay open until letGo.
  const answers = Promise.all([
    dialogs.showBasicConfirm('Confirm', 'Cancel the check-in?'),
    dialogs.openPopover(Filter, {}),
  ]);
  const onScreen = () => document.querySelector('.cdk-overlay-container')?.textContent ?? '';
  // The question has to be on screen first, or the empty container below would prove nothing.
  await vi.waitFor(() => expect(onScreen()).toContain('Cancel the check-in?'));
  dialogs.letGo();
  expect(await answers).toEqual([undefined, undefined]);
  expect(onScreen()).toBe('');
});
