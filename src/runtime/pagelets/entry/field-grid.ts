import { Directive, inject } from '@angular/core';
import { AppConfig, type RowHeights } from '@core/state/app-config';
import { AppState } from '@core/state/app-state';

/** Gives the height of a row as CSS writes it: that of a hand-held, else that of larger screens, where one is set. */
export function injectRowHeight(key: keyof RowHeights): () => string | undefined {
  const appState = inject(AppState);
  const { styles } = inject(AppConfig);
  return () => {
    const height = (appState.isHandset && styles.handSet[key]) || styles.webScreen[key];
    return height ? `${height}${Number(height) ? 'px' : ''}` : undefined;
  };
}

/** The twelve columns in which the fields of a form stand; larger screens have higher rows. */
@Directive({ selector: '.field-grid', host: { '[style.--row-height]': "rowHeight() ?? '8.33333%'" } })
export class FieldGrid {
  protected readonly rowHeight = injectRowHeight('rowHeight');
}
