/*
 * Drives the two verification pages as an operator would, by scanning, typing and tapping, and
 * looks at the cursor, the message and the results handed on. Each test opens a page on a line
 * from aLine, and where the server matters a ScriptedServer gives the prepared answers in turn.
 * The pick tests come first, then one shared by both pages, then the putaway with its overrides,
 * partial quantities and lost replies.
 */
import { Refusal, Unanswered } from '@core/records/reply';
import type { TaskDetail } from '@projects/warehouse/records';
import { PageScreen } from '@testing/page-screen';
import { ScriptedServer } from '@testing/scripted-server';
import { PickingVerificationPage, PutawayVerificationPage } from './verification-pages';

/**
 * A flag of 1 wants the entry made, 0 locks it on the expected value, and undefined leaves it open
 * but optional. The given values are spread last, so an explicit undefined replaces a default too.
 * With fromQty 20 and csQty 10 the form shows 2 cases.
 */
const aLine = (given: Partial<TaskDetail>): TaskDetail => ({
  ...{ id: 7, status: 100, itemCode: 'COD', fromLoc: 'A-01', toLoc: 'B-02', fromLPN: 'L1' },
  ...{ totalQty: 40, fromQty: 20, csQty: 10 },
  ...{ verifyItem: 0, verifyLocation: 0, verifyQuantity: 0, verifyLpn: 0, verifyCartPos: 0, ...given },
});

const failedOn = (field: string) => `Task execution verification failed on field ${field}.`;

async function reset(page: PageScreen): Promise<void> {
  await page.tap('Reset');
  await page.tap('Yes');
}

