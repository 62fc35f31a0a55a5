import { expect, type Page } from '@playwright/test';

/** Someone at the hand-held who never touches the screen: the scanner types, and Enter does the rest. */
export class Operator {
  constructor(readonly page: Page) {}

  /** Signs in where there is one warehouse to choose. */
  async signIn(name = 'l.chen', shell = 'phone'): Promise<void> {
    await this.page.goto(`/?shell=${shell}`);
    await this.scan('loginName', name);
    await this.scan('password', 'demo');
    await expect(this.page.getByRole('radio', { name: 'Cold Store North' })).toBeFocused();
    await this.press('Enter');
  }

  /** Starts a function of the first group of the menu, which is open. */
  async open(name: string): Promise<void> {
    const group = this.page.getByRole('button', { name: 'Inbound' });
    // A plain browser first tells twice what it cannot do.
    await expect(group).toBeFocused({ timeout: 15_000 });
    await this.isFree();
    if ((await group.getAttribute('aria-expanded')) === 'false') await this.press('Enter');
    const item = this.page.getByRole('link', { name, exact: true });
    for (let tabs = 0; tabs < 9 && !(await item.evaluate(link => link.matches(':focus'))); tabs++)
      await this.press('Tab');
    await this.press('Enter');
  }

  /** Goes back with the key of the device, from the first page of a function to the menu. */
  async leave(): Promise<void> {
    await this.goBack();
    await this.page.getByRole('button', { name: 'Menu' }).press('Enter');
  }

  goBack(): Promise<void> {
    return this.page.evaluate(() => window.phoneShell!.pressBack());
  }

  /** Scans into a field once it is ready for it, as fast as a scanner types. */
  async scan(field: string, text: string): Promise<void> {
    await this.isAt(field);
    await this.page.keyboard.type(text, { delay: 2 });
    await this.press('Enter');
  }

  /** Answers a choice, which opens by itself, with the keys that lead to the option. */
  async choose(field: string, ...keys: string[]): Promise<void> {
    await this.isAt(field);
    const list = await this.page.locator(`[name=${field}][aria-controls]`).getAttribute('aria-controls');
    await expect(this.page.locator(`#${list}`).getByRole('option', { selected: true })).toBeVisible();
    await this.press(...keys, 'Enter');
  }

  /** Waits until the cursor is in a field and the terminal is not at work. */
  async isAt(name: string): Promise<void> {
    await expect(this.page.locator(`[name=${name}]:focus`)).toBeVisible();
    await this.isFree();
  }

  async isFree(): Promise<void> {
    await expect(this.page.locator('.loadingOverlay')).toHaveCount(0);
  }

  async press(...keys: string[]): Promise<void> {
    for (const key of keys) await this.page.keyboard.press(key);
  }
}
