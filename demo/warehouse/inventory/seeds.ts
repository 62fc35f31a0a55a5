import { COMPLETED } from '../status';
import type { Warehouse } from '../warehouse';
import type { Goods } from './rules';

/**
 * What lies in the racks when the server starts, beside what was received and put away.
 *
 * Cold Store North (W1):
 * - Ice cream lies in twelve places from C-03-01 to D-03-03, more than one page holds.
 * - D-04-01 holds herring with a loose rest, a part of it allocated, and cheese by weight without a status.
 * - The mussels at D-04-02 are locked, and the king crab beside them belongs to POLAR, whom only m.berger serves.
 */
const iceCream = ['C-03', 'C-04', 'D-02', 'D-03']
  .flatMap(bay => [1, 2, 3].map(level => `${bay}-0${level}`))
  .map((locationCode, index) => ({
    companyCode: 'GREEN',
    itemCode: 'G-80001',
    itemName: 'Ice cream 1 l',
    locationCode,
    lot: `2026090${1 + (index % 3)}`,
    inventorySts: 'GOOD',
    quantity: 30 * (1 + ((index * 5) % 12)),
    csQty: 6,
    plQty: 120,
  }));

const fish = { companyCode: 'FJORD', lot: '20261012', inventorySts: 'GOOD', csQty: 10 };

const racks: Record<string, Goods[]> = {
  W1: [
    ...iceCream,
    {
      ...fish,
      locationCode: 'D-04-01',
      itemCode: 'G-80002',
      itemName: 'Herring 1 kg',
      quantity: 125,
      allocatedQty: 20,
    },
    {
      companyCode: 'GREEN',
      locationCode: 'D-04-01',
      itemCode: 'G-80003',
      itemName: '奶酪 (kg)',
      quantity: 7.5,
    },
    {
      ...fish,
      locationCode: 'D-04-02',
      itemCode: 'G-80004',
      itemName: 'Mussels 2 kg',
      quantity: 60,
      lockCode: 'RECALL',
    },
    {
      ...fish,
      companyCode: 'POLAR',
      locationCode: 'D-04-02',
      itemCode: 'G-80005',
      itemName: 'King crab',
      quantity: 40,
    },
  ],
  W2: [
    {
      ...fish,
      companyCode: 'DONGHAI',
      locationCode: 'D-04-01',
      itemCode: 'H-70003',
      itemName: '黄花鱼 1 kg',
      quantity: 200,
    },
  ],
};

export function seedInventory({ code, inventory, receiving }: Warehouse): void {
  for (const container of receiving.containers)
    if (container.status === COMPLETED) inventory.shelve(container, container.toLocation!);
  for (const goods of racks[code]) inventory.add(goods);
}
