/*
 * Walks through a flow on the handset and back again, where two steps in a row ask for the same
 * field, and checks on the way that the page in sight is the step's own: focus on the right row or
 * in an empty LPN field, at full opacity.
 */
import { expect, test } from './workbench';

test.use({ shell: 'phone' });

test('each step has a page of its own, also where the step before it shows the same one', async ({
  workbench,
  operator: chen,
  page,
}) => {
  const item = { name: 'Swap', displayName: 'Swap', type: 'item', nodePath: 'Workbench.KVR.flow:Swap' };
  const menu = [{ name: 'Tries', displayName: 'Tries', type: 'group', subItems: [item] }];
  // The route must stand before Swap is opened, as it is this menu that lists it.
  await page.route(/menu\.json/, route => route.fulfill({ json: menu }));
  const nodePath = 'OrlendReceivingNextHandset.KVR.flow:Main';
  await workbench.call('Runtime.pub.art.service:startFlow', { nodePath });
  await chen.open('Swap', 'Tries');

  const isInSight = () => expect(page.locator('[work-page]')).toHaveCSS('opacity', '1');
  const isAtRow = (name: string) => expect(chen.row(name)).toBeFocused();
  const field = page.locator('[name=LPN]:focus');

  await chen.scan('LPN', 'P-1');
  // A page shared with the step before would still show P-1.
  await expect(field).toHaveValue('');
  await isInSight();
  await chen.scan('LPN', 'P-2');
  await chen.take('Corn');
  await isAtRow('Cod');
  await isInSight();

  await chen.goBack();
  await isAtRow('Corn');
  await isInSight();
  await chen.goBack();
  await chen.isAt('LPN');
  // Sooner the next Back would be one that bounces, and both pages look alike.
  await chen.look();
  await chen.goBack();
  await chen.look();
  await chen.isAt('LPN');
  await isInSight();
  await chen.scan('LPN', 'P-3');
  await expect(field).toHaveValue('');
});
