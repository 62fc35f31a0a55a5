/*
 * Tests the receiving form through its page, from the first quantity to the reported check-in,
 * with scans, Enter, touches and the calendar. The helper aBody builds a page body whose line can
 * be altered per test, fillIn follows the cursor from field to field, and enter goes to named
 * fields in any order. Once the last field is passed, actions are offered, and one more Enter
 * takes the check-in. Many expectations compare all shown fields at once, in the order of the
 * captions.
 */
import { TestBed } from '@angular/core/testing';
import { PageButtons } from '@core/host/page-buttons';
import { PageScreen } from '@testing/page-screen';
import { OrlendReceiptDetailOperationPage } from './receipt-detail-operation-page';

/**
 * By default 240 pieces are open, which is 20 cases of 12. The units know no pallet although a
 * received container is counted in PL, which the tests of the units and of the history rely on.
 */
const aBody = (line: object = {}) => ({
  receivingPref: {},
  receiptDetail: { itemCode: 'A-1', itemName: 'Green tea', totalQty: 480, openQty: 240, csQty: 12, ...line },
  uomList: [
    { value: 1, name: '个', stdName: 'EA' },
    { value: 12, name: '箱', stdName: 'CS' },
  ],
  inventoryStsList: [
    { value: 'OK', name: 'Good' },
    { value: 'BAD', name: 'Damaged' },
  ],
  receiptContainerList: [
    {
      lot: 'L1',
      convertedQty: 2,
      convertedQtyUm: 'PL',
      rest: [{ convertedQty: 5, convertedQtyUm: 'CS' }],
      containers: [{ id: 7 }],
    },
    { lot: 'L2', convertedQty: 3, convertedQtyUm: 'CS', containers: [{ id: 8 }] },
  ],
});

const open = (line?: object) => PageScreen.open(OrlendReceiptDetailOperationPage, aBody(line));

/** Scans one code after the other; where none is given, Enter alone keeps what stands there. */
async function fillIn(screen: PageScreen, ...codes: string[]): Promise<string[]> {
  const way = [];
  for (const code of codes) {
    // Noted before the code is given, so the result names the field that each code went into.
    way.push(screen.cursor);
    await (code ? screen.scan(code) : screen.press('Enter'));
  }
  return way;
}

/** Corrects one entry after the other: "Lot: L7". */
async function enter(screen: PageScreen, ...entries: string[]): Promise<void> {
  // An entry such as "Manufacture date: " yields an empty text: the field is touched and Enter
  // pressed without typing.
  for (const [caption, text] of entries.map(entry => entry.split(': '))) {
    screen.touch(caption);
    await screen.typeSlowly(text, 2);
    await screen.press('Enter');
  }
}

/**
 * Listed in the order in which the cursor visits them, so the list also serves as the expected way
 * through the form.
 */
const captions = [
  'Quantity',
  'Unit',
  'Batch',
  'Lot',
  'Manufacture date',
  'Expiration date',
  'Inventory status',
  'Container Code/LPN',
];
/**
 * A field that is not shown adds no value, so the length varies: six without batch and LPN, seven
 * with the LPN.
 */
const shown = (screen: PageScreen) => captions.flatMap(caption => screen.values(caption));

