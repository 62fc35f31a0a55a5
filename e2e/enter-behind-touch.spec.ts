/*
 * Touches something on the phone screen, presses Enter behind it, and checks what that Enter does
 * to the screen the touch has brought up. Each case is a record that leads to the place, names
 * what is touched and what then has the focus, and reads a state from the demo server or the page.
 * The first table is run with an Enter at a set time after the touch: it must change nothing, and
 * the next one must count. The second table waits for the focus first, and there the first Enter
 * must count.
 */
import type { Locator, Page } from '@playwright/test';
import type { DemoServer } from '../demo/server';
import { Finger, touch } from './finger';
import { strike } from './scanner';
import { expect, test } from './test';

// The address comes from the running demo server, and the relative path that signIn opens is
// resolved against it.
test.use({ baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

/** What he touches, and presses Enter behind it. */
interface Touched {
  /** Up to the touch. */
  begin(chen: Finger, demo: DemoServer): Promise<unknown>;
  what(chen: Finger): Locator;
  /** What it brings the cursor to. */
  brings(chen: Finger): Locator;
  /**
   * May give a value or a promise, so both loops await it.
   */
  state(demo: DemoServer, page: Page): unknown;
}

/**
 * The last match is taken, as a name can occur more than once in the page.
 */
const button = (name: string) => (chen: Finger) =>
  chen.page.getByRole('button', { name, exact: true }).last();
const row = (text: string) => (chen: Finger) => chen.row(text).first();
const field = (name: string) => (chen: Finger) => chen.page.locator(`[name=${name}]`).last();

const booked = (demo: DemoServer) => demo.warehouse('W1').taskWork.journal;
/**
 * Serves the cases where a stray Enter would book nothing but move on to the next field.
 */
const cursor = (_: DemoServer, page: Page) => page.locator(':focus').getAttribute('name');
const received = (demo: DemoServer) => demo.warehouse('W1').receiving.containers;

const openWork = async (chen: Finger, name: string, preference: string, ...rows: string[]) => {
  await chen.open(name, 'Tasks');
  await chen.tap(preference);
  await chen.take(...rows);
};

/** Here no line asks for checks. */
const atOnce =
  (...work: [name: string, preference: string, ...rows: string[]]): Touched['begin'] =>
  (chen, demo) => {
    // Changes the lines in the server's own data before the work is opened, so that a single Enter
    // is enough to book one.
    for (const line of demo.warehouse('W1').taskWork.lines)
      Object.assign(line, { verifyItem: 0, verifyLocation: 0, verifyQuantity: 0 });
    return openWork(chen, ...work);
  };

const openHistory = async (chen: Finger) => {
  await chen.open('Receiving');
  await chen.type({ 'Receipt Id': 'R1001', 'Item code': 'C-30015' });
  await chen.tap('Receiving history');
};

/**
 * Used in both tables: C-30015 has three containers, and an Enter that answers "Yes" leaves two.
 */
const container: Touched = {
  begin: async chen => {
    await chen.open('Cancel check-in');
    await chen.type({ 'Receipt Id': 'R1001', 'Item code': 'C-30015' });
  },
  what: chen => chen.row('LPN').first().locator('.row-button'),
  brings: button('Yes'),
  state: demo => received(demo).filter(({ itemCode }) => itemCode === 'C-30015').length,
};

/** It comes so soon behind the touch, and leaves the state as the touch has brought it about. The next one counts. */
const blind: Record<string, Touched & { ms?: number; is: unknown; becomes: unknown }> = {
  'a task books no line of it': {
    begin: atOnce('Task picking', 'By task'),
    what: row('PK1001'),
    brings: row('Peas'),
    state: booked,
    is: [],
    becomes: ['pick 24 T-100'],
  },
  'a line does not book the next one': {
    begin: atOnce('Task putaway', 'By task', 'PA4001'),
    what: row('Peas'),
    brings: row('水饺'),
    state: booked,
    is: ['put 36 T-100 B-03-01'],
    becomes: ['put 36 T-100 B-03-01', 'put 20 T-300 B-03-02'],
  },
  '"Continue picking" does not pick the next line': {
    begin: atOnce('Replenishment', 'Pick and put away', 'RP5001', 'Sweet corn'),
    what: button('OK'),
    brings: row('Peas'),
    state: booked,
    is: ['pick 20 T-200'],
    becomes: ['pick 20 T-200', 'pick 48 T-100'],
  },
  'the Submit of a typed pallet does not put it away': {
    // Typed by key and not with chen.type, which ends in an Enter and would submit the pallet
    // before the touch.
    begin: async chen => {
      await chen.open('Direct Putaway');
      await chen.tap(chen.page.getByLabel('Pallet Id'));
      await chen.page.keyboard.type('LPN1001', { delay: 100 });
    },
    what: button('Submit'),
    brings: field('locationCode'),
    state: demo => received(demo).find(({ containerCode }) => containerCode === 'LPN1001')!.status,
    is: 100,
    becomes: 900,
  },
  'stock does not pass over how much of it is moved': {
    begin: async chen => {
      await chen.open('Inventory transfer', 'Inventory management');
      await chen.type({ 'Location is equal to': 'D-04-01' });
    },
    what: row('Herring'),
    brings: field('quantity'),
    state: cursor,
    is: 'quantity',
    becomes: 'quantityUm',
  },
  'the Submit of received goods does not pass over the next quantity': {
    // Ends with a first touch on Submit; the one under test is a second touch on a button of that
    // name.
    begin: async chen => {
      await chen.open('Receiving');
      await chen.type({ 'Receipt Id': 'R1001', 'Item code': 'A-10442', Quantity: '1' });
      await chen.tap('Case');
      await chen.type({ Lot: 'L1' });
      await chen.tap('Submit');
    },
    what: button('Submit'),
    brings: field('quantity'),
    state: cursor,
    is: 'quantity',
    becomes: 'uom',
  },
  'a look at the history does not pass over the quantity': {
    begin: openHistory,
    what: chen => chen.page.getByRole('tab', { name: 'Receiving operation' }),
    brings: field('quantity'),
    state: cursor,
    is: 'quantity',
    becomes: 'uom',
  },
  'a lot does not print its labels twice': {
    begin: openHistory,
    what: chen => chen.row('20260815').locator('.row-button'),
    brings: row('20260815'),
    // One print makes two labels, so 2 is the touch alone. An Enter that printed again would show
    // 4 too early.
    state: (_, page) => page.evaluate(() => window.phoneShell!.labels.length),
    is: 2,
    becomes: 4,
  },
  'a menu item does not switch Bluetooth off': {
    begin: chen => chen.tap('Settings'),
    what: chen => chen.page.getByRole('link', { name: 'Bluetooth', exact: true }),
    brings: chen => chen.page.getByRole('switch'),
    state: (_, page) => page.getByRole('switch').getAttribute('aria-checked'),
    is: 'true',
    becomes: 'false',
  },
  'a container does not answer before he can have read the question': {
    ...container,
    ms: 300,
    is: 3,
    becomes: 2,
  },
};

// Without a time of its own a case has its Enter 1800 ms behind the touch; the container has it
// after 300.
for (const [name, { begin, what, brings, state, ms = 1800, is, becomes }] of Object.entries(blind))
  test(`an Enter that he presses without a look behind ${name}`, async ({ page, demo }) => {
    const chen = new Finger(page);
    await chen.signIn();
    await begin(chen, demo);
    await chen.isFree();
    await chen.look();
    const device = await page.context().newCDPSession(page);
    const { x, y, width, height } = (await what(chen).boundingBox())!;
    // Both times are reckoned from this one moment, so the gap between touch and Enter does not
    // depend on how long the calls take.
    const at = Date.now();
    await touch(device, x + width / 2, y + height / 2, at);
    await strike(device, '\r', at + ms);
    await expect(brings(chen)).toBeFocused();
    await chen.isFree();
    await chen.look();
    // Read once, after the page has come to rest. A poll would pass on the first match and could
    // miss a booking that comes late.
    expect(await state(demo, page)).toEqual(is);
    await chen.press('Enter');
    await expect.poll(() => state(demo, page)).toEqual(becomes);
  });

/** He has looked, and means it. */
const meant: Record<string, Touched & { becomes: unknown }> = {
  'a container answers the question': { ...container, becomes: 2 },
  'a menu item takes the preference that is marked': {
    begin: chen => chen.tap('Tasks'),
    what: chen => chen.page.getByRole('link', { name: 'Task picking', exact: true }),
    brings: field('pickingPrefId'),
    // The list of tasks appears once the preference is taken, so one row PK1001 proves that Enter
    // did it.
    state: (_, page) => page.getByRole('row', { name: 'PK1001' }).count(),
    becomes: 1,
  },
  '"No" submits what he has typed before': {
    // R1001 is typed without an Enter and Reset is touched over it. After "No" the text is still
    // there, and Enter moves the cursor from code to itemCode.
    begin: async chen => {
      await chen.open('Receiving');
      await chen.tap(chen.page.getByLabel('Receipt Id'));
      await chen.page.keyboard.type('R1001', { delay: 100 });
      await chen.tap('Reset');
    },
    what: button('No'),
    brings: field('code'),
    state: cursor,
    becomes: 'itemCode',
  },
  'a task opens a line that asks for checks': {
    // Opened without atOnce, so the line keeps its checks, and Enter leads to the item code
    // instead of booking.
    begin: chen => openWork(chen, 'Task picking', 'By task'),
    what: row('PK1001'),
    brings: row('Peas'),
    state: cursor,
    becomes: 'itemCode',
  },
};

for (const [name, { begin, what, brings, state, becomes }] of Object.entries(meant))
  test(`the first Enter behind ${name}`, async ({ page, demo }) => {
    const chen = new Finger(page);
    await chen.signIn();
    await begin(chen, demo);
    await chen.tap(what(chen));
    // Unlike the loop above, Enter waits until the focus has arrived.
    await expect(brings(chen)).toBeFocused();
    await chen.press('Enter');
    await expect.poll(() => state(demo, page)).toEqual(becomes);
  });
