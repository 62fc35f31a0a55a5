/*
 * Drives the four verification pages as an operator would, with scans, keys and taps, against a
 * scripted server. The tests compare three things: what the screen shows, which calls the server
 * got, and which results the page handed on. The pick of one detail and the puts are judged by
 * their calls, the pick of a group by its result, as it posts nothing itself. Answers given to the
 * server are used up in order, and a call beyond them succeeds.
 */
import { TestBed } from '@angular/core/testing';
import { Cursor } from '@core/input/cursor';
import { Refusal, Unanswered } from '@core/records/reply';
import type { PickingTaskDetail } from '@projects/warehouse/records';
import { PageScreen } from '@testing/page-screen';
import { ScriptedServer } from '@testing/scripted-server';
import {
  OrlendPickingGroupVerificationPage,
  OrlendPickingVerificationPage,
  OrlendTransitiveLocationGroupPutawayPage,
  OrlendTransitiveLocationPutawayPage,
} from './verification-pages';

type Given = Partial<PickingTaskDetail>;

/**
 * By default 24 of 48 eaches are open at 12 to a case, which is 2 of 4 Case. The given fields are
 * spread last and so win over the defaults. Each call makes a new object, which lets a test
 * compare a used detail with a fresh one.
 */
const aDetail = (given: Given = {}) => ({
  ...{ id: 7, status: 100, itemCode: 'COD', attribute1: '0304', fromLoc: 'A-01' },
  ...{ totalQty: 48, fromQty: 24, csQty: 12, ...given },
});

/**
 * The field is named by its label on the screen, so the same word serves for the toast and for the
 * cursor.
 */
const failedOn = (field: string) => `Task execution verification failed on field ${field}.`;

async function open(type: Parameters<typeof PageScreen.open>[0], body: object) {
  return { page: await PageScreen.open(type, body), server: new ScriptedServer() };
}

