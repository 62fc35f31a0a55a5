/*
 * Takes an operator through login, choice of warehouse, menu and logout in a real browser, and
 * checks what he is told when something on that way fails. Most tests first arrange a fault on the
 * demo server or a route in the browser, then act through an Operator and read the screen. The
 * order counts: a fault has to be in place before the request that it is meant to hit, and a wait
 * for a request has to begin before the step that sends it. The calls recorded by the phone shell
 * show what a test asked of the device, such as leaving the app.
 */
import type { Page } from '@playwright/test';
import type { DemoServer } from '../demo/server';
import { settingsFile } from '../demo/update-server';
import { operators } from '../demo/warehouse/people';
import { Operator, holdMessages } from './operator';
import { expect, test } from './test';

/**
 * The first test searches the whole device for these values, so the password must be one that
 * cannot turn up there by chance. With W1 as the sole warehouse, the choice after the login shows
 * a single radio button.
 */
const quiet = { loginName: 'k.quiet', password: 'Tell-Nobody-7', warehouses: ['W1'], companies: [] };
/**
 * Two warehouses, so that there is a second one to choose. The tests log in with this name alone,
 * so the password has to be the one that logIn enters when it is given none.
 */
const wei = { loginName: '李 伟', password: 'demo', warehouses: ['W1', 'W2'], companies: [] };
// The imported array itself is extended, while this module loads and so before a test body runs.
operators.push(quiet, wei);

/** What the phone shell was asked to do. */
const asked = (page: Page) => page.evaluate(() => window.phoneShell!.calls.map(({ action }) => action));

/** All that somebody could find on the device: on the screen, in its address and in every kind of storage. */
async function traces(page: Page): Promise<string> {
  // The markup does not contain what was typed into a field, so the values of the inputs are read
  // separately. Session storage is read here because the storage state below does not include it,
  // and is spread into a plain object so that it can leave the page.
  const seen = await page.evaluate(() => [
    document.documentElement.outerHTML,
    ...[...document.querySelectorAll('input')].map(({ value }) => value),
    location.href,
    history.state,
    { ...sessionStorage },
  ]);
  // The storage state brings cookies and local storage, and IndexedDB because it is asked for. One
  // string for everything lets a test search it with a single toContain.
  return JSON.stringify([seen, await page.context().storageState({ indexedDB: true })]);
}

test('a working day: sign in, ask after the connection twice, put nothing away, sign out without a trace', async ({
  page,
}) => {
  // Listens from before the first page load, so that a secret printed at any moment of the day is
  // caught.
  const log: string[] = [];
  page.on('console', message => log.push(message.text()));
  const kim = new Operator(page);
  await page.goto('/?shell=phone');
  await expect(page.getByRole('option')).toHaveText(['Cold Store North', 'Cold Store North, training']);
  // The wait begins before the login is typed, and is awaited after it; begun later, it could miss
  // the reply. The reply is where the test learns the token that it must not find again at the
  // end.
  const reply = page.waitForResponse('**/rest/auth/login');
  await kim.logIn(quiet.loginName, quiet.password);
  const { token } = (await (await reply).json()).session;
  await expect(page.getByRole('dialog')).toContainText('Warehouse');
  await expect(page.getByRole('radio')).toHaveCount(1);
  await kim.press('Enter');

  // The second round shows that the dialog can be opened again after it was closed, and gives a
  // repeated start of the shell's services a chance to show up in the list below.
  for (const _ of ['first', 'again']) {
    await kim.open('Connection', 'Settings');
    await expect(page.getByRole('dialog')).toContainText(/starts at \d\d:\d\d:\d\d, ends at .* costs \d+s/);
    await kim.look();
    await kim.press('Enter');
    await kim.openMenu();
  }
  // The whole list is compared: after two visits to the connection, Bluetooth has still been
  // turned on once and the other service started once.
  expect(await asked(page)).toEqual(['BluetoothService_TurnOn', 'start']);
  await kim.open('Direct Putaway');
  await kim.isAt('LPN');
  // Taken while a function is open, when the app holds the most about its operator. That the login
  // name is found in it proves that the search works; without this, the checks for absent secrets
  // could pass on an empty result.
  const atWork = await traces(page);
  expect(atWork).toContain(quiet.loginName);

  // The device's key leads from the function to the main page, from there to the login page, and out.
  await kim.goBack();
  await expect(page.getByRole('button', { name: 'Menu' })).toBeFocused();
  await kim.look();
  await kim.goBack();
  await kim.isAt('loginName');
  // The main page must be gone from the document, not just hidden, or its contents would stay
  // readable after the sign-out.
  await expect(page.locator('main-page')).toHaveCount(0);
  // Two secrets times three places: the device at work, the device after the sign-out, and the
  // console of the whole day. The second traces call runs here, when the login page is already
  // back.
  for (const secret of [quiet.password, token])
    for (const found of [atWork, await traces(page), log.join()]) expect(found).not.toContain(secret);
  // On the login page the same key leaves the app. The call to the shell may come a moment later,
  // hence the poll.
  await kim.goBack();
  await expect.poll(() => asked(page)).toContain('Exit_App');
});

