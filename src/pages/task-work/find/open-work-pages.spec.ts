/*
 * Checks the lists of open tasks and carts against a scripted search server: the query and
 * conditions a page sends, the rows it shows and reports, the page it stands on after turning or
 * coming back, and where the cursor lands. The server keeps a record of queries and counts. Its
 * failure and answering make requests fail or hang for as long as they are set, so the moment at
 * which a test sets and clears them decides which request is hit.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FlowRoute } from '@core/flow/flow-route';
import { write } from '@core/input/scans';
import { AppState } from '@core/state/app-state';
import { dialogComponents } from '@dialogs/dialog-components';
import type { WorkQuickFindComponent } from '@pagelets/quick-find/work-quick-find';
import { ListScreen } from '@testing/list-screen';
import type { PageScreen } from '@testing/page-screen';
import { QuickFindServer } from '@testing/quick-find-server';
import type { GeneratedPage } from '../../family/generated-page';
import * as pages from './open-work-pages';

const body = { currentTaskType: 'PICK', currentInternalTaskType: '', currentZone: 'A,B' };
const row = { code: 'T1', status: 100, assignedUser: 'l.chen', pickingCartCode: 'C1' };
const places = { fromLoc: 'A-01,A-02', fromZone: 'A', toLoc: 'B-01', toZone: 'B' };
const presets = ['assignedUser = l.chen', 'warehouseCode = W1 AND taskType = PICK'];
/**
 * The third condition is that of the filter, whose assigned user is filled in from the start. It
 * is sent beside the presets, which name the same user.
 */
const mine = [...presets, 'assignedUser = l.chen'];
const list = new ListScreen();

const open = (page: Type<GeneratedPage>, more?: object) =>
  QuickFindServer.open(page, [{ ...row, ...places }], { ...body, ...more });

// The columns are the page, its query, the conditions in the order they are sent, and the cells of
// the row. Task lists show the from side for picking and replenishment and the to side for
// putaway; the two cart lists show the opposite side.
it.each<[keyof typeof pages, string, string[], string]>([
  ['PickingTaskListPage', 'OpenPickingTaskQuery', presets, 'T1 | Not finished | l.chen | A-01,A-02 | A'],
  ['PickingCartQuickFindPage', 'OpenPickingTaskCartQuery', mine, 'C1 | B-01 | B'],
  ['PutawayQuickFindPage', 'OpenPutawayTaskQuery', mine, 'T1 | Not finished | l.chen | B-01 | B'],
  ['PutawayCartQuickFindPage', 'OpenPutawayTaskCartQuery', mine, 'C1 | A-01,A-02 | A'],
  [
    'ReplenishmentTaskListPage',
    'OpenReplenishmentTaskQuery',
    presets,
    'T1 | Not finished | l.chen | A-01,A-02 | A',
  ],
  [
    'ReplenishmentPutawayTaskListPage',
    'OpenReplenishmentPutawayTaskQuery',
    presets,
    'T1 | Not finished | l.chen | B-01 | B',
  ],
])(
  '%s asks %s once as it opens, and reports the row that is tapped',
  async (page, query, conditions, shown) => {
    const { server, screen } = await open(pages[page]);
    expect([server.queries.length, server.counts.length]).toEqual([1, 1]);
    const [{ nodePath, sql, countSql, pagination, conditions: sent }] = server.queries;
    expect([nodePath, pagination]).toEqual([
      `VelkorNextHandset.KVR.query:${query}`,
      { pageIndex: 0, pageSize: 5 },
    ]);
    expect(server.asked).toEqual(conditions);
    // A real server would drop a condition without its placeholder, and leave empty a column that is not selected.
    for (const pointCut of Object.keys(sent))
      for (const text of [sql, countSql]) expect(text).toContain(`_VYX_CONDITION_POINT_CUT('${pointCut}', `);
    // Only the places that the page shows must be selected. For "C1 | B-01 | B" these are toLoc
    // and toZone, as cells are compared whole.
    for (const [field, value] of Object.entries(places))
      if (shown.split(' | ').includes(value)) expect(sql).toContain(`') ${field}`);

    expect(list.rows).toEqual([shown]);
    // The first two characters, T1 or C1, are the code of the row. The result is the whole record,
    // with the fields that the table does not show.
    list.tap(shown.slice(0, 2));
    expect(screen.results).toEqual([[{ ...row, ...places }]]);
  },
);

