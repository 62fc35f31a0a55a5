/*
 * Picks shipments in the demo warehouse by keys and scans, and compares the quantities and serial
 * numbers on the server with what the screens say. The first tests follow single ways of picking,
 * some with a fault between two posts. The kinds table then describes four bookings in one form,
 * and a loop puts each through the same five tests: a slow reply, a refusal, a lost reply, a lost
 * reply with a failed read behind it, and Back during the call. Faults set for one path are used
 * up request by request, so an empty one stands for a request that goes well.
 */
import type { Fault } from '../demo/faults';
import type { DemoServer } from '../demo/server';
import { BY_LOAD, BY_ORDER, BY_PICK, Picker } from './picker';
import { expect, test } from './test';

const FJORD = 'Fjord Seafood';
const PICK = '/wms/vk/pick/picking/execute';
const DETAIL = '/wms/vk/pick/getPickingTaskDetailById';

/**
 * filter gives a new array of the same objects, so a test can also change a detail through it and
 * later read what has become of it.
 */
const detailsOf = (demo: DemoServer, code: string) =>
  demo.warehouse('W1').shipmentPicking.details.filter(({ referenceCode }) => referenceCode === code);
const leftOf = (demo: DemoServer, code: string) => detailsOf(demo, code).map(({ fromQty }) => fromQty);

test('by order: a shipment is picked group by group until it reads finished', async ({ page, demo }) => {
  const chen = new Picker(page);
  await chen.begin(FJORD, BY_ORDER, '5001', 'S1001', 'Cod');
  await chen.pickAt('A-01-02');
  await expect(page.getByText('verification failed on field Location')).toBeVisible();
  await chen.pickAt('A-01-01');
  await chen.take('Salmon');
  await chen.pickAt('A-01-02');
  await expect(chen.row('S1001')).toContainText('Finished');
  expect(leftOf(demo, 'S1001')).toEqual([0, 0, 0]);
});

test('by load: two shipments are served with one pick', async ({ page, demo }) => {
  const chen = new Picker(page);
  await chen.begin('Green Valley', BY_LOAD, '5003', 'Butter');
  await chen.pickAt('B-02-01');
  await chen.take('酸奶');
  await chen.pickAt('B-02-02');
  await expect(chen.row('5003')).toHaveClass(/done/);
  expect([leftOf(demo, 'S2001'), leftOf(demo, 'S2002')]).toEqual([[0, 0], [0]]);
});

test('by pick: the pallets first, and then the cases', async ({ page, demo }) => {
  const chen = new Picker(page);
  await chen.begin(FJORD, BY_PICK, 'S1002', 'S1002', '2PL3CS');
  // Part 0 is the pallets alone. What is then left of 2PL3CS is 36, which is 3 cases of 12.
  await chen.pickPart(0);
  await chen.pickAt('A-01-01');
  await expect(chen.row('Cod')).not.toContainText('2PL');
  expect(leftOf(demo, 'S1002')).toEqual([0, 36]);
  await chen.take('3CS');
  await chen.pickAt('A-01-01');
  await expect(chen.row('S1002')).toContainText('Finished');
});

test('serial numbers go out with their details, and an unknown one does not', async ({ page, demo }) => {
  const chen = new Picker(page);
  await chen.begin(FJORD, BY_ORDER, '5001', 'S1003', 'Data logger');
  await chen.pickAt('D-01-02');
  for (const number of ['DL-01', 'DL-02', 'XX-99', 'DL-04', 'DL-05']) await chen.scan('serialNumber', number);
  await expect(page.getByText('Invalid serial number')).toBeVisible();
  await chen.scan('serialNumber', 'DL-06');
  await expect(chen.row('S1003')).toContainText('Finished');
  // The numbers are handed out newest first: DL-06 and DL-05 fill the first detail, the other
  // three go to the second. XX-99 is in neither.
  expect(detailsOf(demo, 'S1003').map(({ serialNumbers }) => serialNumbers)).toEqual([
    ['DL-06', 'DL-05'],
    ['DL-04', 'DL-02', 'DL-01'],
  ]);
});

