import type { Page } from '@playwright/test';
import { sumBy } from 'es-toolkit';
import { readFileSync } from 'node:fs';
import { SCAN_MS } from '@core/input/scans';
import { Operator } from '../e2e/operator';
import { cursorIn, isShown, openHandHeld, timeEnter, type Build } from './browser';
import { compare, type Figures, type Result } from './rounds';

declare global {
  interface Window {
    /** When the first key reached the login name and the server list stood there. */
    firstUsableAt?: number;
  }
}

/** What must not load before its first use, each known by a word that only its script has. */
const HEAVY = {
  chart: 'Canvas is already in use',
  editor: 'cm-scroller',
  cron: 'CronPattern',
  socket: 'engine.io',
  camera: 'getUserMedia',
};

/** A cold start, and the first Enter. */
export const measureStart = (): Promise<Result> =>
  compare(
    { terminal: () => start('terminal'), yardstick: () => start('yardstick') },
    { warmUp: 1, rounds: 11 },
  );

async function start(build: Build): Promise<Figures> {
  const handHeld = await openHandHeld(build);
  const { page, slowDown, close } = handHeld;
  await slowDown();
  const firstScreen = await firstUsableScreen(page);
  // The rest of the terminal loads while the operator types.
  await slowDown(false);
  await page.waitForTimeout(500);
  const toPassword = await timeEnter(handHeld, cursorIn('password'));
  await close();
  return { firstScreen, toPassword };
}

/** The scripts that come until the first screen, and from there until the operator is signed in. */
export async function measureScripts(): Promise<Result> {
  const { page, slowDown, close } = await openHandHeld('terminal');
  // What the terminal fetches in idle time would race with the first key, and the first screen does not wait for it.
  await page.addInitScript(() => {
    const whenIdle = requestIdleCallback;
    window.requestIdleCallback = work =>
      window.firstUsableAt ? whenIdle(work) : window.setTimeout(() => requestIdleCallback(work), 20);
  });
  await slowDown();
  // Keys without a pause would all count as the tail of the first, which comes too early.
  const firstScreen = await firstUsableScreen(page, 2 * SCAN_MS);
  const first = (await scriptsOf(page)).filter(({ at }) => at <= firstScreen);
  await slowDown(false);
  await new Operator(page).signIn('l.chen', 'none');
  await isShown(page, 'menu-level button:focus');
  const all = await scriptsOf(page);
  await close();

  const loaded = all.map(({ file }) => readFileSync(`dist/terminal/${file}`, 'utf8')).join();
  const firstScripts = sumBy(first, ({ kilobytes }) => kilobytes);
  return {
    terminal: {
      firstScripts,
      laterScripts: sumBy(all, ({ kilobytes }) => kilobytes) - firstScripts,
      tooEarly: Object.values(HEAVY).filter(word => loaded.includes(word)).length,
    },
  };
}

/** Milliseconds until the login name takes a key and the server is shown. */
async function firstUsableScreen(page: Page, msPerKey = 0): Promise<number> {
  await page.addInitScript(() => {
    const seen = { key: false };
    addEventListener('input', () => (seen.key = true));
    const watch = setInterval(() => {
      if (!seen.key || !document.querySelector('select, mat-select')?.textContent?.trim()) return;
      window.firstUsableAt = performance.now();
      clearInterval(watch);
    }, 5);
  });
  await page.goto('/', { waitUntil: 'commit' });
  // An impatient operator: the first key that arrives counts.
  for (let tries = 0; tries < 1000; tries++) {
    const usableAt = await page.evaluate(() => window.firstUsableAt);
    if (usableAt) return usableAt;
    await page.keyboard.press('a', { delay: msPerKey });
  }
  throw new Error('The first screen takes no key');
}

/** The scripts that have arrived, and their size as they travel. */
const scriptsOf = (page: Page) =>
  page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(({ name }) => /-[\w-]{8}\.js$/.test(name))
      .map(({ name, responseEnd, encodedBodySize }) => ({
        file: name.split('/').pop()!,
        at: responseEnd,
        kilobytes: encodedBodySize / 1024,
      })),
  );
