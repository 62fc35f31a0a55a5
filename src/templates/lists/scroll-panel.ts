/*
 * Offers an up and a down button and passes each press to the surrounding WorkListComponent, which
 * does the scrolling. The list receives the element to scroll and the button that was pressed.
 */
import { Component, ElementRef, inject, input } from '@angular/core';
import { MatMiniFabButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { DebounceDirective } from '@core/widgets/debounce';
import { WorkListComponent } from '@pagelets/work-list/work-list';

/** Two buttons that keep a long table moving until the same one is pressed again. */
@Component({
  selector: 'scroll-panel',
  imports: [DebounceDirective, MatIcon, MatMiniFabButton, TranslatePipe],
  host: { class: 'scrollControlPanel' },
  template: `
    <button
      mat-mini-fab
      type="button"
      [attr.aria-label]="'Up' | translate"
      debounce
      (debounceClick)="list.toggleScrollUp(scrolled(), panel.children[0])"
    >
      <mat-icon>keyboard_arrow_up</mat-icon>
    </button>
    <button
      mat-mini-fab
      type="button"
      [attr.aria-label]="'Down' | translate"
      debounce
      (debounceClick)="list.toggleScrollDown(scrolled(), panel.children[1])"
    >
      <mat-icon>keyboard_arrow_down</mat-icon>
    </button>
  `,
})
export class ScrollPanel {
  /**
   * The element that moves, not the panel; it is read anew at each press.
   */
  readonly scrolled = input.required<Element>();
  /**
   * Comes by injection, so creating the panel fails where no WorkListComponent is provided.
   */
  protected readonly list = inject(WorkListComponent);
  /**
   * The template takes the buttons by position: child 0 is up, child 1 is down. An element put
   * before them would shift both.
   */
  protected readonly panel: Element = inject(ElementRef).nativeElement;
}
