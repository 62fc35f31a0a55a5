/*
 * Plays through two troubles of a connection, scripts that fail to load and a reply that never
 * comes, and checks that the operator can carry on after both.
 */
import { Operator } from './operator';
import { expect, test } from './test';

test('a terminal that was cut off while it loaded starts anew and signs in', async ({ page }) => {
  test.slow();
  const scripts = /\/chunk-.*\.js$/;
  await page.route(scripts, route => route.abort());
  await page.goto('/?shell=phone');
  await page.waitForEvent('requestfailed');
  // Lifted before the page loads again, so that the next attempt gets its scripts.
  await page.unroute(scripts);
  // goto has already waited for the first load event and the test does not reload, so this one has
  // to come from the page starting itself anew.
  await page.waitForEvent('load');
  await new Operator(page).signIn();
  await expect(page.getByRole('button', { name: 'Inbound' })).toBeFocused();
});

test('the back key gives up whatever hangs, and takes its questions along', async ({ page, demo }) => {
  test.slow();
  const chen = new Operator(page);
  const never = new Promise(() => undefined);
  await page.goto('/?shell=phone');
  demo.fail('/rest/auth/login', { wait: never });
  await chen.scan('loginName', 'l.chen');
  await chen.scan('password', 'demo');
  await expect.poll(() => demo.requests.at(-1)?.path).toBe('/rest/auth/login');
  await chen.goBack();
  await chen.isAt('password');
  await chen.press('Enter');
  await expect(page.getByRole('radio')).toBeFocused();
  await chen.press('Enter');

  await chen.open('Cancel check-in');
  await chen.scan('code', 'R1001');
  await chen.scan('itemCode', 'C-30015');
  const question = page.getByText('Do you want to cancel');
  await page.getByRole('row', { name: 'LPN1' }).getByRole('button').first().press('Enter');
  await expect(question).toBeVisible();
  await chen.goBack();
  await chen.isAt('itemCode');
  await expect(question).toBeHidden();
});
