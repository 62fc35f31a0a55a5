/*
 * Searches stock in the browser and moves it, checking both the rows on the page and what the demo
 * server has recorded. Most tests chain the steps of StockKeeper: a search for a place on a
 * freshly opened page, then a transfer of the first row found. The request counts run on through a
 * test, so an expected number includes what earlier steps have sent. Faults and delays are set up
 * before the step whose request they are to meet.
 */
import type { Page } from '@playwright/test';
import type { DemoServer } from '../demo/server';
import { Operator } from './operator';
import { scan } from './scanner';
import { expect, test } from './test';

const TRANSFER = '/wms/vk/invQuery/transfer';
const rowsOf = (page: Page) => page.locator('tbody tr');
/**
 * Counts from the start of the record, since nothing here clears it. A caller has to add up what
 * the test has sent so far.
 */
const asked = (demo: DemoServer, end: string) =>
  demo.requests.filter(({ method, path }) => method === 'POST' && path.endsWith(end)).length;
/**
 * The pair is rows asked for, then totals asked for. They differ when a page is turned, because
 * that asks for rows alone.
 */
const searches = (demo: DemoServer) => [asked(demo, '/query'), asked(demo, '/count')];

/**
 * Gives the quantity of the first match, and undefined while no herring lies at the place. It is
 * read from the server's stock and so does not depend on what the page shows.
 */
const herringAt = (demo: DemoServer, place: string) =>
  demo.warehouse('W1').inventory.stock.find(s => s.itemCode === 'G-80002' && s.locationCode === place)
    ?.quantity;

class StockKeeper extends Operator {
  async begin(shell = 'phone'): Promise<void> {
    await this.signIn('l.chen', shell);
    await this.open('Inventory transfer', 'Inventory management');
  }

  /** On a page that has just opened, where no field has the cursor. */
  async findAt(location: string): Promise<void> {
    // After a transfer the search page opens anew. Waiting for the empty field keeps the scan from
    // going to the page that is just being left.
    await expect(this.page.getByLabel('Location is equal to')).toBeEmpty();
    await this.isFree();
    // The place that the goods have just gone to would count as a trigger that bounces.
    await this.look();
    // The \r starts the search. The wait for a row with the place then makes sure that its answer
    // has arrived before a caller presses keys in the list.
    await scan(this.page, `${location}\r`);
    await expect(rowsOf(this.page).first()).toContainText(location);
  }

  /** Chooses the first row and sends two cases of it on their way. */
  async moveTwoCases(to: string): Promise<void> {
    // Down leads from the conditions into the list and Enter takes the row there, so the cursor
    // must not be in the list already.
    await this.press('ArrowDown', 'Enter');
    await this.scan('quantity', '2');
    // Once he has counted these goods in cases, they are marked.
    const marked = this.page.locator('.mat-mdc-option-active');
    // On the first transfer another unit is marked and Case lies one below it, so Down is needed.
    // On a later one Case is marked at once, and Down would lead past it.
    if ((await marked.innerText()) !== 'Case') await this.press('ArrowDown');
    await this.press('Enter');
    await this.scan('toLoc', to);
  }
}

for (const shell of ['phone', 'none'])
  test(`stock is found, moved and found at its new place with keys alone (shell: ${shell})`, async ({
    page,
    demo,
  }) => {
    const chen = new StockKeeper(page);
    await chen.begin(shell);
    await chen.findAt('D-04-01');
    expect(searches(demo)).toEqual([1, 1]);

    // Right goes on from the row to what opens its details, where a bare Enter would have chosen
    // the stock for the transfer.
    await chen.press('ArrowDown', 'ArrowRight', 'Enter');
    await expect(page.locator('row-details')).toContainText('G-80002');
    await expect(page.locator('row-details dd').last()).toBeInViewport();
    // Puts the cursor back among the conditions, from where the Down in moveTwoCases reaches the
    // first row.
    await page.getByLabel('Location is equal to').focus();
    await chen.moveTwoCases('A-04-01');

    // A case holds ten: 125 less two cases leaves 105 at the old place. The two searches make [2,
    // 2], and the transfer adds two queries without a count, which gives [4, 2].
    await chen.findAt('A-04-01');
    await expect(rowsOf(page)).toHaveText([/Herring 1 kg\s*2\s*Case/]);
    // The transfer has counted both its ends.
    expect([herringAt(demo, 'D-04-01'), searches(demo)]).toEqual([105, [4, 2]]);
  });

