import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/*
 * How a scan lives. A scanner types, and only its speed tells it from a finger.
 *
 * 1. `InputGate` hands over each key (`press`) and text (`type`) before the page hears of it. They make a `Code`.
 * 2. `Cursor` leads its first key to a field. Then nothing moves, selects or submits until the scan has `ended`: with
 *    its Enter or, since some scanners send none, in silence.
 * 3. At the Enter the gate asks whether it is meant (`presses.ts`). Its field is asked in silence, too, whether it
 *    belongs there (`passes`), since some things that stand there would be confirmed unread.
 * 4. Unless it passes, it is taken back with all that still comes of it, and told as `lost`. Only a label that is read
 *    twice in a row passes away in silence.
 */

/** No finger's keys follow each other so fast. */
export const SCAN_MS = 50;

/** The rest of a scan that did nothing may come as late. */
const STUMBLE_MS = 100;

/** Nobody has read a screen, let alone fetched its goods, within this time. */
export const UNSEEN_MS = 500;

type Key = Partial<KeyboardEvent>;

export const isCharacter = ({ key, ctrlKey, metaKey, altKey }: Key): boolean =>
  key?.length === 1 && !ctrlKey && !metaKey && !altKey;

/**
 * Scanners press Shift for capitals and signs, and a keyboard that composes its text tells no keys. Any other key that
 * types nothing ends a code.
 */
export const saysNothing = ({ key }: Key): boolean =>
  /^(Shift|CapsLock|Alt|AltGraph|Control|Process|Unidentified)$/.test(key ?? '');

/** What is noted of all that a scanner sends in one go, or of what a finger types. */
export interface Code {
  /** When its first and its latest key were pressed, and the one that has ended it. */
  from: number;
  at: number;
  end?: number;
  text: string;
  isScan?: boolean;
  /** Where the cursor stood as it began. */
  origin?: EventTarget | null;
  /** Where it is typed, and how that stood before. Nowhere, when it has begun on a button. */
  field?: HTMLInputElement;
  before?: string;
  /** What stands there since, unless it was taken back. */
  now?: string;
  /** It does nothing, and nothing more of it arrives. Then its loss is told. */
  isDead?: boolean;
  loss?: ReturnType<typeof setTimeout>;
}

/** Asked whether what stands in its field can be meant, half a code or whole. If not, gives what follows from that. */
export type Reader = (text: string, isWhole: boolean) => (() => void) | undefined;

@Injectable({ providedIn: 'root' })
export class Scans {
  /** By this key, if one has ended it. */
  readonly ended = new Subject<KeyboardEvent | undefined>();
  readonly lost = new Subject<string>();
  /** A scan that did nothing had led the cursor away from here. */
  readonly ledInVain = new Subject<HTMLElement>();
  /** Of the fields that do not take every scan. */
  readonly readers = new WeakMap<Element, Reader>();
  /** The latest one, until a key does something else. */
  code?: Readonly<Code>;
  /** The latest scan that another field has taken. */
  takenElsewhere?: Readonly<Code>;
  #taken?: Code;
  /** That label may be read once more in silence. */
  #repeatable?: string;
  /** The key that types now, and whether it has said what. Some scanners bring their text without any. */
  #key?: { at: number; isNoted?: boolean };
  /** What a keyboard composes: it sends the whole word with each character, and may take up one that stands there. */
  #word?: string;
  /**
   * A timer ends a scan that has no Enter, not the clock: while the screen is busy drawing, the rest of the code
   * waits in line, and it comes before the timer.
   */
  #silence?: ReturnType<typeof setTimeout>;

  get isArriving(): boolean {
    return this.#silence !== undefined;
  }

  /** Gives the code that the key begins, continues or ends. */
  press(event: KeyboardEvent): Code | undefined {
    const { key, timeStamp: at, target } = event;
    this.#key = { at };
    if (saysNothing(event)) return undefined;
    const isText = isCharacter(event);
    let code = this.#openCodeAt(at);
    // The timer may be late.
    if (!code) this.end();
    // A blank may be a press of its own.
    if (isText && key !== ' ') code ??= this.#begin(at, target);
    this.#key = isText ? { at, isNoted: !!code } : undefined;
    if (!code) return (this.code = undefined);
    this.#add(code, isText ? key : '', at);
    if (!isText && (code.isScan || !code.isDead)) code.end = at;
    return code;
  }

