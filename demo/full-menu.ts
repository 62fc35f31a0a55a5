/*
 * Builds a menu by reading the shipped menu file, adding an entry to its inventory group and
 * placing a group of task flows in front. The file is parsed afresh on each call, so the added
 * entry never piles up.
 */
import { readFile } from 'node:fs/promises';

/**
 * The flow serves as the entry's name and as the end of its path: "Picking" gives
 * `VelkorNextHandset.KVR.flow:Picking`.
 */
const item = (flow: string, displayName: string, iconName: string) => ({
  name: flow,
  displayName,
  type: 'item',
  iconName,
  iconClass: 'ikm-ext',
  nodePath: `VelkorNextHandset.KVR.flow:${flow}`,
});

const tasks = {
  name: 'Tasks',
  displayName: 'Tasks',
  type: 'group',
  iconName: 'tasks',
  iconClass: 'ikm-ext',
  subItems: [
    item('Receiving', 'Task receiving', 'receiving'),
    item('Picking', 'Task picking', 'picking'),
    item('Putaway', 'Task putaway', 'direct-putaway'),
    item('Replenishment', 'Replenishment', 'replenishment'),
    item('ReplenishmentPutaway', 'Replenishment putaway', 'direct-putaway'),
    item('ReplenishmentPutawayByTaskCode', 'Putaway by LPN or code', 'barcode'),
    item('PickingLinkCart', 'Link picking cart', 'link'),
    item('PutawayLinkCart', 'Link putaway cart', 'link'),
  ],
};

/** The menu file of a warehouse that works by tasks: the shipped one, and every further flow of the same build. */
export async function fullMenu(): Promise<object[]> {
  const file = new URL('../src/assets/conf/menu.json', import.meta.url);
  const groups: { name: string; subItems: object[] }[] = JSON.parse(await readFile(file, 'utf8'));
  // The group must be in the shipped file; without it this throws and the returned promise
  // rejects.
  groups
    .find(({ name }) => name === 'InventoryManagement')!
    .subItems.push(item('InventoryOverview', 'Inventory overview', 'inventory'));
  return [tasks, ...groups];
}
