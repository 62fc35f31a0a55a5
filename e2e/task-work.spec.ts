/*
 * Plays an operator who picks, puts away and replenishes tasks in warehouse W1 of a demo server. A
 * test first adapts the server's lines, then lets a TaskWorker choose the work and a preference,
 * and finally compares the server's journal with the bookings it expects, in order. Many tests are
 * about time: keys and taps go through a device session with their own time stamps, to tell a
 * bounce or a repeated scan from a deliberate action. Others queue faults with demo.fail before
 * the step that runs into them.
 */
import type { Locator } from '@playwright/test';
import type { Fault } from '../demo/faults';
import type { DemoServer } from '../demo/server';
import { touch } from './finger';
import type { Operator } from './operator';
import { scan, strike } from './scanner';
import { TaskWorker } from './task-worker';
import { expect, test } from './test';

test.use({ baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

const PICK = '/wms/vk/pick/picking/execute';
const PUTAWAY = '/wms/vk/putaway/confirm';
/**
 * Tests of picking use this path as well as those of putaway: it is what the page reads after a
 * booking whose reply was lost.
 */
const READ = '/wms/vk/putaway/getTaskDetail';

/**
 * Entries are texts such as 'put 36 T-100 B-03-01': the work, the quantity in single pieces, the
 * item and, for a putaway, the place. Comparing the whole list catches a double booking as well as
 * a missing one. Poll it when nothing on the page has yet shown that the booking is through.
 */
const booked = (demo: DemoServer) => demo.warehouse('W1').taskWork.journal;

test('a task is picked line by line, the loose rest after the cases', async ({ page, demo }) => {
  const chen = await TaskWorker.at(page, 'Task picking', 'By task');
  await chen.take('PK1001', 'Peas');
  await chen.scan('itemCode', '4000100');
  await chen.scan('fromLoc', 'A-02-01');
  // The quantity counts cases: 2 cases of 12 are booked as 24. The sweet corn below comes as 20 in
  // cases and then 5 loose pieces, which makes two bookings from one line.
  await chen.scan('quantity', '2');

  await chen.take('Sweet corn');
  await chen.scan('fromLoc', 'A-02-02');
  await expect(page.locator('[name=quantity]')).toHaveValue('5');
  // The same shelf has to be read twice in a row here. Without the pause the second reading could
  // pass for a repetition of the first and be ignored.
  await chen.takeTime();
  await chen.scan('fromLoc', 'A-02-02');

  await chen.fetch('水饺');
  await chen.isBackAt('Picking Task List', 'PK1001');
  expect(booked(demo)).toEqual(['pick 24 T-100', 'pick 20 T-200', 'pick 5 T-200', 'pick 8 T-300']);
});

test.describe('a press that bounces books nothing on the screen that it has brought', () => {
  /** Sends the keys again as pressed 400 ms after the first time, however late a busy machine delivers them. */
  async function bounce(chen: Operator, keys: string, arrived: Locator) {
    const device = await chen.page.context().newCDPSession(chen.page);
    await chen.look();
    const first = Date.now();
    await strike(device, `${keys}\r`, first);
    // The second strike must meet the new screen, so it waits until the element that the first one
    // brings has the focus. The stamp of the second is still counted from the first, which keeps
    // the gap at 400 ms even if the screen took longer.
    await expect(arrived).toBeFocused();
    await chen.isFree();
    await strike(device, `${keys}\r`, first + 400);
    await chen.look();
  }

  for (const [name, flags, keys] of [
    ['Enter on a quantity', { verifyLocation: 0, verifyQuantity: 1 }, ''],
    ['the scan of a location', {}, 'A-02-02'],
  ] as const)
    test(name, async ({ page, demo }) => {
      // The second line is the sweet corn of PK1001. Its flags decide which field the form stops
      // at, and they must be set before the page loads the task.
      Object.assign(demo.warehouse('W1').taskWork.lines[1], flags);
      const chen = await TaskWorker.at(page, 'Task picking', 'By task');
      await chen.take('PK1001', 'Sweet corn');
      const field = keys ? 'fromLoc' : 'quantity';
      await chen.isAt(field);
      // The form for the rest has the same field names as the one before it. The text 5Each tells
      // them apart, so that the bounce is not sent to the old form.
      const rest = page.locator('scan-screen', { hasText: '5Each' });
      await bounce(chen, keys, rest.locator(`[name=${field}]`));
      expect(booked(demo)).toEqual(['pick 20 T-200']);
      // A location that is read again needs the pause to count as a new scan. The Enter on a
      // quantity is repeated without it.
      if (keys) await chen.takeTime();
      await chen.scan(field, keys);
      await expect.poll(() => booked(demo)).toEqual(['pick 20 T-200', 'pick 5 T-200']);
    });

  test('Enter on a question, which stays', async ({ page, demo }) => {
    const chen = await TaskWorker.at(page, 'Task putaway', 'By task');
    await chen.take('PA4001', 'Peas');
    await chen.scan('itemCode', 'T-100');
    await chen.isAt('toLoc');
    // Sent without an Enter at its end, so the location is filled in but not submitted. The first
    // Enter of the bounce then brings up the question, and the second falls on Yes.
    await scan(page, 'B-04-01');
    const yes = page.getByRole('button', { name: 'Yes' });
    await bounce(chen, '', yes);
    await expect(yes).toBeFocused();
    await chen.takeTime();
    await chen.press('Enter');
    await expect.poll(() => booked(demo)).toEqual(['put 36 T-100 B-04-01']);
  });

  test('Enter on a pick after which the list offers a line without a page', async ({ page, demo }) => {
    // Takes out the sweet corn, so that the row after the peas is one that books as soon as it is
    // chosen. A bounced Enter would therefore book at once, with no form in between to stop it.
    demo.warehouse('W1').taskWork.lines.splice(1, 1);
    const chen = await TaskWorker.at(page, 'Task picking', 'By task');
    await chen.take('PK1001', 'Peas');
    await chen.scan('itemCode', 'T-100');
    await chen.scan('fromLoc', 'A-02-01');
    await chen.isAt('quantity');
    await bounce(chen, '', chen.row('水饺'));
    expect(booked(demo)).toEqual(['pick 24 T-100']);
    await chen.takeTime();
    await chen.press('Enter');
    await expect.poll(() => booked(demo)).toEqual(['pick 24 T-100', 'pick 8 T-300']);
  });

  test('Enter on a task whose first line has no page', async ({ page, demo }) => {
    // Takes out the first two lines of PK1001. The Enter that opens the task then puts the focus
    // directly on a row that books when chosen.
    demo.warehouse('W1').taskWork.lines.splice(0, 2);
    const chen = await TaskWorker.at(page, 'Task picking', 'By task');
    await expect(chen.row('PK1001')).toBeFocused();
    await chen.isFree();
    await bounce(chen, '', chen.row('水饺'));
    expect(booked(demo)).toEqual([]);
    await chen.press('Enter');
    await expect.poll(() => booked(demo)).toEqual(['pick 8 T-300']);
  });
});

test.describe('an Enter that he presses for his label', () => {
  /** Reads the label that ends his form, and presses Enter for it a while later. */
  async function readAndPress(chen: Operator, label: string, next: Locator, ms: number) {
    await chen.isFree();
    const device = await chen.page.context().newCDPSession(chen.page);
    const read = Date.now();
    await strike(device, `${label}\r`, read);
    // The Enter that follows must fall on this row, or the test would prove nothing about it.
    // Unlike a bounce, the label itself is not sent again.
    await expect(next).toBeFocused();
    await chen.isFree();
    await strike(device, '\r', read + ms);
    await chen.look();
  }

  // Both delays must end alike: the first Enter after the label books nothing, and the next one
  // books the focused row. With 700 as with 1900 the journal goes from one entry to two, the
  // second being 20 of T-300.
  for (const ms of [700, 1900]) {
    test(`books no other line after ${ms} ms, but the next one does`, async ({ page, demo }) => {
      const chen = await TaskWorker.at(page, 'Task putaway', 'By task');
      await chen.take('PA4001', 'Peas');
      await chen.scan('itemCode', 'T-100');
      await chen.isAt('toLoc');
      await readAndPress(chen, 'B-03-01', chen.row('水饺'), ms);
      expect(booked(demo)).toEqual(['put 36 T-100 B-03-01']);
      await chen.press('Enter');
      await expect.poll(() => booked(demo)).toEqual(['put 36 T-100 B-03-01', 'put 20 T-300 B-03-02']);
    });

    test(`books no line after ${ms} ms that the label has only brought up`, async ({ page, demo }) => {
      const line = demo.warehouse('W1').taskWork.lines.find(({ taskCode }) => taskCode === 'RP5002')!;
      // With this check switched off the row books on Enter. Otherwise it would open a form that
      // asks for the location, and the early Enter could do no harm.
      line.verifyLocation = 0;
      const chen = await TaskWorker.at(page, 'Putaway by LPN or code', 'Pick and put away');
      await chen.isAt('taskCode');
      await readAndPress(chen, 'RP5002', chen.row('Peas'), ms);
      expect(booked(demo)).toEqual([]);
      await chen.press('Enter');
      await expect.poll(() => booked(demo)).toEqual(['put 24 T-100 A-02-01']);
    });
  }

  test('opens a line that asks for checks', async ({ page }) => {
    const chen = await TaskWorker.at(page, 'Task picking', 'By task');
    await chen.take('PK1001', 'Peas');
    await chen.scan('itemCode', '4000100');
    await chen.scan('fromLoc', 'A-02-01');
    await chen.scan('quantity', '2');
    await expect(chen.row('Sweet corn')).toBeFocused();
    // Pressed without a pause, directly after the scan that ended the last form. Such an Enter is
    // ignored on a row that would book, but here it opens a form and books nothing, so it has to
    // work.
    await chen.press('Enter');
    await chen.isAt('fromLoc');
  });
});

test('one Enter after the other books the lines that ask for no checks', async ({ page, demo }) => {
  const { lines } = demo.warehouse('W1').taskWork;
  for (const line of lines) Object.assign(line, { verifyItem: 0, verifyLocation: 0 });
  const chen = await TaskWorker.at(page, 'Task putaway', 'By task');
  await chen.take('PA4001');
  for (const item of ['Peas', '水饺']) {
    // The second Enter may be sent once the focus has moved on to the next row. No pause is needed
    // between the two, because these Enters answer rows and do not follow a label.
    await expect(chen.row(item)).toBeFocused();
    await chen.press('Enter');
  }
  await expect.poll(() => booked(demo)).toEqual(['put 36 T-100 B-03-01', 'put 20 T-300 B-03-02']);
});

for (const [scanner, end] of [
  ['a scanner', '\r'],
  ['one that sends no Enter', ''],
])
  test(`the shelf that is read once more with ${scanner}, as the form comes for the rest, picks nothing`, async ({
    page,
    demo,
  }) => {
    const chen = await TaskWorker.at(page, 'Task picking', 'By task');
    await chen.take('PK1001', 'Sweet corn');
    await chen.isAt('fromLoc');
    const device = await page.context().newCDPSession(page);
    const read = async () => {
      await strike(device, `A-02-02${end}`, Date.now(), 5);
      await chen.look();
      // A scanner that sends no Enter leaves the code standing in the field, so he presses the key
      // himself. Both variants then have to give the same journal.
      if (!end) await chen.press('Enter');
    };
    await read();
    await expect(page.locator('scan-screen', { hasText: '5Each' })).toBeVisible();
    await chen.isAt('fromLoc');
    // The second reading of the shelf meets the form for the remaining 5 pieces, which asks for
    // the same location. It must not count as its confirmation, so the journal stays at 20. The
    // third reading, after a pause, books the 5.
    await read();
    await chen.look();
    expect(booked(demo)).toEqual(['pick 20 T-200']);
    await chen.takeTime();
    await read();
    await expect.poll(() => booked(demo)).toEqual(['pick 20 T-200', 'pick 5 T-200']);
  });

test('a finger that goes on tapping while the rows are read anew takes none that it has not aimed at', async ({
  page,
  demo,
}) => {
  const { lines } = demo.warehouse('W1').taskWork;
  // With no checks left, a tap on a row books it, so a tap that lands on the wrong row would show
  // in the journal.
  for (const line of lines) Object.assign(line, { verifyItem: 0, verifyLocation: 0, verifyQuantity: 0 });
  const chen = await TaskWorker.at(page, 'Task picking', 'By task');
  await chen.take('PK1001');
  // The place is measured while the peas still stand above. Once their row is gone the others move
  // up, and the same spot belongs to the row below the sweet corn. That is why the deliberate tap
  // at the end books 8 of T-300.
  const corn = (await chen.row('Sweet corn').boundingBox())!;
  // The peas are completed on the server while the page still offers them. Choosing them brings
  // the error and makes the page read the list again, and the fault below slows that reading by
  // 700 ms, so that taps fall before and after the rows move.
  Object.assign(lines[0], { fromQty: 0, status: 900 });
  demo.fail('/wms/vk/pick/getTaskByTaskCode', { wait: 700 });
  await chen.fetch('Peas');
  await expect(chen.error).toContainText('already been completed');
  const device = await page.context().newCDPSession(page);
  const tap = () => touch(device, corn.x + 40, corn.y + corn.height / 2, Date.now());
  // Taps at least once, then about every 100 ms until the row of the peas has gone. The tap after
  // the loop is the critical one: it continues the series but meets a different row.
  for (let isMoved = false; !isMoved; isMoved = (await chen.row('Peas').count()) === 0) {
    await tap();
    await page.waitForTimeout(100);
  }
  await tap();
  await chen.look();
  expect(booked(demo)).toEqual([]);
  await tap();
  await expect.poll(() => booked(demo)).toEqual(['pick 8 T-300']);
});

test('Enter answers a message also after a tap on its text, or beside it', async ({ page, demo }) => {
  const chen = await TaskWorker.at(page, 'Replenishment', 'Relay');
  await chen.take('RP6001', 'Peas');
  await chen.scan('fromLoc', 'C-01-03');
  await chen.isAt('LPN');
  demo.fail('/wms/vk/replenishment/confirmPick', { cut: 'after' });
  // The empty fault lets one query pass, and the next is cut off before it reaches the server. The
  // page therefore cannot learn at once whether the lost pick was booked, and shows an error.
  demo.fail('/api/quickFind/query', {});
  demo.fail('/api/quickFind/query', { cut: 'before' });
  await chen.scan('LPN', 'LPN-A');
  await expect(chen.error).toBeVisible();
  await chen.scan('LPN', 'LPN-B');
  // The second scan names LPN-B, but the message reports LPN-A, under which the 36 pieces were
  // booked the first time. Taps on the text and outside the message must leave the focus on OK, or
  // the Enter below would go nowhere.
  await page.getByText('Already booked: 36 Each, Peas 1 kg, LPN-A').tap();
  await expect(page.getByRole('button', { name: 'OK' })).toBeFocused();
  await page.touchscreen.tap(5, 100);
  await expect(page.getByRole('button', { name: 'OK' })).toBeFocused();
  await chen.press('Enter');
  await chen.isBackAt('Replenishment Task List', 'RP6001');
});

test('a pick whose reply is lost in a dead spot is not booked again by the next scan', async ({
  page,
  demo,
}) => {
  const chen = await TaskWorker.at(page, 'Task picking', 'By task');
  await chen.take('PK1001', 'Sweet corn');
  demo.fail(PICK, { cut: 'after' });
  demo.fail(READ, {});
  // The reply to the pick is lost after booking, and a later read fails too, so the page is left
  // in doubt. The second scan settles it: the form moves on to the remaining 5, while the journal
  // still holds just the first 20.
  demo.fail(READ, { cut: 'before' });
  await chen.scan('fromLoc', 'A-02-02');
  await expect(chen.error).toBeVisible();
  await chen.scan('fromLoc', 'A-02-02');
  await expect(page.locator('[name=quantity]')).toHaveValue('5');
  expect(booked(demo)).toEqual(['pick 20 T-200']);
});

test('a task is distributed over the positions of a cart that has no code', async ({ page, demo }) => {
  const chen = await TaskWorker.at(page, 'Task picking', 'Distribute');
  await chen.take('PK2001', 'Peas');
  // The peas are split over two positions, 3 pieces and then 6, so the form comes back once before
  // the list does. The sweet corn needs a single position for its 4.
  await chen.submitPosition('2');
  await chen.submitPosition('1');
  await chen.take('Sweet corn');
  await chen.submitPosition('1');
  await chen.isBackAt('Picking Task List', 'PK2001');
  expect(booked(demo)).toEqual(['pick 3 T-100', 'pick 6 T-100', 'pick 4 T-200']);
});

/**
 * The journals have four entries, while the test counts five requests: the refused one reaches the
 * server but books nothing. The sweet corn has two quantities, 4 and 6, which both belong to the
 * position in cornAt.
 */
const carts = [
  {
    work: 'Task picking',
    cart: 'CART01',
    path: PICK,
    cornAt: '1',
    journal: ['pick 5 T-100', 'pick 7 T-100', 'pick 4 T-200', 'pick 6 T-200'],
  },
  {
    work: 'Task putaway',
    cart: 'CART02',
    path: PUTAWAY,
    cornAt: '3',
    journal: ['put 4 T-100 B-03-01', 'put 6 T-100 B-03-01', 'put 4 T-200 B-03-03', 'put 6 T-200 B-03-03'],
  },
];

for (const { work, cart, path, cornAt, journal } of carts)
  test(`${work} by cart books each position once, be the reply slow, refused or lost`, async ({
    page,
    demo,
  }) => {
    const chen = await TaskWorker.at(page, work, 'By cart');
    const asked = () => demo.requests.filter(request => request.path === path).length;
    await chen.take(cart, 'Peas');

    let answer!: (value?: unknown) => void;
    // Holds the reply back until answer is called. The promise runs its function at once, so
    // answer is set before anything can use it.
    demo.fail(path, { wait: new Promise(resolve => (answer = resolve)) });
    await chen.submitPosition('1');
    await expect.poll(asked).toBe(1);
    // Pressed while the first booking is still under way. Neither key may send it again, which the
    // count of requests at the end confirms.
    await chen.press('Space', 'Enter');
    // Keys that follow a refused one as fast as in a scan are refused with it. A hand is slower.
    await page.waitForTimeout(60);
    answer();

    demo.fail(path, { refuse: 'Location is locked' });
    await chen.submitPosition('2');
    await expect(chen.error).toContainText('Location is locked');
    // The position is not scanned again, so the form must have kept the 2 after the refusal.
    await chen.submit();

    await chen.take('Sweet corn');
    const verify = async (quantity: string) => {
      await chen.scan('itemCode', 't-200');
      await chen.scan('fromQty', quantity);
    };
    const lost: Fault = { cut: 'after' };
    demo.fail(path, lost);
    demo.fail(READ, {});
    demo.fail(READ, lost);
    await chen.submitPosition(cornAt);
    await verify('4');
    await expect(chen.error).toBeVisible();
    // Submitting again asks for item and quantity again, but must not send the booking a second
    // time. The page finds the first one and reports its 4 pieces. The 6 that follow at the same
    // position are a booking of their own.
    await chen.submit();
    await verify('4');
    await expect(page.getByText('Booked: 4 Each')).toBeVisible();

    await chen.submitPosition(cornAt);
    await verify('6');
    await chen.isBackAt('Cart QuickFind', cart);
    // The five requests are the slow one, the refused one and its repetition, the one whose reply
    // was lost, and the 6 pieces of sweet corn. A repeated request for the lost one would make
    // six.
    expect([booked(demo), asked()]).toEqual([journal, 5]);
  });

test('at a cart the right item counts after a wrong one, and its position is no quantity', async ({
  page,
  demo,
}) => {
  const chen = await TaskWorker.at(page, 'Task putaway', 'By cart');
  await chen.take('CART02', 'Sweet corn');
  await chen.submitPosition('3');
  await chen.scan('itemCode', 'T-100');
  // The cursor has already moved on to the quantity, yet this scan is an item code. It has to go
  // back into the item field and replace the wrong T-100 there.
  await chen.scan('fromQty', 'T-200');
  await expect(page.locator('[name=itemCode]')).toHaveValue('T-200');
  // The 3 is the label of the position, read by mistake. The quantity here is 4, so the 3 is
  // refused and the cursor stays for another try.
  await chen.scan('fromQty', '3');
  await expect(chen.error).toContainText('Not taken: 3');
  await chen.isAt('fromQty');
  await chen.look();
  await chen.press('4', 'Enter');
  await expect.poll(() => booked(demo)).toEqual(['put 4 T-200 B-03-03']);
});

test('a task is put away, its first line to another location than the planned one', async ({
  page,
  demo,
}) => {
  const chen = await TaskWorker.at(page, 'Task putaway', 'By task');
  await chen.take('PA4001', 'Peas');
  await chen.scan('itemCode', 'T-100');
  await chen.scan('toLoc', 'B-04-01');
  await expect(page.getByText('Do you want to override location')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Yes' })).toBeFocused();
  // The question has come up through a scan, and an Enter directly after it would be ignored as a
  // bounce.
  await chen.takeTime();
  await chen.press('Enter');
  await chen.fetch('水饺');
  await chen.isBackAt('Putaway QuickFind', 'PA4001');
  expect(booked(demo)).toEqual(['put 36 T-100 B-04-01', 'put 20 T-300 B-03-02']);
});

test('goods without a planned place go where he says, and to another place when that is refused', async ({
  page,
  demo,
}) => {
  const { lines } = demo.warehouse('W1').taskWork;
  // Changed before the page loads the task. Without a planned place the line asks for a location,
  // and the place he names still has to be confirmed with Yes.
  lines.find(({ taskCode, itemCode }) => taskCode === 'PA4001' && itemCode === 'T-300')!.toLoc = undefined;
  const chen = await TaskWorker.at(page, 'Task putaway', 'By task');
  const put = async (place: string) => {
    await chen.take('水饺');
    await chen.scan('toLoc', place);
    await expect(page.getByRole('button', { name: 'Yes' })).toBeFocused();
    await chen.takeTime();
    await chen.press('Enter');
  };
  await chen.take('PA4001');
  demo.fail(PUTAWAY, { refuse: 'The aisle is closed' });
  await put('B-04-01');
  await expect(chen.error).toContainText('The aisle is closed');
  // The refused booking leaves him on the form. He returns to the list because put begins by
  // taking the row again, and the journal ends with the second place alone.
  await chen.goBack();
  await put('B-04-02');
  await expect.poll(() => booked(demo)).toEqual(['put 20 T-300 B-04-02']);
});

test('a cart is put away by the item in the hand', async ({ page, demo }) => {
  const chen = await TaskWorker.at(page, 'Task putaway', 'By cart, item first');
  for (const [code, name, position] of [
    ['t-200', 'Sweet corn', '2'],
    ['4000100', 'Peas', '1'],
  ]) {
    // The cart is chosen anew for each item, since a booked position leads back to the list of
    // carts. The cart leaves that list after its second item.
    await chen.take('CART03');
    await chen.scan('itemCode', code);
    await chen.take(name);
    await chen.submitPosition(position);
  }
  await chen.isBackAt('Cart QuickFind', 'CART03');
  expect(booked(demo)).toEqual(['put 3 T-200 B-03-03', 'put 2 T-100 B-03-01']);
});

test('a replenishment is put away at once, or later from the list', async ({ page, demo }) => {
  const chen = await TaskWorker.at(page, 'Replenishment', 'Pick and put away');
  await chen.take('RP5001', 'Sweet corn');
  await chen.answer('Continue picking');
  // Enter would put away what he has just picked, were the cursor still there.
  await expect(chen.row('Peas')).toBeFocused();
  await chen.take('Peas');
  await chen.scan('fromLoc', 'C-01-03');
  // Leads straight on to the putaway of the peas just picked. The sweet corn, picked earlier, then
  // waits in the list with its destination, and stays there until he comes back through the other
  // menu entry.
  await chen.answer('Switch to putaway');
  await chen.scan('toLoc', 'A-02-01');
  await expect(chen.row('Sweet corn')).toContainText('→ A-02-02');

  await chen.goBack();
  await chen.isBackAt('Replenishment Task List', 'RP5001');
  await chen.goBack();
  await chen.isAt('replenishmentPrefId');
  await chen.leave();
  await chen.start('Replenishment putaway', 'Pick and put away');
  await chen.take('RP5001');
  await chen.fetch('Sweet corn');
  await chen.isBackAt('Replenishment Putaway Task List', 'RP5001');
  expect(booked(demo)).toEqual([
    'pick 20 T-200',
    'pick 48 T-100',
    'put 48 T-100 A-02-01',
    'put 20 T-200 A-02-02',
  ]);
});

test('in a relay the goods are picked onto an LPN', async ({ page, demo }) => {
  const chen = await TaskWorker.at(page, 'Replenishment', 'Relay');
  await chen.take('RP6001', 'Peas');
  await chen.scan('fromLoc', 'C-01-03');
  // This is the barcode of the peas, which lies close at hand when he should read an LPN. It must
  // be refused, or the goods would be booked onto a carrier that does not exist.
  await chen.scan('LPN', '4000100');
  await expect(chen.error).toContainText('Not taken: 4000100');
  await chen.scan('LPN', 'LPN9');
  await chen.isBackAt('Replenishment Task List', 'RP6001');
  expect(demo.warehouse('W1').taskWork.lines).toContainEqual(
    expect.objectContaining({ currentLPN: 'LPN9', toQty: 36 }),
  );
});

for (const [preference, field, code, name, quantity, location, journal] of [
  ['Pick and put away', 'taskCode', 'RP5002', 'Peas', '2Case', 'A-02-01', 'put 24 T-100 A-02-01'],
  ['Relay', 'LPN', 'LPN6002', 'Sweet corn', '3Case', 'A-02-02', 'put 30 T-200 A-02-02'],
] as const)
  test(`picked goods are put away by their ${field}`, async ({ page, demo }) => {
    const chen = await TaskWorker.at(page, 'Putaway by LPN or code', preference);
    await chen.scan(field, 'NOTHING');
    await expect(chen.error).toContainText('No replenishment task for NOTHING');
    // The unknown code stays in the focused field, and the next scan replaces it instead of being
    // added to it.
    await expect(page.locator(`[name=${field}]:focus`)).toHaveValue('NOTHING');
    await chen.scan(field, code);
    // Quantity and location stand side by side in the row, with or without white space between
    // them. The row shows cases and the journal pieces: 2 cases of T-100 are 24, and 3 cases of
    // T-200 are 30.
    await expect(chen.row(name)).toContainText(new RegExp(`${quantity}\\s*${location}`));
    await chen.take(name);
    await chen.scan('toLoc', location);
    await expect(page.locator(`[name=${field}]:focus`)).toHaveValue('');
    expect(booked(demo)).toEqual([journal]);
  });

test('a step without a page says so, and leaves the operator signed in where he was', async ({
  page,
  demo,
}) => {
  const { preferences } = demo.warehouse('W1').taskWork;
  // Adds a preference to the list before the page reads it, as a copy of an existing one with
  // another id and name. Choosing it leads to a page that the application does not have.
  preferences.push({ ...preferences[2], id: 1, name: 'Large carts' });
  const chen = await TaskWorker.at(page, 'Link picking cart', 'Large carts');
  await expect(chen.error).toContainText(
    'Component VelkorNextHandset.KVR.page:PickingLinkCartPage not found',
  );
  await expect(page.locator('picking-preference-page')).not.toHaveAttribute('data-route-animation', /Leave/);

  // The list that he has chosen from may still be closing, and would take the key.
  await chen.look();
  await chen.leave();
  await chen.open('Link putaway cart', 'Tasks');
  await expect(page.getByText('PutawayLinkCartPage not found')).toBeVisible();
  // An OK button of an earlier message may still be in the page, and a click needs a single match,
  // so the last one is taken. Opening the menu afterwards shows that he is still signed in.
  await page.getByRole('button', { name: 'OK' }).last().click();
  await chen.openMenu();
});
