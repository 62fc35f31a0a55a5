import type { Type } from '@angular/core';
import type { PageBase } from '@core/pages/page-base';
import { PageScreen } from '@testing/page-screen';
import { InventoryTransferPage } from '../inventory/inventory-transfer-page';
import { DirectPutawayRecommendPage } from '../putaway/direct-putaway-recommend-page';
import { OrlendReceiptDetailOperationPage } from '../receiving/receipt-detail-operation-page';
import { OrlendPickingGroupVerificationPage } from '../shipment-picking/verification/verification-pages';
import { PickingVerificationPage } from '../task-work/verification/verification-pages';

const uomList = [{ name: '个', value: 'EA', stdName: 'EA', qty: 1 }];
const goods = { itemName: 'Cod', itemCode: 'C-1', lot: 'L1', locationCode: 'A-01', fromLoc: 'A-01' };
const inventoryStsList = [{ name: 'Good', value: 'GOOD' }];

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
    for (const caption of figures)
      expect(page.facts[caption] ?? page.values(caption)[0]).toMatch(/^13(Each)?( \/ 23Each)?$/);
    expect(page.values(entry).at(-1)).toBe('20261012');
    expect(page.cursor).toBe(entry);
  },
);