describe('the pick of one detail', () => {
  const CONFIRM = 'confirmPickingTaskDetail';
  const openPick = (taskDetail = aDetail()) =>
    open(OrlendPickingVerificationPage, { taskDetail, pickedTaskListingPref: 'ByOrder' });

  // The scan fills the location and moves on to the quantity, where the preset 2 waits. The first
  // Enter submits 2 Case as 24 eaches. The second must not book again, so one call and one result
  // are expected.
  it('takes a scan of the location and an Enter, and books the eaches once', async () => {
    const { page, server } = await openPick();
    expect(page.facts).toMatchObject({
      Location: 'A-01',
      'Total quantity': '4Case',
      'From quantity': '2Case',
    });
    // Some labels are padded.
    await page.scan('A-01 ');
    expect([page.cursor, ...page.values('Quantity')]).toEqual(['Quantity', '2']);
    await page.press('Enter');
    await page.press('Enter');
    expect(server.got(CONFIRM)).toEqual([
      { pickMethod: 'DEFAULT', qty: 24, taskDetailId: 7, pickedTaskListingPref: 'ByOrder' },
    ]);
    expect(page.results).toEqual([{}]);
  });

  // The code of the record may be padded or a number, while the scan is trimmed text. The cast
  // lets the number through the type of fromLoc.
  it.each(['A-01   ', 1012])('takes the label of a place that the server calls "%s"', async place => {
    const { page } = await openPick(aDetail({ fromLoc: place as string }));
    await page.scan(String(place).trim());
    await page.press('Enter');
    expect([page.toast, page.results]).toEqual(['', [{}]]);
  });

  // With 0 open the preset is 0 as well, and the status of 100 still counts as open, so 0 equals
  // what is left and the pick is confirmed with qty 0.
  it('finishes one of which nothing is left with an Enter', async () => {
    const { page, server } = await openPick(aDetail({ fromQty: 0 }));
    await page.scan('A-01');
    await page.press('Enter');
    expect([server.got(CONFIRM), page.results]).toMatchObject([[{ qty: 0 }], [{}]]);
  });

  // The location has to match in case too. In the second row the goods already stand on T-01, so
  // their first place is refused. Where both entries are wrong, as with B-02 and 1, the location
  // is named. 24 fails because it is read as cases, and 0 fails once the status is 900.
  it.each<[string, string, Given, string]>([
    ['a-01', '2', {}, 'Location'],
    ['A-01', '2', { twoPhaseFlag: '1', fromTransitLoc: 'T-01' }, 'Location'],
    ['B-02', '1', {}, 'Location'],
    ['A-01', '1', {}, 'Quantity'],
    ['A-01', '24', {}, 'Quantity'],
    ['A-01', '0', {}, 'Quantity'],
    ['A-01', '0', { fromQty: 0, status: 900 }, 'Quantity'],
    ['A-01', '-4', { fromQty: -4 }, 'Quantity'],
  ])('refuses "%s" and %s of %o, and waits at %s', async (location, quantity, given, field) => {
    const { page, server } = await openPick(aDetail(given));
    await page.scan(location);
    await page.scan(quantity);
    expect([page.toast, page.cursor, server.calls]).toEqual([failedOn(field), field, []]);
  });

  // The failed check sends the cursor to the location, and the right scan takes it on to the
  // quantity. The six seconds at the end give a late move of the cursor time to show itself.
  it('takes a correction while the toast still stands, and does not pull the cursor back later', async () => {
    const { page } = await openPick();
    await page.scan('B-02');
    await page.press('Enter');
    await page.scan('A-01');
    await page.press('Enter');
    expect([page.toast, page.results]).toEqual(['', [{}]]);
    await page.wait(6000);
    expect(page.cursor).toBe('Quantity');
  });

  // The fact is what is missing here, not an entry, so there is no field to lead the cursor to and
  // it stays at the quantity.
  it('says "Required" where the task has no location, and leaves the cursor alone', async () => {
    const { page } = await openPick(aDetail({ fromLoc: '' }));
    await page.scan('A-01');
    await page.press('Enter');
    expect([page.toast, page.cursor, page.results]).toEqual(['Required', 'Quantity', []]);
  });

  // Enter on the empty location moves on to the quantity, and there 01 could pass for a number. It
  // must not replace the preset 2: it is told as not taken, next to the message for the missing
  // location.
  it('leads back from an Enter too many, and still offers the quantity', async () => {
    const { page } = await openPick();
    await page.press('Enter');
    // As after an error, when the keyboard of the screen has gone down.
    TestBed.inject(Cursor).hideKeyboard();
    await page.scan('01');
    const told = 'Required\nNot taken: 01';
    expect([page.toast, page.cursor, ...page.values('Quantity')]).toEqual([told, 'Location', '2']);
    await page.wait(500);
    await page.scan('A-01');
    await page.press('Enter');
    expect(page.results).toEqual([{}]);
  });

  // A scanner may end a code with an Enter or send the characters alone. In the second case the
  // pause of 600 ms is what marks the end.
  describe.each([
    ['with an Enter', (page: PageScreen, code: string) => page.scan(code)],
    [
      'without',
      async (page: PageScreen, code: string) => {
        page.type(code);
        await page.wait(600);
      },
    ],
  ])('scanned at the quantity %s', (end, scan) => {
    // The cursor is already at the quantity when the right place is read. The code must go to the
    // location and leave the preset 2 alone, even for 12, which would be a valid number there.
    it.each([
      ['after an Enter too many', 'A-01', ''],
      ['after a wrong one', 'A-01', 'A-02'],
      ['also where it reads like a number', '12', '11'],
    ])('the place that is asked for goes to its entry %s', async (_, place, before) => {
      const { page } = await openPick(aDetail({ fromLoc: place }));
      await page.scan(before);
      expect(page.cursor).toBe('Quantity');
      await scan(page, place);
      // The one by hand is for the label.
      if (end === 'without') await page.press('Enter');
      expect([page.toast, page.cursor, ...page.values('Location'), ...page.values('Quantity')]).toEqual([
        ...['', 'Quantity'],
        ...[place, '2'],
      ]);
      // Putting the code in its entry does not submit. That takes one more Enter, so the operator
      // still confirms the quantity himself.
      expect(page.results).toEqual([]);
      await page.press('Enter');
      expect(page.results).toEqual([{}]);
    });

    // A-02 goes into the location entry, although it is wrong, because the cursor stands there.
    // A-03 arrives at the quantity, is not the place that is asked for, and so changes neither
    // entry.
    it('any other is told: it may be where the next goods are', async () => {
      const { page } = await openPick();
      for (const place of ['A-02', 'A-03']) await (place === 'A-02' ? page.scan(place) : scan(page, place));
      expect([page.toast, ...page.values('Location'), ...page.values('Quantity')]).toEqual([
        'Not taken: A-03',
        ...['A-02', '2'],
      ]);
    });
  });

  // One refusal is scripted, so the second confirm succeeds. Closing the message sends nothing,
  // which the count of 1 shows. It takes another Enter to book again.
  it('stays as it is after a refusal, and tries again', async () => {
    const { page, server } = await openPick();
    server.answer(CONFIRM, new Refusal('Location is frozen'));
    await page.scan('A-01');
    await page.press('Enter');
    expect([page.toast, page.results]).toEqual(['Location is frozen', []]);
    // A label that is read once more takes no message away.
    await page.scan('A-01');
    expect(page.toast).toBe('Location is frozen\nNot taken: A-01');
    await page.answerMessage();
    expect([page.toast, server.got(CONFIRM).length]).toEqual(['', 1]);
    await page.press('Enter');
    expect([server.got(CONFIRM).length, page.results]).toEqual([2, [{}]]);
  });

  // A lost connection leaves open whether the confirm was booked. The record is therefore read by
  // its id, and the last scripted answer shows it with nothing open and status 900. The second
  // Enter then finishes the pick without a second confirm, and tells the operator what was booked.
  it('does not pick again what went in while the network was away', async () => {
    const { page, server } = await openPick();
    server.answer(CONFIRM, new Error('No network'));
    server.answer(
      'getPickingTaskDetailById',
      aDetail(),
      new Unanswered('No network'),
      aDetail({ fromQty: 0, status: 900 }),
    );
    await page.scan('A-01');
    await page.press('Enter');
    expect([page.toast, page.results]).toEqual(['No network', []]);
    await page.answerMessage();
    await page.press('Enter');
    expect([server.got(CONFIRM).length, page.results]).toEqual([1, [{}]]);
    expect(page.toast).toBe('Booked: 24 Each, COD, A-01');
  });

  // "No" keeps both entries. "Yes" clears them, the preset quantity included. The last comparison
  // guards the detail that was passed in, which the form must not write to.
  it('empties its entries after "Yes", and leaves the record as it is', async () => {
    const detail = aDetail();
    const { page } = await openPick(detail);
    const entries = () => [...page.values('Location'), ...page.values('Quantity')];
    await page.scan('A-01');
    for (const [answer, left] of [
      ['No', ['A-01', '2']],
      ['Yes', ['', '']],
    ] as const) {
      await page.tap('Reset');
      await page.tap(answer);
      expect(entries()).toEqual(left);
    }
    expect(detail).toEqual(aDetail());
  });
});

