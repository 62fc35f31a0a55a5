import { inventoryPages } from './inventory';
import { putawayPages } from './putaway';
import { receivedContainerPages } from './received-containers';
import { receivingPages } from './receiving';
import { serialNumberPages } from './serial-numbers';
import { settingsPages } from './settings';
import { shipmentPickingPages } from './shipment-picking';
import { taskReceivingPages } from './task-receiving';
import { taskWorkPages } from './task-work';

/** The pages of every task on the floor; their routes follow from them. */
export const flowPages = [
  ...inventoryPages,
  ...putawayPages,
  ...receivedContainerPages,
  ...receivingPages,
  ...serialNumberPages,
  ...settingsPages,
  ...shipmentPickingPages,
  ...taskReceivingPages,
  ...taskWorkPages,
];
