/*
 * Checks the places where the terminal meets the device around it: the keyboard that covers the
 * screen, printing, the back key, slow calls and pages that come from files. Some tests open the
 * terminal directly with `shell=phone`, others the page under `/phone/`, which holds it in a
 * frame. Operator does the scanning and the waiting, while `demo` is the warehouse behind it,
 * where a test reads what was booked or holds back a reply.
 */
import { Operator } from './operator';
import { expect, test } from './test';

test('the screen makes way for the keyboard as far as the field needs it', async ({ page }) => {
  await page.goto('/?shell=phone');
  await new Operator(page).isAt('loginName');
  const field = page.locator('[name=loginName]');
  // Tells the shell of a keyboard event and gives the top of the field once the page has come to
  // rest. The 50 ms let the page begin its movement; asked earlier, `getAnimations` could be empty
  // and the field be measured halfway.
  const report = async (event: string, height?: number) => {
    await page.evaluate(([event, height]) => window.phoneShell!.report(event, height), [
      event,
      height,
    ] as const);
    await page.evaluate(async () => {
      await new Promise(heard => setTimeout(heard, 50));
      await Promise.all(document.body.getAnimations().map(({ finished }) => finished));
    });
    return Math.round((await field.boundingBox())!.y);
  };
  const top = Math.round((await field.boundingBox())!.y);
  // The highest keyboard that still leaves 60 pixels from the top of the field. With a screen of
  // 640 and the field at 300 it is 280: a keyboard of 260 moves nothing, and one of 310 lifts the
  // field by 30.
  const room = page.viewportSize()!.height - top - 60;

  expect(await report('Keyboard_Shown', room - 20)).toBe(top);
  expect(await report('Keyboard_Shown', room + 30)).toBe(top - 30);
  expect(await report('Keyboard_Shown', room + 80)).toBe(top - 80);
  expect(await report('Keyboard_Hidden')).toBe(top);
  await expect(field).not.toBeFocused();
});

test('labels come out beside the hand-held, and its back key reaches the terminal', async ({ page }) => {
  await page.goto('/phone/');
  const terminal = (await (await page.locator('iframe').elementHandle())!.contentFrame())!;
  // The frame can be had before its scripts have run, so this waits for what they put on the
  // window.
  await terminal.waitForFunction(() => 'phoneShell' in window);

  // After `^FH` an underscore and two hex digits stand for a byte. `_5E` is the caret, which would
  // begin a command if it were written plainly, and `_E7_AE_B1` is 箱 in UTF-8, so the first label
  // reads `A^1箱`.
  const labels = [
    '^XA^CF0,40^FO155,250^FH^FDA_5E1_E7_AE_B1^FS^XZ',
    '^XA^FO10,450^BY2,3,100^BC^FDLPN1001^FS^XZ',
  ];
  const print = () =>
    terminal.evaluate(
      texts =>
        new Promise(printed => {
          // Success and failure both resolve the promise. A refusal thus comes back as a value
          // that the poll can compare before it asks again.
          const { exec } = (window as unknown as { cordova: { exec(...call: unknown[]): void } }).cordova;
          exec(printed, printed, 'BaseNativeBridge', 'ZebraBluetoothPrinterService_Async_Print_Array', [
            texts,
            'UTF-8',
            5000,
          ]);
        }),
      JSON.stringify(labels),
    );
  // The shell refuses until it is ready.
  await expect.poll(print).toMatchObject({ code: 0 });
  await expect(page.locator('li')).toHaveText(['A^1箱', 'LPN1001']);

  // Not awaited yet, as it settles only when the key's message arrives. The receiver is sent to
  // the page ahead of the click, or the message would find nobody.
  const pressed = terminal.evaluate(
    () => new Promise(onMessage => Object.assign(window, { messageReceiver: { onMessage } })),
  );
  await page.getByRole('button', { name: 'Back' }).click();
  expect(await pressed).toBe('Navigate_Back');
});

test('the hand-held and its keys stay in sight down to the last hint', async ({ page }) => {
  await page.setViewportSize({ width: 1366, height: 657 });
  await page.goto('/phone/');
  // If the hand-held scrolled along with the hints, going down to this button would push part of
  // it out of the screen.
  await page.getByRole('button', { name: 'offer a newer version' }).scrollIntoViewIfNeeded();
  await expect(page.locator('main')).toBeInViewport({ ratio: 1 });
});

