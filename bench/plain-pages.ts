import type { Page } from '@playwright/test';
import { cursorIn, goBack, isAt, openHandHeld, timeEnter, type, type HandHeld } from './browser';

/** The texts of a table, row by row. */
export type Rows = string[][];

export const rowsOn = (page: Page): Promise<Rows> =>
  page
    .locator('tbody tr')
    .evaluateAll((rows: HTMLTableRowElement[]) =>
      rows.map(({ cells }) => [...cells].map(cell => cell.innerText).filter(Boolean)),
    );

/** The yardstick's side of each step of the work. */
export class PlainPages {
  private constructor(
    private readonly login: HandHeld,
    private readonly table: HandHeld,
    private readonly pages: HandHeld,
  ) {}

  static async open(): Promise<PlainPages> {
    const open = async (build: 'yardstick' | 'yardstick-pages', address: string) => {
      const handHeld = await openHandHeld(build);
      await handHeld.page.goto(address);
      return handHeld;
    };
    return new PlainPages(
      await open('yardstick', '/'),
      await open('yardstick', '/#lines'),
      await open('yardstick-pages', '/'),
    );
  }

  async toNextField(): Promise<number> {
    await this.login.page.fill('[name=loginName]', 'l.chen');
    return timeEnter(this.login, cursorIn('password'));
  }

  /** So many requests one after the other, the last of which brings the rows of the next page. */
  async changePage(requests: number, rows: Rows): Promise<number> {
    const { page, demo } = this.pages;
    if (requests > 1) demo.fail('/book', { answer: { body: {} }, times: requests - 1 });
    demo.fail('/rows', { answer: { body: rows } });
    await type(page, 'code', String(requests - 1));
    const time = await timeEnter(this.pages, cursorIn('itemCode'));
    await page.locator('td').first().waitFor();
    await goBack(page);
    await isAt(page, 'code');
    return time;
  }

  /** From a long reply to the first page of its table. */
  async drawTable(lines: object[]): Promise<number> {
    const { page, demo } = this.table;
    demo.fail('/lines', { answer: { body: lines } });
    await page.getByRole('button', { name: 'Load' }).focus();
    await page.evaluate(() => document.querySelector('lines-table')?.classList.add('old'));
    return timeEnter(this.table, 'lines-table:not(.old) td', '/lines');
  }

  async close(): Promise<void> {
    await Promise.all([this.login, this.table, this.pages].map(({ close }) => close()));
  }
}
