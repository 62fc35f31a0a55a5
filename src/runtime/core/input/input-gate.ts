import { DestroyRef, Injectable, NgZone, inject } from '@angular/core';
import { withoutMarks } from '../texts/unbroken';
import { LISTS, leadsAway } from './cursor-target';
import {
  doesNothing,
  isEnterByHand,
  isIdleEnter,
  isOn,
  isSamePage,
  isUnseen,
  types,
  type Press,
} from './presses';
import { SCAN_MS, Scans, UNSEEN_MS } from './scans';

/** Says what stays usable while the gate is closed. */
export type LetsThrough = (target: Node, isTyping: boolean) => boolean;

const TEXT = ['beforeinput', 'input', 'paste'];
const KEY = ['keydown', 'keypress', 'keyup'];
const FINGER = ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click'];

/** What no hand has made: a click by the terminal or by a key that was judged already, and what a browser fills in. */
const isOwn = (event: Event): boolean =>
  event.type === 'click'
    ? !(event as MouseEvent).detail
    : event.type !== 'paste' && !(event instanceof UIEvent);

/** A key that the terminal presses itself. */
export const ownKey = (key: string, keyCode: number): Event =>
  Object.assign(new Event('keydown', { bubbles: true, cancelable: true }), { key, keyCode });

/** What a blank presses. */
const PRESSABLE = `button, input, ${LISTS}`;

/** It has come to lie under a finger that was on its way, and meant what was there. */
export const ignoreTaps = (element: Element | null): void =>
  void element?.animate?.({ pointerEvents: ['none', 'none'] }, UNSEEN_MS);

/**
 * The one judge of what a press is, before anyone hears of it: a scanner types, and gloved fingers bounce. What comes
 * while the terminal works does not arrive, from its first event to its last, since a backdrop alone would let a second
 * booking through; nor does whatever `doesNothing` has a reason for.
 */
@Injectable({ providedIn: 'root' })
export class InputGate {
  readonly #scans = inject(Scans);
  readonly #holds = new Set<LetsThrough>();
  /** How each key, and the finger, went down the last time; false where that does nothing. */
  readonly #begun = new Map<string, Press | false>();
  /** The latest press that did something. No touch has brought the first screen. */
  #latest: Press = { event: { key: '', timeStamp: -Infinity } };
  /** A blank that presses, unless the next key shows that it begins a code. */
  #held?: Press;

