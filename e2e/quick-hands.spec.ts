/*
 * Plays key strokes, taps and whole scans against the terminal at chosen moments, and checks on
 * the page or in the demo server's data what has come of them. An Operator walks to the function
 * under test; the critical input then goes through strike on a DevTools session, either with a
 * start time reckoned from an earlier event or through scannerOf, which also slows the processor.
 * Input that has to meet the end of a call hangs on watchCall, which must be set up before the key
 * that starts that call. Changes to the demo data and its failures are likewise made before the
 * page that asks for them is opened.
 */
import type { Page } from '@playwright/test';
import { Operator } from './operator';
import { strike } from './scanner';
import { expect, test } from './test';

/** A scanner on a slow hand-held: it types at its own pace, whether or not the terminal keeps up. */
async function scannerOf(page: Page, msPerKey: number): Promise<(text: string) => Promise<void>> {
  const device = await page.context().newCDPSession(page);
  // The page runs six times slower from here on, also for whatever the Operator does next. Tests
  // that want a quick way to their field therefore make the scanner after getting there.
  await device.send('Emulation.setCPUThrottlingRate', { rate: 6 });
  // The clock is read at each call, so one scanner can send several texts, each starting when it
  // is sent.
  return text => strike(device, text, Date.now(), msPerKey);
}

/** Begins to look out for the next call. What it gives settles the moment the call has ended and its overlay goes. */
async function watchCall(page: Page): Promise<{ ended: Promise<void> }> {
  // The promise is wrapped in an object because evaluateHandle would wait for a bare one, and this
  // function would then return only after the call. As it is, the observer is in place before the
  // caller presses anything.
  const watch = await page.evaluateHandle(() => ({
    ended: new Promise<void>(resolve => {
      // Without this flag any change of the page before the call would count as its end. The
      // overlay must have been seen once: it comes (wasBusy becomes true), it goes, and only then
      // the promise resolves. An overlay added and removed within one batch of changes goes
      // unnoticed.
      let wasBusy = false;
      new MutationObserver(() => {
        const isBusy = !!document.querySelector('.loadingOverlay');
        if (wasBusy && !isBusy) resolve();
        wasBusy ||= isBusy;
      }).observe(document.body, { childList: true, subtree: true });
    }),
  }));
  // Wrapped once more, since a promise returned bare from an async function would be awaited by
  // the caller's await.
  return { ended: watch.evaluate(({ ended }) => ended) };
}

async function findCod(chen: Operator): Promise<void> {
  await chen.signIn();
  await chen.open('Receiving');
  await chen.scan('code', 'R1001');
  await chen.scan('itemCode', 'A-10442');
}

/** Leaves the list of the last entry open. */
async function enterPallet(chen: Operator): Promise<void> {
  // The unit is taken as offered, and 1 of it is ten cases: the check-in test below goes on with
  // 15 of 25 cases open.
  await chen.scan('quantity', '1');
  await chen.choose('uom');
  await chen.scan('lot', 'L1');
  await chen.scan('manufactureDate', '');
  await chen.scan('expirationDate', '');
}

