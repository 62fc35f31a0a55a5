import { NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import {
  Component,
  DestroyRef,
  EventEmitter,
  Injector,
  inject,
  type TemplateRef,
  type Type,
} from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { componentInjector } from '@core/dialogs/popover';
import {
  PageletEventType,
  PublisherEventType,
  type PageletEvent,
  type PublisherEvent,
} from '@core/records/events';
import { mixinHelpers } from '@core/records/collection';
import { Subject } from 'rxjs';
import { DialogFrame, type DialogAction } from './dialog-frame';

export interface ConfirmModalData {
  title: string;
  componentType?: Type<unknown>;
  contentTemplate?: TemplateRef<unknown>;
  /** The input values of the hosted content. */
  body?: Record<string, unknown>;
  /** OK closes the dialog without asking the content. */
  isolate?: boolean;
  pageletPublisher?: Subject<PublisherEvent>;
}

/** A confirm frame round a component or template; without `isolate` the content says when it is done. */
@Component({
  selector: 'basic-confirm-modal-dialog',
  imports: [DialogFrame, NgComponentOutlet, NgTemplateOutlet],
  template: `
    <dialog-frame [title]="data.title" [actions]="actions">
      @if (data.componentType) {
        <ng-container *ngComponentOutlet="data.componentType; injector: contentInjector" />
      } @else if (data.contentTemplate) {
        <ng-container *ngTemplateOutlet="data.contentTemplate; context: templateContext" />
      }
    </dialog-frame>
  `,
})
export class BasicConfirmModalDialog {
  readonly data = inject<ConfirmModalData>(MAT_DIALOG_DATA);
  private readonly dialog = inject(MatDialogRef);

  /** Belongs to the caller when the caller gave it. */
  readonly pageletPublisher = this.data.pageletPublisher ?? new Subject<PublisherEvent>();
  readonly onHandle = new EventEmitter<PageletEvent>();
  private readonly channels = { pageletPublisher: this.pageletPublisher, onHandle: this.onHandle };

  readonly contentInjector = componentInjector(inject(Injector), { ...this.channels, ...this.data.body });
  readonly templateContext = {
    ...this.data.body,
    title: undefined,
    _: mixinHelpers(),
    Math,
    $implicit: this,
    ...this.channels,
  };

  readonly actions: DialogAction[] = [
    { icon: 'check', label: 'OK', run: () => this.complete() },
    { icon: 'close', label: 'Cancel', run: () => this.dialog.close(false) },
  ];

  constructor() {
    const subscription = this.onHandle.subscribe(event => this.onPageLetEvent(event));
    inject(DestroyRef).onDestroy(() => subscription.unsubscribe());
  }

  complete(): void {
    if (this.data.isolate) this.dialog.close(true);
    else this.triggerComponentCompletion();
  }

  triggerComponentCompletion(): void {
    this.publishToComponent({ type: PublisherEventType.PROMPT_COMPLETE });
  }

  invokeOnPageletComponent(functionName: string, ...args: unknown[]): void {
    this.publishToComponent({ type: PublisherEventType.INVOKE, data: { functionName, args } });
  }

  publishToComponent(event: PublisherEvent): void {
    this.pageletPublisher.next(event);
  }

  onPageLetEvent({ type, data }: PageletEvent): void {
    if (type === PageletEventType.NAVIGATION_NEXT) this.dialog.close(data);
  }
}
