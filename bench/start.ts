import type { Page } from '@playwright/test';
import { compare, enterToNextField, openHandHeld, type Build, type Figures } from './browser';

declare global {
  interface Window {
    /** When the first key reached the login name and the server list stood there. */
    usableAt?: number;
  }
}

/** A cold start, and the first Enter. */
export const measureStart = (): Promise<Record<Build, Figures>> =>
  compare({ terminal: () => start('terminal'), yardstick: () => start('yardstick') });

async function start(build: Build): Promise<Figures> {
  const { page, slowDown, close } = await openHandHeld(build);
  await slowDown();
  const firstScreen = await firstUsableScreen(page);
  const scripts = await scriptsUntil(page, firstScreen);
  await page.waitForTimeout(1000);
  const toPassword = await enterToNextField(page);
  await close();
  return { firstScreen, scripts, toPassword };
}

/** Milliseconds until the login name takes a key and the server is shown. */
async function firstUsableScreen(page: Page): Promise<number> {
  await page.addInitScript(() => {
    const seen = { key: false };
    addEventListener('input', () => (seen.key = true));
    setInterval(() => {
      const server = document.querySelector('select, mat-select')?.textContent?.trim();
      if (seen.key && server) window.usableAt ??= performance.now();
    }, 5);
  });
  await page.goto('/', { waitUntil: 'commit' });
  // An impatient operator: the first key that arrives counts.
  for (let tries = 0; tries < 1000; tries++) {
    const usableAt = await page.evaluate(() => window.usableAt);
    if (usableAt) return usableAt;
    await page.keyboard.press('a');
  }
  throw new Error('The first screen takes no key');
}

/** Kilobytes of script, as they travel, that had arrived by then. */
async function scriptsUntil(page: Page, time: number): Promise<number> {
  const bytes = await page.evaluate(
    until =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name, responseEnd }) => name.endsWith('.js') && responseEnd <= until)
        .reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
    time,
  );
  return bytes / 1024;
}