it('finds and counts a putaway task whose place is not planned yet', async () => {
  const { server } = await open(pages.PutawayQuickFindPage);
  const [{ sql, countSql }] = server.queries;
  // Any other join drops the lines that name no place.
  for (const text of [sql, countSql]) expect(text).toMatch(/LEFT JOIN LOCATION .* td\.toLoc/);
});

// The last column is the page index expected on return. The same task type leads back to the
// second page, where T2 was tapped; another type makes it a different search, which starts at 0.
it.each([
  ['on the page that he has left', 'PICK', 1],
  ['on the first one of any other search', 'SHARE', 0],
])('whoever comes back finds his task %s', async (_, currentTaskType, pageIndex) => {
  const cameFrom = {};
  const tasks = ['T1', 'T2'].map((code, id) => ({ ...row, id, code }));
  const { server, screen } = await QuickFindServer.open(pages.PickingTaskListPage, tasks, {
    ...body,
    cameFrom,
  });
  await screen.press('PageDown');
  await screen.wait(300);
  list.tap('T2');
  await screen.goTo(pages.PickingTaskListPage, { ...body, currentTaskType, cameFrom });
  await screen.wait(300);
  expect(server.queries.at(-1)!.pagination).toEqual({ pageIndex, pageSize: 5 });
  // Opening, turning the page and coming back make only two counts between them.
  expect([server.counts.length, list.cursor]).toEqual([2, 'T2']);
});

it('a list of tasks whose answer is lost is asked for again by Enter, and a page by the key that turned it', async () => {
  const { server, screen } = await open(pages.PickingTaskListPage);
  // The failure stays set until the message has been seen and is cleared before it is answered, so
  // the next request succeeds.
  const loseAnswerTo = async (act: () => Promise<void>) => {
    server.failure = new Error('Closed');
    await act();
    await screen.wait(300);
    expect([screen.toast, list.note]).toEqual(['Closed', 'The search has failed. Search again.']);
    server.failure = undefined;
    await screen.answerMessage();
  };
  const answered = async () => {
    await screen.wait(300);
    // The splice empties the record, so each call reports only the requests made since the one
    // before.
    return [server.queries.splice(0).map(({ pagination }) => pagination), list.cursor];
  };
  const asked = (...indexes: number[]) => indexes.map(pageIndex => ({ pageIndex, pageSize: 5 }));
  server.queries.splice(0);

  await loseAnswerTo(() => screen.goTo(pages.PickingTaskListPage, body));
  await screen.press('Enter');
  // Page 0 is asked for twice: once by the request that was lost and once by Enter.
  expect(await answered()).toEqual([asked(0, 0), 'T1']);
  await loseAnswerTo(() => screen.press('PageDown'));
  await screen.press('PageDown');
  // The lost turn must not count as done, so the second PageDown asks for page 1 again and not for
  // page 2.
  expect(await answered()).toEqual([asked(1, 1), 'T1']);
});

