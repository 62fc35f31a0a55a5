import { Injectable } from '@angular/core';

/** Keys that follow each other faster than any finger come from one scan. */
export const SCAN_MS = 50;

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

/** What is noted of all that a scanner sends in one go, or of one character that a finger types. */
export interface Code {
  /** When its first and its latest key were pressed, and the one that has ended it. */
  from: number;
  at: number;
  end?: number;
  text: string;
  /** Its keys follow each other as no finger's do. */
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

/** Whether a scan can be meant is for its field to say. */
export const isMisplaced = (code: Code): boolean =>
  !!code.isScan &&
  !code.field?.dispatchEvent(new CustomEvent('scanEnds', { detail: code, cancelable: true }));

/** Follows the keys, and knows which of them are one code: only a scanner's follow each other so fast. */
@Injectable({ providedIn: 'root' })
export class Scans {
  /** Told of each scan's end, and of the key that has ended it, if one has. */
  onEnd: (key?: KeyboardEvent) => void = () => undefined;
  /** Told where the cursor stood before a code that did nothing has led it to a field. */
  onLedInVain: (origin: HTMLElement) => void = () => undefined;
  /** Told of each scan that was not taken, but for a label that is read twice in a row. */
  onLost: (text: string) => void = () => undefined;
  /** The latest one, until a key does something else. */
  code?: Code;
  /** The latest scan that was taken. */
  taken?: Code;
  /** That scan may be read once more in silence. */
  echo?: string;
  /** The key that types now, and whether it has said what. Some scanners bring their text without any. */
  private key?: { at: number; isNoted?: boolean };
  /** What a keyboard composes: it sends the whole word with each character, and may take up one that stands there. */
  word?: string;
  /**
   * A timer ends a scan that has no Enter, not the clock: while the screen is busy drawing, the rest of the code
   * waits in line, and it comes before the timer.
   */
  private silence?: ReturnType<typeof setTimeout>;

  get isArriving(): boolean {
    return this.silence !== undefined;
  }

  /** Notes a key, and gives the code that it begins, continues or ends. */
  press(event: KeyboardEvent): Code | undefined {
    const { key, timeStamp: at, target } = event;
    const isText = isCharacter(event);
    this.key = isText || saysNothing(event) ? { at } : undefined;
    if (this.key && !isText) return undefined;
    let code = this.openCodeAt(at, true);
    // The timer may be late.
    if (!code && this.isArriving) this.settle();
    // A blank may be a press of its own.
    if (isText && key !== ' ') code ??= this.begin(at, target);
    if (isText && code) {
      code.text += key;
      this.key = { at, isNoted: true };
    } else if (code?.isScan) code.end = at;
    return code;
  }

  /** Notes text, before it is typed and after. It belongs to the key before it, however late it comes. */
  type({ type, target, data, isComposing, timeStamp }: InputEvent): Code {
    const isTyped = type === 'input';
    const { at = timeStamp, isNoted } = this.key ?? {};
    const code = (isTyped && this.code) || (this.openCodeAt(at) ?? this.begin(at, target));
    const field = (code.field ??= target as HTMLInputElement);
    // An editor has none.
    const { value = '' } = field;
    code.before ??= value;
    if (isTyped) {
      code.now = value;
      this.key = undefined;
    } else if (data && !isNoted) {
      code.text += isComposing ? data.slice(this.word?.length ?? data.length) : data;
      this.word = isComposing ? data : undefined;
      code.isScan ||= !code.isDead && code.text.length > 1;
    }
    if (data) this.listen();
    return code;
  }

  /** Leaves the field as it was, and ready for the next scan, unless the page has changed it since. */
  takeBack(code: Code): void {
    const { field, before, now, origin } = code;
    code.isDead = true;
    clearTimeout(code.loss);
    code.loss = setTimeout(() => {
      if (code.isScan && code.text !== this.echo) this.onLost(code.text);
      this.echo = undefined;
    }, SCAN_MS);
    if (!field || before === undefined || now === undefined || field.value !== now) return;
    code.now = undefined;
    field.value = before;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    // A tap may have brought the cursor elsewhere since.
    if (field !== document.activeElement) return;
    // As it began, the cursor may just have come, with nothing selected yet.
    field.select();
    if (origin !== field && origin !== document.body) this.onLedInVain(origin as HTMLElement);
  }

  /** Told of the keys that reach the screen. */
  hear(event: KeyboardEvent): void {
    if (saysNothing(event)) return;
    // A blank by itself presses a button or opens a list.
    if (!isCharacter(event) || (event.key === ' ' && !this.isArriving)) return this.end(event);
    this.listen();
  }

  private listen(): void {
    clearTimeout(this.silence);
    this.silence = setTimeout(() => this.end(), SCAN_MS);
  }

  /** No key has ended the code, so the gate has not judged it. */
  private settle(): void {
    if (this.code && !this.code.isDead && isMisplaced(this.code)) this.takeBack(this.code);
  }

  private begin(at: number, origin: EventTarget | null): Code {
    return (this.code = { from: at, at, text: '', origin });
  }

  /** Nobody can have seen yet that a key of his finger did nothing: all that he types on belongs to it. */
  private openCodeAt(at: number, isKey = false): Code | undefined {
    const { code } = this;
    if (!code || code.end !== undefined) return undefined;
    const pause = at - code.at;
    if (pause >= (code.isDead && !code.isScan ? UNSEEN_MS : SCAN_MS)) return undefined;
    code.isScan ||= isKey && !!code.text && pause < SCAN_MS;
    code.at = at;
    return code;
  }

  private end(key?: KeyboardEvent): void {
    if (!this.isArriving) return;
    if (!key) this.settle();
    clearTimeout(this.silence);
    this.silence = undefined;
    if (this.code?.isScan && !this.code.isDead) {
      this.taken = this.code;
      this.echo = this.taken.text;
    }
    this.onEnd(key);
  }
}
