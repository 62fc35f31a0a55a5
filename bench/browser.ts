import { chromium, type Browser, type CDPSession, type Page } from '@playwright/test';
import { setTimeout as pause } from 'node:timers/promises';
import { startDemoServer, type DemoServer } from '../demo/server';
import config from '../playwright.config';

declare global {
  interface Window {
    /** When Enter was last pressed. */
    enteredAt: number;
    /** Looks out for something on the screen. It notes in `usableAt` when that is painted and takes keys. */
    watch(selector: string): void;
    usableAt: Promise<number>;
    scheduler: { postTask(work: () => void, options: { priority: string }): void };
  }
}

/** How many times slower than this machine a hand-held is. */
const SLOWDOWN = 6;

/** The page has done all that follows its first drawing, and an Enter no longer counts as a bounce of the last one. */
export const REST_MS = 520;

/** A page that has not come by then never will. */
const PATIENCE_MS = 30_000;

/** The folder of a build. */
export type Build = 'terminal' | 'yardstick' | 'yardstick-pages';

/** A browser with an empty cache and a warehouse of its own, for one of the builds. */
export interface HandHeld {
  page: Page;
  demo: DemoServer;
  tools: CDPSession;
  /** From here on it is as slow as the real ones, or as fast as this machine again. */
  slowDown(isSlow?: boolean): Promise<unknown>;
  close(): Promise<void>;
}

let browser: Promise<Browser> | undefined;

export const closeBrowser = async (): Promise<void> => (await browser)?.close();

export async function openHandHeld(build: Build): Promise<HandHeld> {
  const demo = await startDemoServer({ terminal: `dist/${build}` });
  const { launchOptions, viewport } = config.use!;
  browser ??= chromium.launch(launchOptions);
  const page = await (await browser).newPage({ viewport, baseURL: demo.url });
  const tools = await page.context().newCDPSession(page);
  await page.addInitScript(installStopwatch);
  return {
    page,
    demo,
    tools,
    slowDown: (isSlow = true) =>
      tools.send('Emulation.setCPUThrottlingRate', { rate: isSlow ? SLOWDOWN : 1 }),
    close: async () => {
      await page.close();
      await demo.close();
    },
  };
}

/** Fails by the name of what does not come: nothing holds the bench up for ever. */
async function inTime<T>(what: string, coming: Promise<T>): Promise<T> {
  let timer!: NodeJS.Timeout;
  const late = new Promise<never>((_, fail) => {
    timer = setTimeout(() => fail(new Error(`${what} has not come in ${PATIENCE_MS} ms`)), PATIENCE_MS);
  });
  return Promise.race([coming, late]).finally(() => clearTimeout(timer));
}

/** Runs in the page before the framework does, so that none of it makes the framework look at its screen. */
function installStopwatch(): void {
  const { MutationObserver, Promise, ResizeObserver } = window;
  let wanted: { selector: string; tell: (time: number) => void } | undefined;
  // In a list, since the compiler would wrap a named function in a helper that the page lacks.
  const [look] = [
    () => {
      if (!wanted || !document.querySelector(wanted.selector)) return;
      if (document.querySelector('.loadingOverlay')) return;
      const { tell } = wanted;
      wanted = undefined;
      changes.disconnect();
      // A size is first reported in the very frame that paints the screen, be that the running one or the next.
      new ResizeObserver((_, frame) => {
        frame.disconnect();
        window.scheduler.postTask(() => tell(performance.now()), { priority: 'user-blocking' });
      }).observe(document.body, { box: 'border-box' });
    },
  ];
  const changes = new MutationObserver(look);
  addEventListener('focusin', () => void Promise.resolve().then(look));
  addEventListener(
    'keydown',
    ({ key, timeStamp }) => key === 'Enter' && (window.enteredAt = timeStamp),
    true,
  );
  window.watch = selector => {
    performance.clearResourceTimings();
    changes.observe(document, { childList: true, subtree: true });
    window.usableAt = new Promise(tell => (wanted = { selector, tell }));
  };
}

/**
 * Presses Enter on a slow processor. Gives the milliseconds until `selector` is painted on a screen that takes keys: from
 * the Enter, or from the end of the reply whose path ends in `reply`.
 */
export async function timeEnter({ page, slowDown }: HandHeld, selector: string, reply = ''): Promise<number> {
  await page.evaluate(wanted => window.watch(wanted), selector);
  await pause(REST_MS);
  await slowDown();
  const time = page.evaluate(async end => {
    const usableAt = await window.usableAt;
    const replies = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    return usableAt - (end ? replies.find(({ name }) => name.includes(end))!.responseEnd : window.enteredAt);
  }, reply);
  await page.keyboard.press('Enter');
  return inTime(selector, time).finally(() => slowDown(false));
}

/** Waits until something is on the screen and the screen takes keys. */
export const isShown = (page: Page, selector: string): Promise<unknown> =>
  inTime(
    selector,
    page.waitForFunction(
      wanted => document.querySelector(wanted) && !document.querySelector('.loadingOverlay') && true,
      selector,
      { polling: 5, timeout: 0 },
    ),
  );

export const cursorIn = (field: string): string => `[name=${field}]:focus`;

export const isAt = (page: Page, field: string): Promise<unknown> => isShown(page, cursorIn(field));

/** Types into a field as soon as it is ready. */
export async function type(page: Page, field: string, code: string): Promise<void> {
  await isAt(page, field);
  await page.keyboard.insertText(code);
}

export async function scan(page: Page, field: string, code: string): Promise<void> {
  await type(page, field, code);
  await page.keyboard.press('Enter');
}

export const goBack = (page: Page): Promise<void> => page.locator('.backButton').dispatchEvent('click');
