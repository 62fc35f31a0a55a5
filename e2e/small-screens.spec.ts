/*
 * Walks through the functions of the app on three small screens and checks at each stop that the
 * contents fit and the important values are in sight. The warehouse data is made longer before the
 * sign-in, so that the screens meet wide numbers and names from the start. An Inspector does the
 * work of an operator and lets misfits judge the page in the browser, again and again until it
 * finds nothing or the time is up. The last tests measure how the row height in the settings
 * determines the height of a form.
 */
import type { Page } from '@playwright/test';
import type { Warehouse } from '../demo/warehouse/warehouse';
import { misfits } from './misfits';
import { BY_ORDER, Picker } from './picker';
import { expect, test } from './test';

/**
 * These values are written into the data by lengthen and searched for on the screen by the walks,
 * so both sides must use the same constants.
 */
const LOAD = '20265002';
const LPN = '340123450000000017';
const NAME = 'Squid rings 2.5 kg skinless frozen';

/** Names, codes and numbers as long as a real warehouse has them. */
function lengthen({ receiving, shipmentPicking, inventory, taskWork }: Warehouse): void {
  receiving.lines.find(({ itemCode }) => itemCode === 'A-10443')!.totalQty = 120_000;
  const shrimps = receiving.lines.find(({ itemCode }) => itemCode === 'B-20817')!;
  const statuses = ['GOOD', 'DAMAGED', 'EXPIRED', 'HELD', 'QC'];
  // One attribute with a long name and five statuses, so that the form gets an extra field and the
  // list of options is longer than a small screen likes.
  Object.assign(shrimps, {
    active1: 1,
    attributeName1: 'Number of the catch certificate',
    inventoryStsList: statuses.map(identifier => ({ identifier, description: identifier })),
  });
  // From here on the container is known by the long code alone; a walk that scanned LPN1001 would
  // not find it.
  const container = receiving.containers.find(({ containerCode }) => containerCode === 'LPN1001')!;
  Object.assign(container, { containerCode: LPN, itemName: NAME });
  // The filter has built its own array before the loop starts, so changing the load number inside
  // it skips no detail. The number is converted because the field holds a number, while the screen
  // is searched for text.
  for (const detail of shipmentPicking.details.filter(({ loadId }) => loadId === 5002))
    Object.assign(detail, { loadId: Number(LOAD), itemName: NAME, trailerPlate: 'HB-KT 482' });
  for (const stock of inventory.stock.filter(({ itemCode }) => itemCode === 'G-80002'))
    Object.assign(stock, { quantity: 1_200_000, itemName: NAME });
  for (const line of taskWork.lines.filter(({ itemCode }) => itemCode === 'T-300')) line.fromQty = 120_000;
}

class Inspector extends Picker {
  /** Nothing is cut, broken or covered, and these values are in sight. */
  async sees(...needed: string[]): Promise<void> {
    await this.isFree();
    // Text changes its width when its font arrives, so measuring earlier would judge a layout that
    // does not last.
    await this.page.evaluate(() => document.fonts.ready);
    // The function runs inside the page and gets the needed values as its argument. Comparing with
    // an empty list makes a failure print what does not fit.
    await expect.poll(() => this.page.evaluate(misfits, needed)).toEqual([]);
  }

  async seesAt(field: string, ...needed: string[]): Promise<void> {
    await this.isAt(field);
    await this.sees(...needed);
  }

  /** Looks at each list before it takes the row. */
  async goesThrough(...rows: string[]): Promise<void> {
    for (const row of rows) {
      await expect(this.row(row).first()).toBeVisible();
      await this.isInList();
      await this.sees();
      // Keeps hold of this very list. The next one has the same tag, so without the wait for the
      // old element to leave the document, the next round could inspect the list that is just
      // closing.
      const list = await this.page.locator('list-table').elementHandle();
      await this.take(row);
      await expect.poll(() => list!.evaluate(({ isConnected }) => isConnected)).toBe(false);
    }
  }
}

