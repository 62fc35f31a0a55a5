import type { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import english from '../assets/i18n/en.json';

/** The terminal has its texts before the first page; here they are an English operator's. */
export function speakEnglish(): void {
  const translator = TestBed.inject(TranslateService);
  translator.setTranslation('en', english);
  translator.use('en');
}

/** Puts «» around every text that was translated, and its values behind it. */
export const markedTranslation: Provider = {
  provide: TranslateService,
  useValue: {
    instant: (key: string, values?: object) =>
      `«${[key, values && JSON.stringify(values)].filter(Boolean).join(' ')}»`,
  },
};
