/*
 * Takes goods in through the receiving pages as an operator would and compares three views of the
 * result: what the page shows as open, the containers in the demo server and the labels handed to
 * the phone shell. The helpers build on each other: a line is found, its fields are entered in the
 * order of the form, and the test itself presses the Enter that submits. Failures are queued with
 * demo.fail just before the call they are to hit. Goods are told from older stock by the lot L1,
 * which enter writes and received filters by.
 */
import type { Page } from '@playwright/test';
import type { DemoServer } from '../demo/server';
import { Operator } from './operator';
import { scan } from './scanner';
import { expect, test } from './test';

const CONFIRM = '/wms/vk/checkIn/confirm';

async function findLine(operator: Operator, itemCode: string): Promise<void> {
  await operator.open('Receiving');
  await operator.scan('code', 'R1001');
  await operator.scan('itemCode', itemCode);
}

/** Brings up the cod, of which 25 cases are to come, ten to a pallet. */
const findCod = (operator: Operator) => findLine(operator, 'A-10442');

/** Enters goods of one lot in the unit that is offered, unless keys lead to another. */
async function enter(operator: Operator, quantity: number, ...toUnit: string[]): Promise<void> {
  // Stops at the inventory status without waiting for Submit, because F-60010 asks for an LPN next
  // while the other items go straight to the actions.
  await operator.scan('quantity', String(quantity));
  await operator.choose('uom', ...toUnit);
  await operator.scan('lot', 'L1');
  await operator.scan('manufactureDate', '');
  await operator.scan('expirationDate', '');
  await operator.choose('inventoryStatus');
}

/** The next Enter submits what has been entered. */
const isReady = ({ page }: Operator) => expect(page.locator(':focus')).toContainText('Submit');

/** A line begins with its largest unit. */
async function enterCases(operator: Operator, cases: number): Promise<void> {
  // The arrow leads from the pallet to the case. Leaving it out would enter 25 pallets instead of
  // 25 cases.
  await enter(operator, cases, 'ArrowUp');
  await isReady(operator);
}

/** Then it goes on in his. */
async function enterMore(operator: Operator, cases: number): Promise<void> {
  // No arrow here: the page now offers the case that was used last, and an arrow would lead away
  // from it.
  await enter(operator, cases);
  await isReady(operator);
}

/** What the page says is still to come. */
const openCases = (page: Page, cases: number) => page.getByText(`${cases}Case / 25Case`, { exact: true });

/**
 * Reads the server's data at the time of the call, so it has to be polled where nothing on the
 * page shows that the booking is done.
 */
const received = (demo: DemoServer) =>
  demo
    .warehouse('W1')
    .receiving.containers.filter(({ lot }) => lot === 'L1')
    .map(({ containerCode, quantity }) => ({ containerCode, quantity }));

test('25 cases come in on three pallets, each with its label, without a touch of the screen', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  await findCod(chen);
  await enterCases(chen, 25);
  await chen.press('Enter');

  await chen.isAt('itemCode');
  const containers = received(demo);
  // Ten cases make a pallet and 120 pieces are ten cases, so 25 cases give 120, 120 and 60.
  expect(containers.map(({ quantity }) => quantity)).toEqual([120, 120, 60]);
  // The labels are ZPL. The pattern below takes the data of the Code 128 field, between ^FD and
  // ^FS, which must name the containers in the order they were booked.
  const labels = await page.evaluate(() => window.phoneShell!.labels);
  expect(labels.map(label => /\^BC\^FD(.*?)\^FS/.exec(label)?.[1])).toEqual(
    containers.map(({ containerCode }) => containerCode),
  );
});

