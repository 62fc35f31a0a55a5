import { Directive, inject } from '@angular/core';
import { AppConfig } from '@core/state/app-config';
import { AppState } from '@core/state/app-state';

/** The twelve columns in which the fields of a form stand; larger screens have higher rows. */
@Directive({ selector: '.field-grid', host: { '[style.--row-height.px]': 'rowHeight' } })
export class FieldGrid {
  private readonly appState = inject(AppState);
  private readonly styles = inject(AppConfig).styles;

  protected get rowHeight(): number {
    const { handSet, webScreen } = this.styles;
    return (this.appState.isHandset ? handSet : webScreen).rowHeight;
  }
}
