import type { CDPSession, Locator, Page } from '@playwright/test';
import { touch } from './finger';

/** How its text arrives: with each key, as a word that is composed, or by itself after a key without a name. */
const KEYBOARDS = ['plain', 'composing', 'nameless'] as const;

const EDITING = { Backspace: 8, Delete: 46, End: 35, Home: 36, ArrowLeft: 37, ArrowRight: 39 };

/** What a keyboard presses that brings its text by itself. */
const NAMELESS = { key: 'Unidentified', windowsVirtualKeyCode: 229 };

/** Of the same width on every page, so that a tap falls between the same characters. */
const CHARACTER_PX = 12;
const LOOK = `font: 20px / 24px monospace; letter-spacing: 0; text-align: left; text-indent: 0; padding: 0; width: 170px`;

/** A finger's keys are never closer. */
const [LEAST_MS, MOST_MS] = [60, 700];

/** Two taps within this time choose a word. */
const DOUBLE_TAP_MS = 400;

/** No press counts as a repetition of one before it any more. */
const PAUSE_MS = 600;

interface PressedKey {
  key: string;
  text?: string;
  windowsVirtualKeyCode?: number;
}

interface Key {
  /** A character, a key that edits, or "Tap3" for a tap behind the third character. */
  name: string;
  /** In ms after the first. */
  at: number;
}

/** What a finger does to a field in which a text stands selected. */
export interface Row {
  keyboard: (typeof KEYBOARDS)[number];
  text: string;
  keys: Key[];
}

/** `composing [12] 1@0 Backspace@130 Tap2@480` */
export const writeRow = ({ keyboard, text, keys }: Row): string =>
  `${keyboard} [${text}] ${keys.map(({ name, at }) => `${name}@${at}`).join(' ')}`;

export function readRow(written: string): Row {
  const [, keyboard, text, keys] = /^(\w+) \[(.*?)\] (.*)$/.exec(written)!;
  const readKey = (key: string) => ({ name: key.replace(/@\d+$/, ''), at: +/\d+$/.exec(key)![0] });
  return { keyboard: keyboard as Row['keyboard'], text, keys: keys.split(' ').map(readKey) };
}

/** The same row for the same seed. */
export function randomRow(seed: number): Row {
  let state = seed;
  const random = () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  const oneOf = <T>(things: ArrayLike<T>) => things[Math.floor(random() * things.length)];
  const kinds = [
    () => oneOf('0123456789'),
    () => oneOf('0123456789'),
    () => oneOf('0123456789abLT,.'),
    () => 'Backspace',
    () => oneOf(Object.keys(EDITING)),
    () => oneOf(['Tap0', 'Tap1', 'Tap2', 'Tap9', 'Backspace', 'Delete']),
  ];
  let at = 0;
  let tappedAt = -DOUBLE_TAP_MS;
  const nextKey = () => {
    const key = { name: oneOf(at - tappedAt < DOUBLE_TAP_MS ? kinds.slice(0, -1) : kinds)(), at };
    if (key.name.startsWith('Tap')) tappedAt = at;
    // Mostly quick.
    at += Math.round(LEAST_MS * (MOST_MS / LEAST_MS) ** random());
    return key;
  };
  return {
    keyboard: oneOf(KEYBOARDS),
    text: oneOf(['', '', '7', '12', '240']),
    keys: Array.from({ length: 3 + Math.floor(random() * 9) }, nextKey),
  };
}

/** A finger at one field. */
export class Hand {
  /** What the keyboard still composes. */
  private word = '';

  private constructor(
    private readonly field: Locator,
    private readonly device: CDPSession,
  ) {}

  static async at(field: Locator, slowness = 1): Promise<Hand> {
    const device = await field.page().context().newCDPSession(field.page());
    if (slowness > 1) await device.send('Emulation.setCPUThrottlingRate', { rate: slowness });
    return new Hand(field, device);
  }

  /** At a field of the browser's own, on a blank page. */
  static async atBareField(page: Page, type = 'text'): Promise<Hand> {
    await page.setContent(`<input type="${type}">`);
    const field = page.locator('input');
    // The one thing that the terminal does otherwise, and means to: a tap leaves a text that is selected whole ready
    // to be typed over, and only the next one sets the cursor between two characters.
    await field.evaluate((input: HTMLInputElement) => {
      let isReadied = false;
      input.addEventListener('keydown', () => (isReadied = false));
      input.addEventListener('mousedown', () => {
        isReadied = !isReadied && input.selectionEnd! - input.selectionStart! === input.value.length;
      });
      input.addEventListener('click', () => isReadied && input.select());
    });
    return Hand.at(field);
  }

  /** Puts the text there, selected, as it is when the cursor comes. */
  async begin(text: string): Promise<void> {
    this.word = '';
    await this.field.evaluate(
      (input: HTMLInputElement, { text, look }) => {
        input.style.cssText = look;
        input.value = text;
        input.dispatchEvent(new Event('input', { bubbles: true }));
        input.focus();
        input.select();
      },
      { text, look: LOOK },
    );
  }

  /** Each press bears its time, however late it arrives. Gives what stands there in the end. */
  async play({ keyboard, keys }: Row, start: number): Promise<string> {
    const { x, y, height } = (await this.field.boundingBox())!;
    for (const { name, at } of keys) {
      const time = start + at;
      if (time > Date.now()) await new Promise(resolve => setTimeout(resolve, time - Date.now()));
      const place = /^Tap(\d)$/.exec(name)?.[1];
      if (place) {
        await this.commit();
        await touch(this.device, x + 1 + +place * CHARACTER_PX, y + height / 2, time);
      } else if (name in EDITING) await this.edit(name as keyof typeof EDITING, time);
      else if (keyboard === 'plain') await this.press({ key: name, text: name }, time);
      else if (keyboard === 'composing') await this.compose(this.word + name, time);
      else await this.press(NAMELESS, time, () => this.device.send('Input.insertText', { text: name }));
    }
    await this.field.page().waitForTimeout(150);
    return this.field.inputValue();
  }

  private async edit(key: keyof typeof EDITING, time: number): Promise<void> {
    if (key === 'Backspace' && this.word) return this.compose(this.word.slice(0, -1), time);
    await this.commit();
    await this.press({ key, windowsVirtualKeyCode: EDITING[key] }, time);
  }

  private async press(key: PressedKey, time: number, type?: () => Promise<unknown>): Promise<void> {
    const send = (type: 'keyDown' | 'keyUp', ms: number) =>
      this.device.send('Input.dispatchKeyEvent', { type, ...key, timestamp: (time + ms) / 1000 });
    await Promise.all([send('keyDown', 0), type?.(), send('keyUp', 40)]);
  }

  private compose(text: string, time: number): Promise<void> {
    this.word = text;
    const [selectionStart, selectionEnd] = [text.length, text.length];
    return this.press(NAMELESS, time, () =>
      this.device.send('Input.imeSetComposition', { text, selectionStart, selectionEnd }),
    );
  }

  private async commit(): Promise<void> {
    if (this.word) await this.device.send('Input.insertText', { text: this.word });
    this.word = '';
  }
}

/** What both hands read after the same row of keys. */
export async function playBoth(hands: Hand[], row: Row): Promise<string[]> {
  await new Promise(resolve => setTimeout(resolve, PAUSE_MS));
  await Promise.all(hands.map(hand => hand.begin(row.text)));
  const start = Date.now() + 50;
  return Promise.all(hands.map(hand => hand.play(row, start)));
}
