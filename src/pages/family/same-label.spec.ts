/*
 * Checks when one and the same label may fill a second entry. `entries` sorts captions by what
 * their codes name, and `scanInto` reads the label into one of them and tells whether it was
 * taken. The first group crosses the kinds with each other; the tests after it cover goods that
 * share a label, fingers, scanners without Enter, and what makes a page forget the last reading.
 * The last group reads an item's own label into entries that ask for something else, where a
 * scanner is refused and a finger is believed.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { InputGate } from '@core/input/input-gate';
import type { PageBase } from '@core/pages/page-base';
import { PageScreen } from '@testing/page-screen';
import { ScriptedServer } from '@testing/scripted-server';
import { InventoryTransferPage } from '../inventory/inventory-transfer-page';
import { LocationInventoryPage } from '../inventory/location-inventory-pages';
import { DirectPutawayRecommendPage } from '../putaway/direct-putaway-recommend-page';
import { LPNPage } from '../putaway/lpn-page';
import { OrlendReceiptDetailOperationPage } from '../receiving/receipt-detail-operation-page';
import { ItemSerialNumberPage } from '../serial-numbers/item-serial-number-page';
import {
  OrlendPickingVerificationPage,
  OrlendTransitiveLocationPutawayPage,
} from '../shipment-picking/verification/verification-pages';
import { PutawayItemCodePage } from '../task-work/code-pages';
import { ItemAttributePage } from '../task-receiving/item-attribute-page';
import { ReceivingCartPage } from '../task-receiving/receiving-cart-page';
import { ReceivingParentLPNPage } from '../task-receiving/receiving-parent-lpn-page';
import { PickingVerificationPage } from '../task-work/verification/verification-pages';

const LABEL = 'X-07';

type Entry = [caption: string, page: Type<PageBase>, body?: object];

/**
 * `fromLoc` is also part of the caption 'From locationA-01' in the list below, so the two have to
 * change together.
 */
const taskDetail = { id: 7, fromLoc: 'A-01', fromQty: 24, totalQty: 40, verifyItem: 0 };
const receiving = { receiptDetail: { trackQrCode: 1 }, uomList: [], inventoryStsList: [] };

/** By what their codes name. */
const entries: Record<string, Entry[]> = {
  anything: [
    ['Location is equal to', LocationInventoryPage],
    ['Item code', PutawayItemCodePage],
    ['Lot', OrlendReceiptDetailOperationPage, receiving],
  ],
  place: [
    ['Location', DirectPutawayRecommendPage, { uomList: [] }],
    ['Location', OrlendPickingVerificationPage, { taskDetail }],
    ['From locationA-01', PickingVerificationPage, { taskDetail }],
    ['Transitive location', OrlendTransitiveLocationPutawayPage, { taskDetail }],
    ['To location', InventoryTransferPage, { uomList: [] }],
  ],
  pallet: [
    ['Pallet Id', LPNPage],
    ['Pallet Id', ReceivingParentLPNPage],
    ['Container Code/LPN', OrlendReceiptDetailOperationPage, receiving],
  ],
  piece: [['Serial number', ItemSerialNumberPage, { total: 2 }]],
};

type Reading = (screen: PageScreen) => Promise<unknown>;

/** Whether the entry has taken the label. */
async function scanInto(
  screen: PageScreen,
  caption: string,
  read: Reading = () => screen.scan(LABEL),
): Promise<boolean> {
  // Emptied first, because a label reported by an earlier entry would otherwise count as taken by
  // this one.
  screen.results.length = 0;
  screen.touch(caption);
  // The operator has gone there.
  await screen.wait(1000);
  await read(screen);
  // A label that was taken may still stand in the entry, may have been reported as a result, or
  // may have moved to a list, as a serial number does. Finding it in one of the three is enough; a
  // page without a list adds nothing to the search.
  return JSON.stringify([
    screen.values(caption),
    screen.results,
    document.querySelector('li')?.textContent,
  ]).includes(LABEL);
}