/** A quick stroke up the glass, and the time for all that it sets moving. */
function flick(page: Page): Promise<unknown> {
  // The touch starts at a height of 200 pixels and ends at 0, which is an upward stroke. The
  // entries keep their order, so touchstart is sent first.
  return page.locator(':focus').evaluate(target => {
    const strokes = Object.entries({ touchstart: 200, touchend: 0 }).map(
      ([type, clientY]) =>
        new TouchEvent(type, {
          bubbles: true,
          changedTouches: [new Touch({ identifier: 1, target, clientY })],
        }),
    );
    for (const stroke of strokes) target.dispatchEvent(stroke);
    // A cancelled animation rejects its promise; allSettled waits for the others all the same.
    return Promise.allSettled(document.getAnimations().map(({ finished }) => finished));
  });
}

/**
 * Each key ends the title "a screen of … has room for", and each walk begins signed in, at the
 * menu.
 */
const walks: Record<string, (chen: Inspector, page: Page) => Promise<void>> = {
  async 'receiving, from the menu to the calendar'(chen, page) {
    await expect(page.locator('menu-level button').first()).toBeFocused();
    await chen.sees();
    await chen.open('Receiving');
    await chen.seesAt('code');
    await chen.scan('code', 'R1001');
    await chen.seesAt('itemCode', '25Case', '120000Each');
    await chen.scan('itemCode', 'A-10443');
    await chen.seesAt('quantity', 'Salmon side', '120000Each / 120000Each');
    await page.locator('mat-datepicker-toggle button').first().tap();
    await expect(page.locator('.mat-calendar :focus')).toBeVisible();
    await chen.sees();
  },

  async 'the attributes of a line, and what is wrong with them'(chen, page) {
    await chen.open('Task receiving', 'Tasks');
    await chen.scan('code', 'R1001');
    await chen.scan('itemCode', 'B-20817');
    await chen.seesAt('quantity', 'B-20817', 'Open quantity');
    await chen.scan('quantity', '1');
    await chen.choose('uom');
    await chen.isAt('inventoryStatus');
    await expect(page.getByRole('option', { name: 'QC' })).toHaveClass(/option-active/);
    // QC is the last of the five statuses, so the list must have scrolled to show it. The ratio
    // leaves room for a fraction of a pixel.
    await expect(page.getByRole('option', { name: 'QC' })).toBeInViewport({ ratio: 0.99 });
    await chen.choose('inventoryStatus');
    await chen.seesAt('batch');
    // Three fields are passed empty. The message on top is then closed by its button, and the
    // three notes at the fields must remain and fit.
    for (const field of ['batch', 'lot', 'attribute1']) await chen.scan(field, '');
    await chen.error.getByRole('button').tap();
    await expect(chen.error).toHaveCount(0);
    await expect(page.getByText('This field is required')).toHaveCount(3);
    await chen.seesAt('batch');
  },

  async 'the containers of a line'(chen) {
    await chen.open('Print receiving container');
    await chen.scan('code', 'R1000');
    await chen.scan('itemCode', 'D-40001');
    await chen.isInList();
    await chen.sees(LPN, '20261104');
  },

  async 'a direct putaway'(chen) {
    await chen.open('Direct Putaway');
    await chen.scan('LPN', LPN);
    await chen.seesAt('locationCode', LPN, NAME, '20261104', 'B-02-01');
  },

  async 'a pick in two phases'(chen, page) {
    await chen.open('Picking', 'Outbound');
    // Five lists one after the other, each narrowing the choice, until the form for the pick
    // appears.
    await chen.goesThrough('Fjord Seafood', BY_ORDER, LOAD, 'S1004', NAME);
    await chen.seesAt('fromTransitLoc', 'B-20901', NAME, '5CS');
    await chen.scan('fromTransitLoc', 'T-01');
    await chen.goesThrough(NAME, '2CS');
    const work = ['T-01', 'B-20901', NAME, '2Case'];
    await chen.seesAt('locationCode', 'Total quantity', ...work);

    // Every other fact is reached with the keys, and none of these gives way to it.
    for (const fact of ['S1004', LOAD, '12 Quay Street', '20260930', 'Total quantity'])
      await expect(async () => {
        // Each attempt presses the key once at most, and just when something is missing; the
        // failed comparison then starts the next attempt. The facts of the work are asked for
        // together with the extra one, so a fact that pushes one of them away does not count as
        // reached.
        const missing = await page.evaluate(misfits, [fact, ...work]);
        if (missing.length) await chen.press('ArrowDown');
        expect(missing).toEqual([]);
      }).toPass({ timeout: 20_000 });

    await flick(page);
    await chen.seesAt('locationCode', ...work);
  },

  async 'a search for stock, and its transfer'(chen, page) {
    await chen.open('Inventory transfer', 'Inventory management');
    await page.getByLabel('Location is equal to').fill('D-04-01');
    await chen.hit(page.getByLabel('Location is equal to'));
    await chen.sees('D-04-01', '120000', 'Case');
    // The first keys bring up further values of the row, among them the allocated quantity.
    // ArrowLeft and Enter then lead on to the transfer.
    await chen.press('ArrowDown', 'ArrowRight', 'Enter');
    await chen.sees('Allocated quantity');
    await chen.press('ArrowLeft', 'Enter');
    await chen.seesAt('quantity', 'D-04-01', NAME, 'GOOD');
  },

  async 'a task with many entries'(chen) {
    await chen.open('Task picking', 'Tasks');
    await chen.isAt('pickingPrefId');
    await chen.look();
    await chen.choose('pickingPrefId');
    await chen.goesThrough('PK1001', 'Peas');
    await chen.scan('itemCode', 'T-100');
    await chen.scan('fromLoc', 'A-02-01');
    await chen.seesAt('quantity', 'Peas', 'A-02-01', '2Case');
  },
};

