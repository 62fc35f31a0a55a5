import { Injectable } from '@angular/core';

/** Keys that follow each other faster than any finger come from one scan. */
export const SCAN_MS = 50;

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
  /** Where the cursor stood as it began. */
  origin?: EventTarget | null;
  /** Where it is typed, and how that stood before. Nowhere, when it has begun on a button. */
  field?: HTMLInputElement;
  before?: string;
  /** What stands there since, unless it was taken back. */
  now?: string;
  /** Nothing more of it arrives. */
  isDead?: boolean;
}

/** Follows the keys, and knows which of them are one code: only a scanner's follow each other so fast. */
@Injectable({ providedIn: 'root' })
export class Scans {
  /** Told of each scan's end, and of the key that has ended it, if one has. */
  onEnd: (key?: KeyboardEvent) => void = () => undefined;
  /** Told where the cursor stood before a code that did nothing has led it to a field. */
  onLedInVain: (origin: HTMLElement) => void = () => undefined;
  /** The latest one, until a key does something else. */
  code?: Code;
  /** When the key went down that types now. Some scanners bring their text without any. */
  private typedAt?: number;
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
    const isSilent = saysNothing(event);
    this.typedAt = isSilent || isCharacter(event) ? at : undefined;
    if (isSilent) return undefined;
    // A blank may be a press of its own.
    return isCharacter(event) && key !== ' ' ? this.codeAt(at, target) : this.openCodeAt(at);
  }

  /** Notes text, before it is typed and after. It belongs to the key before it, however late it comes. */
  type({ type, target, data, timeStamp }: InputEvent): Code {
    const code = this.codeAt(this.typedAt ?? timeStamp, target);
    const field = (code.field ??= target as HTMLInputElement);
    code.before ??= field.value;
    if (type === 'beforeinput') code.text += data ?? '';
    // An editor has none.
    else code.now = field.value ?? '';
    return code;
  }

  /** Leaves the field as it was, and ready for the next scan, unless the page has changed it since. */
  takeBack(code: Code): void {
    const { field, before, now, origin } = code;
    code.isDead = true;
    if (!field || before === undefined || now === undefined || field.value !== now) return;
    code.now = undefined;
    field.value = before;
    // As it began, the cursor may just have come, with nothing selected yet.
    field.select();
    field.dispatchEvent(new Event('input', { bubbles: true }));
    if (origin !== field && origin !== document.body) this.onLedInVain(origin as HTMLElement);
  }

  /** A scanner has pressed it, and no finger. */
  isEndOfCode({ timeStamp }: KeyboardEvent): boolean {
    return this.code?.end === timeStamp;
  }

  /** Told of the keys that reach the screen. */
  hear(event: KeyboardEvent): void {
    if (saysNothing(event)) return;
    // A blank by itself presses a button or opens a list.
    if (!isCharacter(event) || (event.key === ' ' && !this.isArriving)) return this.end(event);
    clearTimeout(this.silence);
    this.silence = setTimeout(() => this.end(), SCAN_MS);
  }

  private codeAt(at: number, origin: EventTarget | null): Code {
    return this.openCodeAt(at) ?? (this.code = { from: at, at, text: '', origin });
  }

  private openCodeAt(at: number): Code | undefined {
    const { code } = this;
    if (!code || code.end !== undefined || at - code.at >= SCAN_MS) return undefined;
    code.at = at;
    return code;
  }

  private end(key?: KeyboardEvent): void {
    if (!this.isArriving) return;
    clearTimeout(this.silence);
    this.silence = undefined;
    this.onEnd(key);
  }
}
