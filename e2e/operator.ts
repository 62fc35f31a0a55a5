import { expect, type Locator, type Page } from '@playwright/test';
import { scan } from './scanner';

/** No message goes by itself, however slow the machine is. It has to be said before the terminal is opened. */
export const holdMessages = (page: Page): Promise<unknown> =>
  page.route('**/*.settings.json*', async route => {
    const settings = await (await route.fetch()).json();
    await route.fulfill({ json: { ...settings, extended: { errorDuration: 60_000 } } });
  });

/** Someone at the hand-held who never touches the screen: the scanner types, and Enter does the rest. */
export class Operator {
  private scanned = '';

  /** On a device of another language the texts are found by those in English. */
  constructor(
    readonly page: Page,
    private readonly texts: Record<string, string> = {},
  ) {}

  text(english: string): string {
    return this.texts[english] ?? english;
  }

  /** Signs in where there is one warehouse to choose. */
  async signIn(name = 'l.chen', shell = 'phone'): Promise<void> {
    await this.page.goto(`/?shell=${shell}`);
    await this.logIn(name);
    await expect(this.page.getByRole('radio', { name: 'Cold Store North' })).toBeFocused();
    await this.press('Enter');
  }

  async logIn(name = 'l.chen', password = 'demo'): Promise<void> {
    await this.scan('loginName', name);
    await this.scan('password', password);
  }

  /** Starts a function from the menu, which is open. */
  async open(name: string, groupName = 'Inbound'): Promise<void> {
    await expect(this.page.locator('menu-level button').first()).toBeFocused();
    await this.isFree();
    const group = this.page.getByRole('button', { name: this.text(groupName) });
    const link = this.page.getByRole('link', { name: this.text(name), exact: true });
    await this.tabTo(group);
    if ((await group.getAttribute('aria-expanded')) === 'false') await this.enter(link);
    await this.tabTo(link);
    await this.press('Enter');
  }

  async tabTo(target: Locator, key: 'Tab' | 'Shift+Tab' = 'Tab'): Promise<void> {
    for (let tabs = 0; tabs < 9 && !(await target.evaluate(element => element.matches(':focus'))); tabs++)
      await this.press(key);
  }

  /** Goes back with the key of the device, from the first page of a function to the menu. */
  async leave(): Promise<void> {
    await this.goBack();
    await this.openMenu();
  }

  /** Opens the menu again once a function has been left. */
  async openMenu(): Promise<void> {
    const toggle = this.page.getByRole('button', { name: this.text('Menu') });
    await expect(toggle).toBeFocused();
    // Its icon takes a key once it has come to rest.
    await toggle.evaluate(icon =>
      Promise.all(icon.getAnimations({ subtree: true }).map(turn => turn.finished)),
    );
    await this.enter(this.page.locator('menu-level').first());
  }

  /** Presses Enter for what this brings. Where a message stands, the first Enter is for that. */
  private async enter(expected: Locator): Promise<void> {
    await this.press('Enter');
    await expected.waitFor({ timeout: 2000 }).catch(() => this.press('Enter'));
  }

  /** The first Enter after a message takes it away, and does nothing else. */
  async answerMessage(): Promise<void> {
    const message = this.page.locator('app-toast');
    await expect(message.last()).toBeVisible();
    await this.press('Enter');
    await expect(message).toHaveCount(0);
  }

  goBack(): Promise<void> {
    return this.page.evaluate(() => window.phoneShell!.pressBack());
  }

  /** Scans into a field once it is ready for it, as fast as a scanner types. Without a text, a finger presses Enter. */
  async scan(field: string, text: string): Promise<void> {
    await this.isAt(field);
    // The same again would count as a label that is read twice.
    if (!text || text === this.scanned) await this.look();
    this.scanned = text;
    await scan(this.page, `${text}\r`);
  }

  /** Answers a choice, which opens by itself, with the keys that lead to the option. */
  async choose(field: string, ...keys: string[]): Promise<void> {
    await this.isAt(field);
    const list = await this.page.locator(`[name=${field}][aria-controls]`).getAttribute('aria-controls');
    await expect(this.page.locator(`#${list} .mat-mdc-option-active`)).toBeVisible();
    await this.look();
    for (const key of [...keys, 'Enter']) await this.page.keyboard.press(key);
  }

  /** What went wrong last: the message that it takes over from still fades away. */
  get error(): Locator {
    return this.page.locator('.errorToast').last();
  }

  row(text: string | RegExp): Locator {
    return this.page.locator('tbody tr', { hasText: text });
  }

  /** Takes, list after list, the first row that holds the text. */
  async take(...rows: string[]): Promise<void> {
    for (const text of rows) {
      const row = this.row(text).first();
      await expect(row).toBeVisible();
      // While a message shows Enter only takes that away.
      await expect(this.page.locator('app-toast')).toHaveCount(0);
      await this.isInList();
      await expect(row).toBeInViewport({ ratio: 0.99 });
      const [from, to] = await Promise.all(
        [this.page.locator('tbody tr:focus'), row].map(one =>
          one.evaluate((tr: HTMLTableRowElement) => tr.rowIndex),
        ),
      );
      await this.press(...Array<string>(Math.abs(to - from)).fill(to > from ? 'ArrowDown' : 'ArrowUp'));
      // Two lists in a row may show the same text.
      const chosen = await row.elementHandle();
      await this.press('Enter');
      if (text !== rows.at(-1)) await chosen!.waitForElementState('hidden');
    }
  }

  async isInList(): Promise<void> {
    await expect(this.page.locator('tbody tr:focus')).toBeVisible();
    await this.isFree();
  }

  /** Waits until the cursor is in a field and the terminal is not at work. */
  async isAt(name: string): Promise<void> {
    await expect(this.page.locator(`[name=${name}]:focus`)).toBeVisible();
    await this.isFree();
  }

  /** A press that repeats the one before it does nothing until the new screen could be seen. */
  look(): Promise<void> {
    return this.page.waitForTimeout(500);
  }

  /**
   * He puts aside what he has picked, and reads what comes next. Until then the same label, and the first Enter that would
   * book, are still for his latest label.
   */
  takeTime(): Promise<void> {
    return this.page.waitForTimeout(2000);
  }

  async isFree(): Promise<void> {
    await expect(this.page.locator('.loadingOverlay')).toHaveCount(0);
  }

  /** Presses a control that Tab would lead to. */
  async hit(control: Locator): Promise<void> {
    await expect(control).toBeVisible();
    await this.isFree();
    await this.look();
    await control.press('Enter');
  }

  /** Looks at the screen before each Enter. */
  async press(...keys: string[]): Promise<void> {
    for (const key of keys) {
      if (key === 'Enter') await this.look();
      await this.page.keyboard.press(key);
    }
  }
}
