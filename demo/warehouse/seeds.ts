import { seedInventory } from './inventory/seeds';
import { seedReceiving } from './receiving/seeds';
import { seedShipmentPicking } from './shipment-picking/seeds';
import { seedTaskWork } from './task-work/seeds';
import { Warehouse } from './warehouse';

const names = { W1: 'Cold Store North', W2: '东港冷库' };

/** Each task on the floor brings its own work. */
const seeds = [seedReceiving, seedInventory, seedShipmentPicking, seedTaskWork];

/** The warehouses as they stand in the morning, by their codes. */
export function openWarehouses(): Map<string, Warehouse> {
  return new Map(
    Object.entries(names).map(([code, name], index) => {
      const warehouse = new Warehouse(code, name, racks(), (index + 1) * 100_000);
      for (const seed of seeds) seed(warehouse);
      return [code, warehouse];
    }),
  );
}

/** Locations from A-01-01 to D-04-03: aisle, bay, level. */
function racks(): Set<string> {
  return new Set(
    ['A', 'B', 'C', 'D'].flatMap(aisle =>
      [1, 2, 3, 4].flatMap(bay => [1, 2, 3].map(level => `${aisle}-0${bay}-0${level}`)),
    ),
  );
}