test('a badge that is scanned before the server list is there signs in as soon as it is', async ({
  page,
  demo,
}) => {
  // A promise runs its function at once, so arrive is set before the next statement. The compiler
  // cannot see that, which is why the variable is declared with an exclamation mark.
  let arrive!: () => void;
  demo.fail(settingsFile, { wait: new Promise<void>(resolve => (arrive = resolve)) });
  const chen = new Operator(page);
  await page.goto('/?shell=phone');
  await chen.logIn();
  // The login waits for the list under the overlay, and the missing list must not be reported as a
  // mistake of the operator. Both are checked while the answer is still held back.
  await expect(page.locator('loading-overlay')).toBeAttached();
  await expect(page.locator('.wrong')).toHaveCount(0);
  arrive();
  await expect(page.getByRole('radio')).toBeFocused();
});

test('"Log in" asks for the server list until there is one', async ({ page, demo }) => {
  const chen = new Operator(page);
  // A message may be a toast or stand in the form, and earlier ones may still be there; the last
  // in the document is the one that is read.
  const says = (text: string) => expect(page.locator('app-toast, .wrong').last()).toContainText(text);
  // Each fault uses up one request, in this order. The page load meets the cut connection, the
  // login the 404, the first Enter an empty list, which leaves the required field without a
  // choice. The second Enter gets the real list and goes on to the warehouses.
  demo.fail(settingsFile, { cut: 'before' });
  demo.fail(settingsFile, { answer: { status: 404 } });
  demo.fail(settingsFile, { answer: { body: { content: [] } } });
  await page.goto('/?shell=phone');
  await says('No answer from the server');
  await chen.logIn();
  await says('The server reports an error');
  await chen.answerMessage();
  await chen.press('Enter');
  await says('This field is required');
  await chen.press('Enter');
  await expect(page.getByRole('radio')).toBeFocused();
});

// Three ways for a browser to deny its database. The property is redefined because a plain
// assignment to window.indexedDB has no effect. In the last case the listeners are swallowed, so
// neither success nor failure is ever heard and the app has to give up by itself.
for (const [state, spoil] of Object.entries({
  'is missing': () => Reflect.defineProperty(window, 'indexedDB', { value: undefined }),
  'is refused': () =>
    (IDBFactory.prototype.open = () => {
      throw new DOMException('Access denied', 'SecurityError');
    }),
  'never answers': () => (IDBOpenDBRequest.prototype.addEventListener = () => undefined),
})) {
  test(`whoever signs in on a device whose storage ${state} is told, and works`, async ({ page }) => {
    // The function is sent to the page as text and runs before the page's own scripts, so it can
    // use nothing from the scope of this module.
    await page.addInitScript(spoil);
    const chen = new Operator(page);
    await chen.signIn();
    await expect(page.locator('app-toast')).toContainText('The storage of this device cannot be opened');
    await chen.open('Direct Putaway');
    await chen.isAt('LPN');
  });
}

