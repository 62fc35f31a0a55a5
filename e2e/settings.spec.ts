/*
 * Tries the settings pages for Bluetooth, the connection and the update, with a phone shell in the
 * page and without one. The open helper signs in and goes to a page; from there the tests act by
 * keys or taps, while window.phoneShell reports device events, fails calls and keeps a list of
 * those made. For updates, check presses the button and answers the question, stalledInstall
 * leaves an install running, and failInstall later answers that same call with an error. A fault
 * has to be set before the step that is to run into it.
 */
import type { Page } from '@playwright/test';
import { deployment } from '@core/state/deployment';
import type { DemoServer } from '../demo/server';
import { buildsFolder, nextVersion, releaseFile, version } from '../demo/update-server';
import { Finger } from './finger';
import { Operator, holdMessages } from './operator';
import { expect, test } from './test';

async function open(page: Page, name: string, shell = 'phone'): Promise<Operator> {
  const operator = new Operator(page);
  await operator.signIn('l.chen', shell);
  await operator.open(name, 'Settings');
  return operator;
}

/** The newest, beside one that it takes the place of. */
const toast = (page: Page) => page.locator('app-toast').last();

test.describe('Bluetooth', () => {
  const devices = (page: Page, name: string) => page.getByRole('list', { name }).locator('li > :last-child');

  test('the switch obeys the keys, and the lists follow the phone shell', async ({ page }) => {
    const operator = await open(page, 'Bluetooth');
    const [bonded, available] = [devices(page, 'Bond device'), devices(page, 'Available device')];
    const toggle = page.getByRole('switch');
    // Enter goes to whatever has the focus, so the switch must have it again after the round
    // before.
    const press = async () => {
      await expect(toggle).toBeFocused();
      await operator.isFree();
      await operator.press('Enter');
    };
    await expect(toggle).toContainText('Switched on');
    await expect(bonded).toHaveText(['Belt printer']);
    await expect(available).toHaveText(['Headset', 'Ring scanner']);

    await press();
    await expect(toggle).not.toBeChecked();
    await expect(page.locator('bluetooth-settings li')).toHaveCount(0);
    await press();
    await expect(bonded).toHaveText(['Belt printer']);

    const headset = { name: 'Headset', address: '00:1B:10:00:2A:02', state: 12 };
    await page.evaluate(device => window.phoneShell.report('BluetoothService_Bond', device), headset);
    // A newly bonded device replaces the one before: Belt printer is gone from this list.
    await expect(bonded).toHaveText(['Headset']);
    await page.evaluate(device => window.phoneShell.report('BluetoothService_Unbond', device), headset);
    // The headset comes back at the end, not in its old place before Ring scanner.
    await expect(available).toHaveText(['Ring scanner', 'Headset']);

    await page.evaluate(() =>
      window.phoneShell.fail('BluetoothService_TurnOff', { refuse: 'A label is printing' }),
    );
    await press();
    await expect(toast(page)).toContainText('A label is printing');
    await expect(toggle).toBeChecked();
    await expect(available).toHaveCount(2);
  });

  test('a plain browser says that it cannot, and shows the switch off', async ({ page }) => {
    await open(page, 'Bluetooth', 'none');
    // It may stand below what did not start at the sign-in.
    await expect(toast(page).locator('span')).toHaveText(/Function not supported\.$/m);
    // This message has to be gone first, or the check after the tap would pass on it.
    await expect(toast(page)).toHaveCount(0);
    await page.getByRole('switch').tap();
    await expect(toast(page)).toContainText('Function not supported.');
    await expect(page.getByRole('switch')).toContainText('Switched off');
  });
});

test('the connection is reported without the failure of the try before', async ({ page, demo }) => {
  await holdMessages(page);
  const chen = new Finger(page);
  await chen.signIn();
  // Set after the sign-in, so that it is not used up there.
  demo.fail('/', { cut: 'before' });
  await chen.open('Connection', 'Settings');
  await expect(chen.error).toContainText('No answer from the server');
  await chen.openMenu();
  await chen.open('Connection', 'Settings');
  await expect(page.getByRole('dialog')).toContainText('The connection starts at');
  // Checked once the dialog is there; before that, no error in sight would prove nothing.
  await expect(chen.error).toHaveCount(0);
});

