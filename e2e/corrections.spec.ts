/*
 * Plays operators who correct themselves: they tap beside open lists, go back, scan over a
 * calendar or search anew. `Finger` works by touch and the keyboard of the screen, a plain
 * `Operator` by keys, scanner and mouse. Where something lies over the target, `touchAt` sends a
 * bare touch to its coordinates, and `strike` sends a scan to whatever has the focus. The tests
 * then check which entry has the cursor, what it holds and what is still open.
 */
import type { Locator, Page } from '@playwright/test';
import { Finger, touch } from './finger';
import { Operator } from './operator';
import { BY_ORDER } from './picker';
import { strike } from './scanner';
import { expect, test } from './test';

/**
 * The quotes let names such as `_=/locationCode#0` stand in the selector.
 */
const field = (page: Page, name: string) => page.locator(`input[name="${name}"]`);
/**
 * Zero while the keyboard is away, more while it is up.
 */
const keyboard = (page: Page) => page.evaluate(() => window.phoneShell.keyboard);

/**
 * Signs in as well, so a test begins with it. A finger finds the entries by their captions, a
 * scanner by their field names; both end on the form of the receipt line.
 */
async function openLine(chen: Operator, item: string): Promise<void> {
  await chen.signIn();
  await chen.open('Receiving');
  if (chen instanceof Finger) return chen.type({ 'Receipt Id': 'R1001', 'Item code': item });
  await chen.scan('code', 'R1001');
  await chen.scan('itemCode', item);
}

/** Touches what lies there, even under the surroundings of an open list. */
async function touchAt(page: Page, target: Locator): Promise<void> {
  // Playwright's own tap would wait until nothing covers the target, which is just the case to be
  // tried here. Bare coordinates reach whatever is on top. The target has to be visible, or it has
  // no box.
  const { x, y, height } = (await target.boundingBox())!;
  await touch(await page.context().newCDPSession(page), x + 20, y + height / 2, Date.now());
}

/** As on a cheap hand-held. */
async function slowDown(page: Page): Promise<(text: string) => Promise<void>> {
  const device = await page.context().newCDPSession(page);
  // Six times slower, and for the rest of the test, as nothing sets it back. It widens the gaps in
  // which a scan could get ahead of the page.
  await device.send('Emulation.setCPUThrottlingRate', { rate: 6 });
  return text => strike(device, text, Date.now(), 8);
}

test('a tap beside an open list closes it, and another entry takes the next scan', async ({ page }) => {
  const chen = new Finger(page);
  await openLine(chen, 'A-10442');
  await chen.type({ Quantity: '1' });
  const scan = await slowDown(page);
  // The quantity leads on to the unit, whose list opens by itself.
  await expect(page.getByRole('listbox')).toBeVisible();
  await chen.look();
  await touchAt(page, field(page, 'quantity'));
  await chen.isAt('quantity');
  await expect(page.getByRole('listbox')).toHaveCount(0);
  await chen.look();
  // Replaces the 1 that was typed before, so the field holds 5 and not 15. The closing return
  // moves on to the unit and opens its list again.
  await scan('5\r');
  await expect(field(page, 'quantity')).toHaveValue('5');
  await expect(page.getByRole('listbox')).toBeVisible();

  await chen.look();
  await touchAt(page, field(page, 'lot'));
  await chen.isAt('lot');
  await scan('L1\r');
  await expect(field(page, 'lot')).toHaveValue('L1');
  await chen.tap(page.getByLabel('Inventory status'));
  await chen.look();
  await touchAt(page, page.getByLabel('Unit'));
  // A tap on another list swaps the two: the units are shown, and one list is open, not both.
  await expect(page.getByRole('option', { name: 'Pallet' })).toBeVisible();
  await expect(page.getByRole('listbox')).toHaveCount(1);

  // Where nothing is entered, it only closes the list.
  await chen.look();
  await touchAt(page, page.getByRole('button', { name: 'Home' }));
  await expect(page.getByRole('listbox')).toHaveCount(0);
  await chen.look();
  // The cursor is still at the unit, so the tap on "Home" has not left the form.
  await chen.isAt('uom');
});

