/*
 * Mounts a list component on the workbench and works its buttons: search, automatic scrolling, and
 * the dialog that edits a field of a row. The results are read from the page, as scroll positions,
 * focus and remaining rows.
 */
import { expect, test } from './workbench';

test('a row is found by a few of its letters, whatever their case and accents', async ({
  workbench,
  page,
}) => {
  await workbench.mount('LocationList');
  await workbench.press('Find');
  // Matches Entrée 3: case, accent and the blank do not count, so its letters read entree3, which
  // contains ree3.
  await page.getByPlaceholder('Please input').fill('REE3');
  await expect(page.getByRole('radio')).toHaveCount(1);
  await page.getByRole('radio', { name: 'Entrée 3' }).check();
  await workbench.press('OK');
  const topOf = async (selector: string) => Math.round((await page.locator(selector).boundingBox())!.y);
  // The row found has to come to the upper edge of the container. Scrolling may take a moment, so
  // its position is polled and rounded.
  await expect.poll(() => topOf('#L30')).toBe(await topOf('.tableContainer'));
});

test('a search that cannot load says so, and opens at the next try', async ({ workbench, page, context }) => {
  await workbench.mount('LocationList');
  // The connection goes before Find is pressed for the first time, since what the search needs is
  // loaded then. A failed load must not be remembered, or the second press would fail as well.
  await context.setOffline(true);
  await workbench.press('Find');
  await expect(page.locator('.errorToast')).toContainText('No answer from the server');
  await context.setOffline(false);
  await workbench.press('Find');
  await expect(page.getByPlaceholder('Please input')).toBeFocused();
});

test('the rows move by themselves until the same button is pressed again', async ({ workbench, page }) => {
  await workbench.mount('LocationList');
  const scrolled = () => page.locator('.tableContainer').evaluate(({ scrollTop }) => scrollTop);
  await workbench.press('Up');
  await expect.poll(scrolled).toBeGreaterThan(20);
  // Pressing the other button turns the movement round at once. At 0 it still counts as running,
  // and the button stays selected until it is pressed again.
  await workbench.press('Down');
  await expect.poll(scrolled).toBe(0);
  await expect(page.locator('button.selected')).toHaveAccessibleName('Down');
  await workbench.press('Down');
  await expect(page.locator('.selected')).toHaveCount(0);
});

test('a field of a row is edited in a dialog with the buttons of a list', async ({
  workbench,
  page,
  operator,
}) => {
  await workbench.mount('LocationList');
  await workbench.press('Zones');
  const rows = page.getByRole('dialog').locator('tbody tr');
  await rows.last().click();
  await workbench.press('Move up');
  await expect(rows).toHaveText([/A-02/, /A-01/]);
  // Nothing is selected anew: the selection has moved up along with A-02, so that row goes and
  // A-01 stays.
  await workbench.press('Remove');
  await expect(rows).toHaveText([/A-01/]);
  await workbench.press('Add');
  await operator.scan('_list_key_', 'zone');
  await operator.scan('_list_value_', 'cold');
  await expect(rows).toHaveCount(2);
});
