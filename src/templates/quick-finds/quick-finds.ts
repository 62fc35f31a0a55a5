/** Every quick find, each with an entry in the settings file, and the list of its hits. */
export const resultLists = {
  PickingTaskQuickFind: 'PickingOpenTaskList',
  PickingCartQuickFind: 'PickingOpenCartTaskList',
  PutawayTaskQuickFind: 'PutawayOpenTaskList',
  PutawayCartQuickFind: 'PutawayOpenCartTaskList',
  ReplenishmentPutawayTaskQuickFind: 'ReplenishmentPutawayOpenTaskList',
  ReplenishmentTaskQuickFind: 'ReplenishmentOpenTaskList',
  LocationInventoryQuickFind: 'LocationInventoryList',
  LocationInventoryOverviewQuickFind: 'LocationInventoryOverviewList',
};

export type QuickFindName = keyof typeof resultLists;

export const quickFindPath = (name: QuickFindName): string => `VelkorNextHandset.KVR.quickFind:${name}`;

/** The caption of a condition, by its field. All else about it stands in the settings file. */
export const conditionLabels: Readonly<Record<string, string>> = {
  assignedUser: 'Assigned user',
  companyCode: 'Company code',
  internalTaskType: 'Internal task type',
  itemCode: 'Item code',
  itemName: 'Item name',
  locationCode: 'Location',
  pickingCartCode: 'Cart code',
  taskType: 'Task type',
  user: 'User',
  value1: 'Warehouse code',
  warehouseCode: 'Warehouse code',
  zoneCode: 'Zone',
};