test('Back from the wrong stock leads to what was found', async ({ page }) => {
  const chen = new StockKeeper(page);
  await chen.begin();
  await chen.findAt('D-04-01');
  await chen.press('ArrowDown', 'Enter');
  await chen.isAt('quantity');
  // Back has to bring the rows and the condition together, so that the operator can choose again
  // without another scan.
  await chen.goBack();
  await expect(rowsOf(page).first()).toContainText('D-04-01');
  await expect(page.getByLabel('Location is equal to')).toHaveValue('D-04-01');
});

test('a search that Back has led to follows the transfer that was left, and the next one is typed meanwhile', async ({
  page,
}) => {
  const chen = new StockKeeper(page);
  await chen.begin();
  await chen.findAt('D-04-01');
  // The executor of a promise runs at once, so reachServer is set before it is used; the
  // exclamation mark tells the compiler so.
  let reachServer!: () => void;
  const isThere = new Promise<void>(resolve => (reachServer = resolve));
  // Holds the transfer in the browser. Until reachServer is called the server knows nothing of it
  // and still has the old quantity.
  await page.route(`**${TRANSFER}`, route => isThere.then(() => route.continue()));
  // Waiting has to begin before the transfer is sent, or a quick request would be missed.
  const sent = page.waitForRequest(`**${TRANSFER}`);
  await chen.moveTwoCases('A-04-01');
  // Back is pressed once the request is under way, so it leaves a transfer that is already sent.
  await sent;
  await chen.goBack();
  const herring = rowsOf(page).first();
  await expect(herring).toContainText('125');
  const code = page.getByLabel('Item code is equal to');
  await code.tap();
  // The pause of 100 ms makes this typing by hand and not a scan. The code is left half written
  // while the booking comes through.
  await page.keyboard.type('G-8', { delay: 100 });
  reachServer();
  await expect(page.getByText('Booked: 2 Case')).toBeVisible();
  // The list goes from 125 to 105 without a new search by the operator.
  await expect(herring).toContainText('105');
  // Typing goes on after the rows were renewed. Had that taken the cursor or reset the field, G-8
  // and 0002 would not join to G-80002.
  await page.keyboard.type('0002', { delay: 100 });
  await expect(code).toHaveValue('G-80002');
});

test('a refused transfer is corrected in the entry that is at fault', async ({ page, demo }) => {
  const chen = new StockKeeper(page);
  await chen.begin();
  await chen.findAt('D-04-01');
  await chen.press('ArrowDown', 'Enter');
  // Each is the unit marked here, so Enter makes this 110 single pieces, five more than the 105
  // that are free.
  await chen.scan('quantity', '110');
  await expect(page.getByRole('option', { name: 'Each' })).toBeVisible();
  await chen.press('Enter');
  await chen.scan('toLoc', 'A-04-01');
  await expect(page.getByText('Only 105 of G-80002 are free to be moved')).toBeVisible();
  // The refusal was about the quantity, so the next scan belongs there, and unit and place are
  // asked for again after it.
  await chen.scan('quantity', '105');
  await expect(page.getByRole('option', { name: 'Each' })).toBeVisible();
  await chen.press('Enter');
  await chen.scan('toLoc', 'X-99-01');
  await expect(page.getByText('Location X-99-01 does not exist')).toBeVisible();
  // This time the place was at fault. It alone is scanned anew, and the 105 that arrive show that
  // quantity and unit were kept.
  await chen.scan('toLoc', 'A-04-01');
  await expect.poll(() => herringAt(demo, 'A-04-01')).toBe(105);
});

