import {
  ApplicationRef,
  Injectable,
  Injector,
  NgZone,
  afterEveryRender,
  afterNextRender,
  inject,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { later } from '../events/timing';
import {
  CALENDAR,
  COVERS,
  FIELDS,
  LISTS,
  TEXT_FIELDS,
  TYPED,
  coverOf,
  elementOf,
  entryAt,
  firstEntryOfPage,
  receiverOf,
  startOf,
  type CursorTarget,
} from './cursor-target';
import { InputGate, ownKey } from './input-gate';
import { Scans, isCharacter, saysNothing } from './scans';

type Wish = () => CursorTarget | null | undefined;
type Heir = () => CursorTarget | false | undefined;

/**
 * The one owner of the cursor: it alone decides which field has it, and when text is selected. Nothing moves or
 * selects while a scan is arriving, and what has gone or lies under a sheet or dialog has no say.
 */
@Injectable({ providedIn: 'root' })
export class Cursor {
  readonly #injector = inject(Injector);
  readonly #zone = inject(NgZone);
  readonly #scans = inject(Scans);
  /** Not fulfilled yet, the newest first. */
  #wishes: Wish[] = [];
  /** A wish was made that the screen does not show yet. */
  #isBehind = false;
  #waiting: (() => unknown)[] = [];
  /** The fields that had the cursor, the latest first: a scan that would land nowhere belongs there. */
  #fields: HTMLElement[] = [];
  readonly #heirs = new WeakMap<Element, Heir>();
  /** The field whose text the latest tap leaves ready to be typed over. */
  #readied?: Element;
  /** The entry under the latest tap, when that has fallen beside an open list or sheet. */
  #behind?: HTMLElement;
  #isMouse = false;
  /** The field that waits without the keyboard of the screen, and how that types there. */
  #hushed?: { field: HTMLElement; inputMode: string };

  constructor() {
    // The judge hears of every event first.
    inject(InputGate);
    this.#scans.ended.subscribe(key => this.#onScanEnd(key));
    this.#scans.cursorTo.subscribe(field => this.moveTo(field));
    const heard = <Type extends keyof WindowEventMap>(type: Type, capture = true) =>
      fromEvent<WindowEventMap[Type]>(window, type, { capture }).pipe(takeUntilDestroyed());
    this.#zone.runOutsideAngular(() => {
      heard('keydown').subscribe(event => this.#onKey(event));
      heard('compositionstart').subscribe(() => this.#scans.compose(''));
      heard('compositionend').subscribe(() => this.#scans.compose());
      heard('pointerdown').subscribe(({ pointerType }) => (this.#isMouse = pointerType === 'mouse'));
      heard('mousedown').subscribe(event => this.#onTap(event));
      heard('click').subscribe(({ target }) => target === this.#readied && this.selectText());
      heard('focusin').subscribe(event => this.#onFocus(event));
      // Once the tap has closed the list.
      heard('click', false).subscribe(event => this.#handOn(event));
    });
    afterEveryRender(() => {
      this.#isBehind = false;
      this.#settle();
    });
  }

  /**
   * Brings the cursor to a field, row or button, selects its text and opens its choice. A target is taken at once;
   * a function is asked when the screen has been drawn, until it names one. The newest wish wins, and none that is
   * left open holds a key back.
   */
  moveTo(target: CursorTarget | Wish | null | undefined): void {
    if (!target) return;
    const wish = typeof target === 'function' ? target : () => target;
    this.#wishes.unshift(wish);
    if (wish !== target && elementOf(target as CursorTarget).isConnected) return this.#settle();
    this.#isBehind = true;
    // Asks for a drawing, should none be due.
    afterNextRender(() => undefined, { injector: this.#injector });
  }

  /** A scan that begins at a control which takes no text goes into the text field that `heir` names, if it does. */
  passScansOn(control: HTMLElement, heir: Heir): void {
    this.#heirs.set(control, heir);
  }

  /** The next scan takes the place of what stands in the field with the cursor. One that is arriving stays whole. */
  selectText(): void {
    const field = document.activeElement;
    if (this.#scans.isArriving || !field?.matches(TEXT_FIELDS)) return;
    // Selecting lays the whole screen out, even where there is nothing to select.
    if ((field as HTMLInputElement).value) (field as HTMLInputElement).select();
  }

  /**
   * The keyboard of the screen goes down and covers neither a message nor hits. The cursor stays, for scans are typed
   * there, and a tap on the field brings the keyboard back.
   */
  hideKeyboard(): void {
    const field = document.activeElement;
    if (!(field instanceof HTMLElement) || !field.matches(TEXT_FIELDS) || field === this.#hushed?.field)
      return;
    this.#hushed = { field, inputMode: field.inputMode };
    field.inputMode = 'none';
  }

  /**
   * Runs what reads or empties fields, a submit above all, so that it takes a whole scan or none of it: at once, or
   * when the scan that is arriving has ended. A scan that ends with Enter speaks for itself, and the work is dropped.
   */
  afterScan(work: () => unknown): void {
    if (this.#scans.isArriving) this.#waiting.push(work);
    else work();
  }

  #settle(): void {
    if (!this.#wishes.length || this.#scans.isArriving) return;
    const open: Wish[] = [];
    let chosen: CursorTarget | undefined;
    for (const wish of this.#wishes) {
      const target = wish();
      const element = target && elementOf(target);
      if (!element?.isConnected) {
        if (!chosen && (!element || this.#isBehind)) open.push(wish);
      } else if (coverOf(element)) open.push(wish);
      else chosen ??= target!;
    }
    this.#wishes = open;
    if (chosen) this.#zone.run(() => this.#place(chosen));
  }

  #place(target: CursorTarget): void {
    if (!(target instanceof Element) && 'open' in target) target.open?.();
    const receiver = receiverOf(elementOf(target));
    // The caret of a field that has gone stays behind, and the browser looks for its place in every frame.
    if (!receiver.matches(TYPED)) getSelection()?.removeAllRanges();
    receiver.focus();
    this.selectText();
  }

  /** What the operator does is newer than any wish, but for those that wait under a sheet or dialog. */
  #dropWishes(): void {
    this.#wishes = this.#wishes.filter(wish => {
      const target = wish();
      return target && coverOf(elementOf(target));
    });
  }

  #onScanEnd(key?: KeyboardEvent): void {
    const waiting = this.#waiting.splice(0);
    if (key?.key === 'Enter') return this.#dropWishes();
    // Its field may have come while it arrived, and is not ready yet.
    if (this.#scans.code?.isDead) this.selectText();
    if (!waiting.length && !this.#wishes.length) return;
    const field = document.activeElement;
    // The scan has found its field by itself; selected now, it would be lost to the next key.
    const isThere = (wish: Wish) => {
      const target = wish();
      return !!target && elementOf(target).contains(field);
    };
    if (this.#wishes.some(isThere)) this.#dropWishes();
    later(() => this.#zone.run(() => waiting.forEach(work => this.afterScan(work))));
  }

  #onKey(event: KeyboardEvent): void {
    this.#readied = undefined;
    const isEnter = event.key === 'Enter';
    const isLetter = isCharacter(event) && event.key !== ' ';
    const target = event.target as Element;
    if ((isLetter || isEnter) && !this.#scans.isArriving) this.#lead(isEnter);
    if (!isCharacter(event) && !saysNothing(event)) this.#scans.end(event);
    if (!(target instanceof Element)) return;
    const isLed = document.activeElement !== target;
    // Letters would choose from a list, seen or unseen.
    const isStray = isLetter ? target.matches(LISTS) : isEnter && !!coverOf(target);
    // An Enter that had to be led to its field would submit the form there unseen; a letter is typed there.
    if (isEnter ? isLed || isStray : isStray && !isLed) event.preventDefault();
    if (isStray) event.stopImmediatePropagation();
  }

  /** Before the first key of a scan is typed, the cursor goes where that key is meant for. */
  #lead(isEnter: boolean): void {
    if (this.#isBehind) this.#injector.get(ApplicationRef).tick();
    // The form beneath would be filled in unseen.
    if (!isEnter && document.querySelector(CALENDAR)) document.body.dispatchEvent(ownKey('Escape', 27));
    this.#settle();
    const at = (document.activeElement ?? document.body) as HTMLElement;
    // An Enter that falls on nothing has not chosen another place.
    if (!isEnter || at !== document.body) this.#dropWishes();
    const cover = coverOf(at);
    const isLost = !!cover || at === document.body;
    if (!isLost && (isEnter || at.matches(`${TYPED}, mat-select[aria-expanded=true]`))) return;
    const waiting =
      isLost || !this.#heirs.has(at)
        ? (this.#fields.find(field => field.isConnected && !coverOf(field)) ??
          (cover ? startOf(cover) : firstEntryOfPage()))
        : at;
    if (!waiting || coverOf(waiting)) return;
    const heir = !isEnter && this.#heirs.get(waiting)?.();
    const field = heir && elementOf(heir).matches(TEXT_FIELDS) ? heir : waiting;
    // Whatever has folded the field away opens on this: nothing hidden takes the cursor.
    elementOf(field).dispatchEvent(new Event('scanComes', { bubbles: true }));
    this.#zone.run(() => this.#place(field));
  }

  /**
   * A tap readies the text of a field to be typed over, or leaves it so; only the next one sets the cursor between two
   * characters. One that falls beside the fields leaves the cursor where it is: the next scan belongs there.
   */
  #onTap(event: MouseEvent): void {
    const target = event.target as HTMLInputElement;
    // The other button opens a menu for what is selected.
    const isField = !event.button && target.matches?.(TEXT_FIELDS);
    const hasCursor = target === document.activeElement;
    const isReady = isField && (!hasCursor || `${getSelection()}`.length === target.value.length);
    this.#readied = isReady && target !== this.#readied ? target : undefined;
    // A selection on which a mouse comes down is dropped behind the click, and no word is chosen in it.
    if (isReady && hasCursor && this.#isMouse) target.setSelectionRange(0, 0);
    // An open calendar, list or sheet.
    const isBeside = !!target.matches?.('.cdk-overlay-backdrop');
    this.#behind = isBeside ? entryAt(event) : undefined;
    // A touch on the caption of a field is one on the field.
    const touched = this.#behind ?? target.closest?.('label')?.control ?? target;
    if (touched === this.#hushed?.field) this.#endHush();
    this.#dropWishes();
    // Where no entry waits, a mouse can copy what stands in a row.
    const isCell = target.closest?.('td, button')?.matches('td');
    if (this.#isMouse && isCell && !document.activeElement?.matches(TYPED)) return;
    // What the page ignores falls on what lies behind it.
    const isOnPage = target.matches?.('html, body') || target.closest?.('[work-page]');
    if (isBeside || (isOnPage && !target.closest(`mat-form-field, entry-field, ${FIELDS}`)))
      event.preventDefault();
  }

  /** A tap beside an open list or sheet closes it, and on an entry it counts there as well. */
  #handOn(event: MouseEvent): void {
    const behind = this.#behind;
    this.#behind = undefined;
    if (!behind || coverOf(behind)) return;
    behind.focus();
    behind.dispatchEvent(new PointerEvent('click', event));
  }

  #endHush(): void {
    const { field, inputMode } = this.#hushed ?? {};
    if (field) field.inputMode = inputMode!;
    this.#hushed = undefined;
  }

  /** A tap on the text of a dialog, or beside it, gives the cursor to its frame, where no key does anything. */
  #onFocus({ target, relatedTarget }: FocusEvent): void {
    const [element, before] = [target, relatedTarget] as HTMLElement[];
    this.selectText();
    if (element !== this.#hushed?.field) this.#endHush();
    if (!element.matches?.(COVERS)) return this.#remember(element);
    (element.contains(before) ? before : element.querySelector<HTMLElement>('[cdkFocusInitial]'))?.focus();
  }

  #remember(field: HTMLElement): void {
    const others = this.#fields.filter(other => other !== field && other.isConnected);
    this.#fields = field.matches?.(TYPED) || this.#heirs.has(field) ? [field, ...others] : others;
  }
}
