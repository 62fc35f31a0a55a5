import type { ListTables } from './list-table-def';
import { inventoryTables } from './tables/inventory';
import { openWorkTables } from './tables/open-work';
import { receivedContainerTables } from './tables/received-containers';
import { taskLineTables } from './tables/task-lines';
import { shipmentPickingTables } from './tables/shipment-picking';

/** The tables of every task on the floor. A list's page and its stored template draw the same one. */
export const listTables: ListTables = {
  ...inventoryTables,
  ...openWorkTables,
  ...receivedContainerTables,
  ...taskLineTables,
  ...shipmentPickingTables,
};
