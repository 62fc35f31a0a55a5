import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { COMPONENT_CONTROL, type OverlayContext } from '@core/dialogs/popover';
import { AppConfig } from '@core/state/app-config';
import { debounceTime, take } from 'rxjs';

interface HtmlData extends OverlayContext<unknown> {
  html: string;
}

/** The body of a tooltip: a piece of markup, without scripts, that goes a moment after it is told to hide. */
@Component({
  selector: 'safe-html-container',
  template: `<div [innerHTML]="data.html"></div>`,
  styles: `
    div {
      max-width: 304px;
      padding: 8px 12px;
      border-radius: 4px;
      background: var(--ink);
      color: var(--on-ink);
    }
  `,
})
export class SafeHtmlContainer {
  readonly data = inject<HtmlData>(COMPONENT_CONTROL);

  constructor() {
    this.data.overlayEmitter
      .pipe(debounceTime(inject(AppConfig).shortDuration), take(1), takeUntilDestroyed())
      .subscribe(() => this.data.overlayRef.dispose());
  }
}
