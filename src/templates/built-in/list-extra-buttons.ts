/*
 * Draws four icon buttons and passes each click on to the host found in the template's context.
 * The component changes no list itself: a button only names an operation, and `invoke` has the
 * host run it by that name.
 */
import { Component } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageletBase } from '@core/pages/pagelet-base';
import { StoredComponent } from '../store/stored-template';

/** The buttons in the head of a dialog that edit the list below them. */
@Component({
  selector: 'list-extra-buttons',
  imports: [MatIcon, MatIconButton, TranslatePipe],
  template: `
    @for (button of buttons; track button) {
      <button
        mat-icon-button
        type="button"
        [attr.aria-label]="button.label | translate"
        (click)="invoke(button.operation, $event)"
      >
        <mat-icon>{{ button.icon }}</mat-icon>
      </button>
    }
  `,
  styles: ':host { display: flex; }',
})
export class ListExtraButtons extends StoredComponent<Pick<PageletBase, 'invokeOnPageletComponent'>> {
  /**
   * The operations are plain strings, so the compiler does not notice when a method of that name
   * is renamed. The labels are translation keys.
   */
  protected readonly buttons = [
    { icon: 'add_circle', label: 'Add', operation: 'createListItem' },
    { icon: 'remove_circle', label: 'Remove', operation: 'removeListItem' },
    { icon: 'arrow_drop_up', label: 'Move up', operation: 'moveUpListItem' },
    { icon: 'arrow_drop_down', label: 'Move down', operation: 'moveDownListItem' },
  ];

  protected invoke(operation: string, click: Event): void {
    const { host, formNodePath } = this.context();
    // Adding needs the path of the form to open ahead of the click; the others take the click
    // alone.
    const args = operation === 'createListItem' ? [formNodePath, click] : [click];
    void host.invokeOnPageletComponent(operation, ...args);
  }
}
