/*
 * Leads an operator with Chinese texts through the functions of the menu and cuts the network just
 * where a step needs the server. `walks` holds one walk for each function, by menu group, and the
 * single test runs them one after the other under one login. Each failing step goes through
 * `tries`, which checks the message for English and clears it, so that the walk can go on.
 */
import { readFileSync } from 'node:fs';
import { BY_ORDER } from './picker';
import { scan } from './scanner';
import { TaskWorker } from './task-worker';
import { expect, test } from './test';

/**
 * Two words of two or more letters in a row, as in "No network". A lone "LPN" between Chinese
 * characters is no match.
 */
const ENGLISH = /[a-z]{2,}[ ,.]+[a-z]{2,}/i;

/** An operator who walks in and out of the reach of the network. */
class Wanderer extends TaskWorker {
  /** Does it where there is none, and reads why nothing comes of it. */
  async tries(act: () => Promise<void>): Promise<void> {
    await this.isFree();
    await this.page.context().setOffline(true);
    await act();
    await expect(this.error).toBeVisible();
    // Soft, so that one run gathers the English messages of all walks; the test still fails in the
    // end.
    expect.soft(await this.error.locator('span').first().innerText()).not.toMatch(ENGLISH);
    // The network is back before the message is answered, so whatever follows from its button can
    // be loaded.
    await this.page.context().setOffline(false);
    await this.error.getByRole('button').click();
    // A message left over would pass for that of the next attempt.
    await expect(this.error).toHaveCount(0);
  }

  async triesToScan(field: string, code: string): Promise<void> {
    // Awaited while there is still a network, since the field may depend on an earlier reply.
    await this.isAt(field);
    await this.tries(() => this.scan(field, code));
  }

  async triesToTake(row: string): Promise<void> {
    // The row has to be loaded before the cut; it could not come afterwards.
    await expect(this.row(row).first()).toBeVisible();
    await this.tries(() => this.take(row));
  }

  async goHome(): Promise<void> {
    await this.page.getByRole('button', { name: this.text('Home') }).click();
    await this.openMenu();
  }
}

/** To whatever asks the server in a way of its own. */
const walks: Record<string, Record<string, (chen: Wanderer) => Promise<void>>> = {
  Inbound: {
    Receiving: async chen => {
      await chen.triesToScan('code', 'R1001');
      // The same code again, now with a network: the failed attempt must have left the form
      // usable.
      await chen.scan('code', 'R1001');
      await chen.triesToScan('itemCode', 'A-10443');
    },
    'Print receiving container': async chen => {
      await chen.scan('code', 'R1001');
      await chen.scan('itemCode', 'C-30015');
      const print = chen.row('LPN').first().getByRole('button');
      await expect(print).toBeVisible();
      await chen.takeTime();
      await chen.tries(() => chen.hit(print));
    },
    'Direct Putaway': async chen => {
      await chen.scan('LPN', 'LPN1001');
      await chen.triesToScan('locationCode', 'B-02-02');
    },
  },
  Outbound: {
    Picking: async chen => {
      await chen.take('Fjord Seafood', BY_ORDER);
      await chen.triesToTake('5002');
      await chen.take('5002', 'S1004', 'Squid');
      await chen.triesToScan('fromTransitLoc', 'T-01');
      await chen.scan('fromTransitLoc', 'T-01');
      await chen.take('Squid');
      await chen.triesToTake('Squid');
      await chen.take('Squid');
      await chen.scan('locationCode', 'T-01');
      await chen.triesToScan('quantity', '2');
    },
  },
  'Inventory management': {
    'Inventory transfer': async chen => {
      // One scan for both attempts: the first finds no network, the second brings the rows that
      // the walk goes on with.
      const search = () => scan(chen.page, 'D-04-01\r');
      await expect(chen.page.locator('work-quick-find')).toBeVisible();
      await chen.tries(search);
      await chen.look();
      await search();
      await expect(chen.row('Herring')).toBeVisible();
      await chen.press('ArrowDown', 'Enter');
      await chen.scan('quantity', '2');
      await chen.choose('quantityUm');
      await chen.triesToScan('toLoc', 'A-04-01');
    },
  },
  Tasks: {
    'Task picking': async chen => {
      // The choices have to be there before the network goes, so that it is the choosing that
      // fails.
      await expect(chen.page.getByRole('option').first()).toBeVisible();
      await chen.tries(() => chen.choosePreference('By cart'));
      // The cursor is where he searches again.
      await chen.press('Enter');
      await chen.take('CART01', 'Peas');
      await expect(chen.page.locator('cart-lines')).toBeVisible();
      await chen.tries(() => chen.submitPosition('1'));
    },
    Replenishment: async chen => {
      await chen.choosePreference('Pick and put away');
      await chen.take('RP5001', 'Peas');
      await chen.triesToScan('fromLoc', 'C-01-03');
    },
    'Putaway by LPN or code': async chen => {
      await chen.choosePreference('Relay');
      await chen.triesToScan('LPN', 'LPN6002');
      await chen.scan('LPN', 'LPN6002');
      await chen.take('Sweet corn');
      await chen.triesToScan('toLoc', 'A-02-02');
    },
  },
};

// The address comes from the demo server of the running test, hence a function instead of a fixed
// text.
test.use({ locale: 'zh-CN', baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

test('a Chinese operator reads no English in a dead spot', async ({ page }) => {
  // Triples the time limit, as all walks share this one test.
  test.slow();
  // The walks name captions in English; with these texts the operator finds them in Chinese on the
  // screen.
  const chen = new Wanderer(page, JSON.parse(readFileSync('src/assets/i18n/zh.json', 'utf8')));
  await chen.signIn();
  // The walks share one stock and run in the order written, so a later one meets what an earlier
  // one has booked.
  for (const [group, functions] of Object.entries(walks))
    for (const [name, walk] of Object.entries(functions))
      await test.step(name, async () => {
        await chen.open(name, group);
        await walk(chen);
        await chen.goHome();
      });
});
