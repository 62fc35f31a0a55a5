/*
 * Opens dialogs and forms in the workbench page, answers them with keys, clicks or scans, and
 * compares what the caller gets. A dialog call stays pending while it is open, so the tests keep
 * its promise, act on the page and await the promise last. Some dialogs are called by service path
 * through workbench.call, others by a callback that workbench.run hands the common functions.
 * Mounted forms have no such promise: their result is read from the submitted events. What a
 * cancelled dialog gives differs, false for some and null for others, and the tests hold each to
 * its own.
 */
import { expect, test, type Workbench } from './workbench';

const art = 'Runtime.pub.art.service';

test('a question is answered with OK and with Cancel', async ({ workbench }) => {
  for (const [button, answer] of Object.entries({ OK: true, Cancel: false })) {
    // Not awaited yet: the answer comes with the button, so waiting here would keep the button
    // from being pressed.
    const asked = workbench.call(`${art}:showBasicConfirm`, { title: 'Exit', text: 'Are you sure to exit' });
    await workbench.press(button);
    expect(await asked).toBe(answer);
  }
});

test.describe('a choice among warehouses', () => {
  // Extras are matched by position and spread over the option: [{}, { selected: true }] marks W2
  // and leaves W1 and W3 as they are.
  const choose = (workbench: Workbench, settings: object, more: object[] = []) => {
    const options = ['Cold North', 'Cold South', 'Dry North'].map((description, at) => ({
      value: `W${at + 1}`,
      description,
      ...more[at],
    }));
    return workbench.call<{ value: string; selected?: boolean }[]>(`${art}:showSelectionConfirm`, {
      title: 'Warehouse',
      options,
      settings,
    });
  };

  test('is narrowed by a few letters, and takes no option that they hide', async ({
    workbench,
    page,
    operator,
  }) => {
    const chosen = choose(workbench, { filter: true });
    await expect(page.getByRole('textbox')).toBeFocused();
    // The letters need not stand side by side: both "North" names have an N and a later h, while
    // "Cold South" has no N.
    await page.keyboard.type('Nh');
    await expect(page.locator('.option')).toHaveText(['Cold North', 'Dry North']);
    // Tab goes from the search to the options, and the arrow to the second of the two shown, which
    // is W3 and not W2.
    await operator.press('Tab', 'ArrowDown', 'Enter');
    expect(await chosen).toMatchObject({ value: 'W3' });

    const hidden = choose(workbench, { filter: true });
    await page.getByRole('textbox').fill('South');
    await workbench.press('OK');
    // OK without a choice gives undefined. W2 is not taken for being the one option left, nor is
    // one of the hidden ones.
    expect(await hidden).toBeUndefined();
  });

  test('of several needs a mark unless it is optional, and gives what the search shows', async ({
    workbench,
    page,
  }) => {
    const marks = async (chosen: ReturnType<typeof choose>) =>
      (await chosen).map(({ value, selected }) => [value, selected]);
    const all = page.getByRole('checkbox', { name: 'Select' });
    // W2 starts out marked, one of three, which is why "Select" shows neither on nor off.
    const chosen = choose(workbench, { multiple: true, filter: true }, [{}, { selected: true }]);
    await expect(all).toBeChecked({ indeterminate: true });
    await page.getByText('Cold South').click();
    // Nothing is marked after the click, so this OK does not close the dialog, and the search
    // below still finds its field.
    await workbench.press('OK');
    await page.getByRole('textbox').fill('North');
    // Marks W1 and W3, the two that "North" leaves. The click on "Cold North" then takes W1 back,
    // and W2 is missing from the answer because it is hidden.
    await all.check();
    await expect(page.locator('.option :checked')).toHaveCount(2);
    await page.getByText('Cold North').click();
    await workbench.press('OK');
    expect(await marks(chosen)).toEqual([
      ['W1', false],
      ['W3', true],
    ]);

    // With optional set, OK is accepted without a mark, and the options come back with selected
    // false instead of an empty list.
    const none = choose(workbench, { multiple: true, optional: true });
    await workbench.press('OK');
    expect(await marks(none)).toEqual(['W1', 'W2', 'W3'].map(value => [value, false]));
  });
});

