import { test as base } from '@playwright/test';
import { startDemoServer, type DemoServer } from '../demo/server';

export { expect } from '@playwright/test';

/** Every test has a demo server of its own: goods that one receives are still open for the next. */
export const test = base.extend<{ demo: DemoServer }>({
  // eslint-disable-next-line no-empty-pattern -- the test tool reads the fixtures' names from here
  demo: async ({}, use) => {
    const demo = await startDemoServer();
    await use(demo);
    await demo.close();
  },
  baseURL: ({ demo }, use) => use(demo.url),
});
