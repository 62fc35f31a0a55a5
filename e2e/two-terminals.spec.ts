/*
 * Checks what a terminal does when the goods change under an open form. Most tests bring two
 * operators to the same work on pages of their own, both served by one demo server, let one act
 * and then see what the other is told. The last two need a single terminal and change the plan in
 * the warehouse directly. The warehouse objects live in the process of the test, so they can be
 * altered and read without a request. The order of steps matters throughout: a form must be open
 * before its goods change.
 */
import type { Browser, Page } from '@playwright/test';
import type { DemoServer } from '../demo/server';
import { Operator } from './operator';
import { BY_LOAD, BY_ORDER, Picker } from './picker';
import { TaskWorker } from './task-worker';
import { expect, test } from './test';

/** Two operators at the same goods, each with a terminal of his own. */
test.use({ baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

/**
 * The login name of the second operator, which also appears in the message about goods assigned to
 * him. The first one signs in with the default of `signIn`.
 */
const COLLEAGUE = 'm.berger';

/** Brings a colleague to the form of a line that was the first operator's own. */
async function colleagueAt(browser: Browser, demo: DemoServer, work: string, ...rows: string[]) {
  const { lines } = demo.warehouse('W1').taskWork;
  // The lines are lent to the colleague for as long as he needs to reach the form. Afterwards they
  // belong to nobody, whoever had them before, so that either operator may book.
  for (const line of lines) line.assignedUser = COLLEAGUE;
  const berger = await TaskWorker.at(await browser.newPage(), work, 'By task', COLLEAGUE);
  await berger.take(...rows);
  for (const line of lines) line.assignedUser = undefined;
  return berger;
}

test('a putaway that a colleague has planned anew stays unbooked until its new place is on the screen', async ({
  page,
  browser,
  demo,
}) => {
  const chen = await TaskWorker.at(page, 'Task putaway', 'By task');
  await chen.take('PA4001', 'Peas');
  await chen.scan('itemCode', 'T-100');
  // The first operator must already stand at the destination here, with the old place on his
  // screen, before the colleague changes it.
  await chen.isAt('toLoc');

  const berger = await colleagueAt(browser, demo, 'Task putaway', 'PA4001', 'Peas');
  await berger.scan('itemCode', 'T-100');
  await berger.scan('toLoc', 'B-04-01');
  // The refusal lets the colleague's new place reach the plan but not his booking. So the goods
  // are still open, now for B-04-01.
  demo.fail('/wms/vk/putaway/confirm', { refuse: 'Location is locked' });
  await berger.takeTime();
  await berger.hit(berger.page.getByRole('button', { name: 'Yes' }));
  await expect(berger.page.getByText('Location is locked')).toBeVisible();

  // The place he was shown at first. It must bring the news and the new place instead of a
  // booking, which is why the journal is still empty below.
  await chen.scan('toLoc', 'B-03-01');
  await expect(page.getByText('These goods go to B-04-01 now.')).toBeVisible();
  await expect(page.locator('.place')).toContainText('B-04-01');
  expect(demo.warehouse('W1').taskWork.journal).toEqual([]);
  await chen.scan('toLoc', 'B-04-01');
  await expect(chen.row('水饺')).toBeVisible();
  expect(demo.warehouse('W1').taskWork.journal).toEqual(['put 36 T-100 B-04-01']);
});

/** Two operators in the same list of picking. */
async function pickersAt(page: Page, browser: Browser, ...rows: string[]) {
  // `browser.newPage()` opens a context of its own, so the two sign-ins do not share a session.
  const [chen, berger] = [new Picker(page), new Picker(await browser.newPage())];
  // Both are brought to the list before either goes on, so the second still sees the goods as the
  // first does.
  for (const picker of [chen, berger]) {
    await picker.signIn(picker === chen ? undefined : COLLEAGUE);
    await picker.open('Picking', 'Outbound');
    await picker.take(...rows);
  }
  return [chen, berger];
}

test('goods that a colleague has brought to a transit location stay there', async ({
  page,
  browser,
  demo,
}) => {
  const [chen, berger] = await pickersAt(page, browser, 'Fjord Seafood', BY_ORDER, '5002', 'S1004', 'Squid');
  // Both forms must be open before the first scan; otherwise the later operator would simply load
  // the new state and nothing would collide.
  for (const picker of [chen, berger]) await picker.isAt('fromTransitLoc');
  await berger.scan('fromTransitLoc', 'T-01');
  await berger.isInList();
  await chen.scan('fromTransitLoc', 'T-02');
  await expect(page.getByText('These goods are at T-01 now.')).toBeVisible();
  await chen.take('Squid', '2CS');
  await expect(page.locator('.place')).toContainText('T-01');
  // Looks through the details of the whole warehouse, not just this line: exactly two have a
  // transit location, both T-01, so the scan of T-02 has left no trace.
  const squid = demo.warehouse('W1').shipmentPicking.details.filter(({ fromTransitLoc }) => fromTransitLoc);
  expect(squid.map(({ fromTransitLoc }) => fromTransitLoc)).toEqual(['T-01', 'T-01']);
});

test('one picks the pallets of a line and another its cases', async ({ page, browser, demo }) => {
  const [chen, berger] = await pickersAt(page, browser, 'Fjord Seafood', BY_ORDER, '5001', 'S1002', 'Cod');
  // Takes the second part, while the colleague takes the first. This form is open before the other
  // part is booked and must still be good afterwards.
  await chen.pickPart(1);
  await chen.isAt('locationCode');
  await berger.pickPart(0);
  await berger.pickAt('A-01-01');
  // Once his own part is booked, the colleague's list still offers the cases that the first
  // operator is working on.
  await expect(berger.row('3CS')).toBeVisible();
  await chen.pickAt('A-01-01');
  // `shipment` is declared further down; that works because the body of a test runs after the
  // whole module has loaded.
  await expect.poll(() => shipment(demo, 'S1002').map(({ fromQty }) => fromQty)).toEqual([0, 0]);
});

test('a group that is refused for the part of a colleague is his as soon as he wants all of it', async ({
  page,
  browser,
  demo,
}) => {
  const [chen, berger] = await pickersAt(page, browser, 'Green Valley');
  // The same butter is reached by two ways: by load as one group over shipments S2001 and S2002,
  // and by order as the line of S2002 alone. That one line is enough to have the group refused.
  await chen.take(BY_LOAD, '5003');
  await berger.take(BY_ORDER, '5003', 'S2002', 'Butter');
  await berger.isAt('locationCode');
  await chen.take('Butter');
  await expect(page.getByText(`assigned to user ${COLLEAGUE}`)).toBeVisible();
  // Goes up one list at a time to the choice between order and load. Waiting for the heading and
  // the list keeps a step back from being taken before the last one has ended.
  for (const title of ['Task selection', 'Shipment selection', 'Load selection', 'Task listing preference']) {
    await berger.goBack();
    await expect(berger.page.getByRole('heading', { name: title })).toBeVisible();
    await berger.isInList();
  }
  await berger.take(BY_LOAD, '5003', 'Butter');
  await berger.pickAt('B-02-01');
  // Holds the detail objects themselves, not copies of their quantities, so the poll sees them
  // fall to 0 as the bookings come in.
  const butter = ['S2001', 'S2002'].map(code => shipment(demo, code)[0]);
  await expect.poll(() => butter.map(({ fromQty }) => fromQty)).toEqual([0, 0]);
});

test('a container that a colleague has put elsewhere is not told as booked', async ({
  page,
  browser,
  demo,
}) => {
  const [chen, berger] = [new Operator(page), new Operator(await browser.newPage())];
  for (const one of [chen, berger]) {
    await one.signIn(one === chen ? undefined : COLLEAGUE);
    await one.open('Direct Putaway');
    await one.scan('LPN', 'LPN1001');
    await one.isAt('locationCode');
  }
  // Both the booking and the lookup of the container are cut off, so the first terminal learns
  // neither whether it has booked nor where the container is.
  demo.fail('/wms/vk/putaway/quickPutaway', { cut: 'before' });
  demo.fail('/wms/vk/putaway/getReceiptContainerByLpn', { cut: 'before' });
  await chen.scan('locationCode', 'B-01-01');
  await expect(chen.error).toBeVisible();
  // In the meantime the colleague puts the same container at B-02-02, so that a later lookup finds
  // it booked, but not where the first operator wanted it.
  await berger.scan('locationCode', 'B-02-02');
  await berger.isAt('LPN');
  // The same scan again. The terminal must ask for a check and name the 48 Each and B-01-01,
  // rather than take the colleague's booking for its own.
  await chen.scan('locationCode', 'B-01-01');
  await expect(page.getByText(/^Check whether this is booked: 48 Each.*→ B-01-01$/)).toBeVisible();
});

/** The office plans goods anew, or a colleague takes some, while the form is open. */
const shipment = (demo: DemoServer, code: string) =>
  demo.warehouse('W1').shipmentPicking.details.filter(({ referenceCode }) => referenceCode === code);

test('goods that lie elsewhere by now are picked there with the next scan', async ({ page, demo }) => {
  const chen = await TaskWorker.at(page, 'Task picking', 'By task');
  await chen.take('PK1001', 'Peas');
  const { taskWork } = demo.warehouse('W1');
  await chen.scan('itemCode', 'T-100');
  await chen.scan('fromLoc', 'A-02-01');
  await chen.isAt('quantity');
  // Moves the goods after the old place was scanned and accepted. Only the Enter on the quantity
  // can now bring this to light.
  taskWork.lines.find(({ taskCode }) => taskCode === 'PK1001')!.fromLoc = 'B-01-02';
  await chen.press('Enter');
  await expect(page.getByText('These goods are at B-01-02 now.')).toBeVisible();
  await chen.scan('fromLoc', 'B-01-02');
  await chen.isAt('quantity');
  await chen.press('Enter');
  // One entry in the journal for two presses of Enter: the first was answered with the new place
  // and booked nothing.
  await expect.poll(() => taskWork.journal).toEqual(['pick 24 T-100']);
});

test('a group that is no longer one goes back to the list, with the reason over it', async ({
  page,
  demo,
}) => {
  const chen = new Picker(page);
  await chen.begin('Fjord Seafood', BY_ORDER, '5001', 'S1001', 'Cod');
  const cod = shipment(demo, 'S1001').filter(({ itemName }) => itemName!.startsWith('Cod'));
  // The lines of cod made one group as long as they shared a place. Moving the second breaks it up
  // while the form is still to be opened at A-01-01 by the scan below.
  cod[1].fromLoc = 'A-02-02';
  await chen.pickAt('A-01-01');
  await expect(chen.row('1CS')).toBeVisible();
  await expect(page.getByText('These goods are at A-02-02 now.')).toBeVisible();
  await chen.take('1CS');
  // What was one group is now picked in two turns, the moved line at A-02-02 and the other at
  // A-01-01, until neither has anything left to pick.
  await chen.pickAt('A-02-02');
  await chen.take('Cod');
  await chen.pickAt('A-01-01');
  await expect.poll(() => cod.map(({ fromQty }) => fromQty)).toEqual([0, 0]);
});
