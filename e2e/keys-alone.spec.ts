/*
 * Follows the cursor through lists and dialogs that are worked with keys and scans, and checks
 * which element has the focus after a step. The first test turns pages, the second answers a
 * question with the arrows, and the third corrects a verification the server has refused. In the
 * last two, Reset has to bring the entries back to their beginning.
 */
import { deployment } from '@core/state/deployment';
import { Operator } from './operator';
import { BY_ORDER, Picker } from './picker';
import { scan } from './scanner';
import { expect, test } from './test';

test('the page keys turn page after page of a stock search', async ({ page }) => {
  const chen = new Operator(page);
  await chen.signIn();
  await expect(page).toHaveTitle(deployment.appName);
  await chen.open('Inventory transfer', 'Inventory management');
  await page.getByLabel('Item name is like').fill('ice');
  await chen.press('Enter');
  await expect(chen.row('C-03-01')).toBeVisible();

  // Each pair is a key and the row that must have the focus after it. PageUp has to return to
  // C-04-03, where the first PageDown led.
  for (const [key, location] of [
    ['ArrowDown', 'C-03-01'],
    ['PageDown', 'C-04-03'],
    ['PageDown', 'D-03-02'],
    ['PageUp', 'C-04-03'],
  ]) {
    await chen.isFree();
    await chen.press(key);
    await expect(chen.row(location)).toBeFocused();
  }
});

test('every arrow leads between Yes and No, and after Reset a pick begins at the location', async ({
  page,
}) => {
  const chen = new Picker(page);
  await chen.begin('Fjord Seafood', BY_ORDER, '5001', 'S1001', 'Cod');
  await chen.scan('locationCode', 'A-01-02');
  await chen.isAt('quantity');
  await chen.tabTo(page.getByRole('button', { name: 'Reset' }));
  await chen.press('Enter');

  // The locator is looked up anew at each use, so it follows the focus from one button to the
  // other.
  const answer = page.getByRole('dialog', { name: 'Whether to reset' }).locator(':focus');
  await expect(answer).toContainText('Yes');
  // The order matters. From Yes each arrow switches to the other button, which gives No, Yes, No,
  // Yes, and so the Enter after the loop confirms.
  for (const [key, button] of Object.entries({
    ArrowLeft: 'No',
    ArrowRight: 'Yes',
    ArrowUp: 'No',
    ArrowDown: 'Yes',
  })) {
    await chen.press(key);
    await expect(answer).toContainText(button);
  }
  await chen.press('Enter');

  // The cursor stood in the quantity before Reset. Now the place is wanted first, and a different
  // one is accepted.
  await chen.scan('locationCode', 'A-01-01');
  await chen.scan('quantity', '3');
  await expect(chen.row('Salmon')).toBeFocused();
});

test.describe("in the cart's dialog", () => {
  test.use({ baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

  test('the next scan goes to the entry that was wrong, and after Reset to the first', async ({
    page,
    demo,
  }) => {
    const chen = new Operator(page);
    await chen.signIn();
    await chen.open('Task picking', 'Tasks');
    await page.getByRole('option', { name: 'By cart' }).tap();
    await chen.take('CART01', 'Sweet corn');
    await page.getByLabel('Position').fill('1');
    await page.getByRole('button', { name: 'Submit' }).tap();
    const dialog = page.getByRole('dialog', { name: 'Task Execution Verification' });

    // Gets as far as the quantity, so that Reset has something to take back and a cursor to move.
    await chen.scan('itemCode', 'T-200');
    await chen.isAt('fromQty');
    await chen.tabTo(dialog.getByRole('button', { name: 'Reset' }));
    await chen.press('Enter');
    await expect(page.locator(':focus')).toContainText('Yes');
    await chen.look();
    await chen.press('Enter');

    // T-100 is the wrong item for this line. The server finds that out after the quantity, yet the
    // next scan has to replace the item and not the quantity.
    await chen.scan('itemCode', 'T-100');
    await chen.scan('fromQty', '4');
    await expect(chen.error).toContainText('verification failed');
    // While the toast still stands.
    await scan(page, 'T-200\r');
    await expect(dialog.getByLabel('Item code')).toHaveValue('T-200');
    // Now the item is right and 11 is wrong, so the quantity alone is entered again.
    await chen.scan('fromQty', '11');
    await expect(chen.error).toContainText('verification failed');
    await chen.scan('fromQty', '4');
    // A single entry shows that neither refused attempt was booked.
    await expect.poll(() => demo.warehouse('W1').taskWork.journal).toEqual(['pick 4 T-200']);
  });
});
