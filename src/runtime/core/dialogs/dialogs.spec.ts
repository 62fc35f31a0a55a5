import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { dialogComponents } from '@dialogs/dialog-components';
import { DIALOG_COMPONENTS } from './dialog-components';
import { Dialogs } from './dialogs';
import { provideTranslateService } from '@ngx-translate/core';

@Component({ template: 'Cancel the check-in?' })
class Question {}

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: DIALOG_COMPONENTS, useValue: dialogComponents },
      { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
    ],
  });
});

it('merges equal lines of a toast, unless they are about different things', async () => {
  const dialogs = TestBed.inject(Dialogs);
  const [first, second] = [{}, {}];
  await dialogs.preloadDialogs();
  for (const [text, about] of [['8', first], ['8', second], ['16', second], ['Slow'], ['Slow']] as const)
    void dialogs.showInfo(text, {}, about);
  await vi.waitFor(() => expect(document.querySelector('app-toast span')?.textContent).toBe('8\n16\nSlow'));
});

it('takes its questions along when the operator leaves the work', async () => {
  const dialogs = TestBed.inject(Dialogs);
  const answers = Promise.all([dialogs.showModal(Question, 'Confirm'), dialogs.openPopover(Question, {})]);
  const onScreen = () => document.querySelectorAll('ng-component').length;
  await vi.waitFor(() => expect(onScreen()).toBe(2));
  dialogs.letGo();
  expect(await answers).toEqual([undefined, undefined]);
  expect(onScreen()).toBe(0);
});
