/*
 * Sets up a TestBed with the application's dialogs, so that a test can open them in the document,
 * press their buttons and read the reported errors. The constructor does the wiring; pressing then
 * runs change detection by hand until the wanted button turns up.
 */
import { provideHttpClient } from '@angular/common/http';
import { Injector, provideZoneChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { provideTranslateService } from '@ngx-translate/core';
import { DIALOG_COMPONENTS } from '@core/dialogs/dialog-components';
import { Dialogs } from '@core/dialogs/dialogs';
import { initStaticLocator } from '@core/pages/init-static-locator';
import { errorText } from '@core/records/reply';
import { registerService } from '@core/registry/service-registry';
import { AppConfig } from '@core/state/app-config';
import { dialogComponents } from '@dialogs/dialog-components';

/** The runtime with its real dialogs, and the errors that it shows as a list. */
export class DialogBench {
  readonly errors: string[] = [];

  /** The methods of `service` answer under "Test.service". */
  constructor(service: object = {}) {
    TestBed.configureTestingModule({
      providers: [
        provideZoneChangeDetection(),
        provideHttpClient(),
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
        provideTranslateService(),
        { provide: DIALOG_COMPONENTS, useValue: dialogComponents },
      ],
    });
    // The first inject builds the test module, after which TestBed refuses further configuration,
    // so the providers must be complete by now.
    initStaticLocator(TestBed.inject(Injector));
    registerService('Test.service', () => service);
    TestBed.inject(AppConfig).shortDuration = 1;
    // An error opens no dialog here: its text is recorded and the promise resolves without a
    // button being pressed.
    vi.spyOn(TestBed.inject(Dialogs), 'showError').mockImplementation(
      async failure => void this.errors.push(errorText(failure)),
    );
  }

  get isDialogOpen(): boolean {
    return !!document.querySelector('dialog-frame');
  }

  /** Presses a button of the dialog as soon as it is there. */
  async press(label: string): Promise<void> {
    // An undefined result keeps the wait going; after 4000 ms without a match it rejects, which
    // fails the test.
    const button = await vi.waitUntil(
      () => {
        TestBed.tick();
        const buttons = document.querySelectorAll<HTMLElement>('dialog-frame .actions button');
        // Part of the text is enough and the first match wins, so "Save" would also press an
        // earlier "Save all".
        return [...buttons].find(({ textContent }) => textContent?.includes(label));
      },
      { timeout: 4000 },
    );
    button.click();
  }
}