describe('a page that does not come', () => {
  /** Turns a page of three, and waits for its rows. */
  async function turn(from = 0, ms = 3000, before?: (screen: PageScreen) => Promise<void>) {
    const { server, screen } = await open(pages.PickingTaskListPage, { cameFrom });
    await before?.(screen);
    for (let page = 0; page < from; page++) {
      await screen.press('PageDown');
      await screen.wait(300);
    }
    let answer!: (value?: unknown) => void;
    server.answering = new Promise(resolve => (answer = resolve));
    await screen.press('PageDown');
    await screen.wait(ms);
    // Lets later requests through at once. The one that hangs still waits for answer to be called.
    server.answering = undefined;
    const asked = async () => {
      await screen.wait(300);
      return server.queries.at(-1)!.pagination;
    };
    return { server, screen, answer, asked };
  }
  const cameFrom = {};
  const page = (pageIndex: number) => ({ pageIndex, pageSize: 5 });

  // The columns are the turns that succeed, the wait and the page asked for next. After 3000 ms
  // the press repeats the page that is missing, 1 or 2; after only 100 ms it counts as a further
  // turn, and goes from 1 on to 2.
  it.each([
    ['is asked for again by the same press', 0, 3000, 1],
    ['is asked for again also where it is the last', 1, 3000, 2],
    ['is passed over by who turns several pages', 0, 100, 2],
  ])('%s', async (_, from, ms, pageIndex) => {
    const { server, screen, asked } = await turn(from, ms);
    server.queries.splice(0);
    await screen.press('PageDown');
    expect(await asked()).toEqual(page(pageIndex));
  });

  it('is asked for again also where a late booking has repeated the search in vain', async () => {
    // The route is set before the page is entered again, and the late booking is later sent
    // through that same route.
    const { server, screen, asked } = await turn(0, 500, async screen => {
      TestBed.inject(AppState).activeFlowRoute = new FlowRoute('Find');
      await screen.goTo(pages.PickingTaskListPage, { ...body, cameFrom });
      await screen.wait(300);
    });
    server.failure = new Error('Closed');
    TestBed.inject(AppState).activeFlowRoute!.lateBookings.next(1);
    await screen.wait(300);
    server.failure = undefined;
    await screen.press('PageDown');
    // The repeated search has failed while page 1 was still missing, so the next press must ask
    // for 1, neither skipping it nor staying at 0.
    expect(await asked()).toEqual(page(1));
  });

  it('may still come', async () => {
    const { screen, answer, asked } = await turn();
    answer();
    await screen.wait(300);
    await screen.press('PageDown');
    // Page 1 has arrived late but counts as shown, so the next press goes on to 2.
    expect(await asked()).toEqual(page(2));
  });

  it('is not where he comes back to from a row that he has seen', async () => {
    const { screen, asked } = await turn();
    list.tap('T1');
    await screen.goTo(pages.PickingTaskListPage, { ...body, cameFrom });
    // Page 1 was asked for but never shown. T1 was tapped on page 0, and that is the page he
    // returns to.
    expect(await asked()).toEqual(page(0));
  });
});

it('leaves the cursor with whoever fills in the next search while the first one runs', async () => {
  const { server, screen } = await open(pages.PickingCartQuickFindPage);
  let answer!: (value?: unknown) => void;
  // Holds the second search open while the filter is unfolded and typed in, so that its rows
  // arrive with the cursor already in the filter.
  server.answering = new Promise(resolve => (answer = resolve));
  await screen.goTo(pages.PickingCartQuickFindPage, body);
  await screen.wait(300);
  await screen.tap('search');
  await screen.tap('expand_more');
  screen.type('C');
  answer();
  await screen.wait(300);
  expect([list.codes, screen.cursor]).toEqual([['C1'], 'Cart code is equal to']);
});