describe('the pick of a task line', () => {
  const open = (taskDetail: TaskDetail) => PageScreen.open(PickingVerificationPage, { taskDetail });

  it('leads through the entries that the line asks for, and checks the LPN before the quantity', async () => {
    // Some of the goods are on another pallet already: the rest is still picked from this one.
    const page = await open(aLine({ verifyLocation: 1, verifyQuantity: 1, verifyLpn: 1, currentLPN: 'L2' }));
    expect(page.cursor).toBe('From locationA-01');
    await page.scan('A-01');
    expect(page.cursor).toBe('Quantity(2Case)');
    await page.scan('3');
    // Both the 3 and the L2 are wrong by now, yet the LPN is reported first. L2 is the currentLPN
    // of the line, which a putaway would accept and a pick does not.
    await page.scan('L2');
    expect([page.toast, page.cursor]).toEqual([failedOn('LPN'), 'LPNL1']);
    await page.scan('L1');
    expect([page.toast, page.cursor]).toEqual([failedOn('Quantity'), 'Quantity(2Case)']);
    await page.scan('2');
    await page.press('Enter');
    expect(page.results).toEqual([{ quantity: 20 }]);
  });

  it('goes on refusing a place whose label is read twice, until another comes', async () => {
    const page = await open(aLine({ verifyLocation: 1 }));
    // The second reading of A-02 must be refused like the first, not passed over as a repetition.
    for (const place of ['A-02', 'A-02']) {
      await page.scan(place);
      expect([page.toast, page.cursor]).toEqual([failedOn('From location'), 'From locationA-01']);
    }
    // One typed letter is enough to take the old message away.
    page.type('A');
    await page.wait();
    expect(page.toast).toBe('');
  });

  it.each(['A-01', 'COD'])('takes the place "%s" also where it is read before the item', async fromLoc => {
    const page = await open(aLine({ fromLoc, verifyItem: 1, verifyLocation: 1 }));
    // The place is read before the item and once more after it. With "COD" for both, the same code
    // comes three times and still has to fill both entries.
    for (const code of [fromLoc, 'COD', fromLoc]) {
      await page.scan(code);
      await page.wait(600);
    }
    expect([page.values('Item codeCOD'), page.values(`From location${fromLoc}`)]).toEqual([
      ['COD'],
      [fromLoc],
    ]);
  });

  it('leads a place that is called like its item to its own entry, from the quantity', async () => {
    const page = await open(aLine({ fromLoc: 'COD', verifyItem: 1, verifyLocation: 1, verifyQuantity: 1 }));
    // The first COD is for the item and B-07 for the place, which leaves the cursor at the
    // quantity. The last COD must then replace B-07 and not be taken for a number.
    for (const code of ['COD', 'B-07', 'COD']) {
      await page.scan(code);
      await page.wait(2500);
    }
    expect([page.values('From locationCOD'), page.toast]).toEqual([['COD'], '']);
  });

  it('starts afresh when it is shown again for the loose eaches of the same record', async () => {
    const taskDetail = aLine({ fromQty: 25, verifyItem: 1, verifyQuantity: 1 });
    const page = await open(taskDetail);
    await page.scan('cod');
    await page.press('Enter');
    // The same object is changed in place, so the page cannot tell by identity that the work is
    // new. Of 25 eaches, 2 cases of 10 went first, which is the 20 in the results, and 5 loose
    // ones remain.
    taskDetail.fromQty = 5;
    await page.showAgain({ taskDetail });
    expect([page.cursor, ...page.values('Item codeCOD'), ...page.values('Quantity(5Each)')]).toEqual([
      'Item codeCOD',
      '',
      '5',
    ]);
    await page.scan('cod');
    await page.press('Enter');
    expect(page.results).toEqual([{ quantity: 20 }, { quantity: 5 }]);
  });

  it.each([
    ['takes the bar code of the item', aLine({ barcodes: [{ barcode: '4000' }] }), '', [{ quantity: 20 }]],
    ['refuses a bar code of no item', aLine({}), failedOn('Item code'), []],
    ['says that it cannot ask for bar codes', new Unanswered('No network'), 'No network', []],
    ['says why the server does not tell its bar codes', new Refusal('Busy'), 'Busy', []],
  ])(
    '%s where the list has brought none, and asks again at the next try',
    async (_, answer, toast, results) => {
      const page = await open(aLine({ verifyItem: 1 }));
      const server = new ScriptedServer();
      // The first request gets the answer of the row, the next one a line that has the bar code.
      server.answer('getPutawayTaskDetailById', answer, aLine({ barcodes: [{ barcode: '4000' }] }));
      await page.scan('4000');
      expect([page.toast, page.results]).toEqual([toast, results]);
      if (toast) await page.answerMessage();
      // The scanned 4000 still stands in its entry, so Enter alone has it checked again.
      await page.press('Enter');
      expect(page.results.at(-1)).toEqual({ quantity: 20 });
    },
  );

  it('takes a quantity by scan that is also the number of a position which nobody checks', async () => {
    // The 2 could mean two cases or cart position 2. The position is locked, so the number belongs
    // to the quantity and gives 20 eaches.
    const page = await open(aLine({ verifyQuantity: 1, pickingCartPos: '2' }));
    await page.scan('2');
    expect([page.toast, page.results]).toEqual(['', [{ quantity: 20 }]]);
  });

  it('lets a cart position stay empty where the line has none, and asks for no LPN that the goods do not have', async () => {
    // The line wants a position and an LPN checked but has neither: the position may be confirmed
    // empty, and the LPN is skipped. Since the quantity is not verified, 1 case passes where 2 are
    // expected.
    const page = await open(
      aLine({ verifyCartPos: 1, verifyLpn: 1, fromLPN: undefined, verifyQuantity: undefined }),
    );
    await page.scan('1');
    expect(page.cursor).toBe('Cart position');
    await page.press('Enter');
    expect(page.results).toEqual([{ quantity: 10 }]);
  });

  it('shows after Reset what the locked entries expect, and nothing in the others', async () => {
    const page = await open(
      aLine({ verifyQuantity: 1, verifyLpn: undefined, verifyCartPos: undefined, pickingCartPos: '3' }),
    );
    await reset(page);
    const captions = ['Item codeCOD', 'Quantity(2Case)', 'LPNL1', 'Cart position3'];
    // The item has flag 0 and keeps its value, while the quantity with 1 and the LPN with
    // undefined are emptied. The cart position keeps its 3 although its flag is undefined, because
    // a pick treats a missing flag there like 0.
    expect(captions.flatMap(caption => page.values(caption))).toEqual(['COD', '', '', '3']);
  });
});

it.each([PickingVerificationPage, PutawayVerificationPage])(
  'a form names the lot with the item',
  async type => {
    const lines = [aLine({ itemName: 'Cod', lot: 'LOT-A' }), aLine({ itemName: 'Cod' })];
    const page = await PageScreen.open(type, { taskDetail: lines[0] });
    expect(page.facts['Item name']).toBe('Cod, LOT-A');
    // The second line has the same item without a lot, so LOT-A must not linger from the first.
    await page.showAgain({ taskDetail: lines[1] });
    expect(page.facts['Item name']).toBe('Cod');
  },
);

