/*
 * Lists the things that can be pressed and lets `tryEachPress` go through the ways to press each
 * of them. An entry tells how to get the thing on the screen, where it is and what has to come of
 * a press; `but` holds the presses that end otherwise, with the reason. The first table runs on
 * the workbench, where answers are collected in `emitted`, the second on the terminal, mostly by
 * what the page shows afterwards. The tests at the end play single cases through by hand: a key
 * held down, bounces, a stray scan and quick Backs.
 */
import type { Page } from '@playwright/test';
import { Finger } from './finger';
import { Operator } from './operator';
import { heard, lookOut, tryEachPress, type Exception, type Thing } from './presses';
import { strike } from './scanner';
import { test as onFloor } from './test';
import { Workbench, expect, test } from './workbench';

const DIALOG = 'mat-dialog-container';
const SHEET = 'mat-bottom-sheet-container';

/** Asks the same again as soon as it is answered. */
const ask =
  (method: string, body: object) =>
  async ({ page }: Finger) => {
    await new Workbench(page).run(
      (bench, { method, body }) => {
        // Has no end of its own and runs until the page is gone. As the next question opens right
        // after an answer, a press that counts twice answers that one too and leaves a second
        // value. Each question gets its own copy of the body, so nothing that a dialog writes into
        // it reaches the next.
        const askAgain = async () => {
          for (;;) bench.emitted.push({ output: '', value: await bench.call(method, structuredClone(body)) });
        };
        // Forgets the answers to earlier presses, so that what is heard next belongs to the coming
        // one.
        bench.emitted.length = 0;
        // An open dialog means that the loop of an earlier call still runs. A second loop would
        // put two dialogs on top of each other.
        if (!document.querySelector('mat-dialog-container')) void askAgain();
      },
      { method: `Runtime.pub.art.service:${method}`, body },
    );
    await expect(page.locator(`${DIALOG} :focus`)).toBeVisible();
  };

/**
 * Where several buttons bear the name, this takes the last in the page, which belongs to the
 * dialog that was opened last.
 */
const button = (name: string) => (page: Page) => page.getByRole('button', { name, exact: true }).last();
const option = (name: string) => (page: Page) => page.locator('.option', { hasText: name });
const warehouses = ['North', 'South', 'West'].map(value => ({ value }));

/** Lists that follow each other, with the button of a row or without it. */
const lists = (cell?: string) => async (chen: Finger) => {
  // Without a cell the row itself has to take the tap, so `tapSelects` is set. With one, `!cell`
  // is false, and spreading that adds nothing.
  await new Workbench(chen.page).mount('TaskList', {
    table: {
      ...(!cell && { tapSelects: true }),
      columns: [
        { field: 'task', header: 'Task' },
        { field: 'submitHolder', header: '', cell },
      ],
    },
  });
  await chen.isInList();
};

const withOK = { then: (chen: Finger) => chen.tap('OK') };
const bringsCursor: Exception = {
  because: 'it brings the cursor, and the next scan takes the place of what stands there',
  reach: ['Tab'],
  // The field holds 47 and the tap has answered nothing, so it takes a scan to get an answer. It
  // has to be 12 and not 4712, which shows that the scan replaced the old text.
  then: chen => chen.scan('_list_value_', '12'),
  does: { _list_value_: '12' },
};
const isIcon = { because: 'it bears none' };
const isNoPress = { because: 'a blank scrolls the list' };