// Four kinds before and four after make sixteen tests. The first entry of the earlier kind takes
// the label, then the entries of the later kind are tried in turn on the same screen.
describe.each(Object.keys(entries))('a label that was scanned as %s', before => {
  it.each(Object.keys(entries))('is taken as %s where that can be', async after => {
    const [[caption, page, body]] = entries[before];
    const screen = await PageScreen.open(page, body);
    // Some pages book at once what has filled their last entry.
    new ScriptedServer();
    expect(await scanInto(screen, caption)).toBe(true);
    for (const [caption, page, body] of entries[after]) {
      await screen.goTo(page, body);
      // Kinds that differ exclude each other unless one of them is 'anything': a place is refused
      // as a pallet, but taken as a lot. The caption is compared too, so that a failure names its
      // entry.
      expect([caption, await scanInto(screen, caption)]).toEqual([
        caption,
        [before, after].includes('anything') || before === after,
      ]);
    }
  });
});

it('a label may be the lot and the pallet of the same goods, but no pallet is its own place', async () => {
  // Both entries at index 2 belong to the receiving form, so the two scans happen on one page.
  // Reordering the lists would break this.
  const [[lotCaption, page, body], [palletCaption]] = [entries['anything'][2], entries['pallet'][2]];
  const screen = await PageScreen.open(page, body);
  for (const caption of [lotCaption, palletCaption]) expect(await scanInto(screen, caption)).toBe(true);
  await screen.goTo(DirectPutawayRecommendPage, { LPN: LABEL, uomList: [] });
  expect(await scanInto(screen, 'Location')).toBe(false);
});

it('a cage that is pallet and cart is its own cart when a finger types that, however quick its last two keys', async () => {
  const screen = await PageScreen.open(ReceivingParentLPNPage);
  await screen.scan(LABEL);
  await screen.goTo(ReceivingCartPage, { detailContainerCode: LABEL });
  // Two separate scans of the pallet's label are both refused, and the cursor stays on the cart.
  for (const _reading of [1, 2]) {
    await screen.wait(1000);
    await screen.scan(LABEL);
  }
  expect([screen.cursor, screen.toast]).toEqual(['Cart Id', `Not taken: ${LABEL}`]);
  await screen.wait(1000);
  // X- comes at 400 ms a key and 07 at 30 ms. The slow start shows a finger, so the quick end must
  // not turn the whole into another scan.
  await screen.typeSlowly(LABEL.slice(0, -2), 400);
  await screen.typeSlowly(LABEL.slice(-2), 30);
  await screen.wait(100);
  await screen.press('Enter');
  expect([screen.cursor, screen.values('Cart Id')]).toEqual(['Position', [LABEL]]);
});

it('a place that a scanner without Enter reads once more names no pallet behind the Enter of a finger', async () => {
  const screen = await PageScreen.open(DirectPutawayRecommendPage, { uomList: [] });
  const read = async (caption: string) => {
    screen.touch(caption);
    screen.type(LABEL);
    await screen.wait(1000);
    return screen.values(caption);
  };
  expect((await read('Location'))[0]).toBe(LABEL);
  // This Enter comes a second after the keys, so it is the hand's and not the end of the scan. It
  // must not make the page forget that the label was a place.
  await screen.press('Enter');
  await screen.goTo(LPNPage);
  expect([await read('Pallet Id'), screen.toast]).toEqual([[''], '']);
});

// Without a step in between, a label read as a place is refused as a pallet, as the table of kinds
// above expects. Each step here shows that the operator has gone on, and the same label is then
// taken.
it.each<[string, (screen: PageScreen) => unknown]>([
  ['Back', () => TestBed.inject(InputGate).takesBack()],
  ['a tap', () => touchScreen()],
  ['a key', screen => screen.press('ArrowDown')],
  [
    'something else was typed',
    async screen => {
      await screen.typeSlowly('LPN7', 200);
      await screen.press('Enter');
    },
  ],
])('a label that was scanned where it did not belong is taken where it does after %s', async (_, goOn) => {
  const screen = await PageScreen.open(DirectPutawayRecommendPage, { uomList: [] });
  expect(await scanInto(screen, 'Location')).toBe(true);
  await goOn(screen);
  await screen.goTo(LPNPage);
  expect(await scanInto(screen, 'Pallet Id')).toBe(true);
});

