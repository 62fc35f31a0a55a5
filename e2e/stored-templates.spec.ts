/*
 * Opens the stored templates in dialogs and checks what they show and what they give back to their
 * opener. The lists of names serve twice: as the expected contents of the store and as the cases
 * for the loops. A call that opens a dialog gives a promise for its answer, so the tests keep it,
 * act on the dialog, and await it after a row was chosen or the dialog cancelled. Awaited at once,
 * it would wait for an action that never comes.
 */
import type { Page } from '@playwright/test';
import { expect, test, type Workbench } from './workbench';

const art = 'Runtime.pub.art.service';
/**
 * Splits at any white space, so the names may run over several lines; trim keeps the outer breaks
 * from producing an empty name. "PickingTaskQuickFind" becomes
 * "VelkorNextHandset.KVR.quickFind:PickingTaskQuickFind".
 */
const named = (prefix: string, names: string) =>
  names
    .trim()
    .split(/\s+/)
    .map(name => prefix + name);

const builtIn = [
  'ListExtraButtons',
  'FormKeyValue',
  'FormPrimitiveValue',
  'Widget.pub.component:PreviewPhotoComponent',
  'ChartConfigContentForm',
];
const taskLists = named(
  'VelkorNextHandset.KVR.list:',
  `RecommendedPutawayLocationList PutawayTaskDetailList PutawayCartTaskList PickingTaskDetailList
  ReplenishmentTaskDetailList PickingCartTaskList PutawayOpenTaskList PickingOpenTaskList PickingOpenCartTaskList
  PutawayOpenCartTaskList ReplenishmentOpenTaskList ReplenishmentPutawayOpenTaskList LocationInventoryList
  LocationInventoryOverviewList`,
);
const quickFinds = named(
  'VelkorNextHandset.KVR.quickFind:',
  `PickingTaskQuickFind PickingCartQuickFind PutawayTaskQuickFind PutawayCartQuickFind
  ReplenishmentPutawayTaskQuickFind ReplenishmentTaskQuickFind LocationInventoryQuickFind
  LocationInventoryOverviewQuickFind`,
);
/**
 * A name with a slash is a column filter, and the part before the slash is the list that it
 * belongs to. The order is compared with the store, where a filter stands before its list.
 */
const listsAndFilters = named(
  'OrlendReceivingNextHandset.KVR.list:Orlend',
  `CompanySelectionList TaskListingPrefList GroupedShipmentList/ColumnFilterOnidStr GroupedShipmentList
  GroupedPickingShipmentList/ColumnFilterOncode GroupedPickingShipmentList ShipmentList/ColumnFilterOnloadIdStr
  ShipmentList/ColumnFilterOncode ShipmentList/ColumnFilterOntaskCompleted ShipmentList LoadList/ColumnFilterOnidStr
  LoadList GroupedPickingTaskList ReceiptContainerList`,
);
const filters = listsAndFilters.filter(name => name.includes('/'));
/**
 * The 14 task lists and the 8 names without a slash, 22 lists in all.
 */
const lists = [...taskLists, ...listsAndFilters.filter(name => !filters.includes(name))];

const openInDialog = (workbench: Workbench, nodePath: string, data: object) =>
  workbench.call(`${art}:showPageletDialog`, { title: 'Detail List', nodePath, data });

/**
 * The box could itself be wider than the screen, and then its contents would fit it and still be
 * cut. So the smaller of the box and the window sets the limit.
 */
const fitsSideways = (page: Page) =>
  page.locator('.tableContainer').evaluate(box => box.scrollWidth <= Math.min(box.clientWidth, innerWidth));

const listData = [1, 2].map(id => ({ id, quantity: 4, csQty: 2 }));

test('the store holds its 41 templates in their order', async ({ workbench }) => {
  const names = await workbench.run(({ common }) => [...common.templates.keys()]);
  // A Map gives its keys in the order in which they were added, so this compares the order as
  // well. The length pins the sum 5 + 14 + 8 + 14 = 41, in case a name is dropped on both sides.
  expect(names).toEqual([...builtIn, ...taskLists, ...quickFinds, ...listsAndFilters]);
  expect(names).toHaveLength(41);
});