describe('the pick of a group', () => {
  const whole = { partialFlag: false, partialQuantity: 0 };
  const part = { partialFlag: true, partialQuantity: 100 };
  // The group has 120 eaches at 10 to a case, so 12 Case. Of its three details the first belongs
  // to the user who is signed in and the second to nobody. The third is left to the test.
  const openGroup = (choice: object, given: Given = {}, colleague: Given = {}) => {
    const detailList = [{ assignedUser: 'l.chen' }, { assignedUser: '' }, colleague].map(aDetail);
    const groupedTaskDetail = {
      ...aDetail({ totalQty: 120, fromQty: 120, csQty: 10, ...given }),
      detailList,
    };
    return open(OrlendPickingGroupVerificationPage, { groupedTaskDetail, ...choice });
  };

  // The third row has the flag but no quantity and so behaves as a whole pick. For a part of 100,
  // an entry of 11 is more than was chosen but within the 120 that are open. Fractions of a case
  // pass, even where they make 2.5 eaches, but 0 and less do not.
  it.each([
    [whole, '12Case', '12', {}],
    [whole, '12Case', '11', undefined],
    [{ partialFlag: true, partialQuantity: 0 }, '12Case', '12', {}],
    [part, '10Case', '8', { partialConfirmedQty: 80 }],
    [part, '10Case', '11', { partialConfirmedQty: 110 }],
    [part, '10Case', '0.7', { partialConfirmedQty: 7 }],
    [part, '10Case', '0.25', { partialConfirmedQty: 2.5 }],
    [part, '10Case', '0', undefined],
    [part, '10Case', '-1', undefined],
  ])('with %o asks for %s, and answers %s with %o', async (choice, asked, entered, result) => {
    const { page } = await openGroup(choice);
    expect(page.facts['From quantity']).toBe(asked);
    await page.scan('A-01');
    await page.scan(entered);
    expect([page.results[0], page.toast]).toEqual([result, result ? '' : failedOn('Quantity')]);
  });

  // The third detail is given to someone else, and a whole pick stops while it is open. In the
  // second phase the transit location is A-01, so the same scan still fits and the assignment no
  // longer counts.
  it.each<[string, object, Given, number, boolean]>([
    ['stops a whole pick', whole, {}, 100, true],
    ['does not stop it once it is finished', whole, {}, 900, false],
    ['does not stop a partial pick', part, {}, 100, false],
    ['does not stop the second phase', whole, { twoPhaseFlag: '1', fromTransitLoc: 'A-01' }, 100, false],
  ])('a detail of a colleague %s', async (_, choice, given, status, stops) => {
    const { page } = await openGroup(choice, given, { assignedUser: 'm.berger', status });
    await page.scan('A-01');
    await page.press('Enter');
    expect(page.dialog.includes('already been assigned to another user')).toBe(stops);
    // The alert is awaited, so it has to be closed before the pick can end. The expectation below
    // then shows that closing it gives no result.
    if (stops) await page.tap('OK');
    expect(page.results).toHaveLength(stops ? 0 : 1);
  });
});