// From all keys at once to 15 ms between them. The speed is part of each title because Playwright
// refuses two tests of the same title in one file.
for (const msPerKey of [0, 8, 15]) {
  test(`a place scanned into the second Location is booked as scanned (${msPerKey} ms a key)`, async ({
    page,
    demo,
  }) => {
    const chen = new Operator(page);
    await chen.signIn();
    await chen.open('Direct Putaway');
    await chen.scan('LPN', 'LPN1002');
    await chen.isAt('locationCode');
    await page.locator('[name=locationCode]').last().tap();
    const scan = await scannerOf(page, msPerKey);
    await scan('RACK\r');
    const asked = () => demo.requests.filter(({ path }) => /putaway/i.test(path)).map(({ body }) => body);
    // The quotes make this a match of the whole value, so a place that lost its first letter on
    // the way would not pass.
    await expect.poll(() => JSON.stringify(asked())).toContain('"RACK"');
  });

  test(`a scan begun as a page comes, or comes back, arrives whole or not at all (${msPerKey} ms a key)`, async ({
    page,
  }) => {
    const chen = new Operator(page);
    const scan = await scannerOf(page, msPerKey);
    const scanAsCallEnds = async (field: string, code: string) => {
      const { ended } = await watchCall(page);
      // The scan hangs on the end of the call, not on the end of the key press, which may come
      // later. Both are awaited, so the field is looked at only after the last key was sent.
      await Promise.all([ended.then(() => scan(code)), chen.press('Enter')]);
      await chen.isAt(field);
      expect([code, '']).toContain(await page.locator(`[name=${field}]`).inputValue());
      // Whatever has arrived is selected, so that the next entry replaces it instead of being
      // added to it.
      await page.locator(`[name=${field}]`).selectText();
      // What follows a refused scan without a pause would count as its tail.
      await page.waitForTimeout(60);
    };
    await chen.signIn();
    await chen.open('Receiving');
    await chen.isAt('code');
    // A busy machine types unevenly, and such a code is neither a label nor a finger's.
    await scan('R1001');
    // The Enter in here submits R1001, which was scanned without one. At 15 ms a key these 29
    // characters take some 420 ms, so the scan still runs while the new page is set up.
    await scanAsCallEnds('itemCode', 'A-10442-0123456789-0123456789');
    await chen.scan('itemCode', 'A-10442');
    await enterPallet(chen);
    await chen.choose('inventoryStatus');
    await expect(page.locator(':focus')).toContainText('Submit');
    await scanAsCallEnds('quantity', '123456789123456');
  });
}

for (const [scanner, end] of [
  ['a scanner', '\r'],
  ['one that sends no Enter', ''],
])
  test(`a pallet read by ${scanner} stands alone, whatever a glove has touched before`, async ({ page }) => {
    const chen = new Operator(page);
    await chen.signIn();
    await chen.open('Direct Putaway');
    await chen.isAt('LPN');
    const scan = await scannerOf(page, 8);
    // None of these texts ends with an Enter, so nothing is submitted and each must replace the
    // one before. Added together they would read 1LPN1001LPN1002.
    for (const text of ['1', 'LPN1001', 'LPN1002']) {
      await scan(text);
      await chen.look();
    }
    await expect(page.locator('[name=LPN]')).toHaveValue('LPN1002');
    await page.keyboard.type('1');
    await chen.look();
    await scan(`LPN1001${end}`);
    if (!end) await chen.press('Enter');
    await chen.isAt('locationCode');
    await expect(page.locator('[name=LPN]')).toHaveValue('LPN1001');
  });

test('an Enter that bounces after the LPN books nothing, and does not bar the scan of the place', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  const device = await page.context().newCDPSession(page);
  await chen.signIn();
  await chen.open('Direct Putaway');
  await chen.isAt('LPN');
  const first = Date.now();
  await strike(device, 'LPN1001\r', first);
  await chen.isAt('locationCode');
  await strike(device, '\r', first + 200);
  await chen.look();
  await chen.scan('locationCode', 'B-02-02');
  await chen.isAt('LPN');
  // The place tells who booked: an Enter alone would book the place the page proposes, B-02-01 as
  // in the next test, and not the scanned B-02-02.
  expect(demo.warehouse('W1').receiving.containers).toContainEqual(
    expect.objectContaining({ containerCode: 'LPN1001', toLocation: 'B-02-02' }),
  );
});