test('a list whose settings were lost says so in its place, and is there at the next try', async ({
  page,
}) => {
  // Once after the sign-in, and once more when the list is opened.
  await page.route('**/pageletSettings.json*', route => route.abort(), { times: 2 });
  const chen = new Operator(page);
  await chen.signIn();
  await chen.openMenu();
  await chen.open('Inventory transfer', 'Inventory management');
  // The whole text of the frame is compared, so the message stands there alone, without a
  // half-built list around it.
  await expect(page.locator('page-frame main')).toHaveText('No answer from the server');
  await chen.leave();
  // Both aborts are used up by now, so this third request for the settings reaches the server.
  await chen.open('Inventory transfer', 'Inventory management');
  await page.getByLabel('Location is equal to').fill('D-04-01');
  await chen.press('Enter');
  await expect(chen.row('D-04-01')).toHaveCount(2);
});

test.describe('on a Chinese device', () => {
  test.use({ locale: 'zh-CN' });

  // The first fault ends the request at once, the second holds it longer than the app is willing
  // to wait. The two have different texts: no answer from the server, and a wait that timed out.
  for (const [failure, fault, text] of [
    ['is lost', { cut: 'before' }, '服务器无响应'],
    ['does not come', { wait: 60_000 }, '等待响应超时'],
  ] as const) {
    test(`a server list that ${failure} is told in Chinese, however late the texts come`, async ({
      page,
      demo,
    }) => {
      demo.fail(settingsFile, fault);
      // The Chinese texts are held back until the request for the settings has failed. So the
      // message is due before its translation is there, and must still appear in Chinese. Waiting
      // starts before the page is opened, or the failure could slip by.
      const isOver = page.waitForEvent('requestfailed', request => request.url().includes('.settings.json'));
      await page.route('**/zh.json', async route => {
        await isOver;
        await route.continue();
      });
      await page.goto('/?shell=phone');
      await expect(page.locator('app-toast')).toContainText(text);
    });
  }

  test('the texts are asked for once more when they are lost', async ({ page, demo }) => {
    // One request for the texts is cut; the Chinese name of the login button can come from a
    // second one alone.
    demo.fail('/android_asset/www/assets/i18n/zh.json', { cut: 'before' });
    await page.goto('/?shell=phone');
    await expect(page.getByRole('button', { name: '登录' })).toBeVisible();
  });

  test('an operator with a Chinese name works in the second of two warehouses, also in a plain browser', async ({
    page,
  }) => {
    await holdMessages(page);
    const operator = new Operator(page);
    // Without the shell parameter the page runs as in a plain browser.
    await page.goto('/');
    await operator.logIn(wei.loginName);
    await expect(page.getByRole('dialog')).toContainText('仓库');
    await expect(page.getByRole('radio', { name: 'Cold Store North' })).toBeFocused();
    // The focus stands on the first warehouse, so one step down reaches the second, whose name the
    // header must show afterwards.
    await operator.press('ArrowDown', 'Enter');
    await expect(page.getByRole('button', { name: '入库' })).toBeFocused();
    // One toast with two lines: Bluetooth is not on and the label printer has not started, each
    // because the function is not supported here. The sign-in goes on all the same.
    await expect(page.locator('app-toast span')).toHaveText(
      '蓝牙未开启：不支持此功能。\n标签打印机未启动：不支持此功能。',
      { useInnerText: true },
    );
    await expect(page.locator('main-page header')).toContainText('东港冷库');
    await page.getByRole('button', { name: '退出登录' }).click();
    await operator.isAt('loginName');
  });
});

