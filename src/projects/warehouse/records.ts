/**
 * The warehouse server's records, under the server's own field names.
 *
 * Quantities are counted in eaches unless a field says otherwise. `csQty`, `mpQty` and `plQty` are the eaches of one
 * case, middle pack and pallet; 0 or absent means that the item has no such unit. The server may send more fields
 * than these, and they travel along untouched.
 */

/** Set or not set: the server writes 1 and 0 as well as true and false. */
export type Flag = boolean | number;

/** 900 means completed, and some replies write it as text. */
export type Status = number | string;

// Signing in

export interface LoginRequest {
  /** "ldap", or empty for the server's own accounts. */
  authType: string;
  username: string;
  password: string;
  customer?: string;
  vyxVersion?: string;
}

export interface LoginSession {
  client: string;
  token: string;
}

export interface LoginReply {
  code: Status;
  msg?: string;
  session?: LoginSession;
}

export interface WarehouseRow {
  code: string;
  name: string;
}

export interface CompanyRow {
  companyCode: string;
  companyName: string;
}

// Receiving

export interface CheckInPreference {
  id: number;
  name: string;
  defaultInventorySts?: string;
  allowOverReceiving?: Flag;
  /** Goods of the companies in `quickPutawayCompanies` are put away at once after their check-in. */
  useQuickCheckIn?: Flag;
  /** Company codes joined by ",", without blanks. */
  quickPutawayCompanies?: string;
  allowQuickPutaway?: Flag;
  /** 1: the server gives the container its LPN; 0: the operator enters it. */
  autoAssignLPN?: Flag;
  /** 1: containers go onto a receiving cart. */
  groupPutaway?: Flag;
  /** A container may hold more than one pallet. */
  manuallyBuildLPN?: Flag;
}

export interface PackingUnit {
  unitCode: string;
  /** Whether receipts in this unit are split into containers of one unit each. */
  split?: Flag;
}

export interface InventoryStatus {
  identifier: string;
  description: string;
}

/** One line of a receipt. */
export interface ReceiptDetail {
  id: number;
  receiptId: number;
  receiptCode: string;
  warehouseCode: string;
  companyCode: string;
  itemCode: string;
  itemName: string;
  attribute1?: string;
  totalQty: number;
  /** What is still to come. */
  openQty: number;
  csQty?: number;
  plQty?: number;
  unitDesc?: string;
  csDesc?: string;
  plDesc?: string;
  /** 1: the line may be received in eaches. */
  showEach?: Flag;
  /** Only the first packing counts. */
  packingList?: { unitList?: PackingUnit[] }[];
  /** The status preset for this line, before the one of the preference. */
  inventorySts?: string;
  inventoryStsList?: InventoryStatus[];
  /** Every piece is received with its serial number. */
  trackSerialNum?: Flag;
  /** Above 0: containers arrive with the supplier's LPN on them; 1: the operator enters it. */
  trackQrCode?: number;
  /** Shelf life, from the manufacture date to the expiration date. */
  daysToExpire?: number;
  batchActive?: Flag;
  lotActive?: Flag;
  manufactureDateActive?: Flag;
  expirationDateActive?: Flag;
  agingDateActive?: Flag;
  active1?: Flag;
  active2?: Flag;
  active3?: Flag;
  active4?: Flag;
  batchPattern?: string;
  lotPattern?: string;
  pattern1?: string;
  pattern2?: string;
  pattern3?: string;
  pattern4?: string;
  attributeName1?: string;
  attributeName2?: string;
  attributeName3?: string;
  attributeName4?: string;
}

/** What goods are told apart by, beside their item. Dates are written "YYYY-MM-DD". */
export interface GoodsAttributes {
  batch?: string;
  lot?: string;
  manufactureDate?: string;
  expirationDate?: string;
  agingDate?: string;
  attribute1?: string;
  attribute2?: string;
  attribute3?: string;
  attribute4?: string;
}

/** A container received on a line. */
export interface ReceiptContainer extends GoodsAttributes {
  id: number;
  /** The LPN. */
  containerCode: string;
  status: Status;
  companyCode: string;
  itemCode: string;
  itemName: string;
  /** A check-in sends it as `inventorySts`. */
  inventoryStatus?: string;
  quantity: number;
  csQty?: number;
  plQty?: number;
  /** The quantity in `convertedQtyUm`, a unit that the server chooses. */
  convertedQty?: number;
  convertedQtyUm?: string;
  /** Where the server wants it put away. */
  toLocation?: string;
}

/** A container to check in; values that are missing are left out. */
export interface CheckInContainer extends GoodsAttributes {
  receiptId: number;
  receiptCode: string;
  warehouseCode: string;
  companyCode: string;
  itemCode: string;
  itemName?: string;
  fromLocation: string;
  receiptDetailId: number;
  quantity: number;
  inventorySts?: string;
  /** The supplier's LPN, where goods arrive with one. */
  containerCode?: string;
  receivingCartId?: number;
  receivingCartPos?: string;
}

export interface SerialNumberEntry {
  serialNumber: string;
  unitCode: 'EA';
  unitQty: '1';
}

export interface CheckInRequest {
  container: CheckInContainer;
  /** The receiving preference under which the goods come in. */
  prefId: number;
  serialNums: SerialNumberEntry[];
}

export interface CheckInReply {
  containerId: number;
  containerCode: string;
  recommendedLoc?: string[];
}

export interface SerialNumberCheck {
  warehouseCode?: string;
  companyCode?: string;
  itemCode?: string;
  serialNumbers: string[];
}