describe('his own search', () => {
  async function searchFromFilter(rowsBefore: object[]) {
    // A copy, because the array is changed below and the rows of the table of cases must stay as
    // they are.
    const rows = [...rowsBefore];
    const { server, screen } = await QuickFindServer.open(pages.PickingCartQuickFindPage, rows, body);
    await screen.tap('search');
    await screen.tap('expand_more');
    // Changes the array that the server was given, in place, so the search by the scan finds C7
    // and nothing of what was there before.
    rows.splice(0, Infinity, { ...row, pickingCartCode: 'C7' });
    // One timer that starts here, not one for each request. The hits come about a second later: a
    // wait of 200 ms ends before them, one of 1500 ms after them.
    server.answering = new Promise(resolve => setTimeout(resolve, 1000));
    await screen.scan('C7');
    return screen;
  }

  it.each([
    ['there was no cart', []],
    ['there were others', [row]],
  ])('leads him on from the filter to its hits: Enter opens the first, where %s', async (_, before) => {
    const screen = await searchFromFilter(before);
    await screen.wait(1500);
    await screen.press('Enter');
    expect([list.cursor, screen.results]).toMatchObject(['C7', [[{ pickingCartCode: 'C7' }]]]);
  });

  // At 0 ms the filter is closed while the search still runs, at 1500 ms when its hits are already
  // there.
  it.each([0, 1500])('leads him on also where he closes the filter after %d ms', async ms => {
    const screen = await searchFromFilter([]);
    await screen.wait(ms);
    await screen.press('Escape');
    await screen.wait(1500);
    expect(list.cursor).toBe('C7');
  });

  it('leads him on also where the label is read twice', async () => {
    const screen = await searchFromFilter([]);
    await screen.wait(200);
    await screen.scan('C7');
    await screen.wait(1500);
    expect(list.cursor).toBe('C7');
  });

  it.each(['the keys of the device', 'the keyboard of the screen'])(
    'leaves him the filter where he types on, with %s',
    async how => {
      const screen = await searchFromFilter([]);
      if (how === 'the keys of the device') screen.type('C');
      // It tells no keys.
      else write(document.activeElement as HTMLInputElement, 'C8');
      await screen.wait(1500);
      // The hits are shown all the same; only the cursor stays in the filter.
      expect([list.codes, screen.cursor]).toEqual([['C7'], 'Cart code is equal to']);
    },
  );
});

describe('the presets show what the search sends for them, with every new body', () => {
  async function begin() {
    const { server, screen } = await open(pages.PickingTaskListPage);
    const [find] = (screen.instance as GeneratedPage).getChildPagelets() as WorkQuickFindComponent[];
    const searchFor = async (currentTaskType: string) => {
      await screen.showAgain({ ...body, currentTaskType });
      await screen.wait(300);
      // Makes sure the new body has reached the search before the presets on the screen are
      // compared with it.
      expect(server.asked).toContain(`warehouseCode = W1 AND taskType = ${currentTaskType}`);
    };
    const shown = () =>
      ['Warehouse code', 'Task type', 'Internal task type'].flatMap(label =>
        screen.values(`${label} is equal to`),
      );
    return { screen, find, searchFor, shown };
  }

  it('among all conditions', async () => {
    const { screen, find, searchFor, shown } = await begin();
    await dialogComponents.QuickFindQueryDialog();
    for (const taskType of ['PICK', 'SHARE']) {
      await searchFor(taskType);
      // Not awaited, as the conditions have to be read while the dialog is open. Cancel closes it
      // before the next body comes.
      void find.displayAllConditions();
      await screen.wait();
      expect(shown()).toEqual(['W1', taskType, '']);
      await screen.tap('Cancel');
    }
  });

  it('when they are picked', async () => {
    const { find, searchFor, shown } = await begin();
    // Picks the presets in the filter, which then stays open while both bodies come in, so its
    // fields have to follow them.
    find.onPointcutNameChange({ value: 'ReadonlyPointCut' });
    find.openFilter();
    for (const taskType of ['PICK', 'SHARE']) {
      await searchFor(taskType);
      expect(shown()).toEqual(['W1', taskType, '']);
    }
  });
});

it('searches for a scanned cart, keeps it for a refresh and forgets it when the panel opens again', async () => {
  const { server, screen } = await open(pages.PickingCartQuickFindPage);
  await screen.tap('search');
  await screen.tap('expand_more');
  expect(screen.cursor).toBe('Cart code is equal to');
  await screen.scan('C7');
  await screen.wait(300);
  await screen.tap('Close');
  await screen.tap('refresh');
  await screen.wait(300);
  // The three are the opening, the scan and the refresh.
  expect(server.queries).toHaveLength(3);
  expect(server.asked.at(-1)).toBe('pickingCartCode = C7 AND assignedUser = l.chen');

  // Opening the panel again empties the cart code, but the assigned user is filled in as at the
  // start.
  await screen.tap('search');
  expect(screen.values('Cart code is equal to')).toEqual(['']);
  expect(screen.values('Assigned user is equal to')).toEqual(['l.chen']);
});
