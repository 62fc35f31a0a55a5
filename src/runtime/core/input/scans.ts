import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { PagePace } from './page-pace';

/*
 * How a scan lives. A scanner types, and only its speed tells it from a finger.
 *
 * A label is what one reading has brought: three characters or more in one go, or a text with an Enter right behind it.
 * It stands alone in its field. Where nobody can tell whether what came before belongs to it, it is not taken. The very
 * code that a field waits for is in no doubt.
 *
 * 1. `InputGate` hands over each key (`press`) and text (`type`) before the page hears of it. They make a `Code`.
 * 2. `Cursor` leads its first key to a field. Then nothing moves, selects or submits until the scan has `ended`: with
 *    its Enter or, since some scanners send none, with a pause.
 * 3. At the Enter the gate asks whether it is meant (`presses.ts`), and its field whether it belongs there (`settle`).
 *    So it does after a pause: what stands there may be confirmed unread. Whatever comes next, a finger or another
 *    code, tells that it was whole, and its field is asked once more.
 * 4. If not, it is taken back with all that still comes of it, and told as `lost`, unless it is a label that was read
 *    twice in a row.
 */

/** Only a scanner's keys follow each other so fast, and now and then two of a quick finger. */
export const SCAN_MS = 50;

/** Nobody has read a screen, let alone fetched its goods, within this time. */
export const UNSEEN_MS = 500;

/** For so long he is still about his latest label: he reads it once more, or presses Enter for it. */
export const LABEL_MS = 2000;

/** A scanner that stumbles goes on by then, and neither a finger nor the next label comes so soon. */
export const STUMBLE_MS = 300;

/** So many characters in one go are a label. A quick finger types two so. */
const LABEL_LENGTH = 3;

type Key = Partial<KeyboardEvent>;
type KeyPress = Key & Pick<KeyboardEvent, 'timeStamp'>;

export const isCharacter = ({ key, ctrlKey, metaKey, altKey }: Key): boolean =>
  key?.length === 1 && key >= ' ' && !ctrlKey && !metaKey && !altKey;

/** What a field answers although it types nothing: it is changed by that, confirmed or left. */
const isCommand = ({ key = '', ctrlKey, metaKey, altKey }: Key): boolean =>
  /^(Enter|Tab|Escape|Back(space)?| )$/.test(key) ||
  // With Alt, the keypad writes the number of a character.
  (!altKey && /^(Delete|Insert|Home|End|(Page|Arrow).+)$/.test(key)) ||
  (!!(ctrlKey || metaKey) && /^[avxyz]$/i.test(key));

/** Only a command ends a code. A finger has no key. */
export const saysNothing = (event: Key): boolean =>
  event.key !== undefined && !isCharacter(event) && !isCommand(event);

/** Scanners press Shift for capitals and signs, and a keyboard that composes its text tells no keys. */
const HELPS_TO_TYPE = /^(Shift|CapsLock|Process|Unidentified)$/;

/** What is noted of all that a scanner sends in one go, or of what a finger types. */
export interface Code {
  /** When its first and its latest key were pressed, and the one that has ended it. */
  from: number;
  at: number;
  end?: number;
  text: string;
  /** What has come of it in one go: key by key, or as a text with an Enter right behind it. */
  run: string;
  isScan?: boolean;
  /** A label came before its scanner has stumbled: no finger goes on so soon. */
  hasLabel?: boolean;
  /** What was typed there before it, where that may be its head or not. */
  doubt?: Code;
  /** What is typed next is no part of it. */
  isOver?: boolean;
  /** No pause was made before it, but for that of a busy page. */
  hasWaited?: boolean;
  /** Where the cursor stood as it began. */
  origin?: EventTarget | null;
  /** Where it is typed, and how that stood before. Nowhere, when it has begun on a button. */
  field?: HTMLInputElement;
  before?: string;
  /** What stands there since, unless it was taken back. */
  now?: string;
  /** It does nothing, and nothing more of it arrives. Then its loss is told, unless another field wants it. */
  isDead?: boolean;
  loss?: ReturnType<typeof setTimeout>;
  refusal?: Refusal;
}

