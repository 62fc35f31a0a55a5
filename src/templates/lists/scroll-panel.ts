import { Component, NgZone, effect, inject, input, signal } from '@angular/core';
import { MatMiniFabButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { DebounceDirective } from '@core/widgets/debounce';

/** Milliseconds for each pixel: slow enough to read along. */
const PACE = 20;

/** Two buttons that keep a long table moving until the same one is pressed again. */
@Component({
  selector: 'scroll-panel',
  imports: [DebounceDirective, MatIcon, MatMiniFabButton, TranslatePipe],
  host: { '[class.selected]': '!!way()' },
  template: `
    @for (button of buttons; track button.way) {
      <button
        mat-mini-fab
        type="button"
        [attr.aria-pressed]="way() === button.way"
        [attr.aria-label]="button.name | translate"
        debounce
        (debounceClick)="toggle(button.way)"
      >
        <mat-icon>{{ button.icon }}</mat-icon>
      </button>
    }
  `,
  styles: `
    :host {
      position: absolute;
      right: 12px;
      bottom: 60px;
      display: grid;
      gap: 8px;
      opacity: 0.2;
    }

    :host(.selected) {
      opacity: 1;
    }
  `,
})
export class ScrollPanel {
  readonly table = input.required<HTMLElement>();
  /** The arrows show where the rows go: up, until the last one is in sight. */
  readonly buttons = [
    { way: 1, icon: 'keyboard_arrow_up', name: 'Up' },
    { way: -1, icon: 'keyboard_arrow_down', name: 'Down' },
  ];
  readonly way = signal(0);

  constructor() {
    const zone = inject(NgZone);
    effect(onCleanup => {
      const [table, way] = [this.table(), this.way()];
      if (!way) return;
      const timer = zone.runOutsideAngular(() => setInterval(() => table.scrollBy(0, way), PACE));
      onCleanup(() => clearInterval(timer));
    });
  }

  toggle(way: number): void {
    this.way.update(running => (running === way ? 0 : way));
  }
}
