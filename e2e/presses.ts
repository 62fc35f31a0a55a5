import type { CDPSession, Locator, Page } from '@playwright/test';
import { Finger, touch } from './finger';
import type { Operator } from './operator';
import { strike } from './scanner';
import { Workbench, expect, test } from './workbench';

/** A kind of thing that can be pressed. */
export interface Thing {
  /** Brings it up, with the cursor on it or a few keys away. */
  show: (chen: Finger) => Promise<unknown>;
  reach?: string[];
  box: (page: Page) => Locator;
  /** Where its text stands, if not in the box. */
  text?: (page: Page) => Locator;
  /** What a press brings, onto which the next one may bounce. Without it that follows the press itself. */
  brings?: string;
  /** What a press only begins. */
  then?: (chen: Finger) => Promise<unknown>;
  /** What shows what has come of it since; what the workbench has heard when absent. */
  result?: (chen: Finger) => Promise<unknown>;
  /** What comes of one press. */
  does: unknown;
  /** What comes of a scan that is typed there. */
  takes?: (code: string) => unknown;
  /** The key that is meant once a scan has done nothing; Enter when absent. */
  key?: 'Space';
  /** When the next presses come that are none; later ones are meant. */
  bounces?: readonly number[];
  /** The same again takes it back, in plain sight: it is no bounce. */
  isSingle?: true;
  but?: Partial<Record<PressName, Exception>>;
}

/** A press that does something else, or makes no sense here. */
export interface Exception extends Partial<Pick<Thing, 'reach' | 'then' | 'does'>> {
  because: string;
}

type Press = (device: CDPSession, thing: Thing, page: Page) => Promise<(at: number) => Promise<void>>;

const keys =
  (text: string): Press =>
  async device =>
  at =>
    strike(device, text, at, 5);

const presses = {
  Enter: keys('\r'),
  'a blank': keys(' '),
  'a tap on the box': async (device, { box }, page) => {
    const { x, y, height } = (await box(page).boundingBox())!;
    return at => touch(device, x + 8, y + height / 2, at);
  },
  'a tap on the text': async (device, { box, text = box }, page) => {
    const { x, y } = await text(page).evaluate(element => {
      const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
      const range = document.createRange();
      while (texts.nextNode()) if (texts.currentNode.nodeValue!.trim()) range.selectNode(texts.currentNode);
      const { left, top, width, height } = range.getBoundingClientRect();
      return { x: left + width / 2, y: top + height / 2 };
    });
    return at => touch(device, x, y, at);
  },
} satisfies Record<string, Press>;

type PressName = keyof typeof presses;

const scans = ['HB-KT481\r', ' HB-KT481\r', 'HB-KT 481\r', 'HB-KT 481\t'];

/** Waits for something that is not there yet, and gives the last moment without it: a busy page hears of it late. */
export async function lookOut(page: Page, selector: string): Promise<() => Promise<number>> {
  const watch = await page.evaluateHandle(selector => {
    const before = new Set(document.querySelectorAll(selector));
    const hasCome = () => [...document.querySelectorAll(selector)].some(element => !before.has(element));
    let last = Date.now();
    return {
      comes: new Promise<number>(resolve => {
        const looks = setInterval(() => {
          if (!hasCome()) return void (last = Date.now());
          clearInterval(looks);
          resolve(last);
        }, 5);
      }),
    };
  }, selector);
  return () => watch.evaluate(({ comes }) => comes);
}

/** What the workbench has heard since the thing came up. */
export const heard = ({ page }: Operator) =>
  new Workbench(page).run(({ emitted }) => {
    const values = emitted.map(({ value }) => value);
    return values.length > 1 ? values : values[0];
  });

/** Presses the thing in every way, each time with two bounces, and then scans past it, each time twice. */
export async function tryEachPress(thing: Thing, page: Page): Promise<void> {
  const chen = new Finger(page);
  const device = await page.context().newCDPSession(page);
  const { result = heard } = thing;
  const comeUp = async ({ reach = [] }: Pick<Thing, 'reach'>) => {
    await thing.show(chen);
    await chen.press(...reach);
    await expect(thing.box(page)).toBeVisible();
    await chen.look();
  };
  for (const [name, press] of Object.entries(presses))
    await test.step(name, async () => {
      const exception = thing.but?.[name as PressName];
      const { brings, then, does, isSingle, bounces = [150, 450], ...way } = { ...thing, ...exception };
      if (exception && !exception.does) return;
      await comeUp(way);
      const hit = await press(device, thing, page);
      const brought = brings && !exception?.then ? await lookOut(page, brings) : undefined;
      const now = Date.now();
      await hit(now);
      const seen = brought ? await brought() : now;
      if (!isSingle) for (const ms of bounces) await hit(seen + ms);
      await chen.look();
      await then?.(chen);
      await expect.poll(() => result(chen)).toEqual(does);
    });
  for (const code of scans)
    await test.step(`the scan ${JSON.stringify(code)}`, async () => {
      await comeUp(thing);
      const now = Date.now();
      for (const [ms, again] of [
        [0, code],
        [150, '\r'],
        [250, code],
        [400, '\r'],
      ] as const)
        await strike(device, again, now + ms, 5);
      await chen.look();
      // The first Enter is for the message that the scan was not taken.
      if (!thing.key && (await chen.error.isVisible())) await chen.press('Enter');
      // The thing is as it was, and the next press is meant.
      if (!thing.takes || code.endsWith('\t')) await chen.press(thing.key ?? 'Enter');
      await chen.look();
      await thing.then?.(chen);
      await expect.poll(() => result(chen)).toEqual(thing.takes?.(code.trim()) ?? thing.does);
    });
}
