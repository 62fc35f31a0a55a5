import { DestroyRef, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef, MatDialogState } from '@angular/material/dialog';
import { omit } from 'es-toolkit/object';
import { isEqual } from 'es-toolkit/predicate';
import { ReplaySubject, Subject, catchError, defer, firstValueFrom, switchMap, take } from 'rxjs';
import type { PageletHostData } from '@core/dialogs/dialog-data';
import { later } from '@core/events/timing';
import { bodyKeysOf } from '@core/pages/body-keys';
import { HelperBase } from '@core/pages/helper-base';
import type { PageletInit } from '@core/pages/page-base';
import { PublisherEventType, type PageletEvent, type PublisherEvent } from '@core/records/events';
import { FlowMessage } from '@core/records/flow-message';
import { deepCopy } from '@core/records/merge';
import { AppConfig } from '@core/state/app-config';

/**
 * A dialog that plays the page for a pagelet: it hands over body and message, asks it to complete, and ends
 * with its result. Templates find the fields of the data record on it.
 */
export abstract class PageletHost<Data extends PageletHostData> extends HelperBase {
  readonly data = inject<Data>(MAT_DIALOG_DATA);
  readonly pageletPublisher = this.data.pageletPublisher ?? new Subject<PublisherEvent>();
  readonly pageletInit = new ReplaySubject<PageletInit>(1);
  /** What a template binds its pagelet to. */
  protected readonly pageletWays = {
    pageletInit: this.pageletInit,
    onPageLetEvent: (event: PageletEvent) => this.onPageLetEvent(event),
  };
  private readonly dialog = inject(MatDialogRef);
  private readonly appConfig = inject(AppConfig);
  /** Keeps the newest result for a handler that comes later. */
  private readonly deferDataSubject = new ReplaySubject<unknown>(1);
  /** What the opener's handler is at work on. */
  private inHand?: unknown;
  private readonly closed = firstValueFrom(this.dialog.afterClosed());

  constructor() {
    super();
    bodyKeysOf(this, [])(this.data);
    this.pageletInit.next({ body: this.data.body ?? {}, message: this.data.message ?? new FlowMessage() });
    inject(DestroyRef).onDestroy(() => this.deferDataSubject.complete());
  }

  abstract onPageLetEvent(event: PageletEvent): unknown;

  /** A dialog that fades out has given its answer. */
  protected get isOpen(): boolean {
    return this.dialog.getState() === MatDialogState.OPEN;
  }

  /** The field that the tap on OK has left gets a moment to settle. */
  triggerPageLetCompletion(): void {
    later(() => this.isOpen && this.promptComplete(), this.appConfig.shortDuration);
  }

  invokeOnPageletComponent(functionName: string, ...args: unknown[]): void {
    // A pagelet that lies at a path takes only what is meant for that path.
    const { propertyPath } = this.data.body ?? {};
    const data = { functionName, args, ...(!!propertyPath && { propertyPath }) };
    this.publishToPageletComponent({ type: PublisherEventType.INVOKE, data });
  }

  publishToPageletComponent(event: PublisherEvent): void {
    this.pageletPublisher.next(event);
  }

  close(result?: unknown): void {
    if (!this.isOpen) return;
    if (!this.data.deferClose) return this.dialog.close(result);
    // A second tap on OK brings the same result once more.
    if (result != null && isEqual(result, this.inHand)) return;
    this.inHand = deepCopy(result);
    this.deferDataSubject.next(result);
  }

  /** Only the outcome for the newest result counts; after a failure the operator may try again. */
  async handleEvent(handler: (result: unknown) => unknown): Promise<void> {
    const handle = (result: unknown) =>
      defer(async () => result == null || handler(result)).pipe(
        catchError(failure => {
          this.inHand = undefined;
          return this.showObservableError(failure);
        }),
      );
    this.deferDataSubject.pipe(switchMap(handle), take(1)).subscribe(() => this.dialog.close());
    await this.closed;
  }

  protected promptComplete(): void {
    this.publishToPageletComponent({ type: PublisherEventType.PROMPT_COMPLETE });
  }

  /** What a hosted template is drawn with: the body without the `hidden` keys, and what the dialog adds. */
  protected contextOf(hidden: readonly string[], added: object): Record<string, unknown> {
    return {
      ...omit(this.data.body ?? {}, hidden),
      _: this._,
      Math,
      $implicit: this,
      pageletPublisher: this.pageletPublisher,
      ...added,
    };
  }
}