const onWorkbench: Record<string, Thing> = {
  'a field': {
    show: ask('showPageletDialog', {
      title: 'Lot',
      nodePath: 'FormPrimitiveValue',
      data: { _list_value_: '47' },
    }),
    box: page => page.locator('[name=_list_value_]'),
    text: page => page.locator('.text-entry label'),
    brings: DIALOG,
    does: { _list_value_: '47' },
    // Builds the answer that belongs to a text: `12` gives `{ _list_value_: '12' }`.
    takes: _list_value_ => ({ _list_value_ }),
    but: {
      'a blank': { because: 'it is a character' },
      'a tap on the box': bringsCursor,
      'a tap on the text': bringsCursor,
    },
  },
  'an entry whose successor stands filled': {
    show: ask('showPageletDialog', {
      title: 'Place',
      nodePath: 'FormKeyValue',
      data: { _list_key_: 'A-01', _list_value_: '20' },
    }),
    box: page => page.locator('[name=_list_key_]'),
    text: page => page.locator('.text-entry label').first(),
    bounces: [40, 80],
    // A press on the first entry only leads on to the second, which holds its 20 already. It takes
    // this further Enter to send both.
    then: chen => chen.press('Enter'),
    does: { _list_key_: 'A-01', _list_value_: '20' },
    // Whatever text goes into the first entry, the second has to keep its 20.
    takes: _list_key_ => ({ _list_key_, _list_value_: '20' }),
    but: {
      'a blank': { because: 'it is a character' },
      'a tap on the box': { because: 'it brings the cursor' },
      'a tap on the text': { because: 'it brings the cursor' },
    },
  },
  "an entry's list": {
    show: ask('showDynamicForm', {
      title: 'Goods',
      recordDef: {
        fieldDefs: [
          { name: 'Lot', field: 'lot', type: 'string' },
          { name: 'Unit', field: 'unit', type: 'string', enum: [{ name: 'Case', value: 'CS' }] },
          { name: 'Note', field: 'note', type: 'string' },
        ],
      },
    }),
    reach: ['Enter'],
    box: page => page.getByRole('option'),
    // Choosing an option fills the unit but sends nothing, so the answer is heard only after
    // Submit. That it holds `unit` alone shows that lot and note took nothing.
    then: chen => chen.tap('Submit'),
    does: { unit: 'CS' },
    // Had the scan chosen, it would stand in the note.
    key: 'Space',
  },
  'a question': {
    show: ask('showBasicConfirm', { title: 'Exit', text: 'Are you sure to exit' }),
    box: button('OK'),
    brings: DIALOG,
    does: true,
  },
  'an alert': {
    show: ask('showAlert', { title: 'Exit', text: 'Are you sure to exit' }),
    box: button('OK'),
    brings: DIALOG,
    does: true,
  },
  'a choice of one': {
    show: ask('showSelectionConfirm', { title: 'Warehouse', options: warehouses }),
    reach: ['ArrowDown'],
    // The cursor begins on North, and ArrowDown leads to South. An answer of South therefore
    // cannot come from the option where the cursor stood at first.
    box: page => option('South')(page).getByRole('radio'),
    text: option('South'),
    brings: DIALOG,
    does: { value: 'South' },
    but: {
      'a blank': { because: 'the option with the cursor is marked already' },
      'a tap on the box': { because: 'it only marks', does: { value: 'South' }, ...withOK },
      'a tap on the text': { because: 'it only marks', does: { value: 'South' }, ...withOK },
    },
  },
  'a choice of several': {
    show: ask('showSelectionConfirm', {
      title: 'Warehouse',
      options: warehouses.slice(0, 1),
      settings: { multiple: true },
    }),
    // A checkbox that is pressed twice is blank again, so `selected: true` also tells that the
    // press counted once. Marking closes nothing, which is why OK has to follow.
    box: page => option('North')(page).getByRole('checkbox'),
    text: option('North'),
    ...withOK,
    does: [{ value: 'North', selected: true }],
    but: {
      Enter: { because: 'only OK takes the marks' },
    },
    key: 'Space',
    isSingle: true,
  },
  'a row of a list': {
    show: lists(),
    // The first row is T0. Since another list follows at once, a press that counted twice would
    // choose there as well.
    box: page => page.locator('tbody tr').first(),
    text: page => page.locator('tbody td').first(),
    brings: 'tbody tr',
    does: 'T0',
    but: { 'a blank': isNoPress },
  },
  'the button of a row': {
    show: lists('select'),
    box: page => page.locator('.row-button').first(),
    brings: 'tbody tr',
    does: 'T0',
    but: { 'a blank': isNoPress },
  },
  'a paginator': {
    show: lists('select'),
    reach: ['ArrowDown', 'ArrowDown', 'ArrowDown'],
    box: page => page.locator('.mat-mdc-paginator-navigation-next'),
    brings: 'tbody tr',
    // Three rows make a page, which is why three arrows lead past them to the paginator. After one
    // turn the first row with a T is T3; a second turn would have gone past it.
    then: chen => chen.take('T'),
    does: 'T3',
    but: { 'a tap on the text': isIcon },
  },
};

