import { chromium, type Page } from '@playwright/test';
import { startDemoServer } from '../demo/server';
import config from '../playwright.config';

const ROUNDS = 5;

/** How many times slower than this machine a hand-held is. */
const SLOWDOWN = 6;

export type Build = 'terminal' | 'yardstick';

const median = (values: number[]): number => [...values].sort((a, b) => a - b)[values.length >> 1];

/** Runs a measurement in a fresh, slow browser with an empty cache: once to warm up, then five times. */
export async function measure(
  build: Build,
  measurement: (page: Page, url: string) => Promise<number>,
): Promise<number> {
  const demo = await startDemoServer({ terminal: `dist/${build}` });
  const { launchOptions, viewport } = config.use!;
  const figures: number[] = [];
  for (let round = 0; round <= ROUNDS; round++) {
    demo.reseed();
    const browser = await chromium.launch(launchOptions);
    const page = await browser.newPage({ viewport });
    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
    figures.push(await measurement(page, demo.url));
    await browser.close();
  }
  await demo.close();
  return median(figures.slice(1));
}
