import { fileURLToPath } from 'node:url';
import { expect, type JSHandle, type Page } from '@playwright/test';
import type { WorkbenchHandle } from '../workbench/handle';
import { Operator } from './operator';
import { test as base } from './test';

export { expect };

/** A test's hands on the workbench. What a dialog answers is awaited once its buttons have been pressed. */
export class Workbench {
  private lastTapX = 0;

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

  /** What an output of the mounted exhibit has emitted. */
  emitted(name: string): Promise<unknown[]> {
    return this.run(
      ({ emitted }, name) => emitted.filter(({ output }) => output === name).map(({ value }) => value),
      name,
    );
  }

  /** Taps the uppermost button of that name, beside the last tap: the same spot again would count as a bounce. */
  async press(name: string): Promise<void> {
    const outsideToasts = this.page.locator(':not(.errorToast *, .infoToast *)');
    const button = this.page.getByRole('button', { name, exact: true }).and(outsideToasts).last();
    await button.hover();
    const { x: left, width, height } = (await button.boundingBox())!;
    const x = this.lastTapX < left + width / 2 ? width - 8 : 8;
    this.lastTapX = left + x;
    await button.click({ position: { x, y: height / 2 } });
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
export const test = base.extend<{ workbench: Workbench; operator: Operator; shell: string | undefined }>({
  terminal: fileURLToPath(new URL('../dist/workbench', import.meta.url)),
  shell: [undefined, { option: true }],
  operator: ({ page }, use) => use(new Operator(page)),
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
