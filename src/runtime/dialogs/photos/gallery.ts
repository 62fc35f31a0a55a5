/*
 * Shows the caller's photos as slots and lets the operator take, preview and delete them through
 * calls to the media service. Taking a photo and deleting one both wait for a reply under the
 * widget's correlation id; the reply then fills the slot's record or queues its position for
 * removal. The records and the array are changed in place, and listDataSubject passes the same
 * array on when slots are added or removed. The settings must be taken first in ngOnInit, because
 * the template context copies several of them.
 */
import { AsyncPipe } from '@angular/common';
import { Component, inject, type OnDestroy, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { ReplaySubject, Subject, auditTime, buffer } from 'rxjs';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { FlowService } from '@core/flow/flow-service';
import { hostKind } from '@core/host/phone-shell';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { ResponseMessage, isSuccess } from '@core/records/reply';
import { BuiltInComponent } from '@core/registry/markers';
import { NamedTemplateDirective } from '@core/registry/named-template-directive';
import { TemplateInjectDirective } from '@core/registry/template-inject';
import { AppConfig } from '@core/state/app-config';
import type { PhotoSource } from '@platform/media-methods';
import { PhotoWidget, type MediaOptions } from './photo-widget';

const MEDIA = 'Runtime.pub.crossplatform.media.service';

const isInShell = (): boolean => hostKind() === 'phone-shell';

/** A row of photos that ends in an empty slot for the next one. It works through the media service alone. */
@BuiltInComponent('Widget', 'pub.component:GalleryComponent')
@RuntimeMixin
@Component({
  selector: 'widget-gallery',
  imports: [AsyncPipe, MatIcon, NamedTemplateDirective, TemplateInjectDirective, TranslatePipe],
  templateUrl: './gallery.html',
  styleUrl: './gallery.scss',
})
export class GalleryComponent extends PhotoWidget implements OnInit, OnDestroy {
  /** The caller's own list, changed in place. */
  listData: PhotoSource[] = [];
  /** Photos cannot be deleted. */
  readonly = false;
  /** No slot is added beyond this many; 0 sets no limit. */
  maxCount = 0;
  /** The width of a slot, in twelfths of the row. */
  colspan = 4;
  /** What is asked of the phone shell's camera. */
  mediaOptions: MediaOptions = { width: 640, height: 480 };
  correlationId = this.uuid();
  /**
   * As own fields of the widget, the node paths can be replaced by the settings; takeSettings sets
   * only keys that the widget already has.
   */
  nodePath = `${MEDIA}:takePhoto`;
  previewNodePath = `${MEDIA}:previewPhoto`;
  galleryContext: object = {};
  protected readonly noPhoto = 'assets/images/add_a_photo.svg';
  /**
   * Keeps the latest list for a template that subscribes after ngOnInit has already sent it.
   */
  private readonly listDataSubject = new ReplaySubject<PhotoSource[]>(1);
  /** Gives its type to what the template takes from its context. */
  protected readonly slotsOf = (listData: ReplaySubject<PhotoSource[]>) => listData;
  private readonly resetEventEmitter = new Subject<number>();
  private readonly flowService = inject(FlowService);
  private readonly receiver = inject(AppMessageReceiver);
  private readonly appConfig = inject(AppConfig);
  private stopListening?: () => void;

  ngOnInit(): void {
    this.takeSettings();
    const { _, correlationId, mediaOptions, colspan, listDataSubject: listData } = this;
    const settings = { correlationId, mediaOptions, colspan, readonly: !!this.readonly };
    // In this context listData is the subject, while the array itself is reached through
    // $implicit. The other settings are copies, so a later change to colspan on the widget does
    // not change the context's colspan.
    this.galleryContext = { _, Math, $implicit: this, listData, ...settings };
    this.showSlots();
    // The first position opens a window of normalDuration and later ones do not prolong it. The
    // list is not spliced by deletions inside the window, so the positions gathered there all
    // refer to the same state of it.
    const windowEnds = this.resetEventEmitter.pipe(auditTime(this.appConfig.normalDuration));
    this.resetEventEmitter
      .pipe(buffer(windowEnds), takeUntilDestroyed(this.destroyRef))
      .subscribe(positions => this.onReset(positions));
    this.reportToHost();
  }

  ngOnDestroy(): void {
    this.dispose();
  }

  processPhoto(slot: PhotoSource): Promise<void> {
    return slot.src ? this.showPhoto(slot) : this.startTakingPhoto(slot);
  }

  showPhoto(value: PhotoSource): Promise<void> {
    return this.invoke(this.previewNodePath, { value });
  }

  startTakingPhoto(slot: PhotoSource): Promise<void> {
    return isInShell() ? this.invokeInputService(slot) : this.invokeBrowserInputService(slot);
  }

  invokeInputService(value: PhotoSource): Promise<void> {
    return this.ask({ options: this.mediaOptions, value }, reply => this.onInputComplete(value, reply));
  }

  /** The browser's camera sizes itself. */
  invokeBrowserInputService(value: PhotoSource): Promise<void> {
    return this.ask({ value }, reply => this.onBrowserInputComplete(value, reply));
  }

  onInputComplete(slot: PhotoSource, { code, data }: ResponseMessage<PhotoSource>): void {
    this.dispose();
    if (!isSuccess(code)) return;
    // This has to run before the assignment below, while the slot still shows whether it was
    // empty. Filling an empty slot adds the next one; a new picture for a filled slot adds none.
    if (!slot.src && data?.src) this.createNew();
    Object.assign(slot, data);
  }

  onBrowserInputComplete(slot: PhotoSource, reply: ResponseMessage<PhotoSource>): void {
    this.onInputComplete(slot, reply);
  }

  /** Deletes a photo; `copy` is one of its slot, with the slot's position as `index`. */
  async resetInputService(copy: PhotoSource): Promise<void> {
    const isSure = await this.doInvocation<boolean>(
      'Runtime.pub.art.service:showBasicConfirm',
      {
        title: 'Whether to delete',
        text: 'Do you want to delete the photo?',
        data: { OKText: 'Yes', CancelText: 'No' },
      },
      { runInBackground: true },
    );
    if (!isSure) return;
    // A photo with the http scheme is taken off the list without asking the media service, by way
    // of a success reply made here. A copy with another scheme and no address is left alone.
    if (copy.scheme === 'http') this.onResetComplete(copy, ResponseMessage.onSuccess());
    else if (copy.src)
      await this.ask({ options: { resetFlag: true }, value: copy }, reply =>
        this.onResetComplete(copy, reply),
      );
  }

  /**
   * Looks for the photo's address at or before its old position, nearest first, so that of two
   * equal addresses the closer one is taken. If a copy has index 2 and the photo before it has
   * since gone, [a, b, c] has become [a, c]; the search covers both and finds c at 1.
   */
  onResetComplete(copy: PhotoSource, { code }: ResponseMessage): void {
    this.dispose();
    if (!isSuccess(code)) return;
    // While the operator was asked, an earlier deletion may have moved the photo forward.
    const position = this.listData
      .slice(0, copy.index! + 1)
      .map(({ src }) => src)
      .lastIndexOf(copy.src);
    // The address is cleared only now, because the search above compares with it.
    delete copy.src;
    if (position >= 0) this.resetEventEmitter.next(position);
  }

  /** From the back, so that each position still means its slot. The last slot stays, empty. */
  onReset(positions: readonly number[]): void {
    // Two deletions of the same slot count once. Positions [1, 3, 1] become [3, 1]; taking 1 out
    // first would move the photo at 3 to 2, and the wrong slot would go.
    for (const position of [...new Set(positions)].sort((a, b) => b - a)) {
      Object.assign(this.listData[position], { src: null });
      if (position < this.listData.length - 1) this.listData.splice(position, 1);
    }
    // A list that was full gets its empty slot back here: with maxCount 3 and three photos,
    // deleting the first leaves two, and a third, empty slot is added.
    this.showSlots();
  }

  createNew(): void {
    const { listData, maxCount } = this;
    // A limit that is 0 or not a number never stops a new slot.
    if (typeof maxCount === 'number' && maxCount && listData.length >= maxCount) return;
    listData.push(isInShell() ? { scheme: 'app', src: '' } : { scheme: 'video' });
    this.listDataSubject.next(listData);
  }

  dispose(): void {
    this.stopListening?.();
    this.stopListening = undefined;
  }

  protected showNoPhoto(image: HTMLImageElement): void {
    // The check keeps a placeholder that fails to load from being set again and again. It compares
    // the end only, because the src property of an image gives the full address.
    if (!image.src.endsWith(this.noPhoto)) image.src = this.noPhoto;
  }

  private showSlots(): void {
    if (!this.listData.length || this.listData.at(-1)!.src) this.createNew();
    this.listDataSubject.next(this.listData);
  }

  /** Only the answer to the latest question counts. */
  private ask(body: object, take: (reply: ResponseMessage<PhotoSource>) => void): Promise<void> {
    const { correlationId } = this;
    // The earlier listener goes first, since both would listen under the same id. The new one is
    // in place before the call starts, so even an immediate reply finds it.
    this.dispose();
    this.stopListening = this.receiver.addCorrelationListener(
      correlationId,
      ({ response }) => take(response),
      this,
    );
    return this.invoke(this.nodePath, { correlationId, ...body });
  }

  /**
   * A failure is shown here and not passed on, so the promise also resolves when the call has
   * failed.
   */
  private invoke(nodePath: string, body: object): Promise<void> {
    return this.flowService
      .doInvocation(nodePath, this.message, body)
      .catch(failure => this.showFailure(failure));
  }
}