// The first entry lets one post pass and refuses the next. In the second the server books the
// first detail but its reply is lost; two reads of the details go well and the third fails, which
// stops the form before the rest is booked.
for (const [what, faults] of [
  [
    'the second detail is refused',
    [
      [PICK, {}],
      [PICK, { refuse: 'Closed' }],
    ],
  ],
  [
    'the first is lost in a dead spot',
    [
      [PICK, { cut: 'after' }],
      [DETAIL, { times: 2 }],
      [DETAIL, { cut: 'before' }],
    ],
  ],
] as const)
  test(`Enter books the rest of the serial numbers when ${what}`, async ({ page, demo }) => {
    const chen = new Picker(page);
    await chen.begin(FJORD, BY_ORDER, '5001', 'S1003', 'Data logger');
    await chen.pickAt('D-01-02');
    // Set only now, so that the reads on the way to the form do not use them up.
    for (const [path, fault] of faults) demo.fail(path, fault);
    for (const number of [1, 2, 3, 4, 5]) await chen.scan('serialNumber', `DL-0${number}`);
    await chen.answerMessage();
    // An empty scan is Enter alone: the numbers that are not booked yet need not be scanned again.
    await chen.scan('serialNumber', '');
    await expect(chen.row('S1003')).toContainText('Finished');
    expect(detailsOf(demo, 'S1003').map(({ serialNumbers }) => serialNumbers.length)).toEqual([2, 3]);
  });

test('after a part is booked and the rest has failed, the form asks for that rest', async ({
  page,
  demo,
}) => {
  const chen = new Picker(page);
  await chen.begin(FJORD, BY_ORDER, '5001', 'S1002', 'Cod');
  await chen.pickPart(2);
  demo.fail(PICK, {});
  demo.fail(PICK, { cut: 'before' });
  await chen.pickAt('A-01-01');
  // The first post empties a detail of 120; the 156 of the second are 13 cases of 12.
  await expect(page.locator('[name=quantity]')).toHaveValue('13');
  await chen.answerMessage();
  await chen.press('Enter');
  await expect(chen.row('S1002')).toContainText('Finished');
  expect(leftOf(demo, 'S1002')).toEqual([0, 0]);
});

test('two phases: to the transit location, and from there detail by detail', async ({ page, demo }) => {
  const chen = new Picker(page);
  await chen.begin(FJORD, BY_ORDER, '5002', 'S1004', 'Squid');
  await chen.scan('fromTransitLoc', 'T-01');
  await chen.take('Squid', '3CS');
  await chen.pickAt('T-01');
  await chen.take('2CS');
  await chen.pickAt('T-01');
  await expect(chen.row('S1004')).toContainText('Finished');
  expect(leftOf(demo, 'S1004')).toEqual([0, 0]);
});

test('two phases: what the office has closed before stays where it is', async ({ page, demo }) => {
  // The first detail is the one of 2CS, so the 3CS of the other remain to be moved and picked.
  const [closed, open] = detailsOf(demo, 'S1004');
  closed.status = 900;
  const chen = new Picker(page);
  await chen.begin(FJORD, BY_ORDER, '5002', 'S1004', 'Squid');
  await chen.scan('fromTransitLoc', 'T-01');
  await chen.take('Squid', '3CS');
  await chen.pickAt('T-01');
  await expect(chen.row('S1004')).toContainText('Finished');
  expect([closed.fromTransitLoc, open.fromQty]).toEqual([undefined, 0]);
});