/** The page, where its cursor stands, and what has been said. */
const standing = ({ page }: Finger) =>
  page.evaluate(() => {
    const at = document.activeElement!;
    // Takes the first name that it finds: the attribute, the label, the first cell of a row, or
    // the last child, which leaves out an icon in front of the text. A row of the company list is
    // thus called `Fjord Seafood`.
    const name =
      at.getAttribute('name') ??
      at.ariaLabel ??
      (at.querySelector('td') ?? at.lastChild)?.textContent?.trim();
    const cursor = at.matches('input') ? `${name}="${(at as HTMLInputElement).value}"` : name;
    const texts = [...document.querySelectorAll('.page-header h3, app-toast')].map(
      ({ textContent }) => textContent,
    );
    // Joins the heading, any messages, the cursor and whether that element is expanded, leaving
    // out what is null. An open Inbound group gives `Inbound | true`, and a message that nobody
    // expected changes the text, so the comparison fails.
    return [...texts, cursor, at.ariaExpanded].filter(text => text !== null).join(' | ');
  });

const atHome = async (chen: Finger) => {
  // Leaves a function by Home or closes an open menu, and does neither where both are done.
  // `count` does not wait, so the choice goes by the page as it stands. The cursor has to end on
  // the Menu button, where `openMenu` expects it.
  if (await chen.page.locator('.page-header').count()) await chen.tap('Home');
  else if (await chen.page.locator('.selected > .menu').count()) await chen.tap('Menu');
  await expect(chen.page.locator('.selected > .menu')).toHaveCount(0);
  await expect(button('Menu')(chen.page)).toBeFocused();
};

/** Picking begins with one list after the other. */
const toPicking = async (chen: Finger) => {
  await atHome(chen);
  await chen.openMenu();
  await chen.open('Picking', 'Outbound');
  await chen.isInList();
};

const toSecondList = async (chen: Finger) => {
  await toPicking(chen);
  await chen.take('Fjord Seafood');
  // The first list would satisfy `isInList` for as long as it stands, so the heading has to change
  // before that is asked.
  await expect(chen.page.getByRole('heading')).not.toHaveText('Company selection');
  await chen.isInList();
};

const roundButton = (page: Page) => page.locator('.bottomSheetToggleButton');

/** The form in which goods are received, without its sheet. */
const toGoods = async (chen: Finger) => {
  // Begins from one of three states: with the sheet open Escape closes it, without the form two
  // scans lead there, and otherwise the form is ready. The scans need Receiving to be open at its
  // first field, as `beginShift` leaves it.
  if (await chen.page.locator(SHEET).count()) await chen.press('Escape');
  else if (!(await chen.page.locator('[name=quantity]').count())) {
    await chen.scan('code', 'R1001');
    await chen.scan('itemCode', 'A-10442');
  }
  await expect(chen.page.locator(SHEET)).toHaveCount(0);
  // Wherever the last press left the cursor, the tap brings it back to the quantity, so each
  // attempt starts from the same place.
  await chen.page.locator('[name=quantity]').tap();
  await chen.isAt('quantity');
};

