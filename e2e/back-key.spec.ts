import { Operator } from './operator';
import { expect, test } from './test';

test('the back key gives up whatever hangs, and takes its questions along', async ({ page, demo }) => {
  test.slow();
  const chen = new Operator(page);
  const never = new Promise(() => undefined);
  await page.goto('/?shell=phone');
  demo.fail('/rest/auth/login', { wait: never });
  await chen.logIn();
  await expect.poll(() => demo.requests.at(-1)?.path).toBe('/rest/auth/login');
  await chen.goBack();
  await chen.isAt('password');
  await chen.press('Enter');
  await expect(page.getByRole('radio')).toBeFocused();
  await chen.press('Enter');

  demo.fail('/', { wait: never });
  await chen.open('Connection', 'Settings');
  await expect.poll(() => demo.requests.at(-1)?.method).toBe('OPTIONS');
  await chen.goBack();
  await chen.openMenu();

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
