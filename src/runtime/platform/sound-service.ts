import { HttpClient } from '@angular/common/http';
import { Injectable, inject, type OnDestroy } from '@angular/core';
import { firstValueFrom, of, switchMap, tap, type Observable } from 'rxjs';

export const PLAYING_STATE = 0;
export const FINISHED_STATE = 1;

/** Older web views know the audio interface by its prefixed names only. */
const webView = globalThis as typeof globalThis & {
  webkitAudioContext: typeof AudioContext;
  webkitOfflineAudioContext: typeof OfflineAudioContext;
};

/** Plays sound files, one at a time; each is fetched and decoded once. */
@Injectable({ providedIn: 'root' })
export class SoundService implements OnDestroy {
  private readonly http = inject(HttpClient);
  private readonly soundBufferMap = new Map<string, AudioBuffer>();
  private offlineAudioContext?: OfflineAudioContext;
  private audioContext?: AudioContext;
  private audioSourceNode?: AudioBufferSourceNode;
  state = FINISHED_STATE;

  /** On first use: a context that is made before the operator has touched the page stays mute. */
  initContext(): void {
    this.offlineAudioContext ??= new (webView.OfflineAudioContext ?? webView.webkitOfflineAudioContext)(
      1,
      2,
      44_100,
    );
    this.audioContext ??= new (webView.AudioContext ?? webView.webkitAudioContext)();
  }

  loadSound(address: string): Observable<AudioBuffer> {
    const known = this.soundBufferMap.get(address);
    if (known) return of(known);
    return this.http.get(address, { responseType: 'arraybuffer' }).pipe(
      switchMap(bytes => {
        this.initContext();
        return this.offlineAudioContext!.decodeAudioData(bytes);
      }),
      tap(sound => this.soundBufferMap.set(address, sound)),
    );
  }

  /** Loads ahead, so that the sound starts at once when it is wanted. */
  async addSound(address?: string): Promise<AudioBuffer | false> {
    return address ? firstValueFrom(this.loadSound(address)) : false;
  }

  async playSound(address?: string): Promise<boolean> {
    const sound = await this.addSound(address);
    if (!sound) return false;
    await this.audioContext!.resume();
    this.prepare(sound);
    this.audioSourceNode!.start(0);
    this.state = PLAYING_STATE;
    return true;
  }

  /** Makes a sound the current one, ready to start. */
  prepare(sound?: AudioBuffer): void {
    if (!sound) return;
    this.initContext();
    this.dropSource();
    const source = this.audioContext!.createBufferSource();
    source.buffer = sound;
    source.onended = () => (this.state = FINISHED_STATE);
    source.connect(this.audioContext!.destination);
    this.audioSourceNode = source;
  }

  ngOnDestroy(): void {
    this.dropSource();
    this.audioContext?.close().catch(() => undefined);
    this.audioContext = this.offlineAudioContext = undefined;
  }

  private dropSource(): void {
    const source = this.audioSourceNode;
    if (!source) return;
    // Its end is reported later, and must not count as the end of its successor.
    source.onended = null;
    if (this.state === PLAYING_STATE) source.stop();
    source.disconnect();
    source.buffer = null;
    this.audioSourceNode = undefined;
    this.state = FINISHED_STATE;
  }
}