const onTerminal: Record<string, Thing> = {
  'a menu item': {
    show: async chen => {
      await atHome(chen);
      await chen.openMenu();
      const group = button('Inbound')(chen.page);
      await expect(group).toBeFocused();
      // A tap on a group that is open would close it and hide the link.
      if ((await group.getAttribute('aria-expanded')) === 'false') await chen.tap(group);
    },
    reach: ['Tab'],
    // Without `exact` the name would also match `Print receiving container`, as parts of a name
    // count and capitals do not.
    box: page => page.getByRole('link', { name: 'Receiving', exact: true }),
    brings: '.page-header',
    result: standing,
    does: 'Receipt Id | code=""',
    but: { 'a blank': { because: 'a link answers Enter alone' } },
  },
  Menu: {
    show: atHome,
    box: button('Menu'),
    brings: '.selected > .menu',
    result: standing,
    does: 'Inbound | true',
    but: { 'a tap on the text': isIcon },
  },
  Home: {
    show: toPicking,
    reach: ['Shift+Tab'],
    box: button('Home'),
    brings: 'main-page[mode=""]',
    result: standing,
    does: 'Menu',
    but: { 'a tap on the text': isIcon },
  },
  Back: {
    show: toSecondList,
    reach: ['Shift+Tab', 'Shift+Tab'],
    box: button('Back'),
    brings: 'tbody tr',
    result: standing,
    does: 'Company selection | Fjord Seafood',
    but: {
      'a tap on the box': { because: 'two lead back two pages, and a third signs nobody out', does: 'Menu' },
      'a tap on the text': isIcon,
    },
  },
  'Log out': {
    // A press that worked leaves the sign-in page behind, so the next attempt has to log in first.
    // The menu stands open after that, and `atHome` closes it.
    show: async chen => {
      if (await chen.page.locator('[name=loginName]').count()) {
        await chen.logIn();
        await chen.tap('Cold Store North', 'OK');
        await expect(button('Inbound')(chen.page)).toBeFocused();
      }
      await atHome(chen);
    },
    reach: ['Tab'],
    box: button('Log out'),
    brings: '[name=loginName]',
    result: standing,
    does: 'loginName=""',
    but: { 'a tap on the text': isIcon },
  },
  "a form's round button": {
    show: async chen => {
      await toGoods(chen);
      await chen.tabTo(roundButton(chen.page));
    },
    box: roundButton,
    brings: SHEET,
    result: standing,
    does: 'Receiving | Submit',
    but: { 'a tap on the text': isIcon },
  },
  'the actions sheet': {
    // What a press on Reset brings is that the sheet goes. `brings` therefore names `html` without
    // a sheet in it, which matches only once that has happened.
    show: async chen => {
      await toGoods(chen);
      await chen.tap(roundButton(chen.page));
      await expect(chen.page.locator(`${SHEET} :focus`)).toBeVisible();
    },
    reach: ['ArrowDown'],
    box: button('Reset'),
    brings: `html:not(:has(${SHEET}))`,
    result: standing,
    does: 'Receiving | quantity=""',
  },
  'a label': {
    show: async ({ page }) => {
      const chen = new Operator(page);
      // The list stays on the screen after a label is printed, so the way there is gone only once.
      if (!(await page.locator('orlend-receipt-container-print-list').count())) {
        await chen.leave();
        await chen.open('Print receiving container');
        await chen.scan('code', 'R1001');
        await chen.scan('itemCode', 'C-30015');
        await chen.takeTime();
      }
      await chen.isInList();
      // Empties the shell's list in place before each attempt, so that the one label expected is
      // that of the press just made.
      await page.evaluate(() => void (window.phoneShell.labels.length = 0));
    },
    box: page => page.locator('.row-button').first(),
    result: ({ page }) => page.evaluate(() => window.phoneShell.labels.length),
    does: 1,
    but: { 'a blank': isNoPress, 'a tap on the text': isIcon },
  },
};

/**
 * Signs in and stops at the first field of Receiving. The things of the terminal start from here,
 * and their `show` finds its own way on.
 */
async function beginShift(page: Page): Promise<Operator> {
  const chen = new Operator(page);
  await chen.signIn();
  await chen.open('Receiving');
  await chen.isAt('code');
  return chen;
}

const title = (name: string) => `${name} is pressed once, and only by who means it`;

for (const [name, thing] of Object.entries(onWorkbench))
  test(title(name), ({ workbench }) => tryEachPress(thing, workbench.page));

for (const [name, thing] of Object.entries(onTerminal))
  onFloor(title(name), async ({ page }) => {
    await beginShift(page);
    await tryEachPress(thing, page);
  });