test("a colleague's task is left to him", async ({ page, demo }) => {
  const chen = new Picker(page);
  await chen.begin(FJORD, BY_ORDER, '5002', 'S1005');
  await expect(page.getByRole('button', { name: 'Yes' })).toBeFocused();
  await chen.press('ArrowLeft', 'Enter');
  await chen.take('Cod');
  await expect(page.getByText('assigned to user k.novak')).toBeVisible();
  await expect(page.getByRole('button', { name: 'OK' })).toBeFocused();
  await chen.look();
  await chen.press('Enter');
  await chen.take('Salmon');
  await chen.pickAt('A-01-02');
  // Nothing on the screen is waited for after the last pick, so the server is asked until it has
  // booked. The colleague's 48 stay.
  await expect.poll(() => leftOf(demo, 'S1005')).toEqual([48, 0]);
});

test('a list is sorted, filtered and whole again without a touch', async ({ page }) => {
  const chen = new Picker(page);
  const codes = page.locator('tbody td:first-child');
  await chen.begin(FJORD, BY_PICK);
  await expect(codes).toHaveCount(6);
  await chen.isInList();
  await chen.tabTo(page.getByRole('button', { name: 'Sort: Shipment code' }), 'Shift+Tab');
  // Twice, as the second Enter turns the order round and puts S1006 on top.
  await chen.press('Enter', 'Enter');
  await expect(codes.first()).toHaveText('S1006');

  const openFilter = async () => {
    // Names match by a part of them unless exact is set, and the sort button has the same words in
    // its name.
    await chen.tabTo(page.getByRole('button', { name: 'Shipment code', exact: true }), 'Shift+Tab');
    await chen.press('Enter');
    await expect(page.locator('input:focus')).toBeVisible();
  };
  await openFilter();
  await page.keyboard.type('1003');
  await chen.press('Enter');
  await expect(codes).toHaveText(['S1003']);

  await openFilter();
  await chen.tabTo(page.getByRole('button', { name: 'Reset' }));
  await chen.press('Enter', 'ArrowRight', 'Enter');
  await expect(codes).toHaveCount(6);
  await expect(page.locator('filter-popover')).toHaveCount(0);
  await chen.take('S1003');
  await expect(page.getByText('Shipment selection')).toBeVisible();
});

/** A kind of booking: the way to its form, the last keys there, and what one submit of it posts and leads to. */
interface Kind {
  path: string;
  /**
   * Posts that one submit makes when it goes well. isBookedOnce counts them, so a double booking
   * is noticed even where the quantities look right.
   */
  posts: number;
  open(chen: Picker): Promise<void>;
  submit(chen: Picker): Promise<void>;
  /** The row by which the form was reached, and one that shows its first post to be in. */
  rows: [before: string, after: string | RegExp];
  /** Back leads to a list that is only read again when a row is chosen. */
  isReadLate?: true;
  state(demo: DemoServer): unknown[];
  booked: unknown[];
}

const kinds: Record<string, Kind> = {
  'the pick of a group': {
    path: PICK,
    posts: 2,
    open: chen => chen.begin(FJORD, BY_ORDER, '5001', 'S1001', 'Cod'),
    submit: chen => chen.pickAt('A-01-01'),
    rows: ['Cod', '1CS'],
    // Cod is in the first and the third detail, hence two posts; the 7 between them belong to
    // another item.
    state: demo => leftOf(demo, 'S1001'),
    booked: [0, 7, 0],
  },
  'a partial pick': {
    path: '/wms/vk/pick/picking/partialExecute',
    posts: 1,
    open: async chen => {
      await chen.begin(FJORD, BY_ORDER, '5001', 'S1002', 'Cod');
      await chen.pickPart(1);
    },
    submit: chen => chen.pickAt('A-01-01'),
    rows: ['Cod', /2PL(?!3CS)/],
    // The 3 cases of 12 come off the first detail, 120 - 36 = 84, and the 240 left in both are the
    // two pallets.
    state: demo => leftOf(demo, 'S1002'),
    booked: [84, 156],
  },
  'a single pick': {
    path: PICK,
    posts: 1,
    open: async chen => {
      await chen.begin(FJORD, BY_ORDER, '5002', 'S1004', 'Squid');
      await chen.scan('fromTransitLoc', 'T-01');
      await chen.take('Squid', '2CS');
    },
    submit: chen => chen.pickAt('T-01'),
    rows: ['2CS', /Finished/],
    isReadLate: true,
    // The detail of 2CS is empty; the 18 are the 3CS of the other, at 6 to a case.
    state: demo => leftOf(demo, 'S1004'),
    booked: [0, 18],
  },
  'a put on a transit location': {
    path: '/wms/vk/pick/putTaskOnTransitLocation',
    posts: 2,
    open: chen => chen.begin(FJORD, BY_ORDER, '5002', 'S1004', 'Squid'),
    submit: chen => chen.scan('fromTransitLoc', 'T-01'),
    rows: ['Squid', '2CS'],
    state: demo => detailsOf(demo, 'S1004').map(({ fromTransitLoc }) => fromTransitLoc),
    booked: ['T-01', 'T-01'],
  },
};