test('an entry that is tapped while the actions are offered is corrected', async ({ page, demo }) => {
  const chen = new Finger(page);
  await openLine(chen, 'A-10443');
  await chen.type({ Quantity: '7' });
  await chen.tap('Each');
  await chen.type({ Lot: 'L1' });
  const actions = page.locator('form-actions-sheet');
  await chen.tap(page.getByRole('button', { name: 'Submit' }));
  await expect(actions).toBeVisible();
  await chen.look();
  // Aimed at the entry itself while the sheet with the actions is still open.
  await touchAt(page, field(page, 'quantity'));
  await chen.isAt('quantity');
  // No clearing first: the 8 has to take the place of the 7, not to make 78.
  await page.keyboard.type('8', { delay: 100 });
  await expect(actions).toHaveCount(0);
  await expect(field(page, 'quantity')).toHaveValue('8');
  await chen.tap(page.getByRole('button', { name: 'Submit' }));
  await chen.tap(actions.getByText('Submit'));
  // Looks into the stock of the demo server, polled because the booking comes after the tap. The
  // list must match in length too, so a second container of this lot would fail.
  await expect
    .poll(() => demo.warehouse('W1').receiving.containers.filter(({ lot }) => lot === 'L1'))
    .toMatchObject([{ quantity: 8 }]);
});

test('a scan closes the calendar over the form and is typed into its date; so does Back', async ({
  page,
}) => {
  const chen = new Finger(page);
  await openLine(chen, 'A-10442');
  await chen.type({ Lot: 'L1' });
  const scan = await slowDown(page);
  const openCalendar = async () => {
    await chen.tap(page.getByRole('button', { name: 'Open calendar' }).last());
    // The scan has to meet a calendar that already holds the focus; any earlier, it would not show
    // that the keys are led back to the date.
    await expect(page.locator('mat-calendar :focus')).toBeVisible();
    await chen.look();
  };
  await openCalendar();
  await scan('20270315\r');
  await expect(field(page, 'expirationDate')).toHaveValue('20270315');
  await expect(page.locator('mat-calendar')).toHaveCount(0);

  await chen.look();
  await page.keyboard.press('Escape');
  await openCalendar();
  // Back goes one layer at a time. The first closes the calendar and keeps the form with its lot;
  // only the second leaves for the item code.
  await chen.goBack();
  await chen.isAt('expirationDate');
  await expect(page.locator('mat-calendar')).toHaveCount(0);
  await chen.look();
  await expect(field(page, 'lot')).toHaveValue('L1');
  await chen.goBack();
  await chen.isAt('itemCode');
});

test('neither arrows nor the wheel change a quantity, and the next one replaces it', async ({ page }) => {
  const chen = new Operator(page);
  await openLine(chen, 'A-10443');
  await chen.isAt('quantity');
  const quantity = field(page, 'quantity');
  await page.keyboard.type('5');
  await quantity.hover();
  await page.mouse.wheel(0, 100);
  // Once down and twice up, so that the arrows do not cancel out: on their own they would turn the
  // 5 into a 6.
  await chen.press('ArrowDown', 'ArrowUp', 'ArrowUp');
  await expect(quantity).toHaveValue('5');
  await quantity.selectText();
  // The arrow must not undo the selection either, or the 7 would be put beside the 5 instead of
  // replacing it.
  await chen.press('ArrowDown');
  await page.keyboard.type('7');
  await expect(quantity).toHaveValue('7');
});

test('the keyboard of the screen covers no refusal, and is back with a tap', async ({ page }) => {
  const chen = new Finger(page);
  await chen.signIn();
  await chen.open('Receiving');
  await chen.type({ 'Receipt Id': 'R9999' });
  await expect(chen.error).toBeVisible();
  // The keyboard goes while the cursor stays in the refused entry, so a scan could still follow.
  await expect.poll(() => keyboard(page)).toBe(0);
  await chen.look();
  await chen.isAt('code');
  // On its caption as well.
  await page.locator('label', { hasText: 'Receipt Id' }).tap({ position: { x: 40, y: 12 } });
  await expect.poll(() => keyboard(page)).toBeGreaterThan(0);
  // The entry that "Go" leads to is typed in at once.
  await chen.type({ 'Receipt Id': 'R1001' });
  await chen.isAt('itemCode');
  await chen.look();
  // Read once and after the pause, not polled: the keyboard must have stayed up on the way to the
  // next entry.
  expect(await keyboard(page)).toBeGreaterThan(0);
});

test.describe('held sideways', () => {
  // Leaves little height above the keyboard, so the lower fields have to be scrolled into sight.
  test.use({ viewport: { width: 640, height: 360 } });

  test('a field of a form that was scrolled stays in sight above the keyboard', async ({ page }) => {
    const chen = new Finger(page);
    await chen.signIn();
    await chen.open('Receiving');
    await chen.type({ 'Receipt Id': 'R1001' });
    await chen.type({ 'Item code': 'B-20817' });
    for (const name of ['lot', 'expirationDate', 'manufactureDate']) {
      await chen.tap(field(page, name));
      await expect.poll(() => keyboard(page)).toBeGreaterThan(0);
      // Once it has slid there.
      await chen.look();
      const { y } = (await field(page, name).boundingBox())!;
      // Compared together with its name, so that a failure tells which field slid out at the top.
      expect([name, y > 0]).toEqual([name, true]);
    }
  });
});

