/*
 * Works the selection lists of picking with arrows, scans and a finger. The tests watch where the
 * cursor stands, which rows are left, and where parts of the list lie on the screen. Picker leads
 * to the list in question; the keys then act on whichever element has the focus, so the steps of a
 * test build on each other.
 */
import type { Page } from '@playwright/test';
import { stroke } from './finger';
import { BY_LOAD, BY_ORDER, Picker } from './picker';
import { expect, test } from './test';

const rowWithCursor = (page: Page) => page.locator('tbody tr:focus');

test('the arrows lead to headers and plates, and a scan filters', async ({ page }) => {
  const operator = new Picker(page);
  await operator.begin('Fjord Seafood', BY_ORDER);
  const loads = page.locator('tbody td:first-child');
  await expect(rowWithCursor(page)).toContainText('5001');
  await operator.isFree();

  // Up leaves the rows for the head of the table. Both Enters fall on the same header button, and
  // the order ends reversed.
  await operator.press('ArrowUp', 'ArrowRight', 'Enter', 'Enter');
  await expect(loads).toHaveText(['5002', '5001']);

  await operator.press('ArrowLeft', 'Enter');
  // 001 is a part of 5001 and not of 5002. The scan also has to close the filter and put the
  // cursor back into the rows, since the next keys start from there.
  await operator.scan('"_LIKE/idStr#0"', '001');
  await expect(loads).toHaveText(['5001']);
  await expect(rowWithCursor(page)).toContainText('5001');
  await expect(page.locator('filter-popover')).toHaveCount(0);

  await operator.press('ArrowRight', 'Enter');
  await expect(page.getByRole('dialog')).toContainText('Load:5001, Trailer Plate:HB-KT 481');
  await expect(page.getByRole('button', { name: 'OK' })).toBeFocused();
  await operator.look();
  await operator.press('Enter');
  // Closing the dialog returns the cursor to the plate that opened it, so Left still leads to the
  // load.
  await expect(page.getByRole('button', { name: 'HB-KT 481' })).toBeFocused();
  await operator.press('ArrowLeft', 'Enter');
  await expect(page.getByRole('heading')).toHaveText('Shipment selection');
});

test('a scan that strays into a list chooses nothing, and the keys reach the last of 100 groups', async ({
  page,
}) => {
  const operator = new Picker(page);
  await operator.begin('Green Valley', BY_LOAD, '5900');
  const rows = page.locator('tbody tr');
  await expect(rows).toHaveCount(100);
  // The stray code below contains a blank and ends with Enter, two keys that would press a focused
  // button.
  await operator.isFree();
  // As one burst: a busy machine must not stretch the scan into typing.
  await Promise.all([...'A-01 02', 'Enter'].map(key => page.keyboard.press(key)));
  await operator.look();
  // From the first of 100 rows, 99 steps reach the last. Had the scan moved the cursor or chosen a
  // group, the count would not come out.
  await operator.press(...Array<string>(99).fill('ArrowDown'));
  await expect(rows.last()).toBeFocused();
  await expect(rows.last().getByRole('button')).toBeInViewport({ ratio: 1 });

  await operator.press(...Array<string>(20).fill('ArrowUp'));
  const [head, row] = await Promise.all([
    page.locator('thead').boundingBox(),
    rowWithCursor(page).boundingBox(),
  ]);
  // Going up, the list scrolls beneath its head. The upper edge of the row must not lie above the
  // lower edge of the head, or the cursor would be hidden.
  expect(row!.y).toBeGreaterThanOrEqual(head!.y + head!.height);
});

test('a swipe up the head lifts the list, and one down the paginator lets it down', async ({ page }) => {
  const operator = new Picker(page);
  await operator.begin('Fjord Seafood', BY_ORDER);
  await expect(rowWithCursor(page)).toContainText('5001');
  await operator.isFree();
  // The strokes are sent through the browser's debugging protocol, which Playwright offers for
  // Chromium alone.
  const glass = await page.context().newCDPSession(page);
  const swipe = async (selector: string, way: number) => {
    const { x, y, height } = (await page.locator(selector).boundingBox())!;
    await stroke(glass, { x: x + 8, y: y + height / 2 }, way);
  };
  const parts = ['thead', 'mat-paginator'];
  const tops = () => Promise.all(parts.map(async part => (await page.locator(part).boundingBox())!.y));
  // Positions and height are taken before the first swipe, because later checks measure against
  // the resting state.
  const before = await tops();
  const { height } = (await page.locator('mat-paginator').boundingBox())!;

  await swipe('thead', -40);
  // The finger moves by 40, but the list is expected to rise by the height of the paginator,
  // whatever that is.
  await expect.poll(tops).toEqual(before.map(top => top - Math.round(height)));
  await swipe('mat-paginator', 40);
  await expect.poll(tops).toEqual(before);
});