describe('receiving a line', () => {
  it('goes from the quantity to the check-in with scanner and Enter alone', async () => {
    const screen = await open({ batchActive: 1, trackQrCode: 1, daysToExpire: 30 });
    const way = await fillIn(screen, '5', '', 'B1', '20240115', '', '', '', 'LPN9');
    // Eight codes for eight fields. The empty ones accept what stands there: the case as unit, the
    // two dates that follow from the lot, and the status Good.
    expect(way).toEqual(captions);
    // Filling the last field does not check in yet; that takes the further Enter.
    expect(screen.results).toEqual([]);

    await screen.press('Enter');
    // The lot 20240115 is read as the day of manufacture, and 30 days later is 2024-02-14. The
    // quantity stays 5 with the unit 12, not 60 pieces.
    expect(screen.results).toMatchObject([
      {
        receiptContainerListToReceive: [
          {
            quantity: 5,
            uom: 12,
            batch: 'B1',
            lot: '20240115',
            manufactureDate: '2024-01-15',
            expirationDate: '2024-02-14',
            inventoryStatus: 'OK',
            code: 'LPN9',
          },
        ],
      },
    ]);
  });

  it('starts afresh for what is still open, and asks only for what the goods need', async () => {
    const screen = await open({ batchActive: 1, trackQrCode: 1 });
    await fillIn(screen, '5', '', 'B1');
    await screen.showAgain(aBody({ inventorySts: 'BAD' }));
    // The new line tracks neither batch nor LPN, so six fields are left. The half-filled 5 and B1
    // are gone, and the status comes from the line itself.
    expect(shown(screen)).toEqual(['', 'Case', '', '', '', 'Damaged']);
    expect(await fillIn(screen, '5', '', 'L2', '', '', '')).toEqual(
      captions.filter(caption => !/Batch|LPN/.test(caption)),
    );
    await screen.press('Enter');
    expect(screen.results).toHaveLength(1);
  });

  it('begins with the largest unit, and then with the one in which he has counted the line', async () => {
    const screen = await open();
    await fillIn(screen, '5');
    // The cursor has moved on to the unit, where the arrow goes from the case up to the piece.
    await screen.press('ArrowUp');
    await fillIn(screen, '', 'L1', '', '', '', '');
    expect(screen.results).toMatchObject([{ chosenUnit: 'EA' }]);
    const units = [];
    // A unit chosen before is taken up again if the list still has it. With none, or with PL,
    // which is not among the units, the largest is used, here the case.
    for (const chosenUnit of ['EA', undefined, 'PL']) {
      await screen.showAgain({ ...aBody(), chosenUnit });
      units.push(...screen.values('Unit'));
    }
    // Its record has lost the pallet meanwhile.
    expect(units).toEqual(['Each', 'Case', 'Case']);
  });

  it('leads to what is missing, and takes it at once', async () => {
    const screen = await open({ expirationDateActive: 1 });
    await fillIn(screen, '5', '', 'L1', '', '', '', '');
    // The date is missed only when the actions are reached, and the cursor then goes back to it,
    // past the status.
    expect([screen.toast, screen.cursor]).toEqual(['Required', 'Expiration date']);
    await fillIn(screen, '20240230', '', '');
    // 30 February is no day, so eight digits alone are not enough. 2024 is a leap year, which is
    // why the 29th is accepted next.
    expect([screen.toast, screen.cursor]).toEqual(['Invalid datetime value', 'Expiration date']);
    await fillIn(screen, '20240229', '', '');
    expect([screen.toast, screen.results.length]).toEqual(['', 1]);
  });

  it('keeps the entries when the LPN cannot stand for all the goods', async () => {
    const screen = await open({ trackQrCode: 1, plQty: 24 });
    await fillIn(screen, '5', '', 'L1', '', '', '', 'LPN9', '');
    // The fault lies with the quantity, so the cursor goes there although the LPN was entered
    // last. All seven values stay, ready to be corrected.
    expect([screen.toast, screen.cursor]).toEqual([
      expect.stringContaining('less than one pallet'),
      'Quantity',
    ]);
    expect(shown(screen)).toEqual(['5', 'Case', 'L1', '', '', 'Good', 'LPN9']);
    expect(screen.results).toEqual([]);
  });

  it('empties the form on Reset, and keeps it when the actions are left without a choice', async () => {
    const screen = await open({ inventorySts: 'BAD' });
    await fillIn(screen, '5', '', 'L1', '', '', '');
    // The actions lie over the form; a click on the dark area beside them closes them without a
    // choice.
    document.querySelector<HTMLElement>('.cdk-overlay-dark-backdrop')!.click();
    await screen.wait();
    expect(shown(screen)).toEqual(['5', 'Case', 'L1', '', '', 'Damaged']);
    await screen.press('Enter');
    await screen.tap('Reset');
    // Reset clears even the unit and the status that the form had filled in itself.
    expect(shown(screen)).toEqual(['', '', '', '', '', '']);
    expect([screen.cursor, screen.results]).toEqual(['Quantity', []]);
    // Enter takes what a fresh form would hold, not the first of each list.
    await fillIn(screen, '5', '', 'L1', '', '', '');
    // Each and Good come first in their lists, so Case and Damaged show that the defaults of the
    // line were used.
    expect(shown(screen)).toEqual(['5', 'Case', 'L1', '', '', 'Damaged']);
  });

  // The keys become part of the test titles. Each way closes the actions without choosing one.
  const ways: Record<string, (screen: PageScreen) => unknown> = {
    Escape: screen => screen.press('Escape'),
    'the back key of the device': () => TestBed.inject(PageButtons).closeCover(),
    'a tap beside them': () => document.querySelector<HTMLElement>('.cdk-overlay-dark-backdrop')!.click(),
  };

  // Three ways, each with and without an LPN, make six cases, since the last field of the form
  // differs between the two.
  it.each(Object.keys(ways).flatMap(way => [1, 0].map(trackQrCode => [way, trackQrCode] as const)))(
    'the next item scanned takes the place of nothing once the actions were left by %s; with an LPN: %s',
    async (way, trackQrCode) => {
      const screen = await open({ trackQrCode });
      await fillIn(screen, '5', '', 'L1', '', '', '', ...(trackQrCode ? ['LPN9'] : []));
      const entered = shown(screen);
      await ways[way](screen);
      await screen.scan('K-80002');
      await screen.wait(1000);
      // The stray code is named in the message, but it neither overwrites the last field nor
      // submits the form.
      expect([shown(screen), screen.toast, screen.results]).toEqual([entered, 'Not taken: K-80002', []]);
    },
  );

  it('takes the right quantity, and no LPN, once a colleague has left less than was entered', async () => {
    const screen = await open({ trackQrCode: 1, openQty: 60 });
    await fillIn(screen, '5', '', 'L1', '', '', '', 'LPN9', '');
    // The refusal names the quantity, so the cursor goes there and the first digit replaces the
    // old 5.
    await screen.refuse(aBody({ trackQrCode: 1, openQty: 60 }), 'quantity');
    await screen.typeSlowly('2', 200);
    // The line has been read anew.
    await screen.refuse(aBody({ trackQrCode: 1, openQty: 30 }));
    await screen.typeSlowly('4', 200);
    // The second refusal arrives between the two digits. It must not start the field anew, or the
    // 4 would stand alone instead of making 24.
    expect(shown(screen).slice(0, 1)).toEqual(['24']);
  });

  it('a form that was refused can be submitted again from its last entry', async () => {
    const screen = await open({ trackQrCode: 1 });
    await fillIn(screen, '5', '', 'L1', '', '', '', 'LPN9', '');
    await screen.refuse(aBody({ trackQrCode: 1 }));
    // Without a named field the cursor returns to the last entry, so one scan and one Enter submit
    // the form again.
    expect(screen.cursor).toBe('Container Code/LPN');
    await fillIn(screen, 'LPN10', '');
    expect(screen.results).toHaveLength(2);
  });

  it('fills the expiration date when the manufacture date is complete, not before', async () => {
    const screen = await open({ daysToExpire: 10 });
    const dates = () => [...screen.values('Manufacture date'), ...screen.values('Expiration date')];
    await fillIn(screen, '5', '', 'L1');
    screen.type('20240101');
    await screen.wait();
    // All eight digits are there, but the field has not been left yet, so nothing is derived from
    // them.
    expect(dates()).toEqual(['20240101', '']);
    // The operator taps elsewhere.
    (document.activeElement as HTMLElement).blur();
    await screen.wait();
    // Ten days after 1 January is the 11th. Leaving the field derives it and moves the cursor on.
    expect([...dates(), screen.cursor]).toEqual(['20240101', '20240111', 'Expiration date']);

    await screen.tap('calendar_today');
    await screen.tap('15日');
    // A day picked from the calendar counts as a finished entry: the expiration date follows at
    // once, and the cursor goes on to it.
    expect([...dates(), screen.cursor]).toEqual(['20240115', '20240125', 'Expiration date']);

    await screen.tap('calendar_today');
    await screen.press('Escape');
    // Closing the calendar without a pick changes no date and gives the cursor back to the field
    // it belongs to.
    expect([...dates(), screen.cursor]).toEqual(['20240115', '20240125', 'Manufacture date']);
  });

  // A date derived from a lot goes when that lot goes; one that was entered stays. The long lot
  // begins with 45671205, which could be read as a day, but the whole text is not eight digits.
  // Entering a derived date again, even unchanged, makes it the operator's own, so the lot L7 then
  // removes neither date.
  it.each([
    ['a lot that is a date', ['Lot: 20240115'], ['20240115', '20240125']],
    ['a lot that only begins like one', ['Lot: 456712058899'], ['', '']],
    ['another lot in its place', ['Lot: 20240115', 'Lot: L7'], ['', '']],
    ['dates entered before', ['Manufacture date: 20240101', 'Lot: 456712058899'], ['20240101', '20240111']],
    [
      'the same dates entered since',
      ['Lot: 20240115', 'Manufacture date: 20240115', 'Lot: L7'],
      ['20240115', '20240125'],
    ],
    ['one date entered since', ['Lot: 20240115', 'Expiration date: 20240130', 'Lot: L7'], ['', '20240130']],
  ])('keeps no date that only an earlier lot has filled: %s', async (_, entered, dates) => {
    const screen = await open({ daysToExpire: 10 });
    await enter(screen, ...entered);
    expect([...screen.values('Manufacture date'), ...screen.values('Expiration date')]).toEqual(dates);
  });

  // The lot gives the 15th and, ten days later, the 25th; the operator then sets the expiration to
  // the 30th.
  const corrected = ['Lot: 20240115', 'Expiration date: 20240130'];

  // An entered date outranks a derived one. With the 16th as day of manufacture the expiration
  // would be the 26th, yet the 30th stays. In the last case the entered 1 January also stands
  // against the lot of the 15th, so the expiration remains the 11th.
  it.each([
    ['Enter on the day of manufacture', [...corrected, 'Manufacture date: '], ['20240115', '20240130']],
    ['the same lot again', [...corrected, 'Lot: 20240115'], ['20240115', '20240130']],
    ['another day', [...corrected, 'Manufacture date: 20240116'], ['20240116', '20240130']],
    ['a later lot', ['Expiration date: 20240130', 'Lot: 20240115'], ['20240115', '20240130']],
    ['a later day', ['Expiration date: 20240130', 'Manufacture date: 20240115'], ['20240115', '20240130']],
    ['a lot of another day', ['Manufacture date: 20240101', 'Lot: 20240115'], ['20240101', '20240111']],
  ])('keeps the dates that were entered, whatever follows from %s', async (_, entered, dates) => {
    const screen = await open({ daysToExpire: 10 });
    await enter(screen, ...entered);
    expect([...screen.values('Manufacture date'), ...screen.values('Expiration date')]).toEqual(dates);
  });

  it('fills the dates afresh with the next form, and when a scan that belongs elsewhere was taken back', async () => {
    const screen = await open({ daysToExpire: 10 });
    await enter(screen, ...corrected);
    await screen.showAgain(aBody({ daysToExpire: 10 }));
    // The fresh form forgets that a date was corrected before. LPN7 is taken back from the date
    // field and must not count as an entry there, so the second lot can still move the expiration
    // from the 11th to the 12th of February.
    await enter(screen, 'Lot: 20240201', 'Expiration date: LPN7', 'Lot: 20240202');
    expect(screen.values('Expiration date')).toEqual(['20240212']);
  });

  it('asks for the labels of one lot again, whatever the form holds', async () => {
    const screen = await open();
    await screen.tap('Receiving history');
    const cells = [...document.querySelectorAll('receiving-history td')].map(cell => cell.textContent.trim());
    const facts = cells.filter(text => !text.endsWith('Print'));
    // The first lot has a rest, so its two amounts share a row: 2 PL and 5 CS. The cells of the
    // print buttons are filtered out above.
    expect(facts).toEqual(['L1', '2\n5', 'PL\nCS', 'L2', '3', 'CS']);
    await screen.tap('Print');
    // Only the containers of the tapped lot are reported, and the empty form does not stand in the
    // way.
    expect(screen.results).toEqual([{ operation: 'PRINT', receiptContainerListToPrint: [{ id: 7 }] }]);
    await screen.tap('Receiving operation');
    expect(screen.cursor).toBe('Quantity');
  });

  // The field is the one reached before the history was opened: the lot after quantity and unit,
  // the unit after the quantity alone.
  it.each([
    ['Lot', ['5', '']],
    ['Unit', ['5']],
  ])('the cursor comes back from the history to where it was: %s', async (caption, entered) => {
    const screen = await open();
    await fillIn(screen, ...entered);
    await screen.tap('Receiving history');
    await screen.tap('Receiving operation');
    expect(screen.cursor).toBe(caption);
  });

  it('the cursor comes back to the lot also when the Tab key has led past the quantity to the history', async () => {
    const screen = await open();
    await fillIn(screen, '5', '');
    // A key event made by a script does not move the focus, so touching the quantity stands in for
    // what the Tab key would do. The form must then return to the lot, not to the field merely
    // passed.
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }));
    screen.touch('Quantity');
    await screen.tap('Receiving history');
    await screen.tap('Receiving operation');
    expect(screen.cursor).toBe('Lot');
  });
});
