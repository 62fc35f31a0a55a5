import { builtInTemplates } from '../built-in/built-in-templates';
import { storedFilter } from './stored-filter';
import { storedList } from './stored-list';
import { storedQuickFind } from './stored-quick-find';
import type { StoredTemplate } from './stored-template';

/** All that dialogs and popovers can ask the store for by name, in the order of registration. */
export const storedTemplates: readonly StoredTemplate[] = [
  ...builtInTemplates,

  // Task details and carts
  storedList('VelkorNextHandset.KVR.list:RecommendedPutawayLocationList'),
  storedList('VelkorNextHandset.KVR.list:PutawayTaskDetailList'),
  storedList('VelkorNextHandset.KVR.list:PutawayCartTaskList'),
  storedList('VelkorNextHandset.KVR.list:PickingTaskDetailList'),
  storedList('VelkorNextHandset.KVR.list:ReplenishmentTaskDetailList'),
  storedList('VelkorNextHandset.KVR.list:PickingCartTaskList'),

  // Open tasks and inventory
  storedList('VelkorNextHandset.KVR.list:PutawayOpenTaskList'),
  storedList('VelkorNextHandset.KVR.list:PickingOpenTaskList'),
  storedList('VelkorNextHandset.KVR.list:PickingOpenCartTaskList'),
  storedList('VelkorNextHandset.KVR.list:PutawayOpenCartTaskList'),
  storedList('VelkorNextHandset.KVR.list:ReplenishmentOpenTaskList'),
  storedList('VelkorNextHandset.KVR.list:ReplenishmentPutawayOpenTaskList'),
  storedList('VelkorNextHandset.KVR.list:LocationInventoryList'),
  storedList('VelkorNextHandset.KVR.list:LocationInventoryOverviewList'),

  // Quick finds
  storedQuickFind('PickingTaskQuickFind'),
  storedQuickFind('PickingCartQuickFind'),
  storedQuickFind('PutawayTaskQuickFind'),
  storedQuickFind('PutawayCartQuickFind'),
  storedQuickFind('ReplenishmentPutawayTaskQuickFind'),
  storedQuickFind('ReplenishmentTaskQuickFind'),
  storedQuickFind('LocationInventoryQuickFind'),
  storedQuickFind('LocationInventoryOverviewQuickFind'),

  // Shipment picking and received containers
  storedList('OrlendReceivingNextHandset.KVR.list:OrlendCompanySelectionList'),
  storedList('OrlendReceivingNextHandset.KVR.list:OrlendTaskListingPrefList'),
  storedFilter('OrlendReceivingNextHandset.KVR.list:OrlendGroupedShipmentList', 'idStr'),
  storedList('OrlendReceivingNextHandset.KVR.list:OrlendGroupedShipmentList'),
  storedFilter('OrlendReceivingNextHandset.KVR.list:OrlendGroupedPickingShipmentList', 'code'),
  storedList('OrlendReceivingNextHandset.KVR.list:OrlendGroupedPickingShipmentList'),
  storedFilter('OrlendReceivingNextHandset.KVR.list:OrlendShipmentList', 'loadIdStr'),
  storedFilter('OrlendReceivingNextHandset.KVR.list:OrlendShipmentList', 'code'),
  storedFilter('OrlendReceivingNextHandset.KVR.list:OrlendShipmentList', 'taskCompleted'),
  storedList('OrlendReceivingNextHandset.KVR.list:OrlendShipmentList'),
  storedFilter('OrlendReceivingNextHandset.KVR.list:OrlendLoadList', 'idStr'),
  storedList('OrlendReceivingNextHandset.KVR.list:OrlendLoadList'),
  storedList('OrlendReceivingNextHandset.KVR.list:OrlendGroupedPickingTaskList'),
  storedList('OrlendReceivingNextHandset.KVR.list:OrlendReceiptContainerList'),
];
