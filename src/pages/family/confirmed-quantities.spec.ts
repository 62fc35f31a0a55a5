/*
 * Holds the entry pages to one rule about numbers: what is no decimal number, or a quantity
 * outside what is open, must not get through as a quantity. The tests open pages through
 * PageScreen with bodies made up here, scan or type as an operator would, and read back toast,
 * cursor and fields. Where a confirmation could go out, a ScriptedServer notes the calls, and its
 * list has to stay empty.
 */
import { PageScreen } from '@testing/page-screen';
import { ScriptedServer } from '@testing/scripted-server';
import { InventoryTransferPage } from '../inventory/inventory-transfer-page';
import { DirectPutawayRecommendPage } from '../putaway/direct-putaway-recommend-page';
import { OrlendReceiptDetailOperationPage } from '../receiving/receipt-detail-operation-page';
import {
  OrlendPickingGroupVerificationPage,
  OrlendPickingVerificationPage,
} from '../shipment-picking/verification/verification-pages';
import { ItemQuantityPage } from '../task-receiving/item-quantity-page';
import { ItemUnitOfMeasurePage } from '../task-receiving/item-unit-of-measure-page';
import { TaskDetailVerificationPage } from '../task-work/cart/cart-pages';
import {
  PickingVerificationPage,
  PutawayVerificationPage,
} from '../task-work/verification/verification-pages';

/** 24 eaches are open, and the quantity need not be verified. */
const taskDetail = {
  ...{ id: 7, status: 100, itemCode: 'COD', fromLoc: 'A-01', toLoc: 'B-02', totalQty: 40, fromQty: 24 },
  ...{ verifyItem: 0, verifyLocation: 0, verifyCartPos: 0 },
};

// The codes of a row are scanned first, to bring the cursor to Quantity; a row with an empty list
// starts there. With 24 open, 25 is one too many, and 0 and -4 are too low. The 13 digits of an
// item code are a number as well, but far above 24, so they fail like 25, while LPN1001 is no
// number and gets another message.
it.each([
  ['a task line', PickingVerificationPage, { taskDetail }, []],
  ['a task line to put away', PutawayVerificationPage, { taskDetail }, []],
  [
    'one that goes elsewhere',
    PutawayVerificationPage,
    { taskDetail: { ...taskDetail, verifyLocation: 1 } },
    ['C-09'],
  ],
  ['a line on a cart', TaskDetailVerificationPage, { taskDetail }, ['COD']],
  ['a detail', OrlendPickingVerificationPage, { taskDetail }, ['A-01']],
  [
    'a part of a group',
    OrlendPickingGroupVerificationPage,
    { groupedTaskDetail: taskDetail, partialFlag: true, partialQuantity: 12 },
    ['A-01'],
  ],
])('of %s nothing is confirmed but what is above 0 and open', async (_, type, body, codes) => {
  const page = await PageScreen.open(type, body);
  const server = new ScriptedServer();
  for (const code of codes) await page.scan(code);
  for (const [quantity, told] of [
    ['4006381333931', 'verification failed'],
    ['LPN1001', 'Not taken: LPN1001'],
    ['25', 'verification failed'],
    ['0', 'verification failed'],
    ['-4', 'verification failed'],
  ]) {
    await page.scan(quantity);
    expect([quantity, page.toast]).toEqual([quantity, expect.stringContaining(told)]);
    // The cursor still stands in Quantity and nothing went out, so the next wrong entry of the
    // loop meets the same state.
    expect([page.cursor, page.dialog, page.results, server.calls]).toEqual([
      expect.stringContaining('Quantity'),
      '',
      [],
      [],
    ]);
  }
});

it('digits of a Chinese keyboard are digits, however fast they are typed, and in a date as well', async () => {
  const receiptDetail = { openQty: 48, manufactureDateActive: 1 };
  const page = await PageScreen.open(OrlendReceiptDetailOperationPage, {
    ...{ receiptDetail, receivingPref: {}, receiptDetailList: [], uomList: [], inventoryStsList: [] },
  });
  for (const [caption, text] of [
    ['Quantity', '２５'],
    ['Manufacture date', '２０２６１２３１'],
  ]) {
    page.touch(caption);
    await page.scan(text);
    // The field keeps the full-width digits as they were typed; the 25 is within the 48 that are
    // open, and the date reads 20261231.
    expect([page.toast, page.values(caption), page.wrongFields.includes(caption)]).toEqual([
      '',
      [text],
      false,
    ]);
  }
});

it.each([
  ['Quantity', OrlendReceiptDetailOperationPage, { receiptDetail: {}, uomList: [], inventoryStsList: [] }],
  ['Quantity', ItemQuantityPage, {}],
  ['箱重', ItemUnitOfMeasurePage, {}],
  ['Quantity', DirectPutawayRecommendPage, { uomList: [] }],
  ['Transfer quantity', InventoryTransferPage, { uomList: [] }],
  ['Quantity', TaskDetailVerificationPage, { taskDetail }],
])(
  'only a decimal number is a "%s": a code is told, and what a finger types stays and is wrong',
  async (caption, type, body) => {
    const page = await PageScreen.open(type, body);
    page.touch(caption);
    await page.scan('LPN1001');
    expect([page.toast, page.values(caption)]).toEqual([expect.stringContaining('Not taken: LPN1001'), ['']]);
    // A plain Number() would not do as the check: it reads 2E1 as 20 and 0x10 as 16. Full-width
    // digits pass, but the Chinese full stop in 1。5 does not count as a decimal point, nor does
    // the comma in 7,35.
    for (const [text, isTaken] of Object.entries({
      '12.5': true,
      Q12: false,
      '2E1': false,
      '0x10': false,
      '7,35': false,
      '１２': true,
      '1。5': false,
      '.5': true,
    })) {
      page.touch(caption);
      // Typed slowly, the text counts as the work of a finger: unlike the scanned code above, it
      // stays in the field even when it is wrong.
      await page.typeSlowly(text, 100);
      await page.press('Enter');
      expect([text, page.values(caption).at(-1), page.wrongFields.includes(caption)]).toEqual([
        text,
        text,
        !isTaken,
      ]);
    }
  },
);