test('every stored list shows the rows of its opener and gives back the chosen one', async ({
  workbench,
  page,
  operator,
}) => {
  const rows = page.locator('tbody tr');
  for (const name of lists)
    await test.step(name, async () => {
      // Not awaited yet: the promise settles when the click on the second row below has closed the
      // dialog.
      const answer = openInDialog(workbench, name, { listData });
      await expect(rows).toHaveCount(2);
      await expect(rows.first()).toBeFocused();
      expect(await fitsSideways(page)).toBe(true);
      await operator.hit(page.locator('tbody tr').nth(1));
      expect(await answer).toEqual([listData[1]]);
    });
});

test('a column that is switched off leaves the others under their own heads', async ({ workbench, page }) => {
  // Both at once: the dialog may still be growing.
  const edges = () =>
    page
      .locator('tr')
      .evaluateAll(rows =>
        rows.map(({ children }) => [...children].map(cell => Math.round(cell.getBoundingClientRect().left))),
      );
  for (const [list, field] of [
    ['OrlendReceivingNextHandset.KVR.list:OrlendGroupedPickingShipmentList', 'totalCases'],
    ['OrlendReceivingNextHandset.KVR.list:OrlendReceiptContainerList', 'containerCode'],
    ['VelkorNextHandset.KVR.list:PutawayOpenTaskList', 'toLoc'],
  ])
    await test.step(list, async () => {
      await workbench.run(
        ({ state: { context } }, [list, off]) => {
          // This function runs in the page, so the list and the field come in as arguments. New
          // objects replace the old settings, and the other lists keep their entries.
          const settings = context.$pageletSettings as Record<string, { fields: { field: string }[] }>;
          const fields = settings[list].fields.filter(({ field }) => field !== off);
          context.$pageletSettings = { ...settings, [list]: { ...settings[list], fields } };
        },
        [list, field],
      );
      const answer = openInDialog(workbench, list, { listData: [{ itemName: 'Frozen peas 400 g' }] });
      await expect(page.locator('tbody tr')).toHaveCount(1);
      // One array of left edges for the head and one for the single row. If a switched-off column
      // left its cell behind, the two would differ in length or from that column on.
      const [heads, values] = await edges();
      expect(values).toEqual(heads);
      expect(await fitsSideways(page)).toBe(true);
      await workbench.press('Cancel');
      // The dialog must be over before the next list opens, or two tables could be on the page.
      await answer;
    });
});

test('every column filter opens at its header', async ({ workbench, page, operator }) => {
  // A list with several filters occurs several times among the names; the set opens it once.
  for (const list of new Set(filters.map(name => name.split('/')[0])))
    await test.step(list, async () => {
      const answer = openInDialog(workbench, list, { listData });
      const headers = page.locator('[enableFilter]');
      // For OrlendShipmentList this expects three headers. The slash in the comparison keeps out
      // lists whose names merely begin alike.
      await expect(headers).toHaveCount(filters.filter(name => name.startsWith(`${list}/`)).length);
      for (const header of await headers.all()) {
        await operator.hit(header);
        await expect(page.locator('filter-popover entry-field :focus')).toBeVisible();
        // Closes the filter and leaves the dialog open for the next header; the check after it
        // makes sure that the next popover found is a new one.
        await page.keyboard.press('Escape');
        await expect(page.locator('filter-popover')).toHaveCount(0);
      }
      await workbench.press('Cancel');
      // A cancelled list answers null, unlike a cancelled quick find, which answers with an empty
      // list of rows.
      expect(await answer).toBeNull();
    });
});

