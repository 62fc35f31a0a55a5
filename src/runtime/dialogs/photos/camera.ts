/*
 * Shows the live picture of the camera in a video element and freezes it on a canvas when the
 * camera is stopped. The settings are taken first, since the wanted size goes into the request to
 * the camera, which starts once the view is there. The open stream doubles as the state: the
 * template switches between video and canvas by it. When the host prompts for completion, the
 * camera is stopped if need be and the canvas goes out as a JPEG data URL.
 */
import {
  Component,
  inject,
  viewChild,
  type AfterViewInit,
  type ElementRef,
  type OnDestroy,
  type OnInit,
} from '@angular/core';
import { MatFabButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { Throttles } from '@core/common/throttles';
import { later } from '@core/events/timing';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType, PublisherEventType, type PublisherEvent } from '@core/records/events';
import { BuiltInComponent } from '@core/registry/markers';
import { AppState } from '@core/state/app-state';
import { DebounceDirective } from '@core/widgets/debounce';
import { PhotoWidget, type MediaOptions } from './photo-widget';

/**
 * The web is asked about first, so a handset's browser gets the large size too.
 */
function pictureSizeOn({ isWeb, isHandset }: AppState): MediaOptions {
  if (isWeb) return { width: 1024, height: 768 };
  return isHandset ? { width: 400, height: 400 } : { width: 640, height: 480 };
}

type OlderCamera = (
  wanted: MediaStreamConstraints,
  opened: (stream: MediaStream) => void,
  refused: (failure: unknown) => void,
) => void;

/** Older web views know the camera by a prefixed name only. */
async function openCamera(video: MediaTrackConstraints): Promise<MediaStream> {
  if (navigator.mediaDevices?.getUserMedia) return navigator.mediaDevices.getUserMedia({ video });
  const { getUserMedia, webkitGetUserMedia, mozGetUserMedia } = navigator as Navigator &
    Record<string, OlderCamera | undefined>;
  // These take callbacks instead of returning a promise.
  const older = getUserMedia ?? webkitGetUserMedia ?? mozGetUserMedia;
  if (!older) throw new Error('Function not supported.');
  // Taken off navigator, the function would lose its this, so it is called with it.
  return new Promise((opened, refused) => older.call(navigator, { video }, opened, refused));
}

/** Takes a photo where no phone shell does: it shows the camera's picture, and keeps the one it is stopped at. */
@BuiltInComponent('Widget', 'pub.component:CameraComponent')
@RuntimeMixin
@Component({
  selector: 'widget-camera',
  imports: [DebounceDirective, MatFabButton, MatIcon, TranslatePipe],
  template: `
    <video #viewfinder autoplay playsinline [style.flex]="cameraStyles" [hidden]="!isCameraOpened"></video>
    <canvas #picture [style.flex]="cameraStyles" [hidden]="isCameraOpened"></canvas>
    <button
      mat-fab
      type="button"
      class="toggleButton"
      [attr.aria-label]="'Camera' | translate"
      [attr.aria-pressed]="isCameraOpened"
      debounce
      (debounceClick)="toggleCamera($event)"
    >
      <mat-icon>camera</mat-icon>
    </button>
  `,
  styleUrl: './camera.scss',
  host: { '[style.max-width.px]': 'mediaWidth', '[style.max-height.px]': 'mediaHeight' },
})
export class CameraComponent extends PhotoWidget implements OnInit, AfterViewInit, OnDestroy {
  /**
   * A default that the opener's settings may replace in ngOnInit.
   */
  mediaOptions = pictureSizeOn(inject(AppState));
  /** What is asked of the camera; the size of the picture is added. */
  video: MediaTrackConstraints = { advanced: [] };
  private stream?: MediaStream;
  /** The browser may ask the operator first. */
  private isOpening = false;
  private readonly viewfinder = viewChild.required<ElementRef<HTMLVideoElement>>('viewfinder');
  private readonly picture = viewChild.required<ElementRef<HTMLCanvasElement>>('picture');
  /**
   * Taps pass through this throttle, whose subscription ends with the widget.
   */
  private readonly toggles = inject(Throttles).createThrottle(this.doToggleCamera, this);

