import { expect, type CDPSession, type Locator } from '@playwright/test';
import { Operator } from './operator';

/** Nobody types faster on the keyboard of the screen. */
const KEY_MS = 100;

/** A field may be higher than its text. */
const isAboveKeyboard = (field: Element) =>
  field.getBoundingClientRect().top + 40 < innerHeight - (window.phoneShell?.keyboard ?? 0);

/** Comes down on a spot at its time, and bears that time however late it arrives. */
export async function touch(glass: CDPSession, x: number, y: number, at: number): Promise<void> {
  if (at > Date.now()) await new Promise(resolve => setTimeout(resolve, at - Date.now()));
  const send = (type: 'touchStart' | 'touchEnd', touchPoints: { x: number; y: number }[], ms: number) =>
    glass.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: (at + ms) / 1000 });
  await Promise.all([send('touchStart', [{ x, y }], 0), send('touchEnd', [], 20)]);
}

/** Strokes up or down the glass, from a spot and so many pixels far. */
export async function stroke(
  glass: CDPSession,
  { x, y }: { x: number; y: number },
  way: number,
): Promise<void> {
  // With a time of its own: a busy machine must not stretch a swipe into scrolling.
  const timestamp = Date.now() / 1000;
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    glass.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp });
  await send('touchStart', { x, y });
  await send('touchMove', { x, y: y + way });
  await send('touchEnd');
}

/**
 * Someone at the hand-held without a scanner: touches what can be seen, and types on the keyboard of the screen, whose
 * "Go" is an Enter. Looks at each screen before touching it.
 */
export class Finger extends Operator {
  override async signIn(name = 'l.chen', shell = 'phone', warehouse = 'Cold Store North'): Promise<void> {
    await this.page.goto(`/?shell=${shell}`);
    await this.logIn(name);
    await this.tap(warehouse, 'OK');
  }

  override async logIn(name = 'l.chen', password = 'demo'): Promise<void> {
    await this.type({ 'Login Name': name, Password: password });
  }

  override async open(name: string, groupName = 'Inbound'): Promise<void> {
    const group = this.page.getByRole('button', { name: groupName });
    await expect(group).toBeVisible();
    if ((await group.getAttribute('aria-expanded')) === 'false') await this.tap(group);
    await this.tap(this.page.getByRole('link', { name, exact: true }));
  }

  override async leave(): Promise<void> {
    await this.tap('Home');
    await this.openMenu();
  }

  override openMenu(): Promise<void> {
    return this.tap('Menu');
  }

  /** Takes, list after list, the first row that holds the text: by its button, if it has one. */
  override async take(...rows: string[]): Promise<void> {
    for (const text of rows) {
      const row = this.row(text).first();
      await expect(row).toBeVisible();
      const button = row.locator('.row-button');
      await this.tap((await button.count()) ? button : row.getByText(text));
    }
  }

  /** Touches one thing after the other. A name stands for the uppermost button or text that bears it. */
  async tap(...targets: (string | Locator)[]): Promise<void> {
    for (const target of targets) {
      const seen = typeof target === 'string' ? this.named(target) : target;
      await expect(seen).toBeVisible();
      await this.isFree();
      await this.look();
      await seen.tap();
    }
  }

  /** Touches each field, found by its caption, and types its text up to "Go", seeing what comes of it. */
  async type(texts: Record<string, string>): Promise<void> {
    for (const [caption, text] of Object.entries(texts)) {
      const field = this.page.getByLabel(caption).and(this.page.locator('input:visible')).last();
      await this.tap(field);
      await expect.poll(() => field.evaluate(isAboveKeyboard)).toBe(true);
      await this.page.keyboard.type(text, { delay: KEY_MS });
      await this.page.keyboard.press('Enter', { delay: KEY_MS });
    }
  }

  private named(name: string): Locator {
    const button = this.page.getByRole('button', { name, exact: true });
    return button.or(this.page.getByText(name, { exact: true })).last();
  }
}