test('the server sorts and pages, counts on the first page only, and a new search starts there', async ({
  page,
  demo,
}) => {
  const chen = new StockKeeper(page);
  await chen.begin();
  const [name, code] = [page.getByLabel('Item name is like'), page.getByLabel('Item code is equal to')];
  const range = page.locator('mat-paginator');
  await name.fill('ice');
  await chen.press('Enter');
  await expect(range).toContainText('1 – 5 / 12');

  await chen.hit(page.getByRole('button', { name: 'Sort: Quantity' }));
  // Five rows make a page. The quantities run on from 25 to 30 across the page break, so the order
  // covers the whole result and not just the rows on show.
  await expect(rowsOf(page).locator('.number')).toHaveText(['5', '10', '15', '20', '25']);
  await chen.press('PageDown');
  await expect(rowsOf(page).locator('.number')).toHaveText(['30', '35', '40', '45', '50']);
  // The search makes [1, 1], sorting returns to the first page and makes [2, 2], and PageDown asks
  // for rows alone: [3, 2].
  expect(searches(demo)).toEqual([3, 2]);

  // From the second page to a search that has one: only a code that is compared with "=" tells the two apart.
  await name.clear();
  await code.fill('G-80001');
  await chen.press('Enter');
  await expect(range).toContainText('1 – 5 / 12');
  // The new search has made [4, 3]; turning its page adds one query and no count.
  await chen.hit(page.locator('.mat-mdc-paginator-navigation-next'));
  await expect(range).toContainText('6 – 10 / 12');
  await expect.poll(() => searches(demo)).toEqual([5, 3]);
  // This starts from the second page, and the result has a single row. With the page number kept,
  // the list would come up empty.
  await code.fill('G-80002');
  await chen.press('Enter');
  await expect(rowsOf(page)).toHaveText([/Herring/]);

  // The mussels are locked, and the king crab belongs to a company that is not his.
  await code.clear();
  await page.getByLabel('Location is equal to').fill('D-04-02');
  await chen.press('Enter');
  await expect(page.getByText('No matching record found')).toBeInViewport({ ratio: 1 });
  await expect(range).toContainText('Total items 0');
  // Only the count is made to fail. Rows without a total are still a failed search to the
  // operator, and the message has to say so.
  demo.fail('/api/quickFind/count', { cut: 'before' });
  await chen.press('Enter');
  await expect(page.getByText('The search has failed. Search again.')).toBeInViewport({ ratio: 1 });
});

test('what was put away is found in its place', async ({ page }) => {
  const chen = new StockKeeper(page);
  await chen.signIn();
  await chen.open('Direct Putaway');
  await chen.scan('LPN', 'LPN1001');
  await chen.scan('locationCode', 'B-02-02');
  await chen.isAt('LPN');
  await chen.leave();
  await chen.open('Inventory transfer', 'Inventory management');
  // The four cases are looked up through the inventory search, which shows that a put away also
  // changes the stock and not just the container.
  await chen.findAt('B-02-02');
  await expect(rowsOf(page)).toHaveText([/Butter 250 g\s*4\s*Case/]);
});

test('all that lies at a place is moved by the bar code of its number', async ({ page }) => {
  const chen = new StockKeeper(page);
  await chen.begin();
  await chen.findAt('C-03-01');
  await expect(rowsOf(page)).toHaveText([/Ice cream 1 l\s*5\s*Case/]);
  await chen.press('ArrowDown', 'Enter');
  // The test ends at the list of units, so nothing is booked.
  await chen.scan('quantity', '5');
  await expect(page.getByRole('option', { name: 'Case' })).toBeVisible();
});