  get isCameraOpened(): boolean {
    return !!this.stream;
  }

  get mediaWidth(): number | undefined {
    return this.mediaOptions.width;
  }

  get mediaHeight(): number | undefined {
    return this.mediaOptions.height;
  }

  get cameraStyles(): string {
    return `1 1 ${this.mediaWidth}px`;
  }

  ngOnInit(): void {
    // This comes before the sizes are read, or the camera would be asked for the default size.
    this.takeSettings();
    const { width, height } = this.mediaOptions;
    if (typeof width === 'number' && typeof height === 'number') {
      const aspectRatio = Number((width / height).toFixed(4));
      // Other wishes such as facingMode stay, while a given advanced list is replaced. 1024 by 768
      // adds an aspect ratio of 1.3333.
      this.video = { ...this.video, advanced: [{ width }, { height }, { aspectRatio }] };
    }
    this.reportToHost();
  }

  ngAfterViewInit(): void {
    // The widget may be gone by then, which doStartCamera checks.
    later(() => this.doStartCamera());
  }

  /** A cancelled photo must not leave the camera and its light on. */
  ngOnDestroy(): void {
    this.toggles.subscription.unsubscribe();
    this.release();
  }

  toggleCamera(click?: Event): void {
    click?.stopPropagation();
    this.toggles.subject.next();
  }

  async doToggleCamera(): Promise<void> {
    if (this.isCameraOpened) this.doStopCamera();
    else await this.doStartCamera();
  }

  async doStartCamera(): Promise<void> {
    // A second start during the browser's question would overwrite the first stream, and nothing
    // could stop that one any more.
    if (this.isCameraOpened || this.isOpening || this.destroyRef.destroyed) return;
    this.isOpening = true;
    try {
      this.stream = await openCamera(this.video);
      // If the widget went away during the question, ngOnDestroy found no stream to release, so it
      // is done here.
      if (this.destroyRef.destroyed) this.release();
      else this.viewfinder().nativeElement.srcObject = this.stream;
    } catch (failure) {
      this.showFailure(failure);
    } finally {
      // After a refusal too, so that the button can try again.
      this.isOpening = false;
    }
  }

  /** The picture is taken first: some web views show none once the camera is released. */
  doStopCamera(): void {
    if (!this.isCameraOpened) return;
    const { videoWidth, videoHeight } = this.viewfinder().nativeElement;
    // The camera may give more than was asked for, and the screen may show less.
    const { width = videoWidth, height = videoHeight } = this.mediaOptions;
    // The picture keeps its proportions and is never enlarged. 1920 by 1080 for a wanted 640 by
    // 480 gives min(1, 0.333, 0.444), thus 640 by 360.
    const scale = Math.min(1, width / videoWidth, height / videoHeight);
    // The width is 0 until the video knows its size; the canvas then keeps what it holds.
    if (videoWidth) this.capture(videoWidth * scale, videoHeight * scale);
    this.release();
  }

  capture(width: number, height: number): void {
    // Setting the size clears a canvas, so it must come before the drawing.
    const canvas = Object.assign(this.picture().nativeElement, { width, height });
    canvas.getContext('2d')?.drawImage(this.viewfinder().nativeElement, 0, 0, width, height);
  }

  onSubmit(): void {
    // 1 is the highest JPEG quality.
    const src = this.picture().nativeElement.toDataURL('image/jpeg', 1);
    this.onHandle.emit({ type: PageletEventType.NAVIGATION_NEXT, data: { src, scheme: 'video' } });
  }

  protected override async handleEvent(event: PublisherEvent): Promise<void> {
    if (event.type !== PublisherEventType.PROMPT_COMPLETE) return super.handleEvent(event);
    // Stopping draws the current picture, which onSubmit then reads. If the camera is already
    // stopped, this does nothing and the kept picture goes out.
    this.doStopCamera();
    this.onSubmit();
  }

  private release(): void {
    // Dropping the stream alone would not switch the camera off; its tracks have to be stopped. A
    // second call finds no stream and does nothing.
    for (const track of this.stream?.getTracks() ?? []) track.stop();
    this.stream = undefined;
  }
}
