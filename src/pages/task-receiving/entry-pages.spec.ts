/*
 * Drives the entry pages of receiving through scans, keys and taps: quantity, attributes, packing
 * data and cart. The tests read the results a page gives, and the toast and the cursor where it
 * gives none. Several open a page once and then call showAgain or refuse on it, because a page is
 * used for one container after another and must not carry over what belonged to the last. Order
 * matters throughout, since a scan goes to where the cursor stands.
 */
import { TestBed } from '@angular/core/testing';
import { Logger } from '@core/logger';
import { PageScreen } from '@testing/page-screen';
import { ItemAttributePage } from './item-attribute-page';
import { ItemQuantityPage } from './item-quantity-page';
import { ItemUnitOfMeasurePage } from './item-unit-of-measure-page';
import { ReceivingCartPage } from './receiving-cart-page';

describe('the quantity of a container', () => {
  // A function, so that each use gets lists of its own. The value of a unit is the number of
  // eaches in it.
  const aBody = () => ({
    uomList: [
      { value: 1, name: 'Each' },
      { value: 12, name: 'Case' },
    ],
    inventoryStsList: [{ value: 'OK', name: 'Good' }],
  });

  // There is no tap on Submit: choosing the status fills the last entry, and that sends the form.
  async function enter(quantity: string): Promise<PageScreen> {
    const screen = await PageScreen.open(ItemQuantityPage, aBody());
    await screen.scan(quantity);
    await screen.tap('Case');
    await screen.tap('Good');
    return screen;
  }

  // The quantity is not converted. Half a case goes out as 0.5 with uom 12, not as 6 eaches. Shown
  // again, the page has to forget both quantity and unit.
  it('is reported with the eaches of its unit, and the next container starts at the quantity again', async () => {
    const screen = await enter('0.5');
    expect(screen.results).toEqual([{ quantity: 0.5, uom: 12, inventoryStatus: 'OK' }]);
    await screen.showAgain(aBody());
    expect([screen.cursor, screen.values('Quantity'), screen.values('Unit')]).toEqual([
      'Quantity',
      [''],
      [''],
    ]);
  });

  // The open quantity follows the newest body: 84 at 12 to a case makes 7 Case, and 24 makes 2. A
  // refusal that brings a body refreshes it just as showAgain does.
  it('stands under the goods that are counted, and what is open of them now', async () => {
    const receiptDetail = { itemCode: 'K-1', itemName: 'Rolls', totalQty: 96, openQty: 96, csQty: 12 };
    const screen = await PageScreen.open(ItemQuantityPage, { ...aBody(), receiptDetail });
    await screen.showAgain({ ...aBody(), receiptDetail: { ...receiptDetail, openQty: 84 } });
    expect(screen.facts).toEqual({
      'Item code': 'K-1',
      'Item name': 'Rolls',
      'Open quantity / Total quantity': '7Case / 8Case',
    });
    await screen.refuse({ ...aBody(), receiptDetail: { ...receiptDetail, openQty: 24 } });
    expect(screen.facts['Open quantity / Total quantity']).toBe('2Case / 8Case');
  });

  // Without a chosen unit the entry follows the facts: 84 is whole cases, 29 is not, and a case
  // size of 0 leaves pieces. A unit chosen before wins for the entry but does not change the
  // facts, so 7Case can stand above an entry in eaches.
  it.each([
    ['7Case', 84, 12, undefined, 12],
    ['29Each', 29, 12, undefined, 1],
    ['5Each', 5, 0, undefined, 1],
    ['7Case', 84, 12, 1, 1],
    ['29Each', 29, 12, 12, 12],
  ])(
    'counts in cases or pieces as the page does, or as he did before: %s',
    async (open, openQty, csQty, chosenUnit, uom) => {
      const receiptDetail = { totalQty: openQty, openQty, csQty };
      const screen = await PageScreen.open(ItemQuantityPage, { ...aBody(), receiptDetail, chosenUnit });
      expect(screen.facts['Open quantity / Total quantity']).toMatch(open);
      await screen.scan('2');
      // One Enter accepts the preset unit and the other the preset status.
      for (const _ of ['unit', 'status']) await screen.press('Enter');
      expect(screen.results).toMatchObject([{ quantity: 2, uom }]);
    },
  );

  // The first row has both a status on the line and one in the preference, and the line wins. The
  // preference counts where the line has none.
  it.each([
    ['the line, which waits for a check', { inventorySts: 'QC' }, { defaultInventorySts: 'BAD' }, 'QC'],
    ['the preference', {}, { defaultInventorySts: 'BAD' }, 'BAD'],
  ])('comes in with the status of %s', async (_, receiptDetail, receivingPref, inventoryStatus) => {
    const inventoryStsList = ['OK', 'QC', 'BAD'].map(value => ({ value, name: value }));
    const body = { ...aBody(), receiptDetail, receivingPref, inventoryStsList };
    const screen = await PageScreen.open(ItemQuantityPage, body);
    await screen.scan('2');
    for (const _ of ['unit', 'status']) await screen.press('Enter');
    expect(screen.results).toMatchObject([{ inventoryStatus }]);
  });

  // The limit itself is excluded, so 0 is refused like -2, and the cursor returns to the quantity
  // although unit and status are already chosen.
  it.each(['0', '-2'])('cannot be %s', async quantity => {
    const screen = await enter(quantity);
    expect([screen.toast, screen.cursor]).toEqual(['Value is under the lower limit', 'Quantity']);
    expect(screen.results).toEqual([]);
  });
});

