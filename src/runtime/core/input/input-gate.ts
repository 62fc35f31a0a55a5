import { Injectable, NgZone, inject } from '@angular/core';
import { SCAN_MS } from './scans';

/** A second touch of the same spot within this time is a bounce of the first. */
const BOUNCE_MS = 300;
export const FINGER_PX = 24;

/** Says what stays usable while the gate is closed. */
export type LetsThrough = (target: Node, isTyping: boolean) => boolean;

type Press = string | undefined;

/** The press that an event belongs to, from its first event to its last. */
const pressOf: Record<string, (event: KeyboardEvent) => Press> = {
  keydown: event => event.code || event.key,
  keypress: event => event.code || event.key,
  keyup: event => event.code || event.key,
  beforeinput: () => undefined,
  input: () => undefined,
  paste: () => undefined,
  pointerdown: () => 'pointer',
  mousedown: () => 'pointer',
  pointerup: () => 'pointer',
  mouseup: () => 'pointer',
  // A click made by a key has no detail.
  click: event => (event.detail ? 'pointer' : undefined),
};

const isTyping = (event: Event): boolean => /^(keydown|beforeinput|input|paste)$/.test(event.type);

/**
 * Keeps real keys, scans and taps away from the page while the terminal works: a scanner types, so a
 * backdrop alone would let a second booking through. Events made by the terminal itself pass, the device's
 * back key among them.
 */
@Injectable({ providedIn: 'root' })
export class InputGate {
  /** Whether an event comes from the operator. */
  isReal = (event: Event): boolean => event.isTrusted;
  private readonly holds = new Set<LetsThrough>();
  /** Presses that began at the closed gate: nothing of them arrives, even if it has opened since. */
  private readonly refused = new Set<Press>();
  private lastTyped = -Infinity;
  /** The last character that was let through: where it went, and what stood there before its scan. */
  private scanned?: { target: EventTarget | null; at: number; before: string; head: string; isCut?: boolean };
  private touched?: { target: EventTarget | null; x: number; y: number; at: number };
  private before?: { field: HTMLInputElement; value: string };

  constructor() {
    inject(NgZone).runOutsideAngular(() => {
      for (const type of Object.keys(pressOf))
        window.addEventListener(type, event => this.judge(event), true);
    });
  }

  /** Closed until the function that it returns is called, and as long as anyone else holds it. */
  close(letsThrough: LetsThrough): () => void {
    this.holds.add(letsThrough);
    // The gate may be open again before a slow scanner sends its next key, and the field have started afresh.
    const { scanned } = this;
    if (scanned && !letsThrough(scanned.target as Node, true)) scanned.isCut = true;
    return () => void this.holds.delete(letsThrough);
  }

  private judge(event: Event): void {
    if (!this.isReal(event)) return;
    if (event.type === 'keypress') this.follow(event);
    if (!this.refuses(event)) return;
    event.stopImmediatePropagation();
    event.preventDefault();
    if (event.type === 'keydown') this.takeBack(event.timeStamp);
    if (isTyping(event)) this.lastTyped = event.timeStamp;
    this.undoTyping(event);
  }

  private refuses(event: Event): boolean {
    const press = pressOf[event.type](event as KeyboardEvent);
    const begins = event.type === 'keydown' || event.type === 'pointerdown';
    const isRefused =
      [...this.holds].some(letsThrough => !letsThrough(event.target as Node, isTyping(event))) ||
      // The tail of a scan would read as a code of its own.
      (isTyping(event) && event.timeStamp - this.lastTyped < SCAN_MS) ||
      (event.type === 'keydown' && this.isSplit(event as KeyboardEvent)) ||
      (event.type === 'pointerdown' && this.bounces(event as PointerEvent)) ||
      (!begins && this.refused.has(press));
    if (begins && isRefused) this.refused.add(press);
    else if (begins) this.refused.delete(press);
    return isRefused;
  }

  /** A scan that began before the page changed has lost its head there: the rest must not pass for a code. */
  private isSplit({ target, key, timeStamp: at }: KeyboardEvent): boolean {
    const scanned = this.scanned && at - this.scanned.at < SCAN_MS ? this.scanned : undefined;
    if (scanned && (scanned.isCut || target !== scanned.target)) return true;
    // Scanners press it for capitals.
    if (key === 'Shift') return false;
    const { before = (target as HTMLInputElement).value, head = '' } = scanned ?? {};
    // Enter and Tab lead on to the next field, also in the middle of a code that fills several.
    this.scanned = key.length === 1 ? { target, at, before, head: head + key } : undefined;
    return false;
  }

  /** A page may catch the first character of a scan for its field. */
  private follow({ target }: Event): void {
    if (this.scanned && this.scanned.target !== target)
      Object.assign(this.scanned, { target, before: (target as HTMLInputElement).value });
  }

  /** The gate has closed in the middle of a scan: its head must not stay behind and pass for a code. */
  private takeBack(now: number): void {
    const { scanned } = this;
    this.scanned = undefined;
    if (!scanned || now - scanned.at >= SCAN_MS || !(scanned.target instanceof HTMLInputElement)) return;
    if (!scanned.target.value.includes(scanned.head)) return;
    scanned.target.value = scanned.before;
    scanned.target.select();
    scanned.target.dispatchEvent(new Event('input', { bubbles: true }));
  }

  /**
   * A button may take itself away, with its dialog or its page. A gloved finger that bounces would then press
   * what lay underneath.
   */
  private bounces({ target, clientX: x, clientY: y, timeStamp: at }: PointerEvent): boolean {
    const { touched } = this;
    const isBounce =
      !!touched &&
      at - touched.at < BOUNCE_MS &&
      Math.hypot(x - touched.x, y - touched.y) < FINGER_PX &&
      document.elementFromPoint(touched.x, touched.y) !== touched.target;
    if (isBounce) touched.at = at;
    else this.touched = { target, x, y, at };
    return isBounce;
  }

  /** Keyboards that compose their text cannot be prevented from typing; the field gets its value back. */
  private undoTyping({ type, target }: Event): void {
    const field = target as HTMLInputElement;
    if (type === 'beforeinput') this.before = { field, value: field.value };
    else if (type === 'input' && this.before?.field === field) field.value = this.before.value;
  }
}
