import { fileURLToPath } from 'node:url';
import { expect, type JSHandle, type Page } from '@playwright/test';
import type { WorkbenchHandle } from '../workbench/handle';
import { test as base } from './test';

export { expect };

/** A test's hands on the workbench. What a dialog answers is awaited once its buttons have been pressed. */
export class Workbench {
  constructor(readonly page: Page) {}

  /** Opens the workbench in a plain browser, or in the stand-in of a shell: `open('phone')`. */
  async open(shell?: string): Promise<void> {
    await this.page.goto(shell ? `/?shell=${shell}` : '/');
    await this.page.waitForFunction(() => window.workbench);
    await expect(this.page.locator('.loadingOverlay')).toHaveCount(0);
  }

  call<T = unknown>(nodePath: string, body?: object): Promise<T> {
    return this.run((workbench, call) => workbench.call<T>(call.nodePath, call.body), { nodePath, body });
  }

  async mount(name: string, inputs?: Record<string, unknown>): Promise<void> {
    await this.run(async (workbench, { name, inputs }) => void (await workbench.mount(name, inputs)), {
      name,
      inputs,
    });
  }

  /** Runs `work` in the browser: it sees nothing of the test but `given`. */
  async run<T, Given = undefined>(
    work: (workbench: WorkbenchHandle, given: Given) => T | Promise<T>,
    given?: Given,
  ): Promise<T> {
    const handle: JSHandle<WorkbenchHandle> = await this.page.evaluateHandle(() => window.workbench);
    return handle.evaluate(work as (workbench: WorkbenchHandle, given: unknown) => T, given);
  }
}

/** The workbench is open when the test begins; an error on its page or a breach of its policy fails the test. */
export const test = base.extend<{ workbench: Workbench; shell: string | undefined }>({
  terminal: fileURLToPath(new URL('../dist/workbench', import.meta.url)),
  shell: [undefined, { option: true }],
  workbench: async ({ page, shell }, use) => {
    const errors: string[] = [];
    page.on('pageerror', ({ message }) => errors.push(message));
    page.on(
      'console',
      line => /^ERROR|Content Security Policy/.test(line.text()) && errors.push(line.text()),
    );
    const workbench = new Workbench(page);
    await workbench.open(shell);
    await use(workbench);
    expect(errors).toEqual([]);
  },
});