  /** Hears of text before it is typed and after. It belongs to the key before it, however late it comes. */
  type({ type, target, data, isComposing, timeStamp }: InputEvent): Code {
    const isTyped = type === 'input';
    const { at = timeStamp, isNoted } = this.#key ?? {};
    const code: Code = (isTyped && this.code) || (this.#openCodeAt(at) ?? this.#begin(at, target));
    const field = (code.field ??= target as HTMLInputElement);
    // An editor has none.
    const { value = '' } = field;
    code.before ??= value;
    if (this.#taken?.field !== field) this.takenElsewhere = this.#taken;
    if (isTyped) {
      code.now = value;
      this.#key = undefined;
    } else if (data && !isNoted) {
      const news = isComposing ? data.slice(this.#word?.length ?? data.length) : data;
      // A keyboard that ends a word sends it once more.
      if (news) this.#add(code, news, at);
      this.#word = isComposing ? data : undefined;
    }
    if (data) {
      clearTimeout(this.#silence);
      this.#silence = setTimeout(() => this.end(), SCAN_MS);
    }
    return code;
  }

  /** A keyboard begins to compose a word, or has ended it. */
  compose(word?: string): void {
    this.#word = word;
  }

  /** Whether its field takes the scan. */
  passes(code: Code, isWhole = true): boolean {
    const follow = code.isScan && !code.isDead && this.readers.get(code.field!)?.(code.text, isWhole);
    if (!follow) return true;
    // The second reading of a place is no news, but a "12" may have been meant.
    if (String(Number(code.text)) === code.text) this.#repeatable = undefined;
    this.takeBack(code);
    follow();
    return false;
  }

  /** Leaves the field as it was, and ready for the next scan, unless the page has changed it since. */
  takeBack(code: Code): void {
    const { field, before, now, origin } = code;
    code.isDead = true;
    clearTimeout(code.loss);
    code.loss = setTimeout(() => {
      if (code.isScan && code.text !== this.#repeatable) this.lost.next(code.text);
      this.#repeatable = undefined;
    }, SCAN_MS);
    if (!field || before === undefined || now === undefined || field.value !== now) return;
    code.now = undefined;
    field.value = before;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    // A tap may have brought the cursor elsewhere since.
    if (field !== document.activeElement) return;
    // As it began, the cursor may just have come, with nothing selected yet.
    field.select();
    if (origin !== field && origin !== document.body) this.ledInVain.next(origin as HTMLElement);
  }

  /** Silence has ended the code, or a key that types nothing. */
  end(key?: KeyboardEvent): void {
    if (!this.isArriving || (key && (isCharacter(key) || saysNothing(key)))) return;
    // No gate has judged it, and more of it may come.
    if (!key && this.code) this.passes(this.code, false);
    clearTimeout(this.#silence);
    this.#silence = undefined;
    if (this.code?.isScan && !this.code.isDead) {
      this.#taken = this.code;
      this.#repeatable = this.code.text;
    }
    this.ended.next(key);
  }

  /** What nobody can have seen there yet may be its head, and is taken back with it. */
  #begin(at: number, origin: EventTarget | null): Code {
    const { field, before, from = 0, end } = this.code ?? {};
    const isHead = field === origin && end === undefined && at - from < UNSEEN_MS;
    return (this.code = { from: at, at, text: '', origin, ...(isHead && { from, field, before }) });
  }

  #add(code: Code, text: string, at: number): void {
    code.isScan ||= text.length > 1 || (!!code.text && at - code.at < SCAN_MS);
    code.text += text;
    code.at = at;
  }

  /** Nobody can have seen yet that a key of his finger did nothing: all that he types on belongs to it. */
  #openCodeAt(at: number): Code | undefined {
    const { code } = this;
    const pause = !code?.isDead ? SCAN_MS : code.isScan ? STUMBLE_MS : UNSEEN_MS;
    return code && code.end === undefined && at - code.at < pause ? code : undefined;
  }
}
