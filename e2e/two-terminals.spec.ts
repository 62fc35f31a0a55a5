import type { Browser } from '@playwright/test';
import type { DemoServer } from '../demo/server';
import { Operator } from './operator';
import { BY_ORDER, Picker } from './picker';
import { TaskWorker } from './task-worker';
import { expect, test } from './test';

/** Two operators at the same goods, each with a terminal of his own. */
test.use({ baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

const COLLEAGUE = 'm.berger';

/** Brings a colleague to the form of a line that was the first operator's own. */
async function colleagueAt(browser: Browser, demo: DemoServer, work: string, ...rows: string[]) {
  const { lines } = demo.warehouse('W1').taskWork;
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
  await chen.isAt('toLoc');

  const berger = await colleagueAt(browser, demo, 'Task putaway', 'PA4001', 'Peas');
  await berger.scan('itemCode', 'T-100');
  await berger.scan('toLoc', 'B-04-01');
  demo.fail('/wms/vk/putaway/confirm', { refuse: 'Location is locked' });
  await berger.hit(berger.page.getByRole('button', { name: 'Yes' }));
  await expect(berger.page.getByText('Location is locked')).toBeVisible();

  await chen.scan('toLoc', 'B-03-01');
  await expect(page.getByText('These goods go to B-04-01 now.')).toBeVisible();
  await expect(page.locator('.place')).toContainText('B-04-01');
  expect(demo.warehouse('W1').taskWork.journal).toEqual([]);
  await chen.scan('toLoc', 'B-04-01');
  await expect(chen.row('水饺')).toBeVisible();
  expect(demo.warehouse('W1').taskWork.journal).toEqual(['put 36 T-100 B-04-01']);
});

test('goods that a colleague has brought to a transit location stay there', async ({
  page,
  browser,
  demo,
}) => {
  const [chen, berger] = [new Picker(page), new Picker(await browser.newPage())];
  for (const picker of [chen, berger]) {
    await picker.signIn(picker === chen ? undefined : COLLEAGUE);
    await picker.open('Picking', 'Outbound');
    await picker.take('Fjord Seafood', BY_ORDER, '5002', 'S1004', 'Squid');
    await picker.isAt('fromTransitLoc');
  }
  await berger.scan('fromTransitLoc', 'T-01');
  await berger.isInList();
  await chen.scan('fromTransitLoc', 'T-02');
  await expect(page.getByText('These goods are at T-01 now.')).toBeVisible();
  await chen.press('Enter');
  await chen.take('Squid', '2CS');
  await expect(page.locator('.place')).toContainText('T-01');
  const squid = demo.warehouse('W1').shipmentPicking.details.filter(({ fromTransitLoc }) => fromTransitLoc);
  expect(squid.map(({ fromTransitLoc }) => fromTransitLoc)).toEqual(['T-01', 'T-01']);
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
  demo.fail('/wms/vk/putaway/quickPutaway', { cut: 'before' });
  demo.fail('/wms/vk/putaway/getReceiptContainerByLpn', { cut: 'before' });
  await chen.scan('locationCode', 'B-01-01');
  await expect(chen.error).toBeVisible();
  await berger.scan('locationCode', 'B-02-02');
  await berger.isAt('LPN');
  await chen.scan('locationCode', 'B-01-01');
  await expect(page.getByText(/^Check whether this is booked: 48 Each.*→ B-01-01$/)).toBeVisible();
});
