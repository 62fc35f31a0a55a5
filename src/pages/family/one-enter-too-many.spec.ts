/*
 * Checks that an Enter pressed out of habit after a scan changes nothing, while the next one
 * counts. Each test scans, in most cases moves on to a page or question that has just appeared,
 * and then presses Enter twice. `pressTwice` turns the presses into a list of two readings, so an
 * expectation such as `['Location', 'done']` reads as "stayed on Location, then handed over".
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Dialogs } from '@core/dialogs/dialogs';
import type { PageBase } from '@core/pages/page-base';
import { PageScreen } from '@testing/page-screen';
import { DirectPutawayRecommendPage } from '../putaway/direct-putaway-recommend-page';
import { LPNPage } from '../putaway/lpn-page';
import { OrlendReceiptDetailOperationPage } from '../receiving/receipt-detail-operation-page';
import { ItemUnitOfMeasurePage } from '../task-receiving/item-unit-of-measure-page';
import { ReceivingCartPage } from '../task-receiving/receiving-cart-page';

type Shown = [page: Type<PageBase>, body: object];

/**
 * `place` is spread last, so a case adds its own place data to the offered quantity of 4.
 */
const putaway = (place: object = {}): Shown => [
  DirectPutawayRecommendPage,
  { quantity: 4, uomName: 'CS', uomList: [{ value: 'CS', name: 'Case' }], ...place },
];
const line: Shown = [
  OrlendReceiptDetailOperationPage,
  {
    receiptDetail: { batchActive: 1 },
    uomList: [{ value: 1, name: 'Each', stdName: 'EA' }],
    inventoryStsList: [{ value: 'OK', name: 'Good' }],
    receiptContainerList: [],
  },
];

/** Presses Enter twice behind a label, and says each time where the cursor is, or that the page has handed over. */
async function pressTwice(screen: PageScreen): Promise<string[]> {
  const seen = [];
  // The scan on the pallet page has already left a result there; if it stayed, the first press
  // would read as 'done'.
  screen.results.length = 0;
  for (const _enter of ['for the label', 'meant']) {
    await screen.press('Enter');
    seen.push(screen.results.length ? 'done' : screen.cursor);
  }
  return seen;
}

it.each<[string, Shown, string[]]>([
  ['offers the place of a pallet', putaway({ locationCode: 'B-01' }), ['Location', 'done']],
  ['only shows where it goes', putaway({ recommendedLocationList: ['B-01'] }), ['', 'done']],
  ['asks for a number', line, ['Quantity', 'Unit']],
  ['asks for a cart', [ReceivingCartPage, {}], ['Cart Id', 'Position']],
])('an Enter that he presses for a label does nothing on a page that %s', async (_, shown, seen) => {
  const screen = await PageScreen.open(LPNPage);
  await screen.scan('LPN7');
  await screen.goTo(...shown);
  expect(await pressTwice(screen)).toEqual(seen);
});

// Here the first Enter leaves the cursor on the first entry, and the second takes the 40 that
// stands there and leads on.
it('it leads on where other entries follow, and what stands there is offered', async () => {
  const screen = await PageScreen.open(LPNPage);
  await screen.scan('LPN7');
  await screen.goTo(ItemUnitOfMeasurePage, { unitLength: 40, unitWidth: 30 });
  expect(await pressTwice(screen)).toEqual(['箱宽', '箱高']);
});

it('it answers no question, but the next one does', async () => {
  const screen = await PageScreen.open(LPNPage);
  await screen.scan('LPN7');
  const answer = vi.fn();
  void TestBed.inject(Dialogs).showBasicConfirm('Whether to confirm', 'Less?').then(answer);
  await screen.wait(600);
  // The mock collects its calls, so these are running totals: no call after the first Enter, one
  // call with `true` after the second.
  for (const answers of [[], [[true]]]) {
    await screen.press('Enter');
    expect(answer.mock.calls).toEqual(answers);
  }
});

// No page is changed here: the scan itself fills one entry and moves the cursor on within the
// form, and the two presses are counted from there.
it.each<[string, Shown, string, string[]]>([
  ['passes over no entry that must be filled in', line, 'Batch', ['Lot', 'Manufacture date']],
  ['passes over one that may stay empty', line, 'Lot', ['Expiration date', 'Inventory status']],
  ['takes the number that is offered', putaway(), 'Location', ['Unit', 'Location']],
])('on the same form it %s', async (_, shown, labelled, seen) => {
  const screen = await PageScreen.open(...shown);
  screen.touch(labelled);
  await screen.scan('X-07');
  expect(await pressTwice(screen)).toEqual(seen);
});
