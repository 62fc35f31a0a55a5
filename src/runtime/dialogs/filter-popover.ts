import { CdkTrapFocus } from '@angular/cdk/a11y';
import { NgTemplateOutlet } from '@angular/common';
import { Component, ElementRef, inject, type TemplateRef } from '@angular/core';
import { merge } from 'rxjs';
import { COMPONENT_CONTROL, escapesFrom, type OverlayContext } from '@core/dialogs/popover';
import type { ConditionHolder } from '@core/holders/condition-holder';
import { Cursor } from '@core/input/cursor';
import { bodyKeysOf } from '@core/pages/body-keys';
import { DialogFrame, type DialogAction } from './dialog-frame';

export interface FilterPopoverData {
  holder: ConditionHolder;
  popoverTemplate: TemplateRef<{ $implicit: FilterPopover }>;
  /** The list's body: the template finds its keys on the popover. */
  body: object;
}

/** Shows the filter form of a column. However it ends, the list filters by what the holder holds then. */
@Component({
  selector: 'filter-popover',
  imports: [DialogFrame, NgTemplateOutlet],
  hostDirectives: [CdkTrapFocus],
  host: { class: 'popover-container' },
  template: `
    <dialog-frame class="headless" title="" [actions]="popoverActions">
      <ng-container *ngTemplateOutlet="popoverTemplate; context: { $implicit: this }" />
    </dialog-frame>
  `,
})
export class FilterPopover {
  readonly #data = inject<FilterPopoverData & OverlayContext<void>>(COMPONENT_CONTROL);
  readonly holder = this.#data.holder;
  readonly popoverTemplate = this.#data.popoverTemplate;
  protected readonly popoverActions: DialogAction[] = [
    { icon: 'search', label: 'Search', run: () => this.doSearch() },
    { icon: 'cancel', label: 'Reset', run: () => this.holder.reset() },
    { icon: 'close', label: 'Close', run: () => this.close() },
  ];

  constructor() {
    bodyKeysOf(this, [])(this.#data.body);
    const element: HTMLElement = inject(ElementRef).nativeElement;
    inject(Cursor).moveTo(() => element);
    // The Enter that has ended the popover must not go on to press the header, which has the cursor by now.
    element.addEventListener('keydown', event => !element.isConnected && event.preventDefault());
    const { overlayRef } = this.#data;
    merge(overlayRef.backdropClick(), escapesFrom(overlayRef)).subscribe(() => this.cancel());
  }

  onEntryComplete(): void {
    this.doSearch();
  }

  doSearch(): void {
    this.close();
  }

  cancel(): void {
    this.close();
  }

  close(): void {
    this.#data.overlayEmitter.emit();
    this.#data.overlayRef.dispose();
  }
}