describe('the put on a transit location', () => {
  const PUT = 'putTaskOnTransitLocation';
  // The body that a put is expected to post: the signed-in user and the warehouse, with the detail
  // and the location as scanned.
  const put = (taskDetailId: number, locationCode: string) => ({
    ...{ userCode: 'l.chen', warehouseCode: 'WH1' },
    ...{ taskDetailId, locationCode },
  });

  // 30 is no whole number of cases, and although mpQty is 6 the page does not offer 5 MP. The
  // lower case of the scan must reach the server unchanged.
  it('counts one detail in cases or eaches, and sends the location in the case in which it was scanned', async () => {
    const taskDetail = aDetail({ fromQty: 30, mpQty: 6 });
    const { page, server } = await open(OrlendTransitiveLocationPutawayPage, { taskDetail });
    expect(page.facts['From quantity']).toBe('30Each');
    await page.scan('t-01');
    expect([server.got(PUT), page.results]).toEqual([[put(7, 't-01')], [{ phaseOneExecuted: true }]]);
  });

  // The scan fills the entry, but the required fact without a value stops the submit before
  // anything is sent.
  it('posts nothing when it is opened without a task', async () => {
    const { page, server } = await open(OrlendTransitiveLocationPutawayPage, {});
    await page.scan('T-01');
    expect([page.toast, server.calls]).toEqual(['Required', []]);
  });

  // The undefined answer lets the first put succeed and the refusal hits the second, so the third
  // is not sent. The message has to name what was booked before it failed, and the first record
  // keeps T-01. T-02 then goes out for all three, the first one again included.
  it('stops a group at a refusal; the next scan replaces the location and starts from the first', async () => {
    const groupedTaskDetail = { ...aDetail(), detailList: [1, 2, 3].map(id => aDetail({ id })) };
    const { page, server } = await open(OrlendTransitiveLocationGroupPutawayPage, { groupedTaskDetail });
    server.answer(PUT, undefined, new Refusal('Location is full'));
    await page.scan('T-01');
    expect(page.toast).toMatch(/Booked: 24 Each, COD, A-01 → T-01.*Location is full/s);
    expect([groupedTaskDetail.detailList[0].fromTransitLoc, page.results]).toEqual(['T-01', []]);
    await page.scan('T-02');
    expect(server.got(PUT)).toEqual([
      put(1, 'T-01'),
      put(2, 'T-01'),
      ...[1, 2, 3].map(id => put(id, 'T-02')),
    ]);
    expect(page.results).toEqual([{}]);
  });
});
