/*
 * Checks what Back and the header's buttons do while a request hangs or something lies over the
 * page. A promise that never settles, given to demo.fail, leaves a request without its reply;
 * polling demo.requests or looking for the progress bar makes sure that it is under way before the
 * test goes on. What counts afterwards is the field the operator stands at, or that a new request
 * reaches the server.
 */
import type { Locator } from '@playwright/test';
import { Operator } from './operator';
import { expect, test } from './test';

test('the back key gives up whatever hangs, and takes its questions along', async ({ page, demo }) => {
  test.slow();
  const chen = new Operator(page);
  const never = new Promise(() => undefined);
  await page.goto('/?shell=phone');
  demo.fail('/rest/auth/login', { wait: never });
  await chen.logIn();
  // Back must not come before the request is out, or there would be nothing to give up.
  await expect.poll(() => demo.requests.at(-1)?.path).toBe('/rest/auth/login');
  await chen.goBack();
  await chen.isAt('password');
  await chen.press('Enter');
  await expect(page.getByRole('radio')).toBeFocused();
  await chen.press('Enter');

  demo.fail('/', { wait: never });
  await chen.open('Connection', 'Settings');
  // The connection check shows as an OPTIONS request at the demo server, which tells it from the
  // login before it.
  await expect.poll(() => demo.requests.at(-1)?.method).toBe('OPTIONS');
  await chen.goBack();
  await chen.openMenu();

  await chen.open('Cancel check-in');
  await chen.scan('code', 'R1001');
  await chen.scan('itemCode', 'C-30015');
  const question = page.getByText('Do you want to cancel');
  await chen.hit(page.getByRole('row', { name: 'LPN1' }).getByRole('button').first());
  await expect(question).toBeVisible();
  await chen.goBack();
  // Back takes away only the question; the page under it stays at the same field.
  await chen.isAt('itemCode');
  await expect(question).toBeHidden();
});

test('what is asked for again after Back does not wait for the reply that hangs', async ({ page, demo }) => {
  const chen = new Operator(page);
  const hang = (path: string) => demo.fail(path, { wait: new Promise(() => undefined) });
  /** Sooner than the browser's cache would let it. */
  const isAsked = (path: string, times: number) =>
    expect
      .poll(() => demo.requests.filter(request => request.path.startsWith(path)).length, { timeout: 10_000 })
      .toBe(times);

  await page.goto('/?shell=phone');
  hang('/wms/vk/login');
  await chen.logIn();
  await isAsked('/wms/vk/login', 1);
  await chen.goBack();
  await chen.isAt('password');
  await chen.press('Enter');
  // The count has to rise to 2: if the new attempt shared the request that hangs, it would stay at
  // 1 and get no answer.
  await isAsked('/wms/vk/login', 2);
  await expect(page.getByRole('radio')).toBeFocused();
  await chen.press('Enter');

  hang('/wms/vk/checkIn');
  await chen.open('Receiving');
  await isAsked('/wms/vk/checkIn', 1);
  await chen.leave();
  await chen.open('Receiving');
  await isAsked('/wms/vk/checkIn', 2);
  await chen.isAt('code');
});

test('in a plain browser the header leads away from a request that hangs', async ({ page, demo }) => {
  const chen = new Operator(page);
  await chen.signIn('l.chen', 'none');
  await chen.open('Receiving');
  // The second round scans the code again, so Back has to have led to that field.
  for (const button of ['Back', 'Home']) {
    await chen.scan('code', 'R1001');
    await chen.isAt('itemCode');
    demo.fail('/wms/vk/receiving/container', { wait: new Promise(() => undefined) });
    await chen.scan('itemCode', 'A-10442');
    await expect(page.getByRole('progressbar')).toBeVisible();
    await page.getByRole('button', { name: button }).tap();
    await chen.isFree();
  }
  await chen.openMenu();
  demo.fail('/wms/vk/checkIn', { wait: new Promise(() => undefined) });
  await chen.open('Receiving');
  await expect(page.getByRole('progressbar')).toBeVisible();
  await page.getByRole('button', { name: 'Log out' }).tap();
  await chen.isAt('loginName');
});

test('Back closes what lies over the page, and a key that bounces then leaves it alone', async ({ page }) => {
  // What slides away takes a bounce with it.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  const chen = new Operator(page);
  await chen.signIn();
  await chen.open('Receiving');
  await chen.scan('code', 'R1001');
  const back = async (cover: Locator) => {
    await expect(cover).toBeVisible();
    await chen.look();
    await page.evaluate(() => {
      // Both presses are timed inside the page, so the 80 ms between them do not depend on how
      // fast the test's commands arrive.
      for (const ms of [0, 80]) setTimeout(() => window.phoneShell!.pressBack(), ms);
    });
    await expect(cover).toHaveCount(0);
    await chen.look();
  };

  await chen.scan('itemCode', 'A-10443');
  await chen.scan('quantity', '7');
  await back(page.getByRole('listbox'));
  // Had the second press counted, the operator would no longer be at this field.
  await chen.isAt('uom');
  await chen.hit(page.getByRole('button', { name: 'Submit' }));
  await back(page.locator('form-actions-sheet'));
  await expect(page.locator('[name=quantity]')).toHaveValue('7');
  // With nothing over the page and no bounce, a press counts again and leads back a step.
  await chen.goBack();
  await chen.isAt('itemCode');
});

test('Back right behind an answer leaves the page, not the list or the calendar that this has closed', async ({
  page,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  await chen.open('Receiving');
  await chen.scan('code', 'R1001');
  await chen.scan('itemCode', 'A-10443');
  await chen.scan('quantity', '7');
  await chen.choose('uom');
  // No line waits for the list to vanish first, since the case is a Back that follows the choice
  // at once.
  await chen.goBack();

  await chen.scan('itemCode', 'A-10442');
  await chen.isAt('quantity');
  await page.getByRole('button', { name: 'Open calendar' }).first().tap();
  await page.locator('.mat-calendar-body-cell').first().tap();
  await chen.goBack();
  await chen.isAt('itemCode');
});