test('every stored quick find searches in its dialog and ends with the chosen row', async ({
  workbench,
  page,
  operator,
}) => {
  await workbench.run((workbench, rows) => {
    // Each search gets its own copy of the rows, so a dialog that changes them cannot influence
    // the next one.
    const source = {
      doQuickFind: async () => structuredClone(rows),
      doQuickFindCount: async () => 2,
    };
    workbench.addService('VelkorNextBase.KVR.resource', { getResource: () => source });
  }, listData);
  const search = async (dialog: string, nodePath: string, data?: object) => {
    const answer = workbench.call(`${art}:${dialog}`, { title: 'Search', nodePath, data });
    // The inventory quick finds wait for the button; the others search as soon as they open.
    if (nodePath.includes('Inventory')) await workbench.press('Search');
    await expect(page.locator('tbody tr')).toHaveCount(2);
    await operator.hit(page.locator('tbody tr').nth(0));
    return answer;
  };
  for (const nodePath of quickFinds)
    expect(await search('showQuickFindDialog', nodePath), nodePath).toMatchObject({
      type: 'NAVIGATION_NEXT',
      data: [listData[0]],
    });
  // The same template answers differently by the way it is opened: as a plain dialog with the bare
  // rows, as a quick find with a navigation event around them. A property path given in the data
  // comes back in its ext.
  expect(await search('showPageletDialog', quickFinds[0])).toEqual([listData[0]]);
  expect(await search('showQuickFindDialog', quickFinds[0], { propertyPath: 'lines' })).toMatchObject({
    ext: { propertyPath: 'lines' },
  });

  const cancelled = workbench.call(`${art}:showQuickFindDialog`, { nodePath: quickFinds[0] });
  await workbench.press('Cancel');
  expect(await cancelled).toEqual({ type: 'NAVIGATION_NEXT', data: [] });
});

test('a quick find that waits for OK ends with all the marked rows', async ({ workbench, page }) => {
  await workbench.run(({ addService, state: { context } }, rows) => {
    const source = { doQuickFind: async () => structuredClone(rows), doQuickFindCount: async () => 2 };
    addService('VelkorNextBase.KVR.resource', { getResource: () => source });
    const entries = Object.entries(context.$pageletSettings!);
    // Applies to every stored entry: a click now marks a row instead of ending the dialog, and
    // several can be marked.
    context.$pageletSettings = Object.fromEntries(
      entries.map(([name, entry]) => [name, { ...entry, immediateSubmit: false, multiSelect: true }]),
    );
  }, listData);
  const answer = workbench.call(`${art}:showQuickFindDialog`, { nodePath: quickFinds[0] });
  await expect(page.locator('tbody tr')).toHaveCount(2);
  // The second row is marked first, and the answer must keep the order of the marking, not that of
  // the table.
  for (const at of [1, 0]) await page.locator('tbody tr').nth(at).click();
  await workbench.press('OK');
  expect(await answer).toMatchObject({ type: 'NAVIGATION_NEXT', data: [listData[1], listData[0]] });
});

test('the extra buttons edit the list of a field', async ({ workbench, page, operator }) => {
  // The promise covers the whole life of the dialog. The list is returned from inside the page,
  // because changes made to it there do not reach this process otherwise.
  const edited = workbench.run(async ({ common, inZone }, name) => {
    const body = {
      propertyPath: 'lines',
      formNodePath: 'FormPrimitiveValue',
      listData: [{ id: 1 }, { id: 2 }],
    };
    const [list, buttons] = [name, 'ListExtraButtons'].map(name => common.getTemplate(name));
    await inZone(() =>
      common.openPageletDialog('Detail List', null, null, null, list, buttons, undefined, body),
    );
    return body.listData;
  }, taskLists[0]);
  const rows = page.locator('tbody tr');
  await expect(rows).toHaveCount(2);
  // There are two rows at the start, so the first addition makes three and the second four.
  for (const [at, value] of ['new', 'newer'].entries()) {
    await workbench.press('Add');
    await operator.scan('_list_value_', value);
    await expect(rows).toHaveCount(3 + at);
  }
  await workbench.press('Cancel');
  // Cancel closes the dialog without taking back what was added: both new entries are in the list
  // that belongs to the opener.
  expect(await edited).toEqual([{ id: 1 }, { id: 2 }, { _list_value_: 'new' }, { _list_value_: 'newer' }]);
});