test('the stock search waits for a place, after Reset as well, and shows its hits', async ({ page }) => {
  const chen = new Finger(page);
  const device = await page.context().newCDPSession(page);
  await chen.signIn();
  await chen.open('Inventory transfer', 'Inventory management');
  await chen.isAt('"_=/locationCode#0"');
  // The place has the cursor, but without the keyboard, as a scan is expected there.
  expect(await keyboard(page)).toBe(0);
  await chen.type({ 'Item name is like': 'Herring' });
  await expect(chen.row('Herring').first()).toBeVisible();
  await expect.poll(() => keyboard(page)).toBe(0);
  await chen.look();
  await chen.isAt('"_LIKE/itemName#1"');
  await chen.tap('Reset');
  await chen.look();
  // Nothing is tapped after Reset: the scan has to find the place by itself, though the cursor was
  // last in the name.
  await strike(device, 'A-03-01\r', Date.now(), 5);
  await expect(field(page, '_=/locationCode#0')).toHaveValue('A-03-01');
  await expect(chen.row('A-03-01').first()).toBeVisible();
});

test('a place that is scanned after a search by name is searched as a place; names go where they are meant', async ({
  page,
}) => {
  const chen = new Finger(page);
  const device = await page.context().newCDPSession(page);
  const [place, name] = [field(page, '_=/locationCode#0'), field(page, '_LIKE/itemName#1')];
  const scan = async (code: string) => {
    await chen.look();
    await strike(device, `${code}\r`, Date.now(), 5);
  };
  // `asked` is what the place and the name must hold, in that order. The rows are awaited first,
  // both that a hit is there and that no other row is left, because the two values are then read
  // only once.
  const finds = async (found: string, ...asked: string[]) => {
    await expect(chen.row(found).first()).toBeVisible();
    await expect(page.locator('tbody tr', { hasNotText: found })).toHaveCount(0);
    expect([await place.inputValue(), await name.inputValue()]).toEqual(asked);
  };
  await chen.signIn();
  await chen.open('Inventory transfer', 'Inventory management');
  await chen.type({ 'Item name is like': 'Herring' });
  await finds('Herring', '', 'Herring');
  // The cursor still stands in the name, yet the code goes to the place, and the name is emptied
  // so that it does not narrow the search.
  await scan('A-03-01');
  await finds('A-03-01', 'A-03-01', '');
  await scan('D-04-01');
  await finds('D-04-01', 'D-04-01', '');

  // After a tap on the name, a scanned word stays there. The next one replaces it: "Butter", not
  // "HerringButter".
  await chen.tap('Reset', name);
  await scan('Herring');
  await finds('Herring', '', 'Herring');
  await chen.tap(name);
  await scan('Butter');
  await finds('Butter', '', 'Butter');
  // A finger types on where the cursor stands.
  await page.keyboard.type('Herring', { delay: 100 });
  await page.keyboard.press('Enter', { delay: 100 });
  await finds('Herring', '', 'Herring');
  // From a row, a scan finds its way as well.
  await chen.press('ArrowDown');
  await scan('A-03-01');
  await finds('A-03-01', 'A-03-01', '');
});

test('a mouse that copies the text of a row does not pick it', async ({ page }) => {
  const chen = new Operator(page);
  await chen.signIn();
  await chen.open('Picking', 'Outbound');
  await chen.isInList();
  // The menu still covers the row as it goes.
  await chen.look();
  const row = chen.row('Fjord Seafood');
  const { x, y, height } = (await row.locator('td').first().boundingBox())!;
  await page.mouse.move(x + 4, y + height / 2);
  await page.mouse.down();
  // Ends in the same row where it began, which the browser would also report as a click.
  await page.mouse.move(x + 60, y + height / 2, { steps: 4 });
  await page.mouse.up();
  await chen.look();
  // Without selected text, the drag would have proved nothing.
  expect(await page.evaluate(() => `${getSelection()}`)).not.toBe('');
  // A plain click still picks. It also needs the row to be there, which it would not be if the
  // drag had opened the next list.
  await row.click();
  await expect(chen.row(BY_ORDER)).toBeVisible();
});
