import type { Page } from '@playwright/test';
import { Operator } from './operator';
import { expect, test } from './test';

const rowWithCursor = (page: Page) => page.locator('tbody tr:focus');

/** Goes down to each row in turn and chooses it with Enter. */
async function choose(operator: Operator, ...texts: string[]): Promise<void> {
  const { page } = operator;
  for (const text of texts) {
    await expect(page.locator('tbody tr', { hasText: text })).toBeVisible();
    await expect(rowWithCursor(page)).toBeVisible();
    await operator.isFree();
    while (!(await rowWithCursor(page).innerText()).includes(text)) await operator.press('ArrowDown');
    await operator.press('Enter');
  }
}

async function startPicking(page: Page): Promise<Operator> {
  const operator = new Operator(page);
  await operator.signIn();
  await operator.open('Picking', 'Outbound');
  return operator;
}

test('loads are sorted, filtered and looked at with keys alone', async ({ page }) => {
  const operator = await startPicking(page);
  await choose(operator, 'Fjord Seafood', '订单别');
  const loads = page.locator('tbody td:first-child');
  await expect(rowWithCursor(page)).toContainText('5001');
  await operator.isFree();

  await operator.press('ArrowUp', 'ArrowRight', 'Enter', 'Enter');
  await expect(loads).toHaveText(['5002', '5001']);

  await operator.press('ArrowLeft', 'Enter');
  await operator.scan('"_LIKE/idStr#0"', '001');
  await expect(loads).toHaveText(['5001']);
  await expect(rowWithCursor(page)).toContainText('5001');
  await expect(page.locator('filter-popover')).toHaveCount(0);

  await operator.press('ArrowRight', 'Enter');
  await expect(page.getByRole('dialog')).toContainText('Load:5001, Trailer Plate:HB-KT 481');
  await expect(page.getByRole('button', { name: 'OK' })).toBeFocused();
  await operator.press('Enter');
  await expect(page.getByRole('button', { name: 'HB-KT 481' })).toBeFocused();
  await operator.press('ArrowLeft', 'Enter');
  await expect(page.getByRole('heading')).toHaveText('Shipment selection');
});

test('a scan that strays into a list chooses nothing, and the keys reach the last of 100 groups', async ({
  page,
}) => {
  const operator = await startPicking(page);
  await choose(operator, 'Green Valley', '车辆别', '5900');
  const rows = page.locator('tbody tr');
  await expect(rows).toHaveCount(100);
  await operator.isFree();
  // As one burst: a busy machine must not stretch the scan into typing.
  await Promise.all([...'A-01 02', 'Enter'].map(key => page.keyboard.press(key)));
  await operator.press(...Array<string>(99).fill('ArrowDown'));
  await expect(rows.last()).toBeFocused();
  await expect(rows.last().getByRole('button')).toBeInViewport({ ratio: 1 });

  await operator.press(...Array<string>(20).fill('ArrowUp'));
  const [head, row] = await Promise.all([
    page.locator('thead').boundingBox(),
    rowWithCursor(page).boundingBox(),
  ]);
  expect(row!.y).toBeGreaterThanOrEqual(head!.y + head!.height);
});