test('what the hints print in bold is all that a newcomer has to know', async ({ context, page, demo }) => {
  const hints = await context.newPage();
  await hints.goto('/phone/');
  const bold = (hint: string) => hints.locator(`#${hint} b`).allInnerTexts();
  const [receiving, reprint, cancel, putaway, transfer] = await Promise.all(
    ['receiving', 'reprint', 'cancel', 'putaway', 'transfer'].map(bold),
  );
  await hints.close();
  const { receiving: dock, inventory } = demo.warehouse('W1');
  const labels = () => page.evaluate(() => window.phoneShell!.labels.length);

  const chen = new Operator(page);
  // Takes the codes off the front of the array as it scans them, so what is left afterwards
  // belongs to the next step. For the receipt three codes go here, the fourth names the option,
  // and the rest is the lot, with two blanks added for the dates.
  const enter = async (codes: string[], ...fields: string[]) => {
    for (const field of fields) await chen.scan(field, codes.shift()!);
  };
  const choose = (name?: string) => page.getByRole('option', { name }).click();
  const goHome = async () => {
    await chen.isFree();
    await page.getByRole('button', { name: 'Home' }).click();
    await chen.openMenu();
  };
  await chen.signIn();

  await chen.open('Receiving');
  await enter(receiving, 'code', 'itemCode', 'quantity');
  await choose(receiving.shift());
  await enter([...receiving, '', ''], 'lot', 'manufactureDate', 'expirationDate');
  await chen.choose('inventoryStatus');
  await expect(page.locator(':focus')).toContainText('Submit');
  await chen.press('Enter');
  await chen.isAt('itemCode');
  expect(await labels()).toBe(3);
  await goHome();

  await chen.open('Print receiving container');
  await enter(reprint, 'code', 'itemCode');
  await chen.takeTime();
  await chen.take('LPN');
  // Counts on from the three labels of the receipt, so the reprint has to add just one.
  await expect.poll(labels).toBe(4);
  await goHome();

  const pallets = dock.containers.length;
  await chen.open('Cancel check-in');
  await enter(cancel, 'code', 'itemCode');
  await chen.take('LPN');
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect.poll(() => dock.containers.length).toBe(pallets - 1);
  await goHome();

  await chen.open('Direct Putaway');
  await enter(putaway, 'LPN', 'locationCode');
  await chen.isAt('LPN');
  await goHome();

  await chen.open('Inventory transfer', 'Inventory management');
  // The texts of this hint are used up in the order in which they are printed: location, row,
  // quantity, option, and the location to move to.
  await page.getByLabel('Location is equal to').fill(transfer.shift()!);
  await chen.press('Enter');
  await chen.row(transfer.shift()!).click();
  await enter(transfer, 'quantity');
  await choose(transfer.shift());
  await enter(transfer, 'toLoc');
  await expect
    .poll(() => inventory.stock)
    .toContainEqual(expect.objectContaining({ locationCode: 'A-04-01', quantity: 20 }));
});

test('the page stays faded for as long as a slow call takes, also when its ring has gone', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  await chen.open('Receiving');
  await chen.isAt('code');
  // The test itself decides when the reply comes. A promise runs its executor at once, so `reply`
  // is set before it is called below.
  let reply!: () => void;
  demo.fail('/wms', { wait: new Promise<void>(resolve => (reply = resolve)) });
  await chen.scan('code', 'R1001');

  const overlay = page.locator('loading-overlay');
  // The overlay has to be there first. Before it appears there is no ring either, and the next
  // line would pass too early.
  await expect(overlay).toBeAttached();
  await expect(overlay.getByRole('progressbar')).toHaveCount(0);
  await expect(overlay.locator('.fade')).toBeVisible();
  reply();
  await chen.isAt('itemCode');
});

test.describe('in a phone shell that carries the terminal', () => {
  test.use({ terminal: 'dist/phone-shell' });

  test('goods are received, though no file but the page tells its type', async ({ playwright, demo }) => {
    // Access from files to all addresses.
    const args = ['--allow-file-access-from-files', '--disable-web-security'];
    // Such flags count only when a browser starts, so this test starts its own and closes it at
    // the end.
    const browser = await playwright.chromium.launch({ args });
    const page = await browser.newPage();
    // Answers each `file:` address with what the demo server has under the same path and query.
    // `index.html` gets its type, while a script comes with none, as `undefined` leaves the header
    // out.
    await page.route('file:///**', async route => {
      const { pathname, search } = new URL(route.request().url());
      const file = await route.fetch({ url: demo.url + pathname + search });
      const contentType = pathname.endsWith('.html') ? 'text/html' : undefined;
      await route.fulfill({ status: file.status(), body: await file.body(), contentType });
    });
    await page.goto('file:///android_asset/www/index.html?shell=phone');
    const chen = new Operator(page);
    await chen.logIn();
    await expect(page.getByRole('radio')).toBeFocused();
    await chen.press('Enter');
    await chen.open('Receiving');
    await chen.scan('code', 'R1001');
    await chen.scan('itemCode', 'A-10443');
    await chen.isAt('quantity');
    await browser.close();
  });
});
