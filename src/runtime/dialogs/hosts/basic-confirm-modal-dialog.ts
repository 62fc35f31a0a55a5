import { NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import { Component, EventEmitter, Injector, inject, type TemplateRef, type Type } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { PageletHostData } from '@core/dialogs/dialog-data';
import { componentInjector } from '@core/dialogs/popover';
import { PageletEventType, type PageletEvent, type PublisherEvent } from '@core/records/events';
import { DialogFrame, okAndCancel } from '../dialog-frame';
import { PageletHost } from './pagelet-host';

export interface ConfirmModalData extends PageletHostData {
  componentType?: Type<unknown>;
  contentTemplate?: TemplateRef<unknown>;
  /** OK closes the dialog without asking the content. */
  isolate?: boolean;
}

/** A confirm frame round a component or template; without `isolate` the content says when it is done. */
@Component({
  selector: 'basic-confirm-modal-dialog',
  imports: [DialogFrame, NgComponentOutlet, NgTemplateOutlet],
  template: `
    <dialog-frame class="wide" [title]="data.title" [actions]="actions">
      @if (data.componentType) {
        <ng-container *ngComponentOutlet="data.componentType; injector: contentInjector" />
      } @else if (data.contentTemplate) {
        <ng-container *ngTemplateOutlet="data.contentTemplate; context: context" />
      }
    </dialog-frame>
  `,
})
export class BasicConfirmModalDialog extends PageletHost<ConfirmModalData> {
  readonly onHandle = new EventEmitter<PageletEvent>();
  readonly context = this.contextOf(['title'], { onHandle: this.onHandle });
  readonly contentInjector = componentInjector(inject(Injector), {
    pageletPublisher: this.pageletPublisher,
    onHandle: this.onHandle,
    ...this.data.body,
  });

  readonly actions = okAndCancel(
    () => this.complete(),
    () => this.close(false),
  );

  constructor() {
    super();
    this.onHandle.pipe(takeUntilDestroyed()).subscribe(event => this.onPageLetEvent(event));
  }

  complete(): void {
    if (this.data.isolate) this.close(true);
    else this.triggerComponentCompletion();
  }

  triggerComponentCompletion(): void {
    this.promptComplete();
  }

  publishToComponent(event: PublisherEvent): void {
    this.publishToPageletComponent(event);
  }

  onPageLetEvent({ type, data }: PageletEvent): void {
    if (type === PageletEventType.NAVIGATION_NEXT) this.close(data);
  }
}
