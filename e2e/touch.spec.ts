/*
 * Plays the terminal by touch, with taps and typed keys, against a demo server that each test has
 * to itself. The table of menu functions pairs steps with a way to read their effect and the value
 * expected. The loop below it turns each entry into a test that signs in, opens the function, does
 * the steps and polls the effect until it matches. Effects are read from the warehouse object in
 * the test's own process or from the page in the browser. The tests at the end follow what the
 * table cannot show: corrected entries, messages and open lists.
 */
import type { DemoServer } from '../demo/server';
import type { Warehouse } from '../demo/warehouse/warehouse';
import { Finger } from './finger';
import { BY_ORDER } from './picker';
import { scan } from './scanner';
import { expect, test } from './test';

// Replaces the base URL of the shared fixture, so that a relative address such as `/?shell=phone`
// leads to the full menu of this test's own server.
test.use({ baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

/**
 * One menu function as data: the steps, where their effect shows, and what must be found there.
 */
interface Work {
  does(chen: Finger, demo: DemoServer): Promise<void>;
  /** What it leaves behind, in the warehouse or on the hand-held. */
  result(warehouse: Warehouse, chen: Finger): unknown;
  /**
   * Compared in depth with `toEqual`, so a list must agree in length and order as well as in its
   * values.
   */
  is: unknown;
}

/**
 * Gives one number for each container of the item, in the order of the warehouse, and not their
 * sum: `[200, 200]` stands for two containers. An item without containers gives an empty list.
 */
const received = ({ receiving }: Warehouse, item: string) =>
  receiving.containers.filter(({ itemCode }) => itemCode === item).map(({ quantity }) => quantity);
const journal = ({ taskWork }: Warehouse) => taskWork.journal;
/**
 * Reads the calls that the page has made to its shell. Calls about the keyboard are skipped, since
 * typing and taps can add them after the one that matters; without any other call the result is
 * undefined.
 */
const lastCall = (_: Warehouse, { page }: Finger) =>
  page.evaluate(
    () => window.phoneShell.calls.filter(({ action }) => !/Keyboard/.test(action)).at(-1)?.action,
  );

const transfer: Work = {
  does: async chen => {
    await chen.type({ 'Location is equal to': 'D-04-01' });
    await chen.take('Herring');
    await chen.type({ 'Transfer quantity': '2' });
    await chen.tap('Case');
    await chen.type({ 'To location': 'A-04-01' });
  },
  // The quantity is typed in cases but read in the unit of the stock: 2 cases stand here as 20. A
  // place without stock gives undefined, so the poll goes on until the goods have arrived.
  result: ({ inventory }) => inventory.stock.find(({ locationCode }) => locationCode === 'A-04-01')?.quantity,
  is: 20,
};

/** Ends in a message, since the terminal has no page for it. */
const linkCart: Work = {
  does: chen => chen.tap('OK'),
  // The count is of messages still on the page, so 0 says that the tap on OK has left none
  // standing.
  result: (_, { page }) => page.locator('app-toast').count(),
  is: 0,
};

/** The whole menu. */
const functions: Record<string, Record<string, Work>> = {
  Inbound: {
    Receiving: {
      does: async chen => {
        // Only the beginning of the item code is typed. The tap on Salmon side then settles which
        // item is meant, and the result is looked up under its full code, A-10443.
        await chen.type({ 'Receipt Id': 'R1001', 'Item code': 'A-1044' });
        await chen.tap('Salmon side', 'OK');
        await chen.type({ Quantity: '10' });
        await chen.tap('Each');
        await chen.type({ Lot: 'L1' });
        await chen.tap('Submit', 'Submit');
      },
      result: warehouse => received(warehouse, 'A-10443'),
      is: [10],
    },
    'Print receiving container': {
      does: async chen => {
        await chen.type({ 'Receipt Id': 'R1001', 'Item code': 'C-30015' });
        await chen.take('LPN');
      },
      result: (_, { page }) => page.evaluate(() => window.phoneShell.labels.length),
      is: 1,
    },
    'Cancel check-in': {
      does: async chen => {
        await chen.type({ 'Receipt Id': 'R1001', 'Item code': 'C-30015' });
        await chen.take('LPN');
        await chen.tap('Yes');
      },
      // Two containers of 200 must remain once the one that was taken is cancelled; an empty list
      // would mean that too much was cancelled.
      result: warehouse => received(warehouse, 'C-30015'),
      is: [200, 200],
    },
    'Direct Putaway': {
      does: async chen => {
        await chen.type({ 'Pallet Id': 'LPN1002', Quantity: '2' });
        await chen.tap('Case');
        await chen.type({ Location: 'B-02-03' });
      },
      result: ({ receiving }) =>
        receiving.containers.find(({ containerCode }) => containerCode === 'LPN1002')?.toLocation,
      is: 'B-02-03',
    },
  },
  Outbound: {
    Picking: {
      does: async chen => {
        await chen.take('Fjord Seafood', BY_ORDER, '5001', 'S1001', 'Salmon');
        await chen.type({ Location: 'A-01-02', Quantity: '7' });
      },
      // `fromQty` is what is still to be picked. The second line must fall to 0 while its
      // neighbours stand at 24 and 12, so a booking on the wrong line shows too.
      result: ({ shipmentPicking }) => shipmentPicking.details.slice(0, 3).map(({ fromQty }) => fromQty),
      is: [24, 0, 12],
    },
  },
  'Inventory management': { 'Inventory transfer': transfer, 'Inventory overview': transfer },
  Tasks: {
    'Task receiving': {
      does: async chen => {
        await chen.type({ 'Receipt Id': 'R1001', 'Item code': 'A-10443', Quantity: '10' });
        await chen.tap('Each', 'Good');
      },
      result: warehouse => received(warehouse, 'A-10443'),
      is: [10],
    },
    'Task picking': {
      does: async chen => {
        await chen.tap('By task');
        await chen.take('PK1001', 'Peas');
        // The 2 typed here appears in the journal as 24: one of the units typed holds 12 of those
        // that are booked.
        await chen.type({ 'Item code': 'T-100', Location: 'A-02-01', Quantity: '2' });
      },
      result: journal,
      is: ['pick 24 T-100'],
    },
    'Task putaway': {
      does: async chen => {
        await chen.tap('By cart');
        await chen.take('CART02', 'Peas');
        await chen.type({ Position: '1' });
        await chen.tap('Submit');
      },
      result: journal,
      is: ['put 4 T-100 B-03-01'],
    },
    Replenishment: {
      does: async chen => {
        await chen.tap('Pick and put away');
        await chen.take('RP5001', 'Peas');
        await chen.type({ Location: 'C-01-03' });
        // The same task has two halves. The switch ends the picking, and the journal must then
        // show the pick of 48 before the put of 48.
        await chen.tap('Switch to putaway', 'OK');
        await chen.type({ Location: 'A-02-01' });
      },
      result: journal,
      is: ['pick 48 T-100', 'put 48 T-100 A-02-01'],
    },
    'Replenishment putaway': {
      does: async chen => {
        await chen.tap('Pick and put away');
        // This task takes its goods straight to their place, without the switch that RP5001 needs,
        // so the journal holds a put and no pick.
        await chen.take('RP5002', 'Peas');
        await chen.type({ Location: 'A-02-01' });
      },
      result: journal,
      is: ['put 24 T-100 A-02-01'],
    },
    'Putaway by LPN or code': {
      does: async chen => {
        await chen.tap('Relay');
        await chen.type({ 'Pallet Id': 'LPN6002' });
        await chen.take('Sweet corn');
        await chen.type({ Location: 'A-02-02' });
      },
      result: journal,
      is: ['put 30 T-200 A-02-02'],
    },
    'Link picking cart': linkCart,
    'Link putaway cart': linkCart,
  },
  Settings: {
    Bluetooth: {
      // The switch is tapped by its role instead of by a name. One tap must lead to the call that
      // turns Bluetooth off, so the switch has to start as on.
      does: chen => chen.tap(chen.page.getByRole('switch')),
      result: lastCall,
      is: 'BluetoothService_TurnOff',
    },
    Connection: {
      does: chen => chen.tap('OK'),
      result: (_, { page }) => page.getByRole('dialog').count(),
      is: 0,
    },
    About: {
      does: async (chen, demo) => {
        // The offer must stand before Check update is tapped, or the question that Yes answers
        // would not come.
        demo.offerUpdate();
        await chen.tap('Check update', 'Yes');
      },
      result: lastCall,
      is: 'NetworkService_Install',
    },
  },
};

for (const [group, items] of Object.entries(functions))
  for (const [name, { does, result, is }] of Object.entries(items))
    test(`a finger alone does "${name}"`, async ({ page, demo }) => {
      const chen = new Finger(page);
      await chen.signIn();
      await chen.open(name, group);
      await does(chen, demo);
      // A booking may reach the warehouse after the last tap, so the result is read again until it
      // matches. The poll awaits what `result` returns, which lets it be a plain value or a
      // promise from the page.
      await expect.poll(() => result(demo.warehouse('W1'), chen)).toEqual(is);
    });

test.describe('what a finger finds', () => {
  test('a refused password is typed over, and so is the last search', async ({ page }) => {
    const chen = new Finger(page);
    await page.goto('/?shell=phone');
    await chen.type({ 'Login Name': 'l.chen', Password: 'dmeo' });
    await expect(page.locator('app-toast')).toContainText('Wrong login name or password');
    // The login name is not typed again: it has to have outlasted the refusal for the sign-in to
    // succeed.
    await chen.type({ Password: 'demo' });
    await chen.tap('OK');
    await chen.open('Inventory transfer', 'Inventory management');
    const location = page.getByLabel('Location is equal to');
    for (const place of ['D-04-01', 'A-03-01']) {
      await chen.tap(location);
      // The keys go straight to the page, so nothing but the tap prepares the field. In the second
      // round the value must be A-03-01 alone, and not D-04-01 with A-03-01 behind it.
      await page.keyboard.type(place, { delay: 100 });
      await expect(location).toHaveValue(place);
      await chen.tap('Search');
      await chen.look();
      await chen.isFree();
    }
    // This third search comes from the scanner, without a tap on the field before it; the carriage
    // return ends the scan.
    await scan(page, 'C-03-01\r');
    await expect(chen.row('C-03-01')).toBeVisible();
  });

  test('a message leaves Submit in reach, and goes when the entry is corrected', async ({ page, demo }) => {
    const chen = new Finger(page);
    await chen.signIn();
    await chen.open('Picking', 'Outbound');
    await chen.take('Fjord Seafood', BY_ORDER, '5001', 'S1001', 'Salmon');
    // These goods lie at A-01-02, as the Picking entry of the table shows, so A-01-01 brings up
    // the message on purpose.
    await chen.type({ Location: 'A-01-01', Quantity: '7' });
    const message = chen.error;
    await expect(message).toContainText('verification failed on field Location');
    // Playwright taps only where the button itself would receive the touch. A message lying over
    // Submit would therefore let these two seconds run out and fail the test.
    await page.getByRole('button', { name: 'Submit' }).tap({ timeout: 2000 });
    await expect(message).toContainText('verification failed on field Location');
    await chen.tap(page.getByLabel('Location').last());
    await page.keyboard.type('A-01-02', { delay: 100 });
    // One second instead of the usual twenty: the message must go with the corrected entry, before
    // Submit is tapped again.
    await expect(message).toHaveCount(0, { timeout: 1000 });
    await chen.tap('Submit');
    // Borrows the check of the menu entry, since the corrected picking must end in the same
    // quantities.
    await expect
      .poll(() => functions.Outbound.Picking.result(demo.warehouse('W1'), chen))
      .toEqual([24, 0, 12]);
  });

  test('one list at a time, and no entry is wrong before it was seen', async ({ page }) => {
    const chen = new Finger(page);
    await chen.signIn();
    await chen.open('Receiving');
    await chen.type({ 'Receipt Id': 'R1001', 'Item code': 'B-20817', Quantity: '1' });
    await chen.tap('Case');
    await chen.type({ Batch: 'N12-1234' });
    await chen.look();
    await expect(page.locator('.wrong')).toHaveCount(0);
    await chen.tap(page.getByLabel('Expiration date').first());
    await page.keyboard.type('20270101', { delay: 100 });
    // Opens the list of units right after the date was typed. A single listbox afterwards means
    // that no other list has stayed open beside it.
    await chen.tap(page.getByLabel('Unit'));
    await chen.look();
    await expect(page.getByRole('listbox')).toHaveCount(1);
  });
});