/** Two keys of a finger may be as quick as a scanner's, but not its Enter behind them. */
export const isLabel = ({ isScan, run, at, end }: Readonly<Code>): boolean =>
  !!isScan && (run.length >= LABEL_LENGTH || end === at);

/** What follows from it that a field does not take a scan. It may know the one where it belongs. */
type Refusal = (text: string) => HTMLInputElement | void;

/** Says whether a scan can be meant in its field, half a code or whole. */
export type Reader = (text: string, isWhole: boolean) => Refusal | undefined;

/** Says whether a text is the very code that its field waits for. */
type Expectation = (text: string) => boolean;

export function write(field: HTMLInputElement, text: string): void {
  field.value = text;
  field.dispatchEvent(new Event('input', { bubbles: true }));
}

@Injectable({ providedIn: 'root' })
export class Scans {
  /** By this key, if one has ended it. */
  readonly ended = new Subject<KeyboardEvent | undefined>();
  /** No key has. More of it may come. */
  readonly paused = new Subject<Code>();
  readonly lost = new Subject<string>();
  /** Where the cursor belongs after a scan that was not taken. */
  readonly cursorTo = new Subject<HTMLElement>();
  readonly pace = new PagePace();
  readonly #readers = new WeakMap<Element, { reader: Reader; expects: Expectation }>();
  /** The latest one, until something else is done. */
  code?: Readonly<Code>;
  /** The latest label before it that was taken: until something else is done, nobody means it for another thing. */
  taken?: Readonly<Code>;
  /** That label was read once more in silence. */
  #repeated?: Readonly<Code>;
  /** The key that types now, and whether it has said what. Some scanners bring their text without any. */
  #key?: { at: number; isNoted?: boolean };
  /** What a keyboard composes: it sends the whole word with each character, and may take up one that stands there. */
  #word?: string;
  /** A timer, not the clock: while the screen is busy drawing, the rest of a scan waits in line, and comes before it. */
  #silence?: ReturnType<typeof setTimeout>;

  get isArriving(): boolean {
    return this.#silence !== undefined;
  }

  /** Gives the code that the key begins, continues or ends. */
  press(event: KeyboardEvent): Code | undefined {
    const { key, timeStamp: at, target } = event;
    this.#key = { at };
    this.pace.note();
    if (saysNothing(event)) {
      this.#separate(key, at);
      return undefined;
    }
    const isText = isCharacter(event);
    let code = this.#codeAt(at);
    // A blank may be a press of its own.
    if (isText && key !== ' ') code ??= this.#begin(at, target);
    this.#key = isText ? { at, isNoted: !!code } : undefined;
    if (!code) return undefined;
    if (this.pace.isOutrunAt(at)) code.hasWaited = false;
    this.#add(code, isText ? key : '', at);
    if (!isText && (code.isScan || !code.isDead)) {
      code.end = at;
      // Nobody presses Enter so soon after a word that the keyboard suggests.
      if (code.isScan) code.run ||= code.text;
    }
    return code;
  }