test('a stored form in a dialog is filled in with the keys alone', async ({ workbench, operator }) => {
  const open = () =>
    workbench.call(`${art}:showPageletDialog`, { title: 'Create item', nodePath: 'FormKeyValue' });
  const row = open();
  // The empty key does not stop the way to the value, but the form is refused with "Required" once
  // the value is in.
  await operator.scan('_list_key_', '');
  await operator.scan('_list_value_', 'cold');
  await expect(operator.error).toContainText('Required');
  await operator.scan('_list_key_', 'zone');
  // An empty scan keeps what the field holds, so "cold" from the first round is still there in the
  // result.
  await operator.scan('_list_value_', '');
  expect(await row).toEqual({ _list_key_: 'zone', _list_value_: 'cold' });

  const cancelled = open();
  await workbench.press('Cancel');
  // Null, where the plain question above gives false for the same button.
  expect(await cancelled).toBeNull();
});

test('Enter leads through check boxes and radio buttons, past those that are locked', async ({
  workbench,
  page,
  operator,
}) => {
  await workbench.mount('InspectionForm');
  await operator.scan('lot', 'L7');
  await expect(page.getByRole('checkbox', { name: 'Damaged' })).toBeFocused();
  await operator.press('Space');
  await page.waitForTimeout(60);
  await operator.press('Enter');
  await expect(page.getByRole('radio', { name: 'Cold' })).toBeFocused();
  // Enter passes this group without choosing in it, and the submitted record has no entry for it.
  await operator.press('Enter');
  await expect(page.getByRole('radio', { name: 'Second' })).toBeFocused();
  // The arrow moves the choice from "Second" to "First", and Enter on this last group submits the
  // form.
  await operator.press('ArrowUp', 'Enter');
  await expect
    .poll(() => workbench.emitted('submitted'))
    .toEqual([{ lot: 'L7', damaged: true, grade: 'First' }]);
});

test('a form that is described at run time', async ({ workbench, page, operator }) => {
  // One field of each type. Photo is required, yet the record below is accepted without it, and an
  // empty Note does not appear there either.
  const fieldDefs = [
    { name: 'Lot', field: 'lot', type: 'string', required: true },
    { name: 'Cases', field: 'cases', type: 'number' },
    { name: 'Damaged', field: 'damaged', type: 'boolean', required: true },
    { name: 'Note', field: 'note', type: 'string' },
    { name: 'Sizes', field: 'sizes', type: 'object' },
    { name: 'Photo', field: 'photo', type: 'image', required: true },
  ];
  const ask = (recordDef: object) => workbench.call(`${art}:showDynamicForm`, { title: 'Edit', recordDef });

  const record = ask({ desc: 'Pallet', fieldDefs });
  await workbench.press('Submit');
  await expect(operator.error).toContainText('Required');
  await operator.scan('lot', 'L7');
  await operator.scan('cases', '12');
  // False is an answer too: it satisfies the required field and must not be taken for a missing
  // value.
  await page.getByRole('option', { name: 'False' }).click();
  await operator.isAt('note');
  // Leaves Note empty and opens the code editor from Sizes, the field of type object.
  await operator.press('Tab', 'Enter');
  await expect(page.locator('.cm-content')).toBeFocused();
  await page.keyboard.type('[1]');
  await workbench.press('OK');
  await expect(page.getByLabel('Sizes')).toHaveValue('[1]');
  await workbench.press('Submit');
  // The number field turns "12" into 12, while Sizes stays the text "[1]" and is not parsed into a
  // list.
  expect(await record).toEqual({ lot: 'L7', cases: 12, damaged: false, sizes: '[1]' });

  const withRequired = ask({ fieldDefs });
  await workbench.press('Cancel');
  // Cancel on this form brings up a message, and its button is clicked before the answer is
  // awaited. That answer is false, whereas the form without fields below gives null.
  await operator.error.getByRole('button').click();
  expect(await withRequired).toBe(false);

  const empty = ask({});
  await expect(page.getByText('Field list is empty')).toBeVisible();
  await workbench.press('Cancel');
  expect(await empty).toBeNull();
});

test('any records are listed by their own fields', async ({ workbench, page }) => {
  const rows = page.locator('dynamic-rows .rows button');
  const local = workbench.run(({ common, inZone }) => {
    const data = [{ lot: 'L1', cases: 4, item: 'Frozen peas 400 g', bin: 'A-01-02' }, { bin: 'B-07' }];
    return inZone(() => common.showDynamicList('Detail List', {}, { data }));
  });
  // The second pattern is closed at the end, so a field of the first record that showed up in the
  // second row would fail it.
  await expect(rows).toHaveText([/^lot\s+L1\s+cases\s+4/, /^bin\s+B-07\s*$/]);
  await rows.last().click();
  await expect(rows.last()).toHaveClass('selected');
  await workbench.press('Submit');
  // The record comes back with a list of its field names added, which a caller has to expect
  // beside its own data.
  expect(await local).toEqual([{ bin: 'B-07', _dynamic_list_fields_: ['bin'] }]);

  const paged = workbench.run(({ common, inZone, of }) => {
    // Pages are counted from zero, so the first request gives "page 1". The total of 7 lets the
    // pager go on, although each answer holds a single record.
    const queryHandler = (_sort: unknown, _conditions: unknown, { pageIndex }: { pageIndex: number }) =>
      of({ data: [{ page: pageIndex + 1 }], total: 7 });
    return inZone(() => common.showDynamicList('Detail List', {}, { queryHandler }));
  });
  await expect(rows).toHaveText([/page\s+1/]);
  await page.locator('.mat-mdc-paginator-navigation-next').click();
  await expect(rows).toHaveText([/page\s+2/]);
  await workbench.press('Cancel');
  expect(await paged).toBe(false);
});