test('an Enter that he presses for the LPN books nothing, and the next one all of it', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  const device = await page.context().newCDPSession(page);
  // Looked up anew at each call, so that polling sees the booking once it is made.
  const butter = () =>
    demo.warehouse('W1').receiving.containers.find(({ containerCode }) => containerCode === 'LPN1001');
  await chen.signIn();
  await chen.open('Direct Putaway');
  await chen.isAt('LPN');
  const read = Date.now();
  await strike(device, 'LPN1001\r', read);
  await chen.isAt('locationCode');
  // Far later than the bounce of the test before, 1200 ms after the reading began instead of 200,
  // and still it must not book: the status stays 100 until the next Enter makes it 900.
  await strike(device, '\r', read + 1200);
  await chen.look();
  await chen.isAt('locationCode');
  expect(butter()).toMatchObject({ status: 100, quantity: 48 });
  await chen.press('Enter');
  await expect.poll(butter).toMatchObject({ status: 900, toLocation: 'B-02-01' });
});

test('the form of a check-in takes nothing between the calls that follow it', async ({ page }) => {
  const chen = new Operator(page);
  await findCod(chen);
  await enterPallet(chen);
  await chen.choose('inventoryStatus');
  await expect(page.locator(':focus')).toContainText('Submit');
  // On a busy processor the flow's own timers come late.
  const freed = await page.evaluateHandle(() => {
    // The original is kept because the replacement calls it; calling window.setInterval there
    // would never end. Only intervals started from now on are lengthened, one of 50 ms to 150.
    const repeat = setInterval;
    window.setInterval = ((work: () => void, ms = 0) => repeat(work, ms + 100)) as typeof setInterval;
    // An object, so that the handle keeps pointing to the live count; a bare number would be fixed
    // at 0.
    const count = { times: 0 };
    new MutationObserver(changes => {
      // Counts overlays that are hidden at the moment they are removed. Text nodes have no matches
      // method, hence the optional call. An overlay taken away between two calls of the check-in
      // would bring the count above 1.
      for (const { removedNodes } of changes)
        for (const node of removedNodes)
          if ((node as Element).matches?.('.loadingOverlay[hidden]')) count.times++;
    }).observe(document.body, { childList: true, subtree: true });
    return count;
  });
  await chen.press('Enter');
  await expect(page.getByText('15Case / 25Case')).toBeVisible();
  await chen.isAt('quantity');
  expect(await freed.evaluate(({ times }) => times)).toBe(1);
});

test('no code is a quantity, however the scanner sends it, but what a finger types is', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  // Makes a place of digits alone, which only the way it arrives can tell from a quantity. A2 in
  // the loop below has a letter to give it away.
  demo.warehouse('W1').locations.add('0012');
  await chen.signIn();
  await chen.open('Direct Putaway');
  await chen.scan('LPN', 'LPN1002');
  await chen.scan('locationCode', '0012');
  await chen.isAt('quantity');
  const device = await page.context().newCDPSession(page);
  const quantity = page.locator('[name=quantity]');
  // Puts the text in as a whole, without key events, as some scanners and screen keyboards do.
  const insert = (text: string) => device.send('Input.insertText', { text });
  for (const code of ['A2', '0012'])
    for (const scan of [
      () => strike(device, `${code}\r`, Date.now(), 8),
      () => strike(device, code, Date.now(), 8),
      () => insert(code),
      () => Promise.all([insert(code), strike(device, '\r', Date.now())]),
    ]) {
      await chen.look();
      await scan();
      await chen.look();
      await expect(quantity).toBeFocused();
      await expect(quantity).toHaveValue('2');
      // The second reading of the place is no news.
      if (code !== '0012') await expect(chen.error).toContainText(`Not taken: ${code}`);
    }
  // The keyboard of the screen sends again what it has sent.
  for (const text of ['0', '00', '001', '0012']) {
    await page.waitForTimeout(100);
    // Each step carries the whole text so far and replaces the one before, so 0012 results and not
    // 0000010012. The same digits that were refused as a scan are accepted at this pace.
    await device.send('Input.imeSetComposition', {
      text,
      selectionStart: text.length,
      selectionEnd: text.length,
    });
  }
  await chen.look();
  await expect(quantity).toHaveValue('0012');
});