describe('the attributes of the goods', () => {
  const open = (receiptDetail: object) => PageScreen.open(ItemAttributePage, { receiptDetail });

  // The switches come as numbers or as booleans, and lotActive 0 keeps the lot off the screen and
  // out of the result. 123 breaks the pattern of two digits, yet the cursor moves on. The
  // complaint comes when the last entry submits, and leads back to the batch.
  it('are asked for as the line wants them, under its names and by its patterns', async () => {
    const screen = await open({
      batchActive: 1,
      batchPattern: '\\d\\d',
      lotActive: 0,
      active2: true,
      attributeName2: 'Grade',
    });
    await screen.scan('123');
    expect(screen.cursor).toBe('Grade');
    await screen.scan('A');
    expect([screen.toast, screen.cursor]).toEqual(['Value mismatches the pattern', 'Batch']);
    await screen.scan('12');
    await screen.press('Enter');
    expect(screen.results).toEqual([{ batch: '12', attribute2: 'A' }]);
  });

  // The pattern has to be grouped before it is anchored. Taken as it stands, the second one
  // accepts L12garbage by its left branch and garbageB12 by its right one, as each anchor binds to
  // one side of the bar.
  it.each(['L\\d+|B\\d+', '^L\\d+|B\\d+$', '^(L|B)\\d+$'])(
    'match a pattern as a whole: %s',
    async lotPattern => {
      const screen = await open({ lotActive: 1, lotPattern });
      for (const lot of ['L12garbage', 'garbageB12', 'B12']) await screen.scan(lot);
      expect(screen.results).toEqual([{ lot: 'B12' }]);
    },
  );

  // Dates have no entry on this page, so nothing is left to fill. The focus must then be on the
  // Submit button, or the operator could not go on by key.
  it('are none where the line asks only for dates', async () => {
    const screen = await open({ manufactureDateActive: 1 });
    // The goods come in with that.
    expect(document.activeElement!.textContent).toContain('Submit');
    (document.activeElement as HTMLElement).click();
    await screen.wait();
    expect(screen.results).toEqual([{}]);
  });

  // The open bracket makes the pattern invalid, and building a RegExp from it throws. The lot is
  // taken unchecked and the error is logged once. The mock keeps that log out of the test output.
  it('are not kept out by a pattern that cannot be read', async () => {
    const screen = await open({ lotActive: 1, lotPattern: '(L' });
    const logged = vi.spyOn(TestBed.inject(Logger), 'error').mockReturnValue();
    await screen.scan('L1');
    expect(screen.results).toEqual([{ lot: 'L1' }]);
    expect(logged).toHaveBeenCalledOnce();
  });
});

describe('the packing data of an item', () => {
  // The switch comes as a number or as text. In both rows the first required entry that is empty
  // gets the cursor, and no result goes out.
  it.each([
    [{ recordItemSizeWeight: 0, collectCsQty: true }, '箱长'],
    [{ recordItemSizeWeight: 'false', collectCsQty: true, csQty: 0 }, '托规'],
  ])('are required as the server says: %o', async (body, missing) => {
    const screen = await PageScreen.open(ItemUnitOfMeasurePage, body);
    await screen.tap('Submit');
    expect([screen.toast, screen.cursor, screen.results]).toEqual(['Required', missing, []]);
  });

  // The second item has no csQty, so it must come out as null and not as the 12 of the first.
  // Reset replaces the typed 45 by the 40 of the current item. collectCsQty steers the form and is
  // no part of the result.
  it('go back to those of the item on Reset, never to those of the item before', async () => {
    const screen = await PageScreen.open(ItemUnitOfMeasurePage, { unitLength: 30, csQty: 12 });
    await screen.showAgain({ unitLength: 40, collectCsQty: false });
    await screen.scan('45');
    await screen.tap('Reset');
    await screen.tap('Yes');
    await screen.tap('Submit');
    expect(screen.results).toMatchObject([{ unitLength: 40, csQty: null }]);
    expect(screen.results[0]).not.toHaveProperty('collectCsQty');
  });
});

