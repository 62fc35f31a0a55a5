/*
 * Drives the picking list pages through a simulated screen and checks what the operator sees and
 * what the flow receives. Most cases open a page with rows, act by tap, key or scan, and then
 * compare the visible rows, the cursor and page.results, which gathers the choices handed on. The
 * last group adds a scripted server, since choosing a detail there may first have to take it from
 * the pool or from a colleague.
 */
import { EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { range } from 'es-toolkit';
import { PageButtons } from '@core/host/page-buttons';
import { Refusal } from '@core/records/reply';
import { openTemplateStore } from '@templates/store/template-store-collection';
import { ListScreen } from '@testing/list-screen';
import { PageScreen } from '@testing/page-screen';
import { ScriptedServer } from '@testing/scripted-server';
import {
  OrlendGroupedPickingShipmentListPage,
  OrlendGroupedPickingTaskListPage,
  OrlendGroupedShipmentListPage,
  OrlendLoadListPage,
  OrlendPickingTaskListPage,
  OrlendShipmentListPage,
  OrlendTaskListingPrefSelectionPage,
} from './list-pages';

const list = new ListScreen();

const taskCompleteOptions = [
  { name: 'Finished', value: true },
  { name: 'Not finished', value: false },
];

/**
 * The template store is opened after the page, in the environment injector of the current TestBed,
 * so it has to be repeated for each test.
 */
async function open(type: Parameters<typeof PageScreen.open>[0], listData: object[], more?: object) {
  const page = await PageScreen.open(type, { listData, taskCompleteOptions, ...more });
  openTemplateStore(TestBed.inject(EnvironmentInjector));
  return page;
}

const shipments = (count: number) => range(1, count + 1).map(number => ({ code: `S${number}` }));

it('tells of each shipment whether it is finished and in which phase it is picked', async () => {
  await open(OrlendShipmentListPage, [
    { code: 'S1', trailerPlate: 'HB 1', loadIdStr: '7', totalCases: 0, twoPhaseFlag: 1, hasTransitLoc: 'Y' },
    { code: 'S2', taskStatus: '900', twoPhaseFlag: '1', hasTransitLoc: 'y' },
    { code: 'S3', taskStatus: 900, taskCompleted: true, twoPhaseFlag: '2', hasTransitLoc: 'Y' },
  ]);
  // S1 shows that a total of 0 is printed and not left blank, and that the flag counts as a number
  // as well as a string. The lower-case 'y' of S2 does not count as a transit location, so it
  // stays in the first phase. For S3 the flag '2' means one phase, whatever hasTransitLoc says.
  expect(list.rows).toEqual([
    'S1 | HB 1 | 7 | 0 | Not finished | The second of two phases | check',
    'S2 |  |  |  | Not finished | The first of two phases | ',
    'S3 |  |  |  | Finished | One phase | ',
  ]);
});

it('sends him to where the goods of a group lie now', async () => {
  const group = { itemName: 'Squid', convertedFromQty: '5CS', fromLoc: 'A-01', fromTransitLoc: 'T-01' };
  await open(OrlendGroupedPickingTaskListPage, [
    { ...group, twoPhaseFlag: '1' },
    { ...group, twoPhaseFlag: '1', fromTransitLoc: '' },
    { ...group, twoPhaseFlag: '0' },
  ]);
  const places = () => list.rows.map(row => row.split(' | ')[3]);
  // The transit location wins only in the first row, where the flag is '1' and the location is
  // filled; an empty one or the flag '0' falls back to fromLoc.
  expect(places()).toEqual(['T-01', 'A-01', 'A-01']);
  // All three rows have the same fromLoc, so T-01 can move to the end only if the sort uses the
  // place that is shown.
  list.sortBy('From location');
  expect(places()).toEqual(['A-01', 'A-01', 'T-01']);
});

describe('column filters', () => {
  // The open bracket would break a filter that took the text as a regular expression, and the
  // small a shows that case matters.
  const rows = [
    { code: 'A(1', loadIdStr: '51', taskCompleted: false },
    { code: 'A(2', loadIdStr: '52', taskCompleted: true },
    { code: 'a(3', taskCompleted: false },
    { code: 'A(4', loadIdStr: '52' },
  ];

  it('hold together, over new rows too, until each is reset', async () => {
    const page = await open(OrlendShipmentListPage, rows);
    await page.tap('Shipment code');
    expect(page.cursor).toBe('Shipment code is like');
    await page.scan('A(');
    expect([list.codes, list.cursor]).toEqual([['A(1', 'A(2', 'A(4'], 'A(1']);

    await page.tap('Status');
    await page.press('ArrowDown');
    await page.tap('Not finished');
    // A(2 is finished and A(4 has no taskCompleted at all; a missing value does not pass as 'Not
    // finished'.
    expect([list.codes, list.filtered]).toEqual([['A(1'], ['Shipment code', 'Status']]);
    await page.showAgain({ listData: [{ code: 'A(5', taskCompleted: false }, ...rows] });
    expect(list.codes).toEqual(['A(5', 'A(1']);

    await page.tap('Shipment code');
    expect(page.values('Shipment code is like')).toEqual(['A(']);
    await page.tap('Reset');
    await page.tap('Search');
    // With the code filter gone, a(3 comes back, while the status filter still holds back A(2 and
    // A(4.
    expect([list.codes, list.filtered]).toEqual([['A(5', 'A(1', 'a(3'], ['Status']]);

    await page.tap('Load id');
    page.type('51');
    // The text was typed without Enter, yet closing the cover applies it. The empty results show
    // that filtering hands nothing to the flow.
    expect(TestBed.inject(PageButtons).closeCover()).toBe(true);
    await page.wait();
    expect([list.codes, page.results]).toEqual([['A(1'], []]);
  });

  it('hold for whoever comes back, and so does the order', async () => {
    const listData = range(10, 40).map(id => ({ id, idStr: `${id}` }));
    // The same body object serves both openings, so what the first list notes in listPagination
    // and cameFrom is there for the second.
    const body = { listData, listPagination: {}, cameFrom: {} };
    const page = await open(OrlendLoadListPage, listData, body);
    await page.tap('Load id');
    await page.scan('2');
    for (let taps = 0; taps < 2; taps++) list.sortBy('Load id');
    for (const key of ['PageDown', 'ArrowDown', 'Enter'] as const) await page.press(key);
    const seen = list.codes;
    await page.goTo(OrlendLoadListPage, body);
    expect([list.codes, list.filtered, list.cursor]).toEqual([seen, ['Load id'], '22']);
  });

  it.each([
    ['Load id', 'idStr', OrlendGroupedShipmentListPage],
    ['Load id', 'idStr', OrlendLoadListPage],
    ['Shipment code', 'code', OrlendGroupedPickingShipmentListPage],
  ])('open from the label "%s", and only a tap beside it sorts by %s', async (header, field, type) => {
    // The codes are out of order on purpose: after the filter 52 still stands before 51, which
    // proves that the tap on the label did not sort.
    const codes = ['52', '60', '51'];
    const page = await open(
      type,
      codes.map(code => ({ [field]: code })),
    );
    await page.tap(header);
    await page.scan('5');
    expect(list.codes).toEqual(['52', '51']);
    list.sortBy(header);
    expect(list.codes).toEqual(['51', '52']);
  });
});

describe('with keys alone', () => {
  it('the cursor waits on the first open row, however far down, and the Enter of a scan chooses nothing', async () => {
    // Status 900 closes the first twenty rows, so I20 is the first that can be chosen.
    const groups = range(30).map(at => ({ itemName: `I${at}`, taskStatus: at < 20 ? 900 : 100 }));
    const page = await open(OrlendGroupedPickingTaskListPage, groups);
    expect(list.cursor).toBe('I20');
    await page.scan('A-01-01');
    await page.press('ArrowUp');
    await page.press('Enter');
    // ArrowUp leads onto I19, which is closed: the cursor may stand there, but Enter does not
    // choose it.
    expect([list.cursor, page.results]).toEqual(['I19', []]);
    // The new list starts at I25 and is open throughout, so the cursor begins there and one step
    // down reaches I26.
    await page.showAgain({ listData: groups.slice(25) });
    await page.press('ArrowDown');
    await page.press('Enter');
    expect(page.results).toEqual([[groups[26]]]);
  });

  it('a list opens on the page where it was left, and notes the page of the next choice', async () => {
    const listPagination = { pageIndex: 1, pageSize: 7 };
    const page = await open(OrlendShipmentListPage, shipments(16), { listPagination });
    // Page index 1 with seven rows a page skips S1 to S7. PageDown then leads to index 2, which
    // begins with S15, and the choice writes that index back into the object that was passed in.
    expect(list.cursor).toBe('S8');
    await page.press('PageDown');
    await page.press('Enter');
    expect([page.results, listPagination.pageIndex]).toEqual([[[{ code: 'S15' }]], 2]);
  });

  it('a preference whose lists could not be read is chosen again by the next Enter', async () => {
    const page = await open(OrlendTaskListingPrefSelectionPage, [{ name: '拣货别' }]);
    await page.press('Enter');
    await page.press('Enter');
    // The first choice must not lock the list, or the operator would be stuck on this page after a
    // failed read.
    expect(page.results).toHaveLength(2);
  });
});

describe('the details of a group', () => {
  // Flag and transit location together mark goods that wait for the second phase; such a detail
  // may be taken over from a colleague.
  const waiting = { twoPhaseFlag: '1', fromLoc: 'A-01', fromTransitLoc: 'T-01' };

  async function openWith(given: object) {
    const detail = { id: 7, status: 100, itemName: 'Squid', convertedFromQty: '2CS', ...given };
    const body = { pickedShipment: { code: 'S1', dock: 'D2' }, pickingTaskDetailList: [detail] };
    // The detail is returned as well because the component changes that very object, and the tests
    // look at it afterwards.
    return {
      detail,
      page: await PageScreen.open(OrlendPickingTaskListPage, body),
      server: new ScriptedServer(),
    };
  }

  it.each([
    ['a free one is taken', {}, 1],
    ['his own goes on at once', { assignedUser: 'l.chen' }, 0],
    ['one on a transit location is taken over', { assignedUser: 'k.novak', ...waiting }, 1],
  ])('%s', async (_, given, calls) => {
    const { page, server, detail } = await openWith(given);
    await page.press('Enter');
    // With calls at 0 the expected array is empty, so the same line also proves that his own
    // detail costs no request.
    expect(server.got('acquireTask')).toEqual(Array(calls).fill({ taskDetailId: 7, userCode: 'l.chen' }));
    expect(page.results[0]).toBe(detail);
    expect(detail).toMatchObject({ assignedUser: 'l.chen' });
  });

  it('any other of a colleague is left to him', async () => {
    const { page, server } = await openWith({ assignedUser: 'k.novak', twoPhaseFlag: '1' });
    await page.press('Enter');
    expect(page.dialog).toContain('already been assigned to user k.novak');
    await page.tap('OK');
    // The detail has the flag but no transit location, so it is not waiting; it is turned down
    // before any request goes out.
    expect([server.calls, page.results]).toEqual([[], []]);
  });

  it('one that the server refuses keeps its holder, and the list waits for another choice', async () => {
    const { page, server } = await openWith({ assignedUser: 'k.novak', ...waiting });
    server.answer('acquireTask', new Refusal('Task is locked'));
    await page.press('Enter');
    expect([page.toast, page.results]).toEqual(['Task is locked', []]);
    // The user in the row is still k.novak, so the detail is changed only after the server has
    // agreed.
    expect(list.rows).toEqual(['k.novak | Not finished | T-01 | Squid | 2CS | check']);
    expect(page.facts).toMatchObject({ 'Shipment code': 'S1', Dock: 'D2' });
    // Meant as a second try it would take the row that now stands in that place.
    await page.press('Enter');
    // This Enter merely clears the message; the next one chooses again, and this time the detail
    // is handed on.
    expect([page.toast, page.results]).toEqual(['', []]);
    await page.press('Enter');
    expect(page.results).toHaveLength(1);
  });
});
