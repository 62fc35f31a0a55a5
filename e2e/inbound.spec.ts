/*
 * Drives the receiving side of the demo with scans and keys, and compares the screen with the
 * records the demo server holds. A put away counts as done when the container of warehouse W1
 * itself carries the new status and place. The first test stays signed in for three functions and
 * leaves each before it opens the next; its last one removes the container that the second one
 * printed.
 */
import { Operator } from './operator';
import { scan } from './scanner';
import { expect, test } from './test';

test('what has come in is put away, labelled again and taken back, each function to its end', async ({
  page,
  demo,
}) => {
  const warehouse = demo.warehouse('W1');
  // The same object serves to the end: toContain compares by identity, so the last line asks
  // whether this very object has left the array.
  const [peas] = warehouse.receiving.containers.filter(({ itemCode }) => itemCode === 'C-30015');
  // chen is declared further down. That works because the arrow reads it when called, and the
  // first call comes after the declaration.
  const pressButtonOf = (containerCode: string) =>
    chen.hit(page.getByRole('row', { name: containerCode }).getByRole('button'));

  const chen = new Operator(page);
  await chen.signIn();
  await chen.open('Direct Putaway');
  await chen.scan('LPN', 'LPN1001');
  await chen.scan('locationCode', 'B-02-02');
  await chen.isAt('LPN');
  expect(
    warehouse.receiving.containers.find(({ containerCode }) => containerCode === 'LPN1001'),
  ).toMatchObject({
    status: 900,
    toLocation: 'B-02-02',
  });
  await chen.leave();

  await chen.open('Print receiving container');
  await chen.scan('code', 'R1001');
  await chen.scan('itemCode', peas.itemCode);
  await expect(page.getByText(peas.containerCode)).toBeVisible();
  await chen.takeTime();
  // The second round shows that another press prints another label: the list grows from 1 to 2.
  for (const labels of [1, 2]) {
    await pressButtonOf(peas.containerCode);
    await expect.poll(() => page.evaluate(() => window.phoneShell!.labels.length)).toBe(labels);
  }
  await chen.goBack();
  await chen.isAt('itemCode');
  await chen.goBack();
  await chen.isAt('code');
  await chen.leave();

  await chen.open('Cancel check-in');
  await chen.scan('code', 'R1001');
  await chen.scan('itemCode', peas.itemCode);
  await pressButtonOf(peas.containerCode);
  // The focus has to be on Yes before Enter is pressed, or the key would land elsewhere.
  await expect(page.locator(':focus')).toContainText('Yes');
  await expect(page.getByRole('dialog')).toContainText(peas.containerCode);
  await chen.look();
  await chen.press('Enter');
  await expect(page.getByText(peas.containerCode)).toHaveCount(0);
  expect(warehouse.receiving.containers).not.toContain(peas);
});

test('a container without a recommended place is put away with scans that follow without a pause', async ({
  page,
  demo,
}) => {
  const chen = new Operator(page);
  await chen.signIn();
  await chen.open('Direct Putaway');
  await chen.scan('LPN', 'LPN1002');
  await chen.isAt('locationCode');
  // Each \r ends an entry, so one burst carries the place and then the quantity 2. The page has to
  // bring the 2 into the quantity field although nothing waits in between.
  await scan(page, 'B-02-03\r2\r');
  await expect(page.locator('[name=quantity]')).toHaveValue('2');
  // The unit stands there already: one Enter keeps it and leads on.
  await chen.choose('uomName');
  await chen.isAt('locationCode');
  // The place is asked for once more after the unit. A bare Enter confirms the one already
  // scanned, as toLocation below shows.
  await chen.press('Enter');
  await chen.isAt('LPN');
  expect(
    demo.warehouse('W1').receiving.containers.find(({ containerCode }) => containerCode === 'LPN1002'),
  ).toMatchObject({ status: 900, toLocation: 'B-02-03' });
});
