/*
 * Plays an operator who receives goods against R2002 in a browser, while a demo server stands in
 * for the warehouse system. The tests share one path: atLine logs in and brings the page to a
 * line, enterQuantity fills the fields that come first, and the test scans whatever the chosen
 * preference still asks for. The outcome is checked on the page and in the containers that the
 * server holds for W2. Changes to server data come before atLine, so that the page loads them.
 */
import type { Page } from '@playwright/test';
import type { DemoServer } from '../demo/server';
import { Operator } from './operator';
import { expect, test } from './test';

test.use({ baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

/** Opens a line of R2002 in the second warehouse, under the preference so many places down its list. */
async function atLine(page: Page, preference: number, itemCode: string): Promise<Operator> {
  const berger = new Operator(page);
  await page.goto('/?shell=phone');
  await berger.logIn('m.berger');
  await expect(page.getByRole('radio', { name: 'Cold Store North' })).toBeFocused();
  await berger.press('ArrowDown', 'Enter');
  await berger.open('Task receiving', 'Tasks');
  await expect(page.locator('.mat-mdc-option-active')).toBeVisible();
  // The count is relative to the option that is active when the list opens: 2 sends ArrowDown
  // twice and then Enter, and 0 would take the active option itself. Hence the wait for an active
  // option first.
  await berger.press(...Array<string>(preference).fill('ArrowDown'), 'Enter');
  await berger.scan('code', 'R2002');
  await berger.scan('itemCode', itemCode);
  return berger;
}

async function enterQuantity(operator: Operator, quantity: number): Promise<void> {
  await operator.scan('quantity', String(quantity));
  await operator.choose('uom');
  await operator.choose('inventoryStatus');
}

/**
 * A function rather than a value, so that a polled expectation reads the containers afresh on each
 * try.
 */
const received = (demo: DemoServer) => demo.warehouse('W2').receiving.containers;

test('a container comes in through every page, once, although its reply gets lost', async ({
  page,
  demo,
}) => {
  const berger = await atLine(page, 2, 'K-80001');
  await enterQuantity(berger, 2);
  await berger.scan('lot', 'L7');
  await berger.scan('serialNumber', 'CT-1');
  await berger.scan('serialNumber', 'CT-2');
  await berger.scan('detailContainerCode', 'BOX-1');
  // He has the label of the carton first.
  await berger.scan('detailCartId', 'K-80001');
  await expect(berger.error).toContainText('Not taken: K-80001');
  await berger.scan('detailCartId', 'CART09');
  // Set before the position is scanned, because that last scan sends the confirmation. The server
  // books and the reply is then cut off, so the page has to find out by itself that the container
  // exists.
  demo.fail('/wms/vk/checkIn/confirm', { cut: 'after' });
  await berger.scan('detailCartPos', '1');

  await expect(page.getByText('Booked: 2 Each, Core thermometer, BOX-1')).toBeVisible();
  await berger.isAt('quantity');
  // An array in toMatchObject must also agree in length, so a second booking of the same container
  // would fail here. The serial number scanned last stands first.
  expect(received(demo)).toMatchObject([
    { quantity: 2, lot: 'L7', serialNumbers: ['CT-2', 'CT-1'], receivingCartId: 'CART09' },
  ]);
});

test('goods that wait for a check come in as such, with Enters alone', async ({ page, demo }) => {
  const line = demo.warehouse('W2').receiving.lines.find(({ itemCode }) => itemCode === 'K-80002')!;
  line.inventorySts = 'QC';
  const berger = await atLine(page, 1, 'K-80002');
  await enterQuantity(berger, 1);
  await expect.poll(() => received(demo)).toMatchObject([{ inventoryStatus: 'QC' }]);
});

test('the cart of the last box is refused as a position, and taken as a cart', async ({ page, demo }) => {
  const berger = await atLine(page, 2, 'K-80002');
  const toCart = async (box: string) => {
    await enterQuantity(berger, 1);
    await berger.scan('detailContainerCode', box);
  };
  await toCart('BOX-1');
  await berger.scan('detailCartId', 'CART09');
  await berger.scan('detailCartPos', '3');

  await toCart('BOX-2');
  // A neighbour's pallet.
  await berger.scan('detailCartId', 'P-6');
  await berger.scan('detailCartPos', 'CART09');
  await expect(berger.error).toContainText('Not taken: CART09');
  // By now the cursor is in the position field, so he taps the cart field to replace P-6 with the
  // right cart.
  await page.locator('[name=detailCartId]').tap();
  await berger.takeTime();
  await berger.scan('detailCartId', 'CART09');
  await berger.scan('detailCartPos', '2');
  await expect
    .poll(() => received(demo))
    .toMatchObject([{ receivingCartPos: '3' }, { receivingCartId: 'CART09', receivingCartPos: '2' }]);
});

test('the new container is shown with its LPN and its place, and the line goes on', async ({
  page,
  demo,
}) => {
  const berger = await atLine(page, 3, 'K-80002');
  await enterQuantity(berger, 1);
  await expect(page.locator('[name=LPN]')).toBeVisible();
  // The expected code is read from the server once and is not retried. The wait for the LPN field
  // above makes sure that the container exists by then.
  await expect(page.locator('[name=LPN]')).toHaveValue(received(demo)[0].containerCode);
  await expect(page.locator('[name=locationCode]')).toHaveValue('B-01-02');
  await expect(page.getByText('Received, not put away')).toBeVisible();
  await expect(page.locator(':focus')).toContainText('OK');
  await berger.isFree();
  await berger.press('Enter');
  await expect(page.locator('item-quantity-page')).toBeVisible();
});