test('an Enter that is held down answers only what it went down on', async ({ workbench }) => {
  const { page } = workbench;
  const chen = new Operator(page);
  // Asks two questions, the second as soon as the first is answered. It is not awaited, as it ends
  // only with the last answer below.
  void workbench.run(async (bench, options) => {
    for (const [method, body] of Object.entries({
      showBasicConfirm: { title: 'Exit', text: 'Are you sure to exit' },
      showSelectionConfirm: { title: 'Warehouse', options },
    }))
      bench.emitted.push({ output: '', value: await bench.call(`Runtime.pub.art.service:${method}`, body) });
  }, warehouses);
  await expect(button('OK')(page)).toBeFocused();
  await chen.look();
  await page.keyboard.down('Enter');
  await expect(page.getByRole('radio').first()).toBeFocused();
  await chen.look();
  // The key has not come up since the first `down`, so the browser gets this one as a repeat. By
  // now the cursor is on the choice, which must not take it as its answer.
  await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  await chen.look();
  // A single answer is given bare and several as a list, so `true` alone means that the choice is
  // still open. Only the fresh Enter below adds North.
  expect(await heard(chen)).toBe(true);
  await chen.press('Enter');
  await expect.poll(() => heard(chen)).toEqual([true, warehouses[0]]);
});

onFloor('goods come in when someone says so, not by a bounce or a scan', async ({ page, demo }) => {
  const chen = await beginShift(page);
  const device = await page.context().newCDPSession(page);
  // Counts the lot of this test alone, so containers that the warehouse had before do not matter.
  const received = () => demo.warehouse('W1').receiving.containers.filter(({ lot }) => lot === 'L1').length;
  const bounce = async (seen: number) => {
    // Strikes Enter 150 and 450 ms after the new screen was seen, both within the 500 ms that
    // `look` grants for seeing it.
    for (const ms of [150, 450]) await strike(device, '\r', seen + ms);
    await chen.look();
  };
  await chen.scan('code', 'R1001');
  await chen.scan('itemCode', 'A-10442');
  await chen.scan('quantity', '10');
  await chen.choose('uom', 'ArrowUp');
  for (const [field, text] of Object.entries({ lot: 'L1', manufactureDate: '', expirationDate: '' }))
    await chen.scan(field, text);
  // The watch is set before the last choice, because the sheet opens by itself right after that.
  // Calling `sheet` then gives the moment from which the bounces are counted.
  const sheet = await lookOut(page, SHEET);
  await chen.choose('inventoryStatus');
  await bounce(await sheet());
  // The label ends with an Enter of its own while the cursor is on Submit. Taken as a key, it
  // would book the goods.
  await strike(device, 'HB-KT 481\r', Date.now(), 5);
  await expect(chen.error).toContainText('Not taken: HB-KT 481');
  // This Enter is for the message.
  await chen.press('Enter');
  await expect(chen.error).toHaveCount(0);
  await chen.look();
  await expect(page.locator(':focus')).toContainText('Submit');
  expect(received()).toBe(0);

  // This time the watch is for the sheet to go. The bounces then fall on the form behind it, and
  // the lot may still have come in only once.
  const form = await lookOut(page, `html:not(:has(${SHEET}))`);
  await chen.press('Enter');
  await bounce(await form());
  await chen.isAt('quantity');
  expect(received()).toBe(1);
});

onFloor('quick Backs of the device lead out of a function, and sign nobody out', async ({ page }) => {
  await beginShift(page);
  const chen = new Finger(page);
  await toSecondList(chen);
  await page.evaluate(() => {
    // The page's own timers keep the distance of 200 ms, which calls from the test could not
    // promise. Two Backs lead from the second list to the menu, and the third comes on top.
    for (const ms of [0, 200, 400]) setTimeout(() => window.phoneShell.pressBack(), ms);
  });
  await expect(button('Menu')(page)).toBeFocused();
  // The Menu button may have the cursor after the second Back already. The wait of 500 ms lets the
  // third, at 400 ms, show its effect before the check.
  await chen.look();
  await expect(button('Log out')(page)).toBeVisible();
});