describe('the putaway of a task line', () => {
  const OVERRIDE = 'overridePutaway';

  // The returned line is the very object that the page works on. An override writes its toLoc, so
  // the tests can read the new location from it.
  async function open(given: Partial<TaskDetail>, more = {}) {
    const line = aLine(given);
    const page = await PageScreen.open(PutawayVerificationPage, { taskDetail: line, ...more });
    return { line, page, server: new ScriptedServer() };
  }

  it('wants a verified quantity typed, and expects what a replenishment has picked', async () => {
    // The expectedQty of 30 goes before the fromQty of 0 and makes 3 cases. Unlike a pick, a
    // putaway does not offer a quantity that has to be verified, hence the empty entry.
    const { page } = await open({ fromQty: 0, verifyQuantity: 1 }, { expectedQty: 30 });
    expect([page.cursor, ...page.values('Quantity(3Case)')]).toEqual(['Quantity(3Case)', '']);
    await page.scan('3');
    expect(page.results).toEqual([{ quantity: 30 }]);
  });

  it('takes the label of the pallet onto which the goods were picked', async () => {
    // L9 is the currentLPN, which verification swaps for the fromLPN L1 before it compares.
    const { page } = await open({ verifyLpn: 1, currentLPN: 'L9' });
    await page.scan('L9');
    expect([page.toast, page.results]).toEqual(['', [{ quantity: 20 }]]);
  });

  it('hands on an optional quantity as entered, and nothing when it is empty', async () => {
    const { page } = await open({ verifyQuantity: undefined });
    await page.scan('1');
    await reset(page);
    // The first result came from the scan of 1 case. After the reset the quantity is empty, and
    // this submission fails without adding a second result.
    await page.tap('Submit');
    expect([page.results, page.toast]).toEqual([[{ quantity: 10 }], failedOn('Quantity')]);
  });

  it('asks whether another location is meant when all else is right, and sends the line there after "Yes"', async () => {
    const { line, page, server } = await open({ verifyLocation: 1, verifyQuantity: 1, verifyLpn: 1 });
    // The place b-02 differs from the planned B-02 in case alone and still counts as another one.
    // The wrong LPN is reported before any question is asked, since the location is checked after
    // it.
    for (const code of ['b-02', '1', 'L9']) await page.scan(code);
    expect([page.toast, page.dialog]).toEqual([failedOn('LPN'), '']);
    await page.scan('L1');
    await page.tap('Yes');
    expect(server.got(OVERRIDE)).toEqual([{ taskDetailId: 7, locationCode: 'b-02', qty: 10 }]);
    expect([line.toLoc, page.facts['To location'], page.results]).toEqual([
      'b-02',
      'b-02',
      [{ quantity: 10 }],
    ]);
  });

  it.each<[string, Partial<TaskDetail>]>([
    ['another shelf than the planned one', { toLoc: 'B-02' }],
    ['a shelf where none was planned', { toLoc: undefined }],
  ])('asks about %s also where the place need not be entered', async (_, planned) => {
    const { line, page, server } = await open({ verifyLocation: undefined, ...planned });
    // The quantity was filled in beforehand, so the place is all that he has to give, and the full
    // 20 eaches go there.
    await page.scan('C-09');
    await page.tap('Yes');
    expect(server.got(OVERRIDE)).toMatchObject([{ locationCode: 'C-09' }]);
    expect([line.toLoc, page.results]).toEqual(['C-09', [{ quantity: 20 }]]);
  });

  it.each<Partial<TaskDetail>>([
    { toLoc: undefined },
    { toLoc: '   ' },
    { toLoc: undefined, verifyItem: undefined, verifyQuantity: undefined },
  ])(
    'asks for the place alone where none is planned, and for another one after a refusal: %o',
    async given => {
      const { line, page, server } = await open(given);
      expect(page.cursor).toBe('To location');
      await page.press('Enter');
      await page.answerMessage();
      await page.scan('C-09');
      await page.tap('Yes');
      // The line now has C-09 as its toLoc and is marked isUnplanned. That mark keeps the entry
      // open for C-10, though the flag of the location would lock it now that a place is set.
      await page.refuse({ taskDetail: line }, 'toLoc');
      await page.scan('C-10');
      await page.tap('Yes');
      expect([server.got(OVERRIDE), page.results]).toMatchObject([
        [{ locationCode: 'C-09' }, { locationCode: 'C-10' }],
        [{ quantity: 20 }, { quantity: 20 }],
      ]);
    },
  );

  it.each<Partial<TaskDetail>>([{ verifyLocation: 1 }, { verifyCartPos: 1 }])(
    'takes the label of the shelf first where none was planned, and a part of the goods: %o',
    async checked => {
      const unchecked = { verifyItem: undefined, verifyQuantity: undefined, verifyLpn: undefined };
      const { line, page } = await open({ toLoc: undefined, ...unchecked, ...checked });
      // The place is asked for even where its flag is 0, because the line has none to show.
      expect(page.cursor).toBe('To location');
      for (const code of ['C-09', '1', 'L1']) await page.scan(code);
      await page.tap('Yes');
      expect([line.toLoc, page.results, page.toast]).toEqual(['C-09', [{ quantity: 10 }], '']);
      await page.refuse({ taskDetail: line }, 'toLoc');
      // After the refusal the caption names C-09, the place he chose, and the cursor is back on it
      // for another.
      expect(page.cursor).toBe('To locationC-09');
    },
  );

  it('takes no label of the goods for the shelf, whichever is read first, where no place was planned', async () => {
    const barcodes = [{ barcode: '4000' }];
    const { line, page } = await open({
      ...{ toLoc: undefined, verifyLocation: 1, verifyItem: undefined, verifyQuantity: undefined, barcodes },
    });
    // The bar code 4000 belongs to the item. It is turned down while the place is awaited, and
    // again at the quantity, where it could pass for a number.
    for (const [code, cursor] of [
      ['4000', 'To location'],
      ['C-09', 'Quantity(2Case)'],
      ['4000', 'Quantity(2Case)'],
    ]) {
      await page.scan(code);
      await page.wait(2500);
      expect([code, page.toast, page.cursor]).toEqual([
        code,
        code === '4000' ? 'Not taken: 4000' : '',
        cursor,
      ]);
    }
    await page.answerMessage();
    await page.press('Enter');
    await page.tap('Yes');
    expect([line.toLoc, page.results]).toEqual(['C-09', [{ quantity: 20 }]]);
  });

  it('takes another part where he has put the first, where no place was planned', async () => {
    const { line, page } = await open({ toLoc: undefined, verifyQuantity: 1 });
    for (const code of ['C-09', '1']) await page.scan(code);
    await page.tap('Yes');
    // The copy carries both toLoc C-09 and isUnplanned. Because of that mark, 1 case of 2 passes
    // at C-09 without a second question, so "Yes" is not tapped again.
    await page.goTo(PutawayVerificationPage, { taskDetail: { ...line, fromQty: 20 } });
    for (const code of ['C-09', '1']) await page.scan(code);
    expect([page.results, page.toast]).toEqual([[{ quantity: 10 }, { quantity: 10 }], '']);
  });

  it('leaves some of the goods where he has sent them himself, at each try, and the planned shelf wants them all', async () => {
    const { page, server } = await open({ verifyLocation: 1, verifyQuantity: 1 });
    for (const code of ['B-02', '1']) await page.scan(code);
    expect(page.toast).toBe(failedOn('Quantity'));
    // 3 cases are 30 eaches, more than the 20 that are open. The quantity is therefore refused
    // before he is asked about C-09, and no dialog appears.
    await page.scan('3');
    page.touch('To locationB-02');
    await page.scan('C-09');
    await page.press('Enter');
    expect([page.toast, page.dialog]).toEqual([failedOn('Quantity'), '']);
    await page.scan('1');
    await page.tap('Yes');
    // This line comes without isUnplanned, so the page itself has to remember that C-09 was his
    // choice. One override in all is expected, for two results of 10.
    await page.refuse(
      { taskDetail: aLine({ verifyLocation: 1, verifyQuantity: 1, toLoc: 'C-09' }) },
      'toLoc',
    );
    await page.press('Enter');
    await page.press('Enter');
    expect([server.got(OVERRIDE).length, page.results]).toEqual([1, [{ quantity: 10 }, { quantity: 10 }]]);
  });

  // A number of milliseconds passes; "new unit": of two cases, 15 pieces are left.
  it.each<[string, deeds: (string | number)[], booked?: number]>([
    ['asks again for a number that is half typed as its unit changes', ['1', 700, 'new unit', 700, '2']],
    ['asks again for one that is typed before he can have seen that', ['new unit', 200, '1', 1500]],
    ['takes such a number where it is all that is left', ['1', 700, 'new unit', 700, '5'], 15],
    ['takes the number that is offered behind a label', ['X-7', 300, 'new unit', 600], 15],
    ['takes a part that he has typed with a look', ['new unit', 600, '3'], 3],
  ])('%s', async (_, deeds, booked) => {
    // 15 is no whole number of cases of 10, so the unit changes from Case to Each. A 1 that was
    // meant as a case would then book a single piece, unless the entry is asked for again.
    const { line, page } = await open({ verifyQuantity: undefined });
    await page.press('Enter');
    await page.showAgain({ taskDetail: line }, { field: 'quantity' });
    for (const deed of deeds)
      if (deed === 'new unit') await page.showAgain({ taskDetail: { ...line, fromQty: 15 } }, {});
      else if (typeof deed === 'number') await page.wait(deed);
      else page.type(deed);
    // An open message is answered first, so that the Enter below reaches the form.
    if (page.toast) await page.answerMessage();
    await page.press('Enter');
    expect([page.toast, page.cursor, ...page.values('Quantity(15Each)')]).toEqual([
      booked ? '' : 'Required',
      'Quantity(15Each)',
      `${booked ?? ''}`,
    ]);
    // The first result stems from the Enter before the deeds and is left out.
    expect(page.results.slice(1)).toEqual(booked ? [{ quantity: booked }] : []);
  });

  it.each([
    ['No', []],
    ['Yes', ['Location is full']],
  ])('keeps the location after "%s" and %o', async (answer, refusals) => {
    const { line, page, server } = await open({ verifyLocation: 1 });
    // The row with "No" prepares no answer, as the override is not sent then.
    server.answer(OVERRIDE, ...refusals.map(text => new Refusal(text)));
    await page.scan('C-09');
    await page.tap(answer);
    // After a refused override the message has to hold the server's reason as well as the failed
    // field.
    for (const text of [...refusals, failedOn('To location')]) expect(page.toast).toContain(text);
    expect([line.toLoc, page.cursor, page.results]).toEqual(['B-02', 'To locationB-02', []]);
  });

  it('does not let the planned location pass when an override has gone in unseen', async () => {
    const { page, server } = await open({ verifyLocation: 1 });
    const moved = aLine({ toLoc: 'C-09' });
    server.answer(OVERRIDE, new Error('No network'));
    // The reply to the override is lost and the first reading fails too, so it stays open where
    // the goods belong. The later readings tell of C-09.
    server.answer('getPutawayTaskDetailById', new Unanswered('No network'), moved, moved, moved);
    await page.scan('C-09');
    await page.tap('Yes');
    // B-02 was the planned place until then. The line is read again before the comparison, so B-02
    // now counts as another location and brings up the question.
    await page.scan('B-02');
    expect([page.facts['To location'], page.results]).toEqual(['C-09', []]);
    expect(page.dialog).toContain('Do you want to override location');
  });

  it('sends no goods unseen to where an override has led them, when the entry is emptied', async () => {
    const { page, server } = await open({ verifyLocation: undefined });
    server.answer(OVERRIDE, new Error('No network'));
    const moved = aLine({ toLoc: 'C-09' });
    server.answer('getPutawayTaskDetailById', new Unanswered('No network'), moved, moved);
    await page.scan('C-09');
    await page.tap('Yes');
    page.touch('To locationB-02');
    document.querySelector<HTMLInputElement>('[name=toLoc]')!.select();
    page.type('');
    // The first submission finds that the location has changed from B-02 to C-09, shows it and
    // hands on nothing. At the second he has C-09 in sight, and the empty entry stands for it.
    for (const results of [[], [{ quantity: 20 }]]) {
      await page.tap('Submit');
      expect([page.facts['To location'], page.results]).toEqual(['C-09', results]);
    }
  });
});
