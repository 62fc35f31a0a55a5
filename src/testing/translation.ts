import type { Provider } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** Puts «» around every text that was translated, and its values behind it. */
export const markedTranslation: Provider = {
  provide: TranslateService,
  useValue: {
    instant: (key: string, values?: object) =>
      `«${[key, values && JSON.stringify(values)].filter(Boolean).join(' ')}»`,
  },
};