test('a list of any records takes its options from the settings file', async ({ workbench, page }) => {
  const chosen = workbench.run(({ common, inZone, state }) => {
    const options = state.context.$pageletSettings!['VelkorNextHandset.KVR.list:PickingOpenTaskList'];
    return inZone(() => common.showDynamicList('Detail List', options, { data: [{ bin: 'B-07' }] }));
  });
  // With these settings a click on the row settles the call. The lists above, opened with empty
  // options, are closed by a button.
  await page.locator('dynamic-rows .rows button').click();
  expect(await chosen).toMatchObject([{ bin: 'B-07' }]);
});

test('the editor edits, and gives nothing back when it may not', async ({ workbench, page }) => {
  // The flag goes in as an argument of run and comes back as the second parameter of the callback.
  const edit = (readonly: boolean) =>
    workbench.run(
      ({ common, inZone }, readonly) =>
        inZone(() =>
          common.showCodeEditor('Edit code', '{\n  "lot": "L1",\n  "cases": 4\n}', 'json', readonly),
        ),
      readonly,
    );
  const edited = edit(false);
  await expect(page.locator('.cm-content')).toBeFocused();
  // Two lines down and at the end the cursor stands behind the 4 of "cases", so typing 8 makes it
  // 48.
  for (const key of ['ArrowDown', 'ArrowDown', 'End', '8']) await page.keyboard.press(key);
  await workbench.press('OK');
  expect(JSON.parse((await edited)!)).toEqual({ lot: 'L1', cases: 48 });

  const shown = edit(true);
  await expect(page.getByRole('button', { name: 'OK' })).toBeDisabled();
  await workbench.press('Cancel');
  expect(await shown).toBeNull();
});

test('a query is picked among all', async ({ workbench, page }) => {
  const pick = () =>
    workbench.run(({ common, inZone }) => {
      // The radio buttons bear desc, but the answer is the query itself, with its name and a
      // selected mark. The first one is marked from the start.
      const queryList = ['Open', 'Finished'].map(name => ({ name, desc: `${name} tasks` }));
      return inZone(() => common.showQueryPicker({ queryList }));
    });
  const picked = pick();
  await expect(page.getByRole('radio', { name: 'Open tasks' })).toBeChecked();
  await page.getByText('Finished tasks').click();
  await workbench.press('OK');
  expect(await picked).toMatchObject({ name: 'Finished', selected: true });

  const cancelled = pick();
  await workbench.press('Cancel');
  expect(await cancelled).toBe(false);
});

test('the option picker gives its value, even a zero, and Esc none', async ({ workbench, page }) => {
  // Zero is falsy, so code that tests the picked value for truth would confuse it with the null of
  // Escape.
  for (const [key, answer] of Object.entries({ Enter: 0, Escape: null })) {
    const picked = workbench.run(({ common, inZone }) => {
      const options = [
        { name: 'One', value: 1 },
        { name: 'None', value: 0 },
      ];
      // pickedOption is matched by value, not by place: 0 stands for "None", the second option,
      // and Enter takes it without an arrow key.
      return inZone(() => common.showOptionPicker(null, null, { title: 'Cases', options, pickedOption: 0 }));
    });
    await expect(page.getByRole('combobox')).toBeFocused();
    await page.keyboard.press(key);
    expect(await picked).toBe(answer);
    // The picker must be gone before the next round, or its field could be mistaken for that of
    // the new one.
    await expect(page.getByRole('combobox')).toHaveCount(0);
  }
});