  /** Hears of text before it is typed and after. It belongs to the key before it, however late it comes. */
  type({ type, target, data, isComposing, timeStamp }: InputEvent): Code {
    const isTyped = type === 'input';
    const { at = timeStamp, isNoted } = this.#key ?? {};
    const code: Code = (isTyped && this.code) || (this.#codeAt(at) ?? this.#begin(at, target));
    const field = (code.field ??= target as HTMLInputElement);
    // An editor has none.
    const { value = '' } = field;
    code.before ??= value;
    if (isTyped) {
      code.now = value;
      this.#key = undefined;
      // Once everybody has heard of it.
      addEventListener('input', () => this.pace.note(), { once: true });
    } else if (data && !isNoted) {
      // A keyboard sends its whole word with each character, and once more as it ends. A text that comes at once takes
      // the place of that word.
      const { length } = isComposing ? (this.#word ?? data) : '';
      const news = data.length > length + 1 ? data : data.slice(length);
      // What a key repeats that is held down is no key of its own.
      if (news) this.#add(code, news, at, !!this.#key || isComposing);
      this.#word = isComposing ? data : undefined;
    }
    if (data) this.#awaitMore();
    return code;
  }

  #awaitMore(): void {
    clearTimeout(this.#silence);
    this.#silence = setTimeout(() => this.end(), SCAN_MS);
  }

  /**
   * F8, Ctrl+] or Alt and 029 stand between two parts of a label, and so many keys may take as long as a pause. Behind one,
   * it is the trigger of the hand-held, and another label comes.
   */
  #separate(key: string, at: number): void {
    const code: Code | undefined = this.code;
    if (!code) return;
    if (this.pace.pause(code.at, at) >= STUMBLE_MS) code.isOver = true;
    else if (this.isArriving && !HELPS_TO_TYPE.test(key) && this.#openCodeAt(at)) {
      code.at = at;
      this.#awaitMore();
    }
  }

  /** A keyboard begins to compose a word, or has ended it. */
  compose(word?: string): void {
    this.#word = word;
  }

  /**
   * Something else was done: what is typed next is another code. A finger may touch the screen while one arrives. Gives
   * the label that came without an Enter, when this is the one for it.
   */
  forget(press: KeyPress): Code | undefined {
    if (this.isArriving && this.code && press.timeStamp - this.code.at < SCAN_MS) return undefined;
    // The timer may be late.
    this.end();
    const label = this.#endByHand(press);
    if (!label) this.code = this.taken = undefined;
    return label;
  }

  /** True when this is the Enter by hand for a label that its field has not taken. */
  endLost(press: KeyPress): boolean {
    const { isDead, refusal, at = 0 } = this.code ?? {};
    return !!(isDead || refusal) && press.timeStamp - at < LABEL_MS && !!this.#endByHand(press);
  }

  /** Something else follows a code without an Enter, so it is whole. False when its field does not take it. */
  endAt(end: number): boolean {
    const { code } = this;
    if (!code || code.end !== undefined || end - code.at < SCAN_MS || this.settle(code)) return true;
    Object.assign(code, { end });
    return false;
  }

  #endByHand({ key, timeStamp: end }: KeyPress): Code | undefined {
    const { code } = this;
    return key === 'Enter' && code?.isScan && code.end === undefined
      ? Object.assign(code, { end })
      : undefined;
  }

  readWith(field: Element, reader: Reader, expects: Expectation = () => false): void {
    this.#readers.set(field, { reader, expects });
  }

  /** A scan has come to its end. False when its field does not take it. */
  settle(code?: Code, isWhole = true): boolean {
    if (!code?.isScan || code.isDead) return true;
    const { reader, expects } = this.#readers.get(code.field!) ?? {};
    if (expects?.(code.field!.value)) return true;
    const { run, from, at, end, hasLabel } = code;
    const isLabel = run.length >= LABEL_LENGTH;
    // Two keys of a finger seem as quick when the page was busy in between.
    const isShort = run && !isLabel && !hasLabel;
    if (end === undefined && isShort && (isWhole || at - from >= SCAN_MS)) return true;
    const isDoubtful = isLabel && !!reader && this.#mayLackHead(code);
    if (isDoubtful) this.#claimHead(code);
    else if (isLabel) this.#isolate(code);
    code.refusal = isDoubtful ? () => undefined : reader?.(code.text, isWhole);
    if (code.refusal) this.takeBack(code);
    return !code.refusal;
  }