test.describe('on a German device', () => {
  // The messages and units below are expected in English although the device asks for German.
  test.use({ locale: 'de-DE' });

  test('whoever cannot sign in reads why, can once it is mended, and reads the units in English', async ({
    page,
    demo,
  }) => {
    const chen = new Operator(page);
    // Fills in the password alone: the login name from the first attempt must have stayed in the
    // form.
    const tryAgain = async (password: string) => {
      await page.locator('[name=password]').fill(password);
      await chen.press('Enter');
    };
    await page.goto('/?shell=phone');
    await chen.logIn('l.chen', 'dmeo');
    await expect(page.getByText('Wrong login name or password')).toBeVisible();
    // One lost request between a wrong and a right password. The same password is then sent again
    // and must be accepted, so a lost login may not leave the form blocked.
    demo.fail('/rest/auth/login', { cut: 'before' });
    await tryAgain('demo');
    await expect(page.getByText('No answer from the server')).toBeVisible();
    await tryAgain('demo');
    await expect(page.getByRole('radio')).toBeFocused();
    await chen.press('Enter');

    // The login expires after the warehouse was chosen, so it is the opening of a function that
    // meets it.
    demo.expireLogins();
    await chen.open('Receiving');
    await expect(page.getByText('Your login has expired').last()).toBeVisible();
    await chen.logIn();
    await expect(page.getByRole('radio')).toBeFocused();
    await chen.press('Enter');

    await chen.open('Direct Putaway');
    await chen.scan('LPN', 'LPN1002');
    await chen.scan('locationCode', 'B-02-03');
    // The empty scan passes the quantity, after which the units are offered.
    await chen.scan('quantity', '');
    await expect(page.getByRole('option')).toHaveText(['Each', 'Case']);
  });
});

/**
 * Each key is the first half of a test title, and each function ends with the request that meets
 * the expired login.
 */
const searches = {
  async 'a scan that is looked up'(chen: Operator, demo: DemoServer) {
    await chen.open('Direct Putaway');
    await chen.isAt('LPN');
    // Expired only when the field is ready. Done earlier, the opening of the function could meet
    // it instead of the scan.
    demo.expireLogins();
    await chen.scan('LPN', 'LPN1001');
  },
  async 'a search for stock'(chen: Operator, demo: DemoServer) {
    await chen.open('Inventory transfer', 'Inventory management');
    await chen.page.getByLabel('Location is equal to').fill('D-04-01');
    // The list is open and the condition filled in by now, so the search itself is what fails.
    demo.expireLogins();
    await chen.press('Enter');
  },
};

for (const [name, search] of Object.entries(searches))
  test(`${name} leads to the login when that has expired`, async ({ page, demo }) => {
    const chen = new Operator(page);
    await chen.signIn();
    await search(chen, demo);
    await chen.isAt('loginName');
    await expect(page.getByText('Your login has expired')).toBeVisible();
  });

test('goods that are not booked are named when their form goes with an expired login', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  await chen.open('Direct Putaway');
  await chen.scan('LPN', 'LPN1001');
  // The move to the location shows that the container was looked up, so there are goods to name:
  // their quantity, container and suggested location.
  await chen.isAt('locationCode');
  demo.expireLogins();
  await chen.takeTime();
  await chen.press('Enter');
  await chen.isAt('loginName');
  // A list with one pattern also fixes the number of toasts. The loss and its reason have to come
  // in a single message, since the form that held the goods is gone.
  await expect(page.locator('app-toast span')).toHaveText([
    /^Not booked: 48 Each, .*LPN1001, → B-02-01\. Your login has expired\. Please log in again\.$/,
  ]);
});

