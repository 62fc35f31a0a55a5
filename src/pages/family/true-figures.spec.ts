/*
 * Checks what stands on a page after its work was refused. `PageScreen` opens the page with a
 * first body, the test enters something or takes the cursor away, and `refuse` shows a body again,
 * in some tests with the field at fault. Figures that the server tells must be renewed, what the
 * operator has entered must stay, and the cursor must wait where he goes on. The tests find things
 * by caption, so a changed caption breaks them as a changed figure does.
 */
import type { Type } from '@angular/core';
import type { PageBase } from '@core/pages/page-base';
import { PageScreen } from '@testing/page-screen';
import { InventoryTransferPage } from '../inventory/inventory-transfer-page';
import { DirectPutawayRecommendPage } from '../putaway/direct-putaway-recommend-page';
import { OrlendReceiptDetailOperationPage } from '../receiving/receipt-detail-operation-page';
import { OrlendPickingGroupVerificationPage } from '../shipment-picking/verification/verification-pages';
import { ItemQuantityPage } from '../task-receiving/item-quantity-page';
import { PickingVerificationPage } from '../task-work/verification/verification-pages';

const uomList = [{ name: '个', value: 'EA', stdName: 'EA', qty: 1 }];
const goods = { itemName: 'Cod', itemCode: 'C-1', lot: 'L1', locationCode: 'A-01', fromLoc: 'A-01' };
const inventoryStsList = [{ name: 'Good', value: 'GOOD' }];

// A row builds its body from the open number, so that one page can be shown with 23 and then with
// 13. `entry` is where the operator types; `figures` are the captions under which the 13 must
// appear. A `totalQty` stays 23 in both bodies.
it.each<[Type<PageBase>, body: (open: number) => object, entry: string, figures: string[]]>([
  [
    InventoryTransferPage,
    convertedQty => ({ ...goods, uomName: 'EA', uomList, convertedQty }),
    'Transfer quantity',
    ['Quantity'],
  ],
  [
    DirectPutawayRecommendPage,
    quantity => ({ ...goods, uomName: 'EA', uomList, quantity }),
    'Location',
    ['Quantity'],
  ],
  [
    PickingVerificationPage,
    fromQty => ({ taskDetail: { ...goods, verifyLocation: 1, fromQty } }),
    'From locationA-01',
    ['Quantity', 'Quantity(13Each)'],
  ],
  [
    OrlendPickingGroupVerificationPage,
    fromQty => ({ groupedTaskDetail: { ...goods, totalQty: 23, fromQty } }),
    'Location',
    ['From quantity', 'Quantity'],
  ],
  [
    OrlendReceiptDetailOperationPage,
    openQty => ({
      ...{ uomList, inventoryStsList, receiptContainerList: [] },
      receiptDetail: { ...goods, totalQty: 23, openQty },
    }),
    'Lot',
    ['Open quantity / Total quantity'],
  ],
])(
  'after a refusal %o shows what is open now, and keeps what was entered',
  async (type, body, entry, figures) => {
    const page = await PageScreen.open(type, body(23));
    page.touch(entry);
    page.type('20261012');
    await page.refuse(body(13));
    // A figure is either a fact or the value of an entry. The pattern takes 13, 13Each and 13Each
    // / 23Each, so a 23 left in the place of the open number fails.
    for (const caption of figures)
      expect(page.facts[caption] ?? page.values(caption)[0]).toMatch(/^13(Each)?( \/ 23Each)?$/);
    // The last one counts, because the putaway page has two entries called Location: the first is
    // locked on A-01, the second takes the scan.
    expect(page.values(entry).at(-1)).toBe('20261012');
    expect(page.cursor).toBe(entry);
  },
);

it.each<[string, Type<PageBase>, body: object, field: string | undefined, cursor: string]>([
  [
    'the place of a container',
    DirectPutawayRecommendPage,
    { ...goods, uomList, quantity: 24, uomName: 'EA' },
    '',
    'Location',
  ],
  ['a quantity', ItemQuantityPage, { uomList, inventoryStsList }, 'quantity', 'Quantity'],
  ['what is received', ItemQuantityPage, { uomList, inventoryStsList }, '', 'Quantity'],
  [
    'a quantity that is received',
    OrlendReceiptDetailOperationPage,
    { uomList, inventoryStsList, receiptContainerList: [], receiptDetail: goods },
    'quantity',
    'Quantity',
  ],
  [
    'the place of a pick',
    PickingVerificationPage,
    { taskDetail: { ...goods, verifyItem: 1, verifyLocation: 1, fromQty: 24 } },
    'fromLoc',
    'From locationA-01',
  ],
])('after %s was refused the cursor waits for another', async (_, type, body, field, cursor) => {
  const page = await PageScreen.open(type, body);
  // Without this the cursor might still stand where the page put it on opening, and the check
  // below would prove nothing about the refusal.
  (document.activeElement as HTMLElement).blur();
  await page.refuse(body, field);
  expect(page.cursor).toBe(cursor);
});

it('keeps a quantity that was entered together with its unit', async () => {
  const units = [...uomList, { name: '箱', value: 'CS', stdName: 'CS', qty: 12 }];
  // The server offers cases, he enters 12 pieces. Number and unit must survive together: were the
  // unit alone set back to cases of 12, his 12 would mean 144 pieces.
  const body = (quantity: number) => ({ ...goods, uomList: units, quantity, uomName: 'CS' });
  const page = await PageScreen.open(DirectPutawayRecommendPage, body(2));
  page.touch('Quantity');
  await page.scan('12');
  await page.tap('Each');
  expect([...page.values('Quantity'), ...page.values('Unit')]).toEqual(['12', 'Each']);
  await page.refuse(body(1));
  expect([...page.values('Quantity'), ...page.values('Unit')]).toEqual(['12', 'Each']);
});
