import type { Locator, Page } from '@playwright/test';
import { Hand, playBoth, randomRow, readRow, writeRow, type Row } from './bare-field';
import { Operator } from './operator';
import { scan } from './scanner';
import { expect, test } from './test';

/**
 * By hand, `ROUNDS=400 PAGES=6 npx playwright test e2e/typing.spec.ts` plays as many random rows into each entry, on so
 * many pages at a time; SEED=1000 plays others, and SLOW=4 slows the processor, of which each page then needs a core.
 * ROW='plain [12] 5@0 7@90' plays one row as it was reported.
 */
const settings = process.env;
const [rounds, pages, seed, slowness] = [
  settings['ROUNDS'] ?? 9,
  settings['PAGES'] ?? 3,
  settings['SEED'] ?? 34,
  settings['SLOW'] ?? 1,
].map(Number);

const named = (page: Page, name: string) => page.locator(`[name=${name}]`);

async function receive(page: Page, itemCode: string): Promise<Operator> {
  const chen = new Operator(page);
  await chen.signIn('l.chen', 'none');
  await chen.open('Receiving');
  await chen.scan('code', 'R1001');
  await chen.scan('itemCode', itemCode);
  await chen.isAt('quantity');
  return chen;
}

async function findStock(page: Page): Promise<Locator> {
  const chen = new Operator(page);
  await chen.signIn('l.chen', 'none');
  await chen.open('Inventory transfer', 'Inventory management');
  const condition = page.getByLabel('Location is equal to');
  await expect(condition).toBeVisible();
  await chen.isFree();
  return condition;
}

/** How to get to an entry of each kind. */
const entries: Record<string, (page: Page) => Promise<Locator>> = {
  // Tells a fault of this comparison from one of the terminal.
  'bare field': async page => {
    await page.setContent('<input name="bare">');
    return named(page, 'bare');
  },
  'login name': async page => {
    await page.goto('/');
    await new Operator(page).isAt('loginName');
    return named(page, 'loginName');
  },
  password: async page => {
    await page.goto('/');
    await new Operator(page).isAt('loginName');
    return named(page, 'password');
  },
  quantity: async page => {
    await receive(page, 'A-10442');
    return named(page, 'quantity');
  },
  lot: async page => {
    await receive(page, 'A-10442');
    return named(page, 'lot');
  },
  date: async page => {
    await receive(page, 'A-10442');
    return named(page, 'expirationDate');
  },
  'search condition': findStock,
  'quantity to transfer': async page => {
    const condition = await findStock(page);
    const chen = new Operator(page);
    await chen.look();
    await condition.focus();
    await scan(page, 'D-04-01\r');
    await expect(chen.row('D-04-01').first()).toBeVisible();
    await chen.press('ArrowDown', 'Enter');
    await chen.isAt('quantity');
    return named(page, 'quantity');
  },
  'serial number': async page => {
    const chen = await receive(page, 'E-50001');
    await chen.scan('quantity', '2');
    await chen.choose('uom');
    await chen.scan('lot', 'L1');
    await chen.scan('manufactureDate', '');
    await chen.scan('expirationDate', '');
    await chen.choose('inventoryStatus');
    await expect(page.locator(':focus')).toContainText('Submit');
    await chen.press('Enter');
    await chen.isAt('serialNumber');
    return named(page, 'serialNumber');
  },
};

/** They once came out wrong. */
const seen = [
  // A key that had nothing to delete took those after it along.
  'plain [] 1@0 3@120 Backspace@240 Backspace@360 Backspace@480 1@600 2@720',
  'plain [] 1@0 3@420 Backspace@840 Backspace@1260 Backspace@1680 1@2100 2@2520',
  'plain [] 1@0 2@200 Delete@400 5@600',
  'plain [] l@0 Backspace@150 Backspace@300 l@450 7@600 0@750',
  // What a keyboard sends again passed for a scan: as it ends a word, and as it types beside what stands there.
  'composing [] 1@0 End@600 5@700',
  'composing [] 4@0 End@300 3@900 T@1600',
  'composing [240] a@0 Delete@270 6@770',
];

const rowsToPlay = (): Row[] =>
  settings['ROW']
    ? [readRow(settings['ROW'])]
    : [...seen.map(readRow), ...Array.from({ length: rounds }, (_, round) => randomRow(seed + round))];

const differs = async (hands: Hand[], row: Row): Promise<boolean> =>
  new Set(await playBoth(hands, row)).size > 1;

/** Leaves out whatever the difference does not need. */
async function shorten(hands: Hand[], row: Row): Promise<string> {
  if (!(await differs(hands, row))) return 'not again';
  let shortest = row;
  for (const key of [...row.keys].reverse()) {
    const shorter = { ...shortest, keys: shortest.keys.filter(other => other !== key) };
    if (await differs(hands, shorter)) shortest = shorter;
  }
  return `in short: ${writeRow(shortest)}`;
}

for (const [name, reach] of Object.entries(entries))
  test(`${name}: what a finger types stands there as in any other field`, async ({ context }) => {
    const rows = rowsToPlay();
    test.setTimeout(120_000 + (rows.length / pages) * 20_000);
    const open = async () => {
      const field = await reach(await context.newPage());
      const type = (await field.getAttribute('type')) ?? 'text';
      return [await Hand.atBareField(await context.newPage(), type), await Hand.at(field, slowness)];
    };
    const play = async (hands: Hand[]) => {
      let isFirst = true;
      for (let row = rows.shift(); row; row = rows.shift()) {
        const [bare, entry] = await playBoth(hands, row);
        if (bare === entry) continue;
        const short = isFirst ? `, ${await shorten(hands, row)}` : '';
        isFirst = false;
        expect.soft(entry, writeRow(row) + short).toBe(bare);
      }
    };
    // A page that opens ends what is being composed on the others.
    const pairs = await Promise.all(Array.from({ length: pages }, open));
    await Promise.all(pairs.map(play));
  });

test('a mouse leaves what stands in a field ready to be typed over, and goes on as in any other', async ({
  page,
}) => {
  const chen = new Operator(page);
  await chen.signIn('l.chen', 'none');
  await chen.open('Direct Putaway');
  await chen.scan('LPN', 'LPN1002');
  await chen.scan('locationCode', 'B-02-03');
  await chen.isAt('quantity');
  // The quantity has the cursor, and stands there selected.
  for (const [name, clickCount, text, stands] of [
    ['quantity', 1, '5', '5'],
    ['quantity', 1, '7', '75'],
    ['locationCode', 1, 'C-07', 'C-07'],
    ['locationCode', 2, 'D', 'D-07'],
  ] as const) {
    const field = named(page, name).first();
    const { x, y, height } = (await field.boundingBox())!;
    await chen.look();
    if (clickCount > 1) await page.keyboard.press('Control+a');
    // On its first character.
    await page.mouse.click(x + 4, y + height / 2, { clickCount });
    await page.keyboard.type(text, { delay: 60 });
    await expect(field).toHaveValue(stands);
  }
});