test('an item that is scanned again as the form comes is no quantity, nor is half of what a finger types', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  const device = await page.context().newCDPSession(page);
  const line = demo.warehouse('W1').receiving.lines.find(({ itemCode }) => itemCode === 'A-10442')!;
  line.itemCode = '0007';
  // The executor of a promise runs at once, so answer is set before it is called below. Until then
  // the reply is held back and the overlay stays.
  let answer!: (value?: unknown) => void;
  demo.fail('/wms/vk/checkIn/getReceiptDetail', { wait: new Promise(resolve => (answer = resolve)) });
  await chen.signIn();
  await chen.open('Receiving');
  await chen.scan('code', 'R1001');
  await chen.scan('itemCode', '0007');
  await expect(page.locator('.loadingOverlay')).toBeAttached();
  const typedAt = Date.now();
  await strike(device, '1', typedAt);
  answer();
  await chen.isAt('quantity');
  const quantity = page.locator('[name=quantity]');
  // The 1 fell into the call and is lost. Taking the 2 alone would make a quantity of 2 out of a
  // typed 12, so the field must stay empty.
  await strike(device, '2', typedAt + 200);
  await chen.look();
  await expect(quantity).toHaveValue('');
  await strike(device, '0007\r', Date.now(), 8);
  await chen.look();
  await expect(quantity).toHaveValue('');
  await chen.scan('quantity', '12');
  await chen.isAt('uom');
  await expect(quantity).toHaveValue('12');
});

test('keys go on working after an Enter that came just as the actions opened', async ({ page }) => {
  const chen = new Operator(page);
  await findCod(chen);
  await chen.isAt('quantity');
  await page.locator('[name=inventoryStatus]').focus();
  const press = await scannerOf(page, 0);
  await page.getByRole('button', { name: 'Submit' }).tap();
  await page.locator('form-actions-sheet').waitFor({ state: 'attached' });
  // However the cursor got under the sheet, no key acts there.
  await expect(page.locator(':focus')).toContainText('Submit');
  // The cursor is put back into the form behind the open sheet. The first Enter may then only
  // bring it back to Submit; the second one submits the empty form, which shows as Required.
  await page.locator('[name=manufactureDate]').focus();
  await press('\r');
  await expect(page.locator(':focus')).toContainText('Submit');
  await chen.press('Enter');
  await expect(page.getByText('Required', { exact: true })).toBeVisible();
  await chen.isAt('quantity');
});

test('a function whose first call has failed starts again while the message still stands', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  demo.fail('/wms/vk/checkIn', { answer: { status: 500 } });
  await chen.open('Receiving');
  await expect(page.getByText('The server reports an error')).toBeVisible();
  // The message is left standing on purpose; the way to the menu must work without answering it.
  await page.getByRole('button', { name: 'Menu' }).tap();
  await chen.open('Receiving');
  await chen.isAt('code');
});

test('a menu item that is tapped while the menu slides away leaves the page to the operator', async ({
  page,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  await expect(page.locator('menu-level button').first()).toBeFocused();
  const group = page.getByRole('button', { name: 'Inbound' });
  if ((await group.getAttribute('aria-expanded')) === 'false') await group.tap();
  // A handle holds on to this very element. A locator would look for the link again after the menu
  // has closed and wait for one that can be seen.
  const item = await page.getByRole('link', { name: 'Receiving', exact: true }).elementHandle();
  await page.getByRole('button', { name: 'Menu' }).tap();
  await expect(page.locator('.selected > .menu')).toHaveCount(0);
  // Sent straight to the element, because a real tap would first wait for it to be visible and at
  // rest.
  await item!.dispatchEvent('click');

  await chen.isAt('code');
  // The menu could still come back while the icon turns, so its absence is checked again after
  // every running animation has finished.
  await page
    .locator('.toggleButton')
    .evaluate(icon => Promise.all(icon.getAnimations({ subtree: true }).map(turn => turn.finished)));
  await expect(page.locator('.selected > .menu')).toHaveCount(0);
  await chen.scan('code', 'R1001');
  await chen.isAt('itemCode');
});