  constructor() {
    const judge = (event: Event) => {
      // The timer may be late.
      if (this.#held && event.timeStamp - this.#held.event.timeStamp >= SCAN_MS) this.#pressHeld();
      if (isOwn(event) || this.#lets(event as KeyboardEvent & PointerEvent & InputEvent)) return;
      event.stopImmediatePropagation();
      event.preventDefault();
    };
    this.#scans.paused.subscribe(code => {
      const press = { event: { timeStamp: code.at }, code };
      // The Enter by hand would be for a label that stands there as if it were wanted. On any other page it may be the head
      // of the next one.
      if (isSamePage(this.#latest) && doesNothing(press, this.#latest)) this.#scans.takeBack(code);
      // More of it may come, unless a finger has gone on meanwhile.
      else this.#scans.settle(code, this.#latest.event.timeStamp > code.from);
    });
    const judged = [...TEXT, ...KEY, ...FINGER];
    inject(NgZone).runOutsideAngular(() =>
      judged.forEach(type => window.addEventListener(type, judge, true)),
    );
    inject(DestroyRef).onDestroy(() => judged.forEach(type => window.removeEventListener(type, judge, true)));
  }

  /** Closed until the function that it returns is called, and as long as anyone else holds it. */
  close(letsThrough: LetsThrough): () => void {
    this.#holds.add(letsThrough);
    const { code, isArriving } = this.#scans;
    if (isArriving && code?.field && !letsThrough(code.field, true)) this.#scans.takeBack(code);
    return () => void this.#holds.delete(letsThrough);
  }

  /** A page, a sheet, a question or the rows of a list have come or gone, or a label has been printed. */
  noteNewScreen(isSamePage = false): void {
    const at = performance.now();
    Object.assign(this.#latest, { screenAt: at, shownAt: at }, isSamePage && { changedAt: at });
  }

  /** A message has come. An Enter that is the next press answers it, and does nothing else, unless it has gone. */
  noteMessage(answer: (at: number) => boolean): void {
    this.#latest.answerMessage = answer;
  }

  /** The device's own key comes past the door. False when it only repeats itself. */
  takesBack(): boolean {
    const press = { event: { key: 'Back', timeStamp: performance.now() } };
    return !doesNothing(press, this.#latest) && this.#take(press);
  }

  #isOpenFor(target: EventTarget | null, isTyping: boolean): boolean {
    return [...this.#holds].every(letsThrough => letsThrough(target as Node, isTyping));
  }

  #lets(event: KeyboardEvent & PointerEvent & InputEvent): boolean {
    const { type, target, key, repeat } = event;
    const isText = TEXT.includes(type);
    const isOpen = this.#isOpenFor(target, isText || type === 'keydown');
    if (isText) return this.#letsText(event, isOpen);
    const name = event.code || key;
    if (type === 'pointerdown' || (type === 'keydown' && !repeat)) {
      const { code: typedBefore } = this.#scans;
      const code = key ? this.#scans.press(event) : undefined;
      const press = { event, code, typedBefore, cursor: document.activeElement };
      const isMeant = isOpen && !doesNothing(press, this.#latest);
      // He has not seen yet that his label does nothing, and would confirm what is offered.
      const isForLost = !code && this.#scans.endLost(event);
      // It would confirm what its field does not take.
      const confirms = isMeant && !types(event) && !leadsAway(target);
      const isRefused = confirms && !(code ? this.#scans.settle(code) : this.#scans.endAt(event.timeStamp));
      if (code && !isMeant) this.#scans.takeBack(code);
      const isAnswer = isMeant && isIdleEnter(press) && this.#latest.answerMessage?.(event.timeStamp);
      const isBlind = isUnseen(press, this.#latest);
      const arrives = isMeant && !isForLost && !isRefused && !isAnswer && !isBlind && this.#take(press);
      if (!arrives && isEnterByHand(press)) this.#latest.enteredAt = event.timeStamp;
      this.#begun.set(name, arrives && press);
      return arrives;
    }
    if (type === 'keyup') this.#scans.pace.noteRelease(event.timeStamp);
    const press = this.#begun.get(name);
    // The row that he has aimed at lies elsewhere by now.
    const slides = press && type === 'click' && isSamePage(press) && isOn('tbody *', target);
    // Held down with gloves on, Enter would run through the whole form. A release means nothing anywhere else.
    const strays = press && type === 'keyup' && press.event.target !== target;
    return isOpen && press !== false && !strays && !slides && !(repeat && key === 'Enter');
  }

  #letsText(event: InputEvent, isOpen: boolean): boolean {
    // The Enter was judged.
    if (event.inputType === 'insertLineBreak') return isOpen;
    const field = event.target as HTMLInputElement;
    // The operator may have copied the text out of a list. An editor has no value.
    const text = field.value && withoutMarks(field.value);
    if (text !== field.value) field.value = text;
    const code = this.#scans.type(event);
    if (isOpen && !code.isDead) return true;
    // Keyboards that compose their text cannot be prevented from typing.
    this.#scans.takeBack(code);
    return false;
  }

  /** What comes of a press that is meant. False when it has to wait. */
  #take(press: Press): boolean {
    const { event, code } = press;
    this.#held = undefined;
    if (types(event)) return true;
    const { shownAt, changedAt } = this.#latest;
    this.#latest = Object.assign(press, { shownAt, changedAt });
    if (!code) press.code = this.#scans.forget(event);
    if (event.key !== ' ' || !isOn(PRESSABLE, event.target)) return true;
    this.#held = press;
    setTimeout(() => this.#held === press && this.#pressHeld(), SCAN_MS);
    return false;
  }

  #pressHeld(): void {
    const { event, screenAt } = this.#held!;
    const target = event.target as HTMLElement;
    this.#held = undefined;
    // Nobody has meant what has come meanwhile.
    if (screenAt !== undefined || !this.#isOpenFor(target, true)) return;
    if (target.matches(LISTS)) target.dispatchEvent(ownKey(' ', 32));
    else target.click();
  }
}