for (const [name, { path, posts, open, submit, rows, isReadLate, state, booked }] of Object.entries(kinds))
  test.describe(name, () => {
    let chen: Picker;
    const posted = (demo: DemoServer) => demo.requests.filter(request => request.path === path).length;

    /** Submits the form; the server does its work, and answers when the returned function is called. */
    async function submitSlowly(demo: DemoServer, fault: Fault = {}): Promise<() => void> {
      let reply!: () => void;
      demo.fail(path, { ...fault, wait: new Promise<void>(resolve => (reply = resolve)) });
      await submit(chen);
      // Before the post has arrived, Enter or Back would test something else. The count stays at 1
      // in the kinds with two posts too, as the second waits for the reply to the first.
      await expect.poll(() => posted(demo)).toBe(1);
      return reply;
    }

    // Once the list is back no post is under way, so one look is enough. inVain adds the posts
    // that were refused: a group then needs 2 + 1 = 3.
    async function isBookedOnce(demo: DemoServer, inVain = 0): Promise<void> {
      await chen.isInList();
      expect([state(demo), posted(demo)]).toEqual([booked, posts + inVain]);
    }

    test.beforeEach(({ page }) => open((chen = new Picker(page))));

    test('is booked once, however often Enter is pressed while the reply is slow', async ({ demo }) => {
      const reply = await submitSlowly(demo);
      await chen.press('Enter', 'Enter');
      reply();
      await isBookedOnce(demo);
    });

    test('can be submitted again after a refusal', async ({ page, demo }) => {
      demo.fail(path, { refuse: 'Closed for stocktaking' });
      await submit(chen);
      await expect(page.getByText('Closed for stocktaking')).toBeVisible();
      await chen.answerMessage();
      await chen.press('Enter');
      await isBookedOnce(demo, 1);
    });

    test('goes on by itself when only the reply is lost', async ({ page, demo }) => {
      // The server books and then drops the reply. The count of posts must be that of a smooth
      // run, so the form has to find out without posting again.
      demo.fail(path, { cut: 'after' });
      await submit(chen);
      await expect(page.getByText('Booked: ')).toBeVisible();
      await isBookedOnce(demo);
    });

    test('is not posted again when the network fails behind it', async ({ demo }) => {
      const reply = await submitSlowly(demo, { cut: 'after' });
      // Set while the reply is held: the form loses that, and also the read that would tell it the
      // outcome. Enter then has to read again, not book again.
      demo.fail(DETAIL, { cut: 'before' });
      reply();
      await chen.answerMessage();
      await chen.press('Enter');
      await isBookedOnce(demo);
    });

    test('is told of after Back during the call, and not offered again', async ({ page, demo }) => {
      const reply = await submitSlowly(demo);
      await chen.goBack();
      await chen.isInList();
      reply();
      await expect(page.getByText('Booked: ')).toBeVisible();
      if (isReadLate) await chen.take(rows[0]);
      await expect(chen.row(rows[1])).toBeVisible();
      await chen.isInList();
      // In the kinds with two posts the second is not sent once he has left the form: one is in,
      // and the list shows the rest as still to do.
      expect(posted(demo)).toBe(1);
    });
  });
