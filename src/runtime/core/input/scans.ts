import { Injectable } from '@angular/core';

/** Keys that follow each other faster than any finger come from one scan. */
export const SCAN_MS = 50;

export const isCharacter = ({ key, ctrlKey, metaKey, altKey }: KeyboardEvent): boolean =>
  key?.length === 1 && !ctrlKey && !metaKey && !altKey;

/**
 * Scanners press Shift for capitals and signs, and a keyboard that composes its text tells no keys. Any other key that
 * types nothing ends a code.
 */
export const saysNothing = ({ key }: KeyboardEvent): boolean =>
  /^(Shift|CapsLock|Alt|AltGraph|Control|Process|Unidentified)$/.test(key);

/** Follows the keys that reach the screen, and knows whether they are in the middle of a code. */
@Injectable({ providedIn: 'root' })
export class Scans {
  /** Told of each scan's end, and of the key that has ended it, if one has. */
  onEnd: (key?: KeyboardEvent) => void = () => undefined;
  /** Where the latest character went. */
  target?: Element | null;
  /**
   * A timer ends a scan that has no Enter, not the clock: while the screen is busy drawing, the rest of the code
   * waits in line, and it comes before the timer.
   */
  private silence?: ReturnType<typeof setTimeout>;
  private lastCharacter = -Infinity;
  private code = '';
  private readonly codes = new WeakMap<KeyboardEvent, string>();

  get isArriving(): boolean {
    return this.silence !== undefined;
  }

  /** What has come right before an event that happens now; empty when a finger takes its time. */
  codeBefore({ timeStamp }: Event): string {
    return timeStamp - this.lastCharacter < SCAN_MS ? this.code : '';
  }

  /** By the time at which the keys were pressed, however late they are heard. */
  codeEndedBy(key: KeyboardEvent): string | undefined {
    return this.codes.get(key);
  }

  hear(event: KeyboardEvent): void {
    if (saysNothing(event)) return;
    const head = this.codeBefore(event);
    // A blank by itself presses a button or opens a list.
    if (!isCharacter(event) || (event.key === ' ' && !this.isArriving)) {
      if (head) this.codes.set(event, head);
      this.lastCharacter = -Infinity;
      return this.end(event);
    }
    this.code = head + event.key;
    this.target = document.activeElement;
    this.lastCharacter = event.timeStamp;
    clearTimeout(this.silence);
    this.silence = setTimeout(() => this.end(), SCAN_MS);
  }

  private end(key?: KeyboardEvent): void {
    if (!this.isArriving) return;
    clearTimeout(this.silence);
    this.silence = undefined;
    this.onEnd(key);
  }
}