/** The measures of an item that are still to be collected. */
export interface ItemMeasure {
  unitLength?: number;
  unitWidth?: number;
  unitHeight?: number;
  unitWeight?: number;
  daysToExpire?: number;
  csQty?: number;
  plQty?: number;
  /** Size and weight must be entered. */
  recordItemSizeWeight?: Flag;
  /** The quantities of a case and a pallet must be entered. */
  collectCsQty?: Flag;
}

export interface ItemMeasureRequest {
  code: string;
  name: string;
  companyCode: string;
  warehouseCode: string;
}

export interface ItemUpdate {
  itemCode: string;
  companyCode: string;
  warehouseCode: string;
  packingCode: 'STD';
  values: ItemMeasure;
}

// Putaway, picking and replenishment

export interface ContainerLookup {
  /** Absent when no container has that LPN. */
  container?: ReceiptContainer;
  recommendedLoc?: string[];
}

export interface PutawayRequest {
  containerId: number;
  locationCode: string;
  qty: number;
}

/** One line of a picking, putaway or replenishment task. */
export interface TaskDetail {
  id: number;
  taskId?: number;
  taskCode?: string;
  status: Status;
  totalQty: number;
  /** Still to pick. */
  fromQty?: number;
  /** Still to put away. */
  toQty?: number;
  fromLoc?: string;
  fromZone?: string;
  toLoc?: string;
  toZone?: string;
  fromLPN?: string;
  toLPN?: string;
  currentLoc?: string;
  currentLPN?: string;
  itemCode?: string;
  itemName?: string;
  lot?: string;
  barcodes?: { barcode: string }[];
  assignedUser?: string;
  pickingCartPos?: string;
  csQty?: number;
  plQty?: number;
  mpQty?: number;
  /** The five flags say what the operator must scan or enter to confirm the line. */
  verifyItem?: Flag;
  verifyLocation?: Flag;
  verifyQuantity?: Flag;
  verifyLpn?: Flag;
  verifyCartPos?: Flag;
  /** The place of the from-location on the way through the warehouse. */
  pickSeq?: number;
}

/** The task lines of one item at one location, for work with a cart. */
export interface CartTaskDetail {
  barcodes?: { barcode: string }[];
  itemCode: string;
  itemName?: string;
  fromLoc?: string;
  fromZone?: string;
  toLoc?: string;
  toZone?: string;
  /** The sum over the lines. */
  fromQty: number;
  detailList: TaskDetail[];
}

/** One line of a shipment to pick. */
export interface PickingTaskDetail {
  id: number;
  status: Status;
  assignedUser?: string;
  companyCode?: string;
  itemCode: string;
  itemName?: string;
  lot?: string;
  attribute1?: string;
  category1?: string;
  fromLoc?: string;
  /** Where the goods lie after the first of two phases. */
  fromTransitLoc?: string;
  fromQty: number;
  totalQty: number;
  csQty?: number;
  mpQty?: number;
  plQty?: number;
  /** The code of the shipment. */
  referenceCode?: string;
  loadId?: number;
  trailerPlate?: string;
  dock?: string;
  shipTo?: string;
  shipToAddress1?: string;
  /** "1": first to a transit location, then from there. */
  twoPhaseFlag?: string;
  /** 3: the serial numbers captured are also checked with the server. */
  trackSerialNum?: number;
}

export interface TaskPreference {
  id: number;
  name: string;
  taskType?: string;
  internalTaskType?: string;
  /** Zone codes joined by ",". */
  zones?: string;
  /** Work starts from a task ("TASK_CODE") or from a cart ("CART_CODE"). */
  taskInitMethod?: string;
  /** "DISTRIBUTE", "GROUP" or another value of the server's. */
  pickMethod?: string;
  multiPickMethod?: string;
  /** "USER": putaway by cart asks for an item first. */
  taskDirectedMethod?: string;
  /** "RELAY" for relay replenishment. */
  replenishmentMethod?: string;
  /** 1: the operator builds a new LPN while picking for replenishment. */
  allowBuildLPN?: Flag;
}

/** The new status of each task line, by the line's id. */
export type PartialPickReply = Record<string, Status>;

/** A row of the open-task lists; the places of the task's lines are joined into one text each. */
export interface OpenTaskRow {
  id: number;
  code: string;
  status: Status;
  assignedUser?: string;
  fromLoc?: string;
  fromZone?: string;
  toLoc?: string;
  toZone?: string;
}

// Shipments and loads

export interface ShipToAddress {
  shipTo: string;
  shipToName?: string;
}

export interface ShipmentSummary {
  code: string;
  trailerPlate?: string;
  dock?: string;
  loadId?: number;
  /** Login names; some may be empty. */
  assignedUserList?: (string | null)[];
  totalCases?: number;
  taskStatus?: Status | null;
  completionProgress?: number | string;
  type?: string;
  twoPhaseFlag?: string;
  /** "Y" once goods of it lie on a transit location. */
  hasTransitLoc?: string;
  category1?: string;
  shipToAddress1?: string;
}

export interface LoadSummary {
  id: number;
  trailerPlate?: string;
  dock?: string;
  trailerRuns?: number;
  waveId?: number;
  addressList?: ShipToAddress[];
  taskStatus?: Status | null;
  totalCases?: number;
  completionProgress?: number | string;
  type?: string;
  twoPhaseFlag?: string;
  hasTransitLoc?: string;
  category1?: string;
}

export interface PickingShipmentSummary {
  code: string;
  addressList?: ShipToAddress[];
  taskStatus?: Status | null;
  totalCases?: number;
  completionProgress?: number | string;
}

// Inventory

/** The goods of one item and lot at one location. */
export interface LocationInventory {
  id: number;
  companyCode: string;
  locationCode: string;
  itemCode: string;
  itemName: string;
  lot?: string;
  inventorySts?: string;
  allocatedQty?: number;
  /** On hand. */
  quantity: number;
  csQty?: number;
  plQty?: number;
}
