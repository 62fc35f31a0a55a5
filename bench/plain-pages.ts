import type { Page } from '@playwright/test';
import { cursorIn, goBack, isAt, openHandHeld, timeEnter, type, type HandHeld } from './browser';

/** The texts of a table, row by row. */
export type Rows = string[][];

/** Those in sight: a long list goes on growing below, behind the step that is measured. */
export const rowsOn = (page: Page): Promise<Rows> =>
  page
    .locator('tbody tr')
    .evaluateAll((rows: HTMLTableRowElement[]) =>
      rows
        .filter(row => row.getBoundingClientRect().top < innerHeight)
        .map(({ cells }) => [...cells].map(cell => cell.innerText).filter(Boolean)),
    );

/** The yardstick's side of each step of the work. */
export class PlainPages {
  private constructor(
    private readonly login: HandHeld,
    private readonly pages: HandHeld,
  ) {}

  static async open(): Promise<PlainPages> {
    const [login, pages] = [await openHandHeld('yardstick'), await openHandHeld('yardstick-pages')];
    await Promise.all([login, pages].map(({ page }) => page.goto('/')));
    return new PlainPages(login, pages);
  }

  async toNextField(): Promise<number> {
    await this.login.page.fill('[name=loginName]', 'l.chen');
    return timeEnter(this.login, cursorIn('password'));
  }

  /**
   * So many requests one after the other, the last of which brings the rows of the next page. If it brings a long list
   * as well, the time begins with the end of that reply.
   */
  async changePage(requests: number, rows: Rows, list?: object[]): Promise<number> {
    const { page, demo } = this.pages;
    if (requests > 1) demo.fail('/book', { answer: { body: {} }, times: requests - 1 });
    demo.fail('/rows', { answer: { body: { rows, list } } });
    await type(page, 'code', String(requests - 1));
    const time = await timeEnter(this.pages, cursorIn('itemCode'), list && '/rows');
    await page.locator('td').first().waitFor();
    await goBack(page);
    await isAt(page, 'code');
    return time;
  }

  async close(): Promise<void> {
    await Promise.all([this.login, this.pages].map(({ close }) => close()));
  }
}