test('the next scan replaces what stands in its field, whatever was tapped or refused before', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  await chen.open('Receiving');
  await chen.isAt('code');
  await page.getByRole('heading', { name: 'Receipt Id' }).tap();
  await chen.scan('code', 'R1001');
  await page.getByRole('row', { name: 'A-10443' }).tap();
  await expect(page.locator('[name=itemCode]')).toHaveValue('A-10443');
  // The field is what is lit up; the line that Enter would open has its border.
  await expect(page.locator('tr.selected')).toHaveCSS('outline-style', 'solid');
  await chen.scan('itemCode', 'B-20901');
  await expect(chen.error).toContainText('All of this is received');
  await chen.scan('itemCode', 'F-60010');

  const enterPallets = async (pallets: number, lpn: string) => {
    await enter(chen, pallets);
    await chen.scan('containerCode', lpn);
    await isReady(chen);
    await chen.press('Enter');
  };
  // One LPN cannot stand for three pallets, so this is refused and SUP-1 must not appear among the
  // containers at the end.
  await enterPallets(3, 'SUP-1');
  await expect(page.getByText('Quantity must be less than one pallet')).toBeVisible();
  await page.locator('[name=quantity]').tap();
  await enterPallets(1, 'SUP-2');
  await expect.poll(() => received(demo)).toEqual([{ containerCode: 'SUP-2', quantity: 100 }]);
});

test('an item scanned after Back from the actions leaves the LPN as it is, which a tap corrects', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  await findLine(chen, 'F-60010');
  await enter(chen, 1);
  await chen.scan('containerCode', 'SUP-1');
  await isReady(chen);
  await chen.look();
  await chen.goBack();
  await expect(page.locator('form-actions-sheet')).toHaveCount(0);
  await chen.look();
  // Goes wherever the cursor is, without naming a field. Here that is the LPN, which must refuse
  // the item code and keep SUP-1.
  await scan(page, 'A-10442\r');
  await expect(chen.error).toContainText('Not taken');
  const lpn = page.locator('[name=containerCode]');
  await expect(lpn).toHaveValue('SUP-1');

  await lpn.tap();
  await chen.press('Enter');
  await isReady(chen);
  await chen.look();
  const { x, y } = (await lpn.boundingBox())!;
  // The field lies behind the open sheet, where a tap through the locator would wait until nothing
  // covers it. A tap at its coordinates hits whatever is on top, as a finger does.
  await page.touchscreen.tap(x + 9, y + 9);
  await expect(page.locator('form-actions-sheet')).toHaveCount(0);
  await chen.scan('containerCode', 'SUP-2');
  await isReady(chen);
  await chen.press('Enter');
  await expect.poll(() => received(demo)).toEqual([{ containerCode: 'SUP-2', quantity: 100 }]);
});

for (const shell of ['phone', 'none'])
  test(`refused, slow and lost replies bring no pallet in twice or unseen (phone shell: ${shell})`, async ({
    page,
    demo,
  }) => {
    const chen = new Operator(page);
    await chen.signIn('l.chen', shell);
    await findCod(chen);

    await enterCases(chen, 10);
    demo.fail(CONFIRM, { refuse: 'The dock is closed' });
    await chen.press('Enter');
    await expect(page.getByText('The dock is closed')).toBeVisible();
    expect(received(demo)).toEqual([]);

    // The entries still stand: the status is confirmed, and the sheet comes up again.
    await chen.isAt('inventoryStatus');
    await chen.answerMessage();
    await chen.press('Enter');
    await expect(page.locator(':focus')).toContainText('Submit');
    demo.fail(CONFIRM, { wait: 1500 });
    // Eight presses 150 ms apart take about 1200 ms and so fall within the 1500 ms that the reply
    // is held back. The first submits; one more that got through would leave fewer than 15 cases
    // open.
    for (let presses = 0; presses < 8; presses++) {
      await page.keyboard.press('Enter');
      await page.waitForTimeout(150);
    }
    await expect(openCases(page, 15)).toBeVisible();

    await enterMore(chen, 10);
    // The pallet is booked but its answer is lost. The page must still arrive at 5 open cases,
    // with two containers and not three.
    demo.fail(CONFIRM, { cut: 'after' });
    await chen.press('Enter');
    await expect(openCases(page, 5)).toBeVisible();
    expect(received(demo)).toHaveLength(2);
  });

