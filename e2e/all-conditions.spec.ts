/*
 * Checks that the conditions set in the search dialog are the ones the server is asked with. The
 * page settings are rewritten on their way to the browser, so that quick searches offer the
 * dialog. Searcher then walks to a task list, works the dialog and returns the conditions of the
 * next query, which are compared with what allOf builds. The expected rows rest on the demo's
 * seeded tasks, so a change there may break a test here.
 */
import type { Page } from '@playwright/test';
import { Operator } from './operator';
import { scan } from './scanner';
import { expect, test } from './test';

test.use({ baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

/** What a deployment may switch on for its searches. The database type is left to its default. */
const switchedOn = {
  queryStyle: 'row',
  displayAllConditions: true,
  allowPickCondition: true,
  databaseType: undefined,
};

test.beforeEach(({ page }) =>
  page.route('**/pageletSettings.json*', async route => {
    const json: Record<string, object> = await (await route.fetch()).json();
    // Only the settings of quick searches are changed; the rest passes as the server sent it.
    for (const nodePath in json)
      if (nodePath.includes('quickFind')) Object.assign(json[nodePath], switchedOn);
    // JSON has no undefined, so databaseType drops out of the settings here altogether.
    await route.fulfill({ json });
  }),
);

class Searcher extends Operator {
  /**
   * A locator is looked up anew at each use, so it can be made before the dialog is open.
   */
  readonly dialog = this.page.getByRole('dialog');

  static async at(page: Page, work: string, preference: string): Promise<Searcher> {
    const searcher = new Searcher(page);
    await searcher.signIn();
    await searcher.open(work, 'Tasks');
    // Names match by part unless exact, and "By cart" is also the beginning of "By cart, item
    // first".
    await page.getByRole('option', { name: preference, exact: true }).click();
    await searcher.isInList();
    return searcher;
  }

  /** Opens the dialog, and in it the inputs of a point cut. */
  async unfold(pointCut: string): Promise<void> {
    await this.hit(this.page.getByRole('button', { name: 'All conditions' }));
    // The focus on OK tells that the dialog is open before anything in it is hit.
    await expect(this.dialog.getByRole('button', { name: 'OK' })).toBeFocused();
    for (const name of [pointCut, 'AND'])
      await this.hit(this.dialog.getByRole('button', { name, exact: true }));
  }

  async leaveDialog(button: 'OK' | 'Cancel'): Promise<void> {
    await this.hit(this.dialog.getByRole('button', { name: button }));
    // A backdrop that is still there would catch the next tap on the page.
    await expect(this.page.locator('.cdk-overlay-backdrop')).toHaveCount(0);
  }

  /** Gives the conditions that the server is asked with. */
  async search(): Promise<Record<string, unknown>> {
    // Waiting starts before the button is hit, since a request sent at once would otherwise be
    // missed.
    const asked = this.page.waitForRequest('**/quickFind/query');
    await this.hit(this.page.getByRole('button', { name: 'Search' }));
    return (await asked).postDataJSON().conditions;
  }
}

const allOf = (...list: [name: string, op: string, value: unknown][]) => ({
  op: 'AND',
  list: list.map(([name, op, value]) => ({ name, op, value })),
});

test('a task search asks for what is typed in the dialog of all conditions', async ({ page }) => {
  const chen = await Searcher.at(page, 'Task putaway', 'By task');
  await chen.unfold('Task');
  const user = chen.dialog.getByRole('textbox', { name: 'Assigned user is equal to' });
  await expect(user).toHaveValue('l.chen');
  await user.fill('k.novak');
  await chen.leaveDialog('OK');
  // The typed user replaces the preset one only in the dialog's point cut; the read-only condition
  // still asks for the user who signed in. No line can meet both, so the table ends up empty.
  expect(await chen.search()).toMatchObject({
    TaskPointCut: allOf(['assignedUser', '=', 'k.novak']),
    ReadonlyCurrentAssignedUserPointCut: allOf(['assignedUser', '=', 'l.chen']),
  });
  await expect(page.locator('tbody tr')).toHaveCount(0);
});

test('a preset condition is only shown, and covers none of the heads below it', async ({ page }) => {
  const chen = await Searcher.at(page, 'Task picking', 'By task');
  await chen.unfold('Task assignment');
  await expect(chen.dialog.getByRole('textbox')).toBeDisabled();
  await expect(chen.dialog.getByRole('textbox')).toHaveValue('l.chen');
  const field = (await chen.dialog.locator('.text-entry:visible').boundingBox())!;
  const head = (await chen.dialog.getByRole('button', { name: 'Preset condition' }).boundingBox())!;
  // One pixel is allowed for fractions: a field that ends at 140.6 passes with a head at 140.
  expect(field.y + field.height).toBeLessThanOrEqual(head.y + 1);
  await chen.leaveDialog('Cancel');

  await chen.hit(page.getByRole('combobox', { name: 'Query condition' }));
  const mark = page.getByRole('option', { name: 'Task assignment' }).locator('.ikm-done');
  // A menu icon without a drawing would lie over the tick as a black square.
  expect(await mark.evaluate(icon => getComputedStyle(icon, '::before').content)).toBe('none');
});

test('a cart search asks by cart code or by zones, whichever is picked', async ({ page }) => {
  const chen = await Searcher.at(page, 'Task picking', 'By cart');
  await chen.unfold('Task');
  await expect(chen.dialog.getByLabel('Cart code is equal to')).toBeFocused();
  await scan(page, 'CART09\r');
  await chen.leaveDialog('Cancel');
  // The scanned code is expected in the query although the dialog was left by Cancel.
  expect(await chen.search()).toMatchObject({
    TaskPointCut: allOf(['pickingCartCode', '=', 'CART09'], ['assignedUser', '=', 'l.chen']),
  });
  await expect(chen.row('CART01')).toHaveCount(0);

  await chen.hit(page.getByRole('combobox', { name: 'Query condition' }));
  await page.getByRole('option', { name: 'Location' }).click();
  await chen.unfold('Location');
  await chen.dialog.getByLabel('Zone exists in').fill('A,B');
  await chen.leaveDialog('OK');
  const conditions = await chen.search();
  expect(conditions['LocationZonePointCut']).toEqual(allOf(['zoneCode', 'IN', ['A', 'B']]));
  // toMatchObject would let an additional point cut pass, so its absence is checked by itself.
  expect(conditions).not.toHaveProperty('TaskPointCut');
  // The goods of CART01 come from A-02-01 and A-02-02, which are in zone A.
  await expect(chen.row('CART01')).toBeVisible();

  const zones = page.getByRole('textbox', { name: 'Zone exists in' });
  await zones.fill('X');
  await chen.hit(zones);
  await expect(chen.row('CART01')).toHaveCount(0);
});