// After the cart the cursor is at the position. The first Enter there says nothing, the second
// complains, and the scan of 3 must go through although that message still stands.
it('takes a cart and the position on it, and a submit while it still complains of them', async () => {
  const screen = await PageScreen.open(ReceivingCartPage);
  await screen.scan('C1');
  // The first one is for the label.
  for (const toast of ['', 'Required']) {
    await screen.press('Enter');
    expect([screen.toast, screen.cursor]).toEqual([toast, 'Position']);
  }
  await screen.scan('3');
  expect([screen.toast, screen.results]).toEqual(['', [{ detailCartId: 'C1', detailCartPos: '3' }]]);
});

// 12 is the code of an item, of the box and of the position at once. At the position it has to
// count as the position.
it('takes a box and the position whose number it has, which may be that of an item as well', async () => {
  const body = { receiptDetailList: [{ itemCode: '12' }], detailContainerCode: '12' };
  const screen = await PageScreen.open(ReceivingCartPage, body);
  for (const code of ['C1', '12']) await screen.scan(code);
  expect(screen.results).toEqual([{ detailCartId: 'C1', detailCartPos: '12' }]);
});

// Scanned at the position, the code of the last cart is told as not taken. Once the cart entry is
// touched, the same code is welcome there and replaces P-6.
it('takes the cart of the last box for no position, but for a cart again', async () => {
  const screen = await PageScreen.open(ReceivingCartPage, { lastCartId: 'CART09' });
  for (const code of ['P-6', 'CART09']) await screen.scan(code);
  await screen.wait(100);
  expect([screen.toast, screen.values('Position'), screen.results]).toEqual(['Not taken: CART09', [''], []]);
  screen.touch('Cart Id');
  for (const code of ['CART09', '3']) await screen.scan(code);
  expect(screen.results).toEqual([{ detailCartId: 'CART09', detailCartPos: '3' }]);
});

// Unlike CART09 in the test before, 7 could be the number of a position, so being the last cart as
// well does not rule it out.
it('takes the number of the last cart for a position on another one', async () => {
  const screen = await PageScreen.open(ReceivingCartPage, { lastCartId: '7' });
  for (const code of ['8', '7']) await screen.scan(code);
  expect(screen.results).toEqual([{ detailCartId: '8', detailCartPos: '7' }]);
});

// The wrong code fills the cart, so CART09 lands in the position and is submitted with it. After
// the refusal of the cart, the same code has to go to the cart entry and the position has to be
// empty, whether the message was closed first or not. The last result is read because the refused
// one is still in the list.
it.each(['at once', 'when he has answered the message'])(
  'takes the right cart after a wrong one, %s, although its position has got it first',
  async when => {
    const screen = await PageScreen.open(ReceivingCartPage);
    for (const code of ['K-80002', 'CART09']) await screen.scan(code);
    await screen.refuse({}, 'detailCartId');
    await screen.wait(1000);
    if (when !== 'at once') await screen.press('Escape');
    await screen.scan('CART09');
    expect([screen.cursor, screen.values('Cart Id'), screen.values('Position')]).toEqual([
      'Position',
      ['CART09'],
      [''],
    ]);
    await screen.scan('3');
    expect(screen.results.at(-1)).toEqual({ detailCartId: 'CART09', detailCartPos: '3' });
  },
);

// The refusal names no field. The cursor goes back to the cart, so that C2 and 4 replace both
// entries and not just the position.
it('asks for the cart again when it was refused, and not for another place on it', async () => {
  const screen = await PageScreen.open(ReceivingCartPage);
  for (const code of ['C1', '3']) await screen.scan(code);
  await screen.refuse({}, '');
  expect(screen.cursor).toBe('Cart Id');
  for (const code of ['C2', '4']) await screen.scan(code);
  expect(screen.results.at(-1)).toEqual({ detailCartId: 'C2', detailCartPos: '4' });
});