test.describe('on the second server, in the second warehouse', () => {
  const [first, training] = ['Cold Store North', 'Cold Store North, training'];
  const server = (page: Page) => page.getByLabel('Customer Environment');
  // Reads the label of the chosen option, because the value of a select need not be the text that
  // is shown.
  const isOn = (page: Page, name: string) => expect(server(page).locator('option:checked')).toHaveText(name);
  // By default a name also matches as part of a longer one; exact rules that out.
  const isAsked = (page: Page, warehouse: string) =>
    expect(page.getByRole('radio', { name: warehouse, exact: true })).toBeFocused();

  // Serves two ends: with an expired login it leads back to the login page, and with a valid one
  // it sends a request whose headers can be examined.
  async function putAway(berger: Operator): Promise<void> {
    await berger.open('Direct Putaway');
    await berger.scan('LPN', 'LPN1001');
  }

  // Every test of this block starts on the training server in the second warehouse. The server has
  // to be chosen before the login, as the choice stands on the login page.
  test.beforeEach(async ({ page }) => {
    const berger = new Operator(page);
    await page.goto('/?shell=phone');
    await server(page).selectOption(training);
    await berger.logIn('m.berger');
    await isAsked(page, first);
    await berger.press('ArrowDown', 'Enter');
  });

  test('whoever signs in again after his login has expired goes on there', async ({ page, demo }) => {
    const berger = new Operator(page);
    demo.expireLogins();
    await putAway(berger);
    await isOn(page, training);
    // A wrong password in between must not cost the operator his place: the right one still leads
    // to the second warehouse of the training server.
    await berger.logIn('m.berger', 'dmeo');
    await expect(berger.error).toContainText('Wrong login name or password');
    await berger.scan('password', 'demo');
    await isAsked(page, '东港冷库');
    await berger.press('Enter');
    await putAway(berger);
    // The request itself has to name both choices, the server in one header and the warehouse as
    // JSON in the other. Further headers do not matter to toMatchObject.
    const place = { 'x-db': 'TRAINING', 'x-params': '{"warehouse":"W2"}' };
    await expect.poll(() => demo.requests.at(-1)?.headers).toMatchObject(place);
  });

  test('a colleague who takes over after an expired login begins at the first', async ({ page, demo }) => {
    demo.expireLogins();
    await putAway(new Operator(page));
    await isOn(page, training);
    // The form still shows the training server when the other name is entered. It is this login
    // that has to go back to the first server, hence the check of the server after it.
    await new Operator(page).logIn(wei.loginName);
    await isAsked(page, first);
    await isOn(page, first);
  });

  test('whoever has logged out begins at the first', async ({ page }) => {
    const berger = new Operator(page);
    await expect(page.locator('menu-level button').first()).toBeFocused();
    await berger.goBack();
    await isOn(page, first);
    await berger.logIn('m.berger');
    await isAsked(page, first);
  });
});

test('a function in a group within a group of the menu is started with the keys', async ({ page }) => {
  // A group with a single entry, which may be a group again. The call below nests them as Halls,
  // Cold hall, Putaway.
  const group = (name: string, item: object) => ({
    name,
    displayName: name,
    iconName: 'unheard-of',
    type: 'group',
    subItems: [item],
  });
  const nodePath = 'VelkorNextHandset.KVR.flow:DirectPutaway';
  const item = { name: 'Putaway', displayName: 'Putaway', type: 'item', nodePath };
  // The route has to stand before the sign-in, after which the menu is loaded.
  await page.route('**/menu.json*', route =>
    route.fulfill({ json: [group('Halls', group('Cold hall', item))] }),
  );
  const chen = new Operator(page);
  await chen.signIn();
  const halls = page.getByRole('button', { name: 'Halls' });
  await expect(halls).toBeFocused();
  // An icon that cannot be drawn leaves its place blank; without a mask it would be a black square.
  expect(await halls.evaluate(button => getComputedStyle(button, '::before').maskImage)).not.toBe('none');
  await chen.isFree();
  await chen.press('Enter');
  await chen.open('Putaway', 'Cold hall');
  await chen.isAt('LPN');
});

test('a menu that was lost after the sign-in, with the icon that opens it, is there at the next press', async ({
  page,
  demo,
}) => {
  // One fault for each file, so the next request for either succeeds.
  for (const file of ['conf/menu.json', 'images/hamburger.svg'])
    demo.fail(`/android_asset/www/assets/${file}`, { cut: 'before' });
  const chen = new Operator(page);
  await chen.signIn();
  await expect(page.locator('app-toast')).toContainText('No answer from the server');
  await chen.openMenu();
  await chen.open('Direct Putaway');
  await chen.isAt('LPN');
});