  /** Nobody can tell whether what stands before a label belongs to it. */
  #mayLackHead({ field, text, end, doubt, hasWaited }: Code): boolean {
    if (!doubt) return false;
    // A scanner sends its Enter always or never: what came without one, or was too short, was no label.
    const isTorn =
      !!doubt.run &&
      (end !== undefined || doubt.run.length < LABEL_LENGTH) &&
      doubt.text !== text &&
      (!!doubt.refusal || field!.value.includes(doubt.text + text));
    return doubt.isScan ? isTorn : !hasWaited;
  }

  /** What may belong to a label is taken back with it. */
  #claimHead(code: Code): void {
    const { now, before } = code.doubt!;
    if (code.before === now) code.before = before;
  }

  /** A label takes the place of whatever else stands there: of another one, or of a key that a glove has touched. */
  #isolate(code: Code): void {
    const { field, run, end } = code;
    // Without an Enter it may have been read twice.
    if (end === undefined && code.text === run + run) code.text = run;
    const { text } = code;
    if (!field?.value?.includes(text) || field.value === text) return;
    code.now = text;
    write(field, text);
  }

  /** It does nothing any more. Its field is as before, and ready for the next scan, unless the page has changed it. */
  takeBack(code: Code): void {
    const { field, before, now, origin } = code;
    code.isDead = true;
    clearTimeout(code.loss);
    code.loss = setTimeout(() => this.#lose(code), SCAN_MS);
    if (!field || before === undefined || now === undefined || field.value !== now) return;
    code.now = undefined;
    write(field, before);
    // A tap may have brought the cursor elsewhere since.
    if (field !== document.activeElement) return;
    // As it began, the cursor may just have come, with nothing selected yet.
    field.select();
    if (origin !== field && origin !== document.body) this.cursorTo.next(origin as HTMLElement);
  }

  #lose(code: Code): void {
    const { text, isScan, refusal } = code;
    const { taken } = this;
    const home = refusal?.(text);
    if (home) {
      this.taken = Object.assign(code, { field: home, before: home.value, now: text, isDead: false });
      return write(home, text);
    }
    // The second reading of a place is no news, but a "12" may have been meant.
    const isMeant = refusal && String(Number(text)) === text;
    const isNews = isMeant || taken?.text !== text || taken === this.#repeated;
    this.#repeated = taken;
    if (isScan && isNews) this.lost.next(text);
  }

  /** A key has ended the scan, or a pause, after which more may come. */
  end(key?: KeyboardEvent): void {
    if (!this.isArriving) return;
    const code: Code | undefined = this.code;
    if (!key && code && !code.isDead) this.paused.next(code);
    clearTimeout(this.#silence);
    this.#silence = undefined;
    this.ended.next(key);
  }

  /** What was typed there just before is its head, and is taken back with it. */
  #begin(at: number, origin: EventTarget | null): Code {
    const { code } = this;
    const pause = code?.isOver ? Infinity : this.pace.pause(code?.at ?? 0, at);
    if (pause >= STUMBLE_MS) this.endAt(at);
    // What has only deleted something is no head.
    const isOpen = !!code?.text && code.field === origin && code.end === undefined;
    const isHead = isOpen && pause < STUMBLE_MS;
    if (code?.isScan && !code.isDead && !isHead) this.taken = code;
    const head: Partial<Code> = isHead ? code! : {};
    const { from = at, field, before, text = '' } = head;
    // Doubtful are a finger's key shortly before, and a scanner's keys long before.
    const doubt = isOpen && isHead !== !!code!.isScan ? code : head.doubt;
    const hasLabel = isHead && (code!.hasLabel || code!.run.length >= LABEL_LENGTH);
    const isSameRun = isHead && pause < SCAN_MS;
    const run = isSameRun ? code!.run : '';
    const hasWaited = !isHead || (isSameRun && code!.hasWaited);
    return (this.code = { from, at, text, run, origin, field, before, doubt, hasWaited, hasLabel });
  }

  #add(code: Code, text: string, at: number, isKey = true): void {
    // A finger may press Enter as soon as it has typed the last of several characters.
    const isInOneGo = !!text || code.run === code.text;
    const isQuick = !!code.run && isInOneGo && at - code.at < SCAN_MS;
    code.isScan ||= code.hasLabel || text.length > 1 || isQuick;
    if (isKey && text.length === 1) code.run += text;
    code.text += text;
    code.at = at;
  }

  /** The timer may be late, and the field may not take what has come before the pause. */
  #codeAt(at: number): Code | undefined {
    if (!this.#openCodeAt(at)) this.end();
    return this.#openCodeAt(at);
  }

  /** Nobody can have seen yet that a key of his finger did nothing: all that he types on belongs to it. */
  #openCodeAt(at: number): Code | undefined {
    const { code } = this;
    if (!code || code.end !== undefined) return undefined;
    const isOpen = code.isDead
      ? this.pace.pause(code.at, at) < (code.isScan ? STUMBLE_MS : UNSEEN_MS)
      : at - code.at < SCAN_MS;
    return isOpen ? code : undefined;
  }
}