test('the searchable choice marks all that it shows, and runs no code from its options', async ({
  workbench,
  page,
}) => {
  const chosen = workbench.run(({ common, inZone, map }) => {
    const options = ['A-01', 'A-02', 'B-01'].map(name => ({
      name,
      value: name,
      attr: ['data-bin', { title: name, onClick: 'alert(1)', srcdoc: '<p>' }],
      tooltip: `<b>Bin ${name}</b><script>alert(1)</script>`,
    }));
    // The options come from an operator that turns the typed text into a list: "Z" gives none, "A"
    // gives A-01 and A-02.
    const $options = { apply: map((text: string) => options.filter(({ name }) => name.includes(text))) };
    const settings = { multiple: true, enableSelectAll: true };
    return inZone(() => common.showSelectionSearch(null, null, { title: 'Search', $options, settings }));
  });
  const box = page.getByPlaceholder('Please input');
  await expect(box).toBeFocused();
  await box.fill('Z');
  await expect(page.getByText('No matching record found')).toBeVisible();
  await box.fill('A');
  // Finding the row by data-bin and title shows that harmless attributes do arrive. HTML writes
  // attribute names in small letters, so onClick would be seen as onclick below.
  const first = page.locator('label[data-bin][title=A-01]');
  expect(
    await first.evaluate(row => row.getAttributeNames().filter(name => /^on|srcdoc/.test(name))),
  ).toEqual([]);

  const tooltips = page.locator('safe-html-container');
  await first.hover();
  await expect(tooltips).toHaveText(['Bin A-01']);
  await page.locator('[title=A-02]').hover({ position: { x: 20, y: 50 } });
  // One entry in the list: the tooltip of the second row replaces that of the first instead of
  // joining it.
  await expect(tooltips).toHaveText(['Bin A-02']);
  await expect(tooltips.locator('script')).toHaveCount(0);

  await page.getByRole('checkbox', { name: 'Select' }).check();
  await workbench.press('OK');
  // B-01 is missing because "A" hides it. Several choices give a list of values, a single one in
  // the next test the bare value.
  expect(await chosen).toEqual(['A-01', 'A-02']);
  await expect(tooltips).toHaveCount(0);
});

test('one of the matches is chosen with arrows and Enter, also while a tooltip shows', async ({
  workbench,
  page,
  operator,
}) => {
  const chosen = workbench.run(({ common, inZone, map }) => {
    const apply = map((text: string) =>
      [1, 2, 3].map(value => ({ name: `${text}-${value}`, value, tooltip: 'Bin' })),
    );
    return inZone(() => common.showSelectionSearch(null, null, { title: 'Search', $options: { apply } }));
  });
  await expect(page.getByPlaceholder('Please input')).toBeFocused();
  await page.keyboard.press('A');
  await expect(page.getByRole('radio')).toHaveCount(3);
  // The first arrow leads from the search into the list and marks A-1, the second moves on to A-2.
  await page.keyboard.press('ArrowDown');
  await expect(page.getByRole('radio', { name: 'A-1' })).toBeChecked();
  await operator.press('ArrowDown');
  // Pointing at A-3 shows its tooltip but does not choose it: Enter still takes 2.
  await page.getByText('A-3').hover();
  await expect(page.locator('safe-html-container')).toBeVisible();
  await operator.press('Enter');
  await expect(page.getByRole('radio')).toHaveCount(0);
  expect(await chosen).toBe(2);
});

test('"Select" is not ticked when the search leaves no option', async ({ workbench, page }) => {
  await workbench.run(({ common, inZone }) => {
    const options = [{ value: 1, description: 'Cold', selected: true }];
    // The promise is dropped on purpose, as run would otherwise wait for an answer that this test
    // does not give.
    void inZone(() => common.showSelectionConfirm('Zone', options, { multiple: true, filter: true }));
  });
  const all = page.getByRole('checkbox', { name: 'Select' });
  await expect(all).toBeChecked();
  await page.getByRole('textbox').fill('Dry');
  // A check that every shown option is marked is true for an empty list, so this case needs a rule
  // of its own.
  await expect(all).not.toBeChecked();
});

test('a list in a form gains, moves and loses rows', async ({ workbench, page, operator }) => {
  await workbench.mount('OrderForm', { body: { lots: ['L1', 'L2'] } });
  const rows = page.locator('tbody tr');
  await workbench.press('Add');
  await operator.isAt('_list_value_');
  await operator.scan('_list_value_', 'L3');
  await expect(rows).toHaveText(['L1', 'L2', 'L3']);
  await rows.last().click();
  // Moves the selected L3 above L2. The removal below then takes L1, the row selected after it,
  // and the submitted list keeps the new order.
  await workbench.press('Move up');
  await expect(rows).toHaveText(['L1', 'L3', 'L2']);
  await rows.first().click();
  await workbench.press('Remove');
  await expect(rows).toHaveText(['L3', 'L2']);
  await workbench.press('Submit');
  await expect.poll(() => workbench.emitted('submitted')).toEqual([{ lots: ['L3', 'L2'] }]);
});