test('whoever signs out while the menu still loads leaves nothing of it behind', async ({ page, demo }) => {
  const chen = new Operator(page);
  let load!: () => void;
  const file = '/android_asset/www/assets/files/pageletSettings.json';
  demo.fail(file, { wait: new Promise<void>(resolve => (load = resolve)) });
  // Set up before the sign-in that sends the request. Once it resolves, the menu is known to be
  // loading, and the sign-out really falls into that time.
  const loading = page.waitForRequest(request => request.url().includes(file));
  await chen.signIn();
  // The sign-out may abort the request, and then there is no response; the test accepts either
  // end. It needs just the moment when the request is over.
  const ended = (await loading).response().catch(() => null);
  await chen.goBack();
  await chen.isAt('loginName');
  // The late answer arrives when the login page is already back. If it left something of the menu
  // behind, the next key could go there instead of leaving the app.
  load();
  await ended;
  await chen.goBack();
  await expect.poll(() => asked(page)).toContain('Exit_App');
});

/** The network brings the first screen alone, until the function that this gives is called. */
async function loseRest(page: Page): Promise<() => Promise<void>> {
  // The start page names the scripts that it needs itself. This request does not pass through the
  // routes of the page.
  const firstScreen = await (await page.request.get('/')).text();
  const script = /[^/]+\.js$/;
  // The file name at the end of the address decides: a script named in the start page is let
  // through, one that is loaded later is not named there and is aborted. The exclamation mark
  // holds because the route is called just for addresses that match the same pattern.
  await page.route(script, route =>
    firstScreen.includes(script.exec(route.request().url())![0]) ? route.continue() : route.abort(),
  );
  return () => page.unroute(script);
}

test('whoever logs in where there is no network is told, and gets in as soon as it is back', async ({
  page,
  context,
}) => {
  const chen = new Operator(page);
  // Blocked before the page opens, so that the later scripts cannot already have been loaded when
  // the network goes.
  const bringRest = await loseRest(page);
  await page.goto('/?shell=phone');
  await chen.isAt('loginName');
  await context.setOffline(true);
  await chen.logIn();
  await expect(page.locator('.wrong')).toContainText('No answer from the server');
  await context.setOffline(false);
  await bringRest();
  // What he has typed is still there.
  await chen.press('Enter');
  await expect(page.getByRole('radio')).toBeFocused();
});

test('a start that goes wrong, or at a wrong address, still ends in a login page that works', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  // Two requests fail, one at the start and one at the login, and the same message must come each
  // time.
  demo.fail(settingsFile, { answer: { status: 404 }, times: 2 });
  await page.goto('/?shell=phone');
  await expect(page.getByText('The server reports an error')).toBeVisible();
  await chen.logIn();
  await expect(page.getByText('The server reports an error')).toBeVisible();
  await chen.goBack();
  // The full list is compared: nobody got in, so nothing but the exit was asked of the shell.
  await expect.poll(() => asked(page)).toEqual(['Exit_App']);

  const bringRest = await loseRest(page);
  await page.goto('/android_asset/www/Runtime/pub/page/MainPage/Inbound/Receiving');
  // Both waits begin after goto, so they catch the page load that the login sets off and not the
  // one before it.
  const freshStart = page.waitForRequest(request => request.isNavigationRequest());
  const isThere = page.waitForEvent('load');
  await chen.logIn();
  expect((await freshStart).url()).toMatch(/www\/index\.html$/);
  // The rest of the scripts is released when the new page has loaded. The login is then typed
  // again, as a fresh page has kept nothing of the first.
  await isThere;
  await bringRest();
  await chen.logIn();
  await expect(page.getByRole('radio')).toBeFocused();
});