test('a request that the browser sends again by itself brings in one pallet, with its label', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  await findCod(chen);
  await enterCases(chen, 10);
  demo.fail(CONFIRM, { cut: 'silently' });
  await chen.press('Enter');

  await expect(openCases(page, 15)).toBeVisible();
  // Two requests did arrive, which proves that the repetition took place; the single container and
  // label below mean something only because of that.
  expect(demo.requests.filter(({ path }) => path === CONFIRM)).toHaveLength(2);
  expect(received(demo)).toHaveLength(1);
  expect(await page.evaluate(() => window.phoneShell!.labels)).toHaveLength(1);
});

test('the sign-in page of a Wi-Fi in place of the label file is told, and the next label is right', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  const signIn = { contentType: 'text/html', body: '<!DOCTYPE html><html><body>Welcome</body></html>' };
  // When the line is opened, and for the label.
  await page.route('**/receiving-container.ejs*', route => route.fulfill(signIn), { times: 2 });
  await findCod(chen);
  await enterCases(chen, 10);
  await chen.press('Enter');
  await expect(chen.error).toContainText('No label was printed: No answer from the server');
  await expect(openCases(page, 15)).toBeVisible();

  await enterMore(chen, 10);
  await chen.press('Enter');
  await expect(openCases(page, 5)).toBeVisible();
  // Only the second pallet has a label, since the first one's file was the sign-in page. Nothing
  // of that page may have reached the printer.
  expect(await page.evaluate(() => window.phoneShell!.labels)).toEqual([
    expect.stringContaining(received(demo)[1].containerCode),
  ]);
});

test('a refused pallet and a printer that fails can both be read', async ({ page, demo }) => {
  const chen = new Operator(page);
  await chen.signIn('l.chen', 'none');
  await findCod(chen);
  await enterCases(chen, 20);
  // Failures are used up in order, one to a call. This empty one lets the first of the two pallets
  // through, so that the refusal meets the second. Without a shell the first has no printer, and
  // both messages must stand in one toast.
  demo.fail(CONFIRM, {});
  demo.fail(CONFIRM, { refuse: 'The dock is closed' });
  await chen.press('Enter');

  await expect(page.locator('app-toast span').last()).toHaveText(
    /The dock is closed\s+No label was printed: \S/,
  );
});

test('behind the last serial number the next page comes at once, with the news of a refused one', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  await findLine(chen, 'E-50001');
  await enter(chen, 2);
  await isReady(chen);
  await chen.press('Enter');

  await chen.isAt('serialNumber');
  demo.fail('/wms/vk/serialNumber/checkSerialNumberWhenRec', { wait: 1000 });
  // All three numbers are sent in one go while the reply to a check is held back for a second.
  // TL-0001 is refused, so the other two make up the quantity of 2.
  await scan(page, 'TL-0003\rTL-0001\rTL-0004\r');
  await chen.isAt('quantity');
  await expect(page.getByText(/^Invalid serial number: TL-\u2060?0001/)).toBeVisible();
  // The latest number stands first.
  expect(demo.warehouse('W1').receiving.containers.at(-1)!.serialNumbers).toEqual(['TL-0004', 'TL-0003']);
});

test('an arrow leads from Submit to Reset on the sheet; sheet and calendar have names', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  await findCod(chen);
  await enterCases(chen, 10);
  await expect(page.getByRole('dialog', { name: 'Actions' })).toBeVisible();
  // Reset empties the form and puts the cursor back on the quantity; had Submit been hit instead,
  // a container would have been booked.
  await chen.press('ArrowDown', 'Enter');
  await expect(page.locator('[name=quantity]:focus')).toHaveValue('');
  expect(received(demo)).toEqual([]);

  await page.getByRole('button', { name: 'Open calendar' }).last().tap();
  await expect(page.getByRole('dialog', { name: 'Expiration date' })).toBeVisible();
});
