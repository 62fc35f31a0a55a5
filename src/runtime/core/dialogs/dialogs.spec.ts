import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { Dialogs } from './dialogs';
import { provideTranslateService } from '@ngx-translate/core';

@Component({ template: 'Cancel the check-in?' })
class Question {}

it('takes its questions along when the operator leaves the work', async () => {
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
    ],
  });
  const dialogs = TestBed.inject(Dialogs);
  const answers = Promise.all([dialogs.showModal(Question, 'Confirm'), dialogs.openPopover(Question, {})]);
  const onScreen = () => document.querySelectorAll('ng-component').length;
  await vi.waitFor(() => expect(onScreen()).toBe(2));
  dialogs.letGo();
  expect(await answers).toEqual([undefined, undefined]);
  expect(onScreen()).toBe(0);
});