test.describe('About', () => {
  const spinner = (page: Page) => page.locator('progress-spinner');
  const installs = (page: Page) =>
    page.evaluate(() => window.phoneShell.calls.filter(({ action }) => action === 'NetworkService_Install'));

  // Without an answer it ends at the key press, for the checks that lead to no question: the
  // version is current, the release file is refused or an install still runs.
  async function check(operator: Operator, answer?: 'Yes' | 'No'): Promise<void> {
    const { page } = operator;
    await expect(page.getByRole('button', { name: 'Check update' })).toBeFocused();
    await operator.isFree();
    await operator.press('Enter');
    if (!answer) return;
    await expect(page.getByRole('dialog')).toContainText(
      `Do you want to upgrade to latest version ${nextVersion}?`,
    );
    await operator.hit(page.getByRole('button', { name: answer }));
    await expect(page.getByRole('dialog')).toHaveCount(0);
  }

  async function stalledInstall(page: Page, demo: DemoServer): Promise<Operator> {
    demo.offerUpdate();
    const operator = await open(page, 'About');
    // Ten minutes are far more than the steps need, so the install ends when failInstall answers
    // it. This must be set before Yes, which starts the call.
    await page.evaluate(() => window.phoneShell.fail('NetworkService_Install', { wait: 600_000 }));
    await check(operator, 'Yes');
    await expect(spinner(page)).toBeAttached();
    return operator;
  }

  // Answers the running call from outside: its first argument is the id under which the page
  // waits, and the reply goes in as URI-encoded JSON with a code and a message.
  async function failInstall(page: Page): Promise<void> {
    const [{ args }] = await installs(page);
    await page.evaluate(id => {
      const reply = encodeURIComponent(JSON.stringify({ code: 1, msg: 'The storage is full' }));
      Reflect.get(window, 'messageReceiver').onCorrelatedMessage(id, reply);
    }, args[0]);
    await expect(toast(page).last()).toContainText('The storage is full');
  }

  test('it names the build, and installs a newer one when the operator agrees', async ({ page, demo }) => {
    const operator = await open(page, 'About');
    for (const text of [deployment.appName, `Version ${version}`])
      await expect(page.locator('about-page')).toContainText(text);
    // The wait is set up before the key is pressed; the other way round a quick answer could
    // finish unseen.
    await Promise.all([
      page.waitForEvent('requestfinished', request => request.url().includes(releaseFile)),
      check(operator),
    ]);

    demo.offerUpdate();
    await check(operator, 'No');
    expect(await installs(page)).toEqual([]);
    await check(operator, 'Yes');
    // A first digit other than 0 shows that the progress has moved.
    await expect(spinner(page).locator('svg')).toHaveAttribute('aria-valuenow', /^[1-9]/);
    await expect(spinner(page)).toHaveCount(0);
    const [{ args }] = await installs(page);
    expect(args).toEqual([expect.any(String), demo.url + buildsFolder, { version: nextVersion }, {}]);
    await expect(toast(page)).toHaveCount(0);
  });

  test('an install that still runs is shown again, not started again, and its failure is told on any page', async ({
    page,
    demo,
  }) => {
    const operator = await stalledInstall(page, demo);
    await operator.leave();
    await operator.open('About', 'Settings');
    await check(operator);
    await expect(spinner(page)).toBeAttached();
    // The check has brought back the spinner without a question, and the shell still knows of one
    // call.
    expect(await installs(page)).toHaveLength(1);

    await operator.leave();
    await failInstall(page);
  });

  test('an install that fails under its spinner says so once', async ({ page, demo }) => {
    await stalledInstall(page, demo);
    // The set lives in the page and keeps each toast element once, even after it has left the
    // document, so a short-lived second one is counted too.
    const opened = await page.evaluateHandle(() => {
      const toasts = new Set<Element>();
      const note = () => document.querySelectorAll('app-toast').forEach(toast => toasts.add(toast));
      new MutationObserver(note).observe(document.body, { childList: true, subtree: true });
      return toasts;
    });
    await failInstall(page);
    // Waiting until the toast is gone gives a second one time to show up before the count.
    await expect(toast(page)).toHaveCount(0);
    expect(await opened.evaluate(({ size }) => size)).toBe(1);
  });

  test('a failed check does not pass for "up to date", and a failed install frees the screen', async ({
    page,
    demo,
  }) => {
    const operator = await open(page, 'About', 'none');
    demo.fail(releaseFile, { refuse: 'Closed' });
    await check(operator);
    await expect(toast(page)).toContainText('The update server names no version.');

    demo.offerUpdate();
    await expect(toast(page)).toHaveCount(0);
    await check(operator, 'Yes');
    await expect(toast(page)).toContainText('Function not supported.');
    await expect(spinner(page)).toHaveCount(0);
    await operator.answerMessage();
    // check needs the focused button and a free screen, so getting to the question again proves
    // that nothing blocks it.
    await check(operator, 'No');
  });
});
