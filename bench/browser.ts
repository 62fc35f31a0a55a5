import { chromium, type CDPSession, type Page } from '@playwright/test';
import { mapValues } from 'es-toolkit';
import { startDemoServer, type DemoServer } from '../demo/server';
import config from '../playwright.config';

declare global {
  interface Window {
    /** When Enter was last pressed. */
    enteredAt: number;
    /** When the cursor last came to a field: a key that is pressed now arrives there, unless a call blocks the page. */
    readyAt: number;
  }
}

const ROUNDS = 5;

/** How many times slower than this machine a hand-held is. */
const SLOWDOWN = 6;

export type Build = 'terminal' | 'yardstick';

/** What was measured, by name. */
export type Figures = Record<string, number>;

/** A fresh browser with an empty cache, for one of the builds. */
export interface HandHeld {
  page: Page;
  demo: DemoServer;
  tools: CDPSession;
  /** From here on it is as slow as the real ones. */
  slowDown(): Promise<unknown>;
  close(): Promise<void>;
}

export async function openHandHeld(build: Build): Promise<HandHeld> {
  const demo = await startDemoServer({ terminal: `dist/${build}` });
  const { launchOptions, viewport } = config.use!;
  const browser = await chromium.launch(launchOptions);
  const page = await browser.newPage({ viewport, baseURL: demo.url });
  const tools = await page.context().newCDPSession(page);
  await page.addInitScript(() => {
    addEventListener(
      'keydown',
      ({ key, timeStamp }) => key === 'Enter' && (window.enteredAt = timeStamp),
      true,
    );
    addEventListener('focusin', () => {
      window.readyAt = document.querySelector('.loadingOverlay') ? Infinity : performance.now();
    });
  });
  return {
    page,
    demo,
    tools,
    slowDown: () => tools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN }),
    close: async () => {
      await browser.close();
      await demo.close();
    },
  };
}

/** When something is on the screen and the screen takes keys. */
export async function timeOf(page: Page, selector: string): Promise<number> {
  const time = await page.waitForFunction(
    wanted =>
      document.querySelector(wanted) && !document.querySelector('.loadingOverlay') && performance.now(),
    selector,
    { polling: 5 },
  );
  return time.jsonValue() as Promise<number>;
}

/** Waits until a field has the cursor and takes keys. */
export const isAt = (page: Page, field: string): Promise<number> => timeOf(page, `[name=${field}]:focus`);

/** Scans into a field as soon as it is ready. */
export async function scan(page: Page, field: string, code: string): Promise<void> {
  await isAt(page, field);
  await page.keyboard.type(code);
  await page.keyboard.press('Enter');
}

export const goBack = (page: Page): Promise<void> =>
  page.getByRole('button', { name: 'Back' }).press('Enter');

/** Milliseconds from Enter in one field until another takes a key. */
export async function enterToNextField(page: Page): Promise<number> {
  await page.keyboard.press('Enter');
  const time = await page.waitForFunction(
    () => window.readyAt > window.enteredAt && window.readyAt - window.enteredAt,
  );
  return time.jsonValue() as Promise<number>;
}

const median = (values: number[]): number => [...values].sort((a, b) => a - b)[values.length >> 1];

/**
 * Measures the terminal and the yardstick in turn, so that what else the machine does slows both: once to warm up,
 * then five times.
 */
export async function compare(
  measurements: Record<Build, () => Promise<Figures>>,
): Promise<Record<Build, Figures>> {
  const rounds: Record<Build, Figures[]> = { terminal: [], yardstick: [] };
  for (let round = 0; round <= ROUNDS; round++) {
    rounds.terminal.push(await measurements.terminal());
    rounds.yardstick.push(await measurements.yardstick());
  }
  return mapValues(rounds, ([warmUp, ...measured]) =>
    mapValues(warmUp, (_, name) => median(measured.map(figures => figures[name]))),
  );
}
