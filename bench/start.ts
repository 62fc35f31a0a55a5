import type { Page } from '@playwright/test';

declare global {
  interface Window {
    /** When the first key reached the login name and the server list stood there. */
    usableAt?: number;
    /** Milliseconds from Enter in one field until the next has the focus. */
    movedOnIn?: number;
  }
}

/** Milliseconds until the login name takes a key and the server is shown. */
export async function firstUsableScreen(page: Page, url: string): Promise<number> {
  await page.addInitScript(() => {
    const seen = { key: false };
    addEventListener('input', () => (seen.key = true));
    setInterval(() => {
      const server = document.querySelector('select, mat-select')?.textContent?.trim();
      if (seen.key && server) window.usableAt ??= performance.now();
    }, 5);
  });
  await page.goto(url, { waitUntil: 'commit' });
  // An impatient operator: the first key that arrives counts.
  for (let tries = 0; tries < 1000; tries++) {
    const usableAt = await page.evaluate(() => window.usableAt);
    if (usableAt) return usableAt;
    await page.keyboard.press('a');
  }
  throw new Error('The first screen takes no key');
}

/** Kilobytes of script, as they travel, until the first screen can be used. */
export async function scriptsUntilUsable(page: Page, url: string): Promise<number> {
  const usableAt = await firstUsableScreen(page, url);
  const bytes = await page.evaluate(
    until =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name, responseEnd }) => name.endsWith('.js') && responseEnd <= until)
        .reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
    usableAt,
  );
  return bytes / 1024;
}

/** Milliseconds from Enter in the login name until the password has the focus. */
export async function enterToPassword(page: Page, url: string): Promise<number> {
  await firstUsableScreen(page, url);
  await page.waitForTimeout(1000);
  await page.evaluate(() => {
    let pressedAt = 0;
    addEventListener('keydown', ({ key, timeStamp }) => key === 'Enter' && (pressedAt = timeStamp), true);
    addEventListener('focusin', () => (window.movedOnIn ??= performance.now() - pressedAt));
  });
  await page.keyboard.press('Enter');
  return (await page.waitForFunction(() => window.movedOnIn)).jsonValue() as Promise<number>;
}
