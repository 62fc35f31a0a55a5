import { DestroyRef, Injectable, NgZone, inject } from '@angular/core';
import { TEXT_FIELDS, TYPED, leadsAway } from './cursor-target';
import { Presses } from './presses';
import { SCAN_MS, Scans, isCharacter, saysNothing } from './scans';

/** Says what stays usable while the gate is closed. */
export type LetsThrough = (target: Node, isTyping: boolean) => boolean;

/** What an event is part of, from the key or finger that goes down to its release. */
const partOf: Record<string, (event: KeyboardEvent) => string | undefined> = {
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
  click: () => 'pointer',
};

const isTyping = ({ type }: Event): boolean => /^(keydown|beforeinput|input|paste)$/.test(type);

/** What no hand has made: a click by the terminal or by a key that was judged already, and the event of a changed field. */
const isEcho = (event: Event): boolean =>
  event.type === 'click'
    ? !(event as MouseEvent).detail
    : event.type === 'input' && !(event instanceof InputEvent);

const takesText = (target: EventTarget | null): boolean => target instanceof Element && target.matches(TYPED);

/**
 * The one judge of what a press is, before anyone hears of it: a scanner types, and gloved fingers bounce. It keeps
 * from the page
 *
 * - whatever comes while the terminal works, since a backdrop alone would let a second booking through;
 * - a scan that falls on anything but a text field, where its blanks and its Enter would press;
 * - a press that only repeats the one before it, onto what nobody can have seen yet.
 *
 * What is refused does nothing, from its first event to its last, and leaves the field as it was.
 */
@Injectable({ providedIn: 'root' })
export class InputGate {
  private readonly scans = inject(Scans);
  private readonly presses = new Presses();
  private readonly holds = new Set<LetsThrough>();
  /** Presses that were refused as they began: nothing of them arrives, even if the gate has opened since. */
  private readonly refused = new Set<string | undefined>();
  /** Where each key went down. Its release means nothing anywhere else. */
  private readonly pressed = new Map<string | undefined, EventTarget | null>();
  private lastRefused = -Infinity;
  /** The gate has closed in the middle of a scan. */
  private isCut = false;
  /** What has been typed since the last press. */
  private typed = '';
  /** What stood in the field before the code that is being entered, and what stands there now. */
  private before?: { field: HTMLInputElement; value: string; now?: string };

  constructor() {
    const judge = (event: Event) => this.judge(event);
    const types = Object.keys(partOf);
    inject(NgZone).runOutsideAngular(() => types.forEach(type => window.addEventListener(type, judge, true)));
    inject(DestroyRef).onDestroy(() => types.forEach(type => window.removeEventListener(type, judge, true)));
  }

  /** Closed until the function that it returns is called, and as long as anyone else holds it. */
  close(letsThrough: LetsThrough): () => void {
    this.holds.add(letsThrough);
    // The gate may be open again before a slow scanner sends its next key, and the field have started afresh.
    this.isCut ||= this.scans.isArriving && !letsThrough(this.scans.target!, true);
    return () => void this.holds.delete(letsThrough);
  }

  /** A page, a sheet, a question or the rows of a list have come or gone, or a label has been printed. */
  noteNewScreen(): void {
    this.presses.noteNewScreen();
  }

  /** The device's own key comes past the door. True when it only repeats itself. */
  isBackRepeated(): boolean {
    return this.presses.hear('Back', performance.now());
  }

  private judge(event: Event): void {
    if (isEcho(event)) return;
    const { type, target, timeStamp } = event;
    if (type === 'beforeinput') this.remember(event);
    if (!this.refuses(event as KeyboardEvent)) {
      if (type === 'input') this.follow(event as InputEvent);
      return;
    }
    event.stopImmediatePropagation();
    event.preventDefault();
    if (isTyping(event)) this.lastRefused = timeStamp;
    // Keyboards that compose their text cannot be prevented from typing.
    if (type === 'input' && this.before?.field === target) this.before.field.value = this.before.value;
  }

  private refuses(event: KeyboardEvent): boolean {
    const { type, target, timeStamp, repeat } = event;
    const part = partOf[type](event);
    const begins = (type === 'keydown' && !repeat) || type === 'pointerdown';
    const isRefused =
      [...this.holds].some(letsThrough => !letsThrough(target as Node, isTyping(event))) ||
      // The tail of a scan would read as a code of its own.
      (isTyping(event) && timeStamp - this.lastRefused < SCAN_MS) ||
      (!begins && this.refused.has(part)) ||
      (type === 'keydown' && this.isUnmeant(event)) ||
      (type === 'pointerdown' && this.bounces(event as Event as PointerEvent)) ||
      (type === 'keyup' && this.pressed.has(part) && this.pressed.get(part) !== target);
    if (begins) this.refused[isRefused ? 'add' : 'delete'](part);
    if (type === 'keydown') {
      if (isRefused) this.takeBack(this.scans.codeBefore(event));
      // An Enter that only ends a composition belongs to the keyboard, and so does its release.
      else if (begins) this.pressed.set(part, event.isComposing ? null : target);
    }
    return isRefused;
  }

  private isUnmeant(event: KeyboardEvent): boolean {
    if (saysNothing(event)) return false;
    const { key, target, timeStamp, repeat } = event;
    const code = this.scans.codeBefore(event);
    // A scan that began before the page changed has lost its head there: the rest must not pass for a code.
    if (code && (this.isCut || target !== this.scans.target || !takesText(target))) return true;
    this.isCut = false;
    const typed = code || this.typed;
    // A blank by itself presses what Enter presses.
    const isPress = key === 'Enter' || (key === ' ' && !typed);
    if (isCharacter(event) && !isPress) return false;
    this.typed = '';
    // Held down with gloves on, Enter would run through the whole form.
    if (key === 'Enter' && repeat) return true;
    // No code begins with a blank: it has chosen from the list before this field.
    const isStray = isPress && key === ' ' && target instanceof HTMLInputElement && takesText(target);
    const isRepeated = this.presses.hear(isPress ? `Enter${typed}` : key, timeStamp, isStray);
    const isBounce = isPress && isRepeated && !leadsAway(target);
    if (isBounce) this.takeBack(typed);
    // What was entered stays, whatever becomes of the next code.
    this.before = undefined;
    return isBounce;
  }

  private bounces({ target, clientX: x, clientY: y, timeStamp }: PointerEvent): boolean {
    this.typed = '';
    this.before = undefined;
    const bringsCursor =
      target instanceof Element && target.matches(TEXT_FIELDS) && target !== document.activeElement;
    return this.presses.hear({ x, y, target, bringsCursor }, timeStamp) && !leadsAway(target);
  }

  private remember(event: Event): void {
    const field = event.target as HTMLInputElement;
    if (this.scans.codeBefore(event).length < 2) this.before = { field, value: field.value };
  }

  private follow({ data }: InputEvent): void {
    this.typed += data ?? '';
    if (this.before) this.before.now = this.before.field.value;
  }

  /** The part of a scan that has arrived must not stay behind and pass for a code. */
  private takeBack(code: string): void {
    const { field, value = '', now } = this.before ?? {};
    // The page may have emptied the field since.
    if (!code || !field || field.value !== now) return;
    field.value = value;
    field.select();
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }
}
