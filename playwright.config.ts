import { defineConfig } from '@playwright/test';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** The Chromium named in the setting CHROMIUM, else the one on PATH, else the test tool's own. */
const chromium =
  process.env['CHROMIUM'] ??
  process.env['PATH']!.split(delimiter)
    .flatMap(folder => ['chromium', 'chromium-browser', 'google-chrome'].map(name => join(folder, name)))
    .find(existsSync);

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  forbidOnly: !!process.env['CI'],
  use: {
    // The screen of a hand-held.
    viewport: { width: 360, height: 640 },
    hasTouch: true,
    launchOptions: { executablePath: chromium },
  },
});
