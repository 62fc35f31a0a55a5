import { test as base } from '@playwright/test';
import { startDemoServer, type DemoServer } from '../demo/server';

export { expect } from '@playwright/test';

/** Every test has a demo server of its own: goods that one receives are still open for the next. */
export const test = base.extend<{ demo: DemoServer; terminal: string | undefined }>({
  terminal: [undefined, { option: true }],
  demo: async ({ terminal }, use) => {
    const demo = await startDemoServer({ terminal });
    await use(demo);
    await demo.close();
  },
  baseURL: ({ demo }, use) => use(demo.url),
});
