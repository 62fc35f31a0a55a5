/*
 * Draws the opener's quick find template in a frame and turns its NAVIGATION_NEXT event into the
 * result of the dialog. OK only prompts the pagelet, which then answers with that event; Cancel
 * closes directly with an event of the same type and an empty list.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { QuickFindDialogData } from '@core/dialogs/dialog-data';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType, type PageletEvent } from '@core/records/events';
import { DialogFrame, okAndCancel } from '../dialog-frame';
import { PageletHost } from './pagelet-host';

/**
 * The dialog's own publisher is added to the context after these are left out.
 */
const hiddenKeys = ['title', 'pageletTemplate', 'pageletPublisher', 'pageletConfigurePublisher'];

/** Shows a stored quick find, and ends with the event that holds what was chosen. */
@RuntimeMixin
@Component({
  selector: 'quickfind-component-dialog',
  imports: [DialogFrame, NgTemplateOutlet, TranslatePipe],
  template: `
    <dialog-frame class="wide" [title]="data.title | translate" [actions]="actions">
      <ng-container *ngTemplateOutlet="data.pageletTemplate ?? null; context: context" />
    </dialog-frame>
  `,
})
export class QuickFindComponentDialog extends PageletHost<QuickFindDialogData> {
  readonly context = this.contextOf(hiddenKeys, this.pageletWays);
  readonly actions = okAndCancel(
    () => this.triggerPageLetCompletion(),
    () => this.close(),
  );

  onPageLetEvent(event: PageletEvent): void {
    if (event.type === PageletEventType.NAVIGATION_NEXT) this.close(event);
  }

  /** Cancel has chosen nothing. */
  override close(event: PageletEvent = { type: PageletEventType.NAVIGATION_NEXT, data: [] }): void {
    // Since the result is never missing here, a deferred handler also runs after Cancel.
    super.close(event);
  }
}
