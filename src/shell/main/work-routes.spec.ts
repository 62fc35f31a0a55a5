import { workRoutes } from './work-routes';

const pages = {
  VelkorNextHandset: `
    LPN ReceivingParentLPN DirectPutawayRecommend ReceivingPreference ReceiptId ItemQuantity ItemAttribute
    ItemSerialNumber OutboundItemSerialNumber ItemUnitOfMeasure ItemList ReceivingItemList ReceivingCart
    PickingPreference PickingTaskList PickingTaskDetailList ReplenishmentTaskDetailList PickingCartQuickFind
    PickingCartTaskList PickingVerification PickByCart PutawayPreference PutawayQuickFind PutawayTaskDetailList
    PutawayVerification TaskDetailVerification PutawayCartQuickFind PutawayItemCode PutawayCartTaskList
    PutawayByCart ReplenishmentPreference ReplenishmentTaskList ReplenishmentPutawayTaskList LocationInventory
    LocationInventoryOverview InventoryTransfer TaskCode BluetoothSettings`,
  OrlendReceivingNextHandset: `
    OrlendReceiptDetailOperation OrlendReceiptContainerPrintList OrlendReceiptContainerList OrlendCompanySelection
    OrlendTaskListingPrefSelection OrlendShipmentList OrlendPickingTaskList OrlendPickingVerification
    OrlendPickingGroupVerification OrlendTransitiveLocationPutaway OrlendTransitiveLocationGroupPutaway
    OrlendGroupedShipmentList OrlendGroupedPickingShipmentList OrlendLoadList OrlendGroupedPickingTaskList`,
};

it.each(Object.entries(pages))('has one route for each page of %s', (project, names) => {
  const wanted = names.match(/\w+/g)!.map(name => `${project}/KVR/page/${name}Page`);
  const paths = workRoutes
    .flatMap(({ path, children = [] }) => children.map(page => `${path}/${page.path}`))
    .filter(path => path.startsWith(`${project}/`));
  expect(paths.sort()).toEqual(wanted.sort());
});