// Given as a function because the address comes from the demo fixture.
test.use({ baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

// Two upright screens, and the second of them again on its side, where the height is scarce.
for (const viewport of [
  { width: 320, height: 533 },
  { width: 360, height: 640 },
  { width: 640, height: 360 },
])
  test.describe(`a screen of ${viewport.width} x ${viewport.height} has room for`, () => {
    test.use({ viewport });

    for (const [name, walk] of Object.entries(walks))
      test(name, async ({ page, demo }) => {
        // Done before the sign-in, so that no screen has fetched the shorter data.
        lengthen(demo.warehouse('W1'));
        const chen = new Inspector(page);
        await chen.signIn();
        await walk(chen, page);
      });
  });

// Twelve rows of 40 pixels make 480, less than the page, so the form fills the page. Twelve of 70
// make 840, and twelve of 10% make 120% of the page.
for (const [pageRowHeight, height] of [
  [40, 'the page'],
  [70, '840'],
  ['10%', 'the page and a fifth'],
] as const)
  test(`twelve rows of ${pageRowHeight} pixels are as high as ${height}`, async ({ page }) => {
    await page.route(/\.settings\.json/, async route => {
      // The real settings are fetched and passed on, with just the extended part replaced.
      const response = await route.fetch();
      const extended = { styles: { handSet: { pageRowHeight } } };
      await route.fulfill({ response, json: { ...(await response.json()), extended } });
    });
    const chen = new Inspector(page);
    await chen.signIn();
    await chen.open('Receiving');
    await chen.isAt('code');
    const area = await page.locator('.page-area').evaluate(({ clientHeight }) => clientHeight);
    const tile = await page.locator('work-form').evaluate(({ clientHeight }) => clientHeight);
    // Makes sure that the first case means something: on a page no higher than 480 pixels, rows of
    // 40 would fill it by themselves.
    expect(area).toBeGreaterThan(12 * 40);
    // The second part of the test title picks the expected height. The key 840 matches the string,
    // since object keys are strings.
    expect(tile).toBe({ 'the page': area, 840: 840, 'the page and a fifth': Math.round(area * 1.2) }[height]);
  });
