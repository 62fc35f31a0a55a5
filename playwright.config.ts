import { defineConfig } from '@playwright/test';
import { findChromium, installChromium } from './e2e/chromium';

installChromium();

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  // A busy machine may take its time; what matters is that the terminal gets there.
  timeout: 120_000,
  expect: { timeout: 20_000 },
  forbidOnly: !!process.env['CI'],
  use: {
    // The screen of a hand-held.
    viewport: { width: 360, height: 640 },
    hasTouch: true,
    launchOptions: { executablePath: findChromium() },
  },
});
