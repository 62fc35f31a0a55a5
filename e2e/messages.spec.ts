/*
 * Brings up refusals, late replies and news of bookings while the operator is about to press
 * something else, and checks what that key or finger then does. The tests change the task and
 * receiving lines of the demo server directly, or prepare a fault for the next request, and read
 * from its journal or containers what was really booked. Such changes come before the key that
 * sends the request.
 */
import { stroke } from './finger';
import { Operator, holdMessages } from './operator';
import { TaskWorker } from './task-worker';
import { expect, test } from './test';

/** Whoever presses Enter under a message has read it, and has confirmed nothing. */
test.use({ baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

test('Enter takes the message away that less is left, and only the next one picks that', async ({
  page,
  demo,
}) => {
  const { lines, journal } = demo.warehouse('W1').taskWork;
  // Changes the server's own line before the page reads it. Without the check of the place, the
  // task begins at the quantity.
  Object.assign(lines[1], { verifyLocation: 0, verifyQuantity: 1 });
  const chen = await TaskWorker.at(page, 'Task picking', 'By task');
  await chen.take('PK1001', 'Sweet corn');
  await chen.isAt('quantity');
  // The page has already read the line and still offers the old quantity. The server refuses that
  // and the field takes over the 3.
  lines[1].fromQty = 3;
  await chen.press('Enter');
  await expect(chen.error).toContainText('Only 3 are left');
  await expect(page.locator('[name=quantity]')).toHaveValue('3');
  await chen.answerMessage();
  await chen.isAt('quantity');
  // Still empty: the first attempt was refused, and the Enter on the message booked nothing.
  expect(journal).toEqual([]);
  await chen.press('Enter');
  await expect.poll(() => journal).toEqual(['pick 3 T-200']);
});

test('Enter takes the news of a booking away that came to light, and books no line of the list below', async ({
  page,
  demo,
}) => {
  const { lines, journal } = demo.warehouse('W1').taskWork;
  // With no check left, a single Enter on a row books it. An Enter meant for the message would be
  // costly here.
  for (const line of lines) Object.assign(line, { verifyItem: 0, verifyLocation: 0, verifyQuantity: 0 });
  const chen = await TaskWorker.at(page, 'Task picking', 'By task');
  await chen.take('PK1001');
  // The server books and the answer is lost, so the page has to learn by itself that the 24 were
  // picked.
  demo.fail('/wms/vk/pick/picking/execute', { cut: 'after' });
  await chen.fetch('Peas');
  await expect(page.getByText('Booked: 24 Each')).toBeVisible();
  await chen.isInList();
  await chen.answerMessage();
  await chen.isInList();
  expect(journal).toEqual(['pick 24 T-100']);
  // Shows that the cursor did stand on a line ready to be booked: the same key now picks the 25.
  await chen.press('Enter');
  await expect.poll(() => journal).toEqual(['pick 24 T-100', 'pick 25 T-200']);
});

// The last value says whether Submit is still under the point measured once the message is there.
// The way back has to be hit in both cases.
for (const [message, refuse, meets] of [
  ['that lies over Submit meets that', undefined, true],
  ['that has moved Submit meets nothing', 'Location is locked', false],
] as const)
  test(`a finger on its way as a message comes ${message}, and the next tap takes it away`, async ({
    page,
    demo,
  }) => {
    for (const line of demo.warehouse('W1').taskWork.lines)
      Object.assign(line, { verifyItem: 0, verifyLocation: 0, verifyQuantity: 1 });
    const chen = await TaskWorker.at(page, 'Task picking', 'By task');
    await chen.take('PK1001', 'Peas');
    await chen.isAt('quantity');
    let reply!: () => void;
    const wait = new Promise<void>(done => (reply = done));
    // The reply is held until the operator has left this line and stands in the next one, so the
    // message arrives over a form it does not belong to.
    demo.fail('/wms/vk/pick/picking/execute', { wait, refuse });
    await chen.press('Enter');
    await chen.goBack();
    await chen.take('Sweet corn');
    await chen.isAt('quantity');
    // Not awaited here: it resolves when the toast appears, and that needs the reply() below.
    const met = page.evaluate(
      names =>
        new Promise(resolve =>
          new MutationObserver((_, watch) => {
            if (!document.querySelector('app-toast')) return;
            // Stops at the first change that contains the toast, so the buttons are measured once,
            // at the moment it comes.
            watch.disconnect();
            const buttons = names.map(name => document.querySelector(name)!);
            resolve(
              buttons.map(button => {
                // Asks what lies on top 9 pixels inside the button's corner. contains also accepts
                // an element within the button, such as its label.
                const { x, y } = button.getBoundingClientRect();
                return button.contains(document.elementFromPoint(x + 9, y + 9));
              }),
            );
          }).observe(document.body, { childList: true, subtree: true }),
        ),
      ['.form-actions button', '[leads-away=back]'],
    );
    reply();
    expect(await met).toEqual([meets, true]);
    await page.locator('app-toast span').tap();
    // The short limit keeps a toast that goes later by itself from passing for one that the tap
    // has removed.
    await expect(page.locator('app-toast')).toHaveCount(0, { timeout: 1000 });
  });

test('a colleague was quicker: the right quantity is typed at once, however slowly the line is read anew', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  await chen.open('Receiving');
  await chen.scan('code', 'R1001');
  await chen.scan('itemCode', 'A-10442');
  await chen.scan('quantity', '1');
  await chen.choose('uom');
  // The entries are written in the order the form asks for them, and the loop keeps it. The two
  // dates stay empty.
  for (const [field, text] of Object.entries({ lot: 'L1', manufactureDate: '', expirationDate: '' }))
    await chen.scan(field, text);
  await chen.choose('inventoryStatus');
  await expect(page.locator(':focus')).toContainText('Submit');
  const line = demo.warehouse('W1').receiving.lines.find(({ itemCode }) => itemCode === 'A-10442')!;
  // Received by somebody else after the page read the line: 12 pieces are left on the server while
  // the form still counts on more.
  line.receivedQty = line.totalQty - 12;
  demo.fail('/wms/vk/checkIn/getReceiptDetail', {});
  demo.fail('/wms/vk/checkIn/getReceiptDetail', { wait: 1000 });
  await chen.press('Enter');
  await expect(chen.error).toContainText('Only 12 Each of these goods are left');
  await chen.isAt('quantity');
  // The digits come 300 ms apart while the line takes a second to be read again, so the answer
  // arrives during or after the typing.
  await page.keyboard.type('36', { delay: 300 });
  // This text shows that the new line has arrived. Only after that do focus and value prove that
  // it disturbed neither.
  await expect(page.getByText('1Case / 25Case')).toBeVisible();
  await expect(page.locator('[name=quantity]')).toBeFocused();
  await expect(page.locator('[name=quantity]')).toHaveValue('36');
});

test('a quantity that was too much is corrected in its field after an Enter', async ({ page, demo }) => {
  const chen = new Operator(page);
  await chen.signIn();
  await chen.open('Receiving');
  await chen.scan('code', 'R1001');
  await chen.scan('itemCode', 'A-10442');
  await chen.scan('quantity', '500');
  await chen.choose('uom', 'ArrowUp');
  for (const [field, text] of Object.entries({ lot: 'L1', manufactureDate: '', expirationDate: '' }))
    await chen.scan(field, text);
  await chen.choose('inventoryStatus');
  await expect(page.locator(':focus')).toContainText('Submit');
  await chen.press('Enter');
  await expect(chen.error).toContainText('Quantity is above the upper limit');
  await chen.answerMessage();
  // The 5 has to replace the refused 500; added to it, the field would read 5005 or the like.
  await page.keyboard.type('5', { delay: 100 });
  await expect(page.locator('[name=quantity]')).toHaveValue('5');
  // Lot L1 was entered in this test alone, so an empty result shows that the refused quantity
  // created no container.
  expect(demo.warehouse('W1').receiving.containers.filter(({ lot }) => lot === 'L1')).toEqual([]);
});

test.describe('in the largest letters', () => {
  test.use({ isMobile: true });

  test('a message that is higher than the screen begins at its top, and a finger scrolls it', async ({
    page,
    demo,
  }) => {
    await holdMessages(page);
    const chen = await TaskWorker.at(page, 'Task picking', 'By task');
    await chen.take('PK1001', 'Sweet corn');
    await chen.isAt('fromLoc');
    const refuse = 'The place is locked by a stock count. Ask the shift leader to release it.';
    demo.fail('/wms/vk/pick/picking/execute', { refuse });
    await chen.scan('fromLoc', 'A-02-02');
    const text = page.locator('app-toast span');
    await expect(text).toContainText(refuse);
    // In the usual ones there is nothing to scroll.
    expect(await text.evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight)).toBe(0);
    // Enlarges the letters while the message stands, which makes it higher than the screen.
    await page.addStyleTag({ content: '* { text-size-adjust: 300% !important }' });
    // A top above the edge of the screen would be out of reach, since scrolling does not go below
    // zero.
    expect((await text.boundingBox())!.y).toBeGreaterThanOrEqual(0);
    await chen.look();
    await stroke(await page.context().newCDPSession(page), { x: 150, y: 500 }, -400);
    // The message's own text is measured, so a stroke that moved the page beneath would not pass.
    await expect.poll(() => text.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(200);
  });
});
