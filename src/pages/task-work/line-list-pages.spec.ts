/*
 * Opens the line list pages in a test screen and checks what the operator sees and what the flow
 * gets back. The cases cover the text of a row, the columns, where the cursor starts, and where it
 * stays when the list is replaced. Rows are built from the shared `line` and `way`, with each test
 * overriding what it needs.
 */
import { ListScreen } from '@testing/list-screen';
import { PageScreen } from '@testing/page-screen';
import { range } from 'es-toolkit';
import * as pages from './line-list-pages';

/**
 * At 12 to a case, the 30 gives 2 cases and 6 eaches and the 18 gives 1 case and 6, so the shown
 * text reveals which quantity was read.
 */
const line = { taskCode: 'PK1', itemCode: 'T-100', itemName: 'Peas', fromQty: 30, toQty: 18, csQty: 12 };
/** Of the last one nothing is left. */
const lots = ['LOT-A', 'LOT-B', 'LOT-A', 'LOT-C'].map((lot, index) => ({ lot, fromQty: index < 3 ? 10 : 0 }));
const way = { fromLoc: 'A-01', fromZone: 'A', toLoc: 'B-02', toZone: 'B' };

// `more` goes both into the row and into the page's input, which is how `openQuantity` and `lot`
// reach the page. With nothing at the source and 15 in hand, the replenishment row shows 1 case
// and 3 eaches and only the target place. Of the four lots, the repeated LOT-A appears once and
// LOT-C, at 0, is dropped.
it.each<[keyof typeof pages, string, object?]>([
  ['PickingTaskDetailListPage', 'PK1 | Peas | 2Case 6Each | A-01 | A'],
  ['ReplenishmentTaskDetailListPage', 'PK1 | Peas | 2Case 6Each | A-01 | B-02'],
  ['ReplenishmentTaskDetailListPage', 'PK1 | Peas | 1Case 3Each | → B-02 | ', { fromQty: 0, inHand: 15 }],
  ['PutawayTaskDetailListPage', 'PK1 | Peas | 2Case 6Each | B-02 | B'],
  ['PutawayTaskDetailListPage', 'PK1 | Peas | 1Case 6Each | B-02 | B', { openQuantity: 'toQty' }],
  ['PickingCartTaskListPage', 'Peas | 30Each | A-01 | A'],
  ['PutawayCartTaskListPage', 'Peas | 30Each | B-02 | B'],
  ['PickingTaskDetailListPage', 'PK1 | Peas, LOT-A | 2Case 6Each | A-01 | A', { lot: 'LOT-A' }],
  ['PickingCartTaskListPage', 'Peas, LOT-A, LOT-B | 30Each | A-01 | A', { detailList: lots }],
])("%s shows %s, and one tap hands back the flow's own record", async (name, shown, more) => {
  const row = { ...line, ...way, ...more };
  const page = await PageScreen.open(pages[name], { listData: [row], ...more });
  const list = new ListScreen();
  expect(list.rows).toEqual([shown]);
  list.tap('Peas');
  await page.wait();
  // Compares by identity: an equal copy of the row would fail.
  expect((page.results[0] as object[])[0]).toBe(row);
});

it.each<[string, string[], boolean, object]>([
  [
    'its table where the settings do not name it',
    ['Task code', 'Item name', 'Quantity', 'From location', 'From zone'],
    true,
    {},
  ],
  [
    'the settings where they do',
    ['From zone', 'Task code'],
    false,
    {
      'VelkorNextHandset.KVR.list:PickingTaskDetailList': {
        fields: ['fromZone', 'taskCode'].map(field => ({ field, visible: true })),
      },
    },
  ],
])('a list goes by %s', async (_, headers, goesOn, $pageletSettings) => {
  const page = await PageScreen.open(
    pages.PickingTaskDetailListPage,
    { listData: [{ ...line, ...way }] },
    { $pageletSettings },
  );
  const list = new ListScreen();
  expect(list.headers).toEqual(headers);
  list.tap('PK1');
  await page.wait();
  expect(page.results).toHaveLength(goesOn ? 1 : 0);
});

it.each([
  ['the row from which Back has led to it', 5, 'PK7'],
  ['the first one when that is done', 0, 'PK1'],
])('a list begins at %s', async (_, left, cursor) => {
  const lines = range(8).map(id => ({ ...line, ...way, id, taskCode: `PK${id + 1}` }));
  // This is the old object, while the list below holds copies, so the row cannot be found again by
  // identity. With 5 left PK7 is still listed; with 0 the filter removes it.
  const cameFrom = { row: lines[6] };
  // It was read anew.
  const listData = lines
    .map(row => ({ ...row, fromQty: row.id === 6 ? left : 9 }))
    .filter(({ fromQty }) => fromQty);
  await PageScreen.open(pages.PickingTaskDetailListPage, { listData, cameFrom });
  expect(new ListScreen().cursor).toBe(cursor);
});

it('a list that changes by itself leaves the cursor on its row', async () => {
  const lines = ['PK1', 'PK2', 'PK3'].map((taskCode, id) => ({ ...line, ...way, id, taskCode }));
  const page = await PageScreen.open(pages.PickingTaskDetailListPage, { listData: lines });
  const list = new ListScreen();
  await page.press('ArrowDown');
  // Without PK1, the row under the cursor moves from index 1 to 0. The changed quantity shows that
  // Enter returns the new record and not the one first shown.
  const left = lines.slice(1).map(line => ({ ...line, fromQty: 5 }));
  await page.showAgain({ listData: left }, {});
  expect(list.cursor).toBe('PK2');
  await page.press('Enter');
  expect(page.results).toEqual([[left[0]]]);
});