/**
 * Declared below the table that uses it, so the table has to call it from inside an arrow
 * function; naming it there directly would fail while the module loads.
 */
const touchScreen = () =>
  document.body.dispatchEvent(new MouseEvent('pointerdown', { bubbles: true, detail: 1 }));

/** A scanner that sends no Enter leaves it to the hand. */
const readingWith =
  (goOn: Reading): Reading =>
  async screen => {
    screen.type(LABEL);
    await screen.wait(1000);
    await goOn(screen);
    await screen.wait(100);
  };

describe.each<Entry>([
  ['Batch', ItemAttributePage, { receiptDetail: { batchActive: 1 } }],
  ['Lot', ItemAttributePage, { receiptDetail: { lotActive: 1 } }],
  ['Pallet Id', ReceivingParentLPNPage],
  ['Cart Id', ReceivingCartPage],
  ['Position', ReceivingCartPage],
  ['Pallet Id', LPNPage],
  ['Batch', OrlendReceiptDetailOperationPage, { ...receiving, receiptDetail: { batchActive: 1 } }],
  ['Lot', OrlendReceiptDetailOperationPage, receiving],
  ['Container Code/LPN', OrlendReceiptDetailOperationPage, receiving],
  ['Serial number', ItemSerialNumberPage, { itemCode: LABEL, total: 2 }],
])('the label of an item at hand as "%s" on %o', (caption, page, body) => {
  // The last member says whether the label was meant. Scans must be refused however they end: with
  // an Enter, with a tap, after a second reading or broken before the last sign. Typing at 200 ms
  // a key is taken, even if Enter follows the last key after 40 ms.
  it.each<[string, Reading, isMeant: boolean]>([
    ['is a slip of the scanner', screen => screen.scan(LABEL), false],
    ['is one where the hand presses Enter', readingWith(screen => screen.press('Enter')), false],
    [
      'is one where it is read twice before',
      async screen => {
        screen.type(LABEL);
        await screen.wait(1000);
        await readingWith(() => screen.press('Enter'))(screen);
      },
      false,
    ],
    ['is one where a tap follows', readingWith(async () => touchScreen()), false],
    [
      'is one where its scanner stumbles before the last sign',
      async screen => {
        // Sends X-0, pauses for 100 ms and then sends 7, so the last sign arrives alone like a
        // single key press.
        screen.type(LABEL.slice(0, -1));
        await screen.wait(100);
        screen.type(LABEL.slice(-1));
        await screen.wait(1000);
        await screen.press('Enter');
      },
      false,
    ],
    ...[40, 200].map((ms): [string, Reading, boolean] => [
      `is meant when a finger types it, and Enter ${ms} ms later`,
      async screen => {
        await screen.typeSlowly(LABEL.slice(0, -1), 200);
        await screen.typeSlowly(LABEL.slice(-1), ms);
        await screen.press('Enter');
      },
      true,
    ]),
  ])('%s', async (_, read, isMeant) => {
    // Names the label as an item of the receipt, which is what makes a scan of it suspicious.
    // Entries without a body work as well, since spreading `undefined` adds nothing.
    const screen = await PageScreen.open(page, { ...body, receiptDetailList: [{ itemCode: LABEL }] });
    const isTaken = await scanInto(screen, caption, read);
    // Compares both outcomes, so a label that is neither taken nor refused with a toast fails the
    // test too.
    expect([isTaken, screen.toast === `Not taken: ${LABEL}`]).toEqual([isMeant, !isMeant]);
  });
});
