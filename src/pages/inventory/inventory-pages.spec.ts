/*
 * Tries the two stock searches against a `QuickFindServer` that records what it is asked, and the
 * transfer page with bodies given by hand. The search tests start from `search`, which opens a
 * page and scans a first location, and they read the rows through the shared `list`. The transfer
 * tests need no server: they show a body, type or scan, and compare the cursor and the reported
 * results.
 */
import { ListScreen } from '@testing/list-screen';
import { PageScreen } from '@testing/page-screen';
import { QuickFindServer } from '@testing/quick-find-server';
import { InventoryTransferPage } from './inventory-transfer-page';
import { LocationInventoryOverviewPage, LocationInventoryPage } from './location-inventory-pages';

const cod = { companyCode: 'FJORD', locationCode: 'A-01', itemName: 'Cod', itemCode: 'C-1', lot: 'L1' };
/**
 * The first row has 10 to a case, the second lacks a case size, a lot and a status, so that both
 * the split into units and the gaps are covered.
 */
const rows = [
  { ...cod, inventorySts: 'GOOD', quantity: 25, allocatedQty: 5, csQty: 10 },
  { locationCode: 'B-02', itemName: 'Cheese', quantity: 7.5 },
];
const list = new ListScreen();

async function search(page = LocationInventoryPage) {
  const { server, screen } = await QuickFindServer.open(page, rows);
  // Opening the page must not search yet; the first query comes with the scan below.
  expect(server.queries).toEqual([]);
  const scan = async (location: string) => {
    // The wait lets the search that follows a scan run before anything is compared.
    await screen.scan(location);
    await screen.wait(300);
  };
  await scan('A-01');
  return { server, screen, scan };
}

it('takes a scan for a location though nothing was tapped, and the next scan in its place', async () => {
  const { server, screen, scan } = await search();
  expect(server.asked).toEqual(['value1 = W1 AND user = l.chen', 'locationCode = A-01']);
  await scan('B-02');
  // The new location has replaced the old condition at the same position instead of being added to
  // it.
  expect(server.asked[1]).toBe('locationCode = B-02');
  expect([server.queries.length, server.counts.length]).toEqual([2, 2]);

  await screen.tap('Search');
  await screen.wait(300);
  // Search asks the server again although the location is still the same.
  expect(server.queries).toHaveLength(3);
});

it('shows the details of a row without choosing it', async () => {
  const { screen } = await search();
  list.expand('Cod');
  // 25 pieces at 10 to a case are 2Case 5Each; the 5 allocated ones fill no case and show as 5Each
  // alone.
  expect(list.details).toEqual([
    'Location A-01, Item name Cod, Item code C-1, Lot L1, Status GOOD, Quantity 2Case 5Each, Allocated quantity 5Each',
  ]);
  list.expand('Cheese');
  expect(list.details[1]).toContain('Status , Quantity 7.5Each, Allocated quantity ');
  // A tap on an opened detail must not count as a tap on the row; the tap on the row itself
  // further down does report it.
  document.querySelector('dd')!.click();
  expect(screen.results).toEqual([]);
  list.tap('Cod');
  expect(screen.results).toEqual([[rows[0]]]);
});

it('sorts the stock only by what the server has', async () => {
  const { server, screen } = await search();
  for (const header of list.headers) {
    list.sortBy(header);
    await screen.wait(300);
  }
  // A query without a sort adds no key here, so what remains are the columns by which the server
  // was really asked to sort.
  expect(server.queries.flatMap(({ sort = {} }) => Object.keys(sort))).toEqual(['locationCode', 'quantity']);
});

it('leaves no old rows as the answer to a search that has failed', async () => {
  const { server, screen, scan } = await search(LocationInventoryOverviewPage);
  expect(list.rows).toEqual([
    'FJORD | A-01 | Cod | L1 | GOOD | 25 | Each',
    ' | B-02 | Cheese |  |  | 7.5 | Each',
  ]);
  // Rows are on the screen by now, so the empty list below shows that the failed search has
  // removed them.
  server.failure = new Error('Closed');
  await scan('C-03');
  expect([screen.toast, list.rows]).toEqual(['Closed', []]);
  server.failure = undefined;
  await scan('A-01');
  expect(list.rows).toHaveLength(2);
});

it('the transfer tells sound goods from damaged ones of the same lot', async () => {
  const screen = await PageScreen.open(InventoryTransferPage, { ...cod, inventorySts: 'GOOD' });
  // As a number where the server has no names for them.
  for (const inventorySts of ['DAMAGED', 20]) {
    // The lot stays L1 throughout, so the status alone tells the goods apart.
    await screen.showAgain({ ...cod, inventorySts });
    expect([...screen.values('Lot'), ...screen.values('Status')]).toEqual(['L1', String(inventorySts)]);
  }
});

it.each([
  ['EA', undefined, 'EA'],
  ['PL', undefined, 'PL'],
  ['CS', 'EA', 'EA'],
])(
  'the transfer of stock in %s, of which he has moved some in %s, marks %s',
  async (uomName, chosenUnit, quantityUm) => {
    const uomList = ['EA', 'CS', 'PL'].map(value => ({ value, name: value }));
    const body = { ...cod, convertedQty: 30, uomName, uomList, chosenUnit };
    const screen = await PageScreen.open(InventoryTransferPage, body);
    await screen.scan('2');
    // The unit is never touched. The cursor has to pass over it to the place, and `quantityUm`
    // comes from the mark: the unit chosen before, or else that of the stock.
    await screen.press('Enter');
    await screen.scan('B-01');
    expect(screen.results).toMatchObject([{ quantity: '2', quantityUm, toLoc: 'B-01' }]);
  },
);

it('the transfer asks for quantity, place and unit in this order, and reports the quantity as typed', async () => {
  // The stock is in EA but the list has only CS, so no unit is marked and the form has to ask for
  // one.
  const uomList = [{ value: 'CS', name: '箱' }];
  const screen = await PageScreen.open(InventoryTransferPage, {
    ...cod,
    convertedQty: 25,
    uomName: 'EA',
    uomList,
  });
  // Submits and tells where the cursor went, which is the entry that the form complains about.
  const complaint = async () => {
    await screen.tap('Submit');
    await screen.wait(500);
    return screen.cursor;
  };
  for (const text of ['', '0', '-4']) {
    screen.type(text);
    expect(await complaint()).toBe('Transfer quantity');
  }
  screen.type('02');
  // The place is asked for before the unit, although the page declares the unit first.
  expect(await complaint()).toBe('To location');
  screen.type('B-01');
  expect(await complaint()).toBe('Unit');
  await screen.tap('Case');
  await screen.press('Enter');
  // The quantity is reported as the text 02, not as the number 2.
  expect(screen.results).toMatchObject([
    { itemCode: 'C-1', quantity: '02', quantityUm: 'CS', toLoc: 'B-01' },
  ]);
});