test('no transfer is booked twice, be its reply slow, a refusal or lost', async ({ page, demo }) => {
  const chen = new StockKeeper(page);
  await chen.begin();

  let reply!: () => void;
  // The server holds its reply until reply() is called, which leaves time for keys to be pressed
  // while the booking is open.
  demo.fail(TRANSFER, { wait: new Promise<void>(resolve => (reply = resolve)) });
  await chen.findAt('D-04-01');
  await chen.moveTwoCases('A-04-01');
  await expect.poll(() => asked(demo, TRANSFER)).toBe(1);
  // An impatient operator: Enter, the place again, and Enter once more, while the first request is
  // unanswered.
  await scan(page, '\rA-04-01\r');
  reply();

  await chen.findAt('D-04-01');
  // Two cases make 20. A second booking from the scans in between would have made it 40.
  expect(herringAt(demo, 'A-04-01')).toBe(20);
  await chen.moveTwoCases('Z-99');
  await expect(page.getByText('Location Z-99 does not exist')).toBeVisible();

  // The reply is lost, and so is the look at what has become of it.
  demo.fail(TRANSFER, { cut: 'after' });
  demo.fail('/api/quickFind/query', { times: 2 });
  demo.fail('/api/quickFind/query', { cut: 'after' });
  // This third request is booked although its answer never arrives. Scanning the place again must
  // find that booking and not send a fourth: the first was slow, the second refused for Z-99, and
  // the stock ends at 105 - 20 = 85 and 20 + 20 = 40.
  await chen.scan('toLoc', 'A-04-01');
  await expect(page.getByText('No answer from the server')).toBeVisible();
  await chen.scan('toLoc', 'A-04-01');
  await expect(page.getByText('Booked: 2 Case, Herring 1 kg, D-04-01 → A-04-01')).toBeVisible();
  await expect(page.getByLabel('Location is equal to')).toBeVisible();
  expect([herringAt(demo, 'D-04-01'), herringAt(demo, 'A-04-01'), asked(demo, TRANSFER)]).toEqual([
    85, 40, 3,
  ]);
});

test.describe('with the menu of a warehouse that works by tasks', () => {
  // baseURL is given as a fixture that depends on demo, because the address is known only once
  // that test's server runs.
  test.use({ baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

  test('a list of open tasks asks once as it opens', async ({ page, demo }) => {
    const chen = new Operator(page);
    await chen.signIn();
    await chen.open('Task picking', 'Tasks');
    await expect(page.getByRole('option', { name: 'By task' })).toBeVisible();
    await chen.press('Enter');
    await expect(rowsOf(page).first()).toBeFocused();
    // Compared at once and not polled: the focused row shows that the list has its answer, and a
    // second request on opening would already make the pair larger.
    expect(searches(demo)).toEqual([1, 1]);
    await chen.hit(page.getByRole('button', { name: 'Refresh' }));
    await expect.poll(() => searches(demo)).toEqual([2, 2]);
  });

  test('a cart that is scanned while the conditions are still folded is searched for', async ({ page }) => {
    const chen = new Operator(page);
    await chen.signIn();
    await chen.open('Task putaway', 'Tasks');
    await page.getByRole('option', { name: 'By cart', exact: true }).tap();
    await chen.isInList();
    await chen.hit(page.getByRole('button', { name: 'Filter' }));
    // The focus is on the folded group, not on an entry. The scan has to find its way to the cart
    // code from there.
    await expect(page.getByRole('button', { name: 'AND', expanded: false })).toBeFocused();
    await scan(page, 'CART99\r');
    await expect(page.getByLabel('Cart code is equal to')).toHaveValue('CART99');
    // The list showed tasks before, so its emptying shows that the search was really sent and not
    // just filled in.
    await expect(rowsOf(page)).toHaveCount(0);
  });
});

test.describe('under the fuller menu', () => {
  test.use({ baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

  test('stock is moved from the overview as well', async ({ page, demo }) => {
    const chen = new StockKeeper(page);
    // Signs in by itself, since begin would open the transfer function and not the overview.
    await chen.signIn();
    await chen.open('Inventory overview', 'Inventory management');
    await chen.findAt('D-04-01');
    await chen.moveTwoCases('A-04-01');
    await chen.findAt('A-04-01');
    expect(herringAt(demo, 'A-04-01')).toBe(20);
  });
});
