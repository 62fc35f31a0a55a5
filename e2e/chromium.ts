import { chromium } from '@playwright/test';
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** The Chromium named in the setting CHROMIUM, else the one on PATH; without either the test tool uses its own. */
export const findChromium = (): string | undefined =>
  process.env['CHROMIUM'] ??
  process.env['PATH']!.split(delimiter)
    .flatMap(folder => ['chromium', 'chromium-browser', 'google-chrome'].map(name => join(folder, name)))
    .find(existsSync);

const run = (command: string): boolean => spawnSync(command, { shell: true, stdio: 'inherit' }).status === 0;

/** Installs a browser where there is none: the test tool's own, or that of the system. */
export function installChromium(): void {
  if (findChromium() || existsSync(chromium.executablePath())) return;
  const asRoot = process.getuid?.() === 0 ? '' : 'sudo ';
  const isInstalled =
    run(`${asRoot}apt-get update && ${asRoot}apt-get install -y chromium`) ||
    run('npx playwright install --with-deps chromium');
  if (!isInstalled) throw new Error('The browser tests need Chromium, on PATH or named in CHROMIUM.');
}
