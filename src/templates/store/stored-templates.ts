import { storedList } from './stored-list';
import type { StoredTemplate } from './stored-template';

/** All that dialogs and popovers can ask the store for by name, in the order of registration. */
export const storedTemplates: readonly StoredTemplate[] = [
  // The runtime's own

  // Task details and carts
  storedList('VelkorNextHandset.KVR.list:RecommendedPutawayLocationList'),
  storedList('VelkorNextHandset.KVR.list:PutawayTaskDetailList'),
  storedList('VelkorNextHandset.KVR.list:PutawayCartTaskList'),
  storedList('VelkorNextHandset.KVR.list:PickingTaskDetailList'),
  storedList('VelkorNextHandset.KVR.list:ReplenishmentTaskDetailList'),
  storedList('VelkorNextHandset.KVR.list:PickingCartTaskList'),

  // Open tasks and inventory

  // Quick finds

  // Shipment picking and received containers
  storedList('OrlendReceivingNextHandset.KVR.list:OrlendReceiptContainerList'),
];
