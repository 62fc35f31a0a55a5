import type { Flag, Status } from './basics';
import type { UnitCode } from './quantities';
import type { SerialNumberEntry } from './serial-numbers';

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
  /** Above 0: containers arrive with the supplier's LPN on them, which the operator enters. */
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
  receiptCode?: string;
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
  receivingCartId?: string;
  receivingCartPos?: string;
}

export interface CheckInRequest {
  container: CheckInContainer;
  /** The receiving preference under which the goods come in. */
  prefId: number;
  /** Receiving by task sends the bare numbers, and none where there are none. */
  serialNums?: SerialNumberEntry[] | string[];
}

export interface CheckInReply {
  containerId: number;
  /** Some servers do not repeat what the operator has entered. */
  containerCode?: string;
  recommendedLoc?: string[];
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
  /** Size and weight must be entered, whatever stands here but false. */
  recordItemSizeWeight?: unknown;
  /** The same for the quantities of a case and a pallet. */
  collectCsQty?: unknown;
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

/** A unit in which a line can be received: `value` eaches each. */
export interface UomOption {
  value: number;
  name: string;
  stdName: UnitCode;
  /** Pallets only: whether what arrives is split into one container a pallet. */
  split?: boolean;
}

/** Goods as they are counted on the floor. */
export interface ConvertedAmount {
  convertedQty: number;
  convertedQtyUm?: string;
}

/** A row of the receiving history: what has arrived of one lot. */
export interface ReceiptContainerLotGroup extends ConvertedAmount {
  lot?: string;
  quantity: number;
  /** What is left over in smaller units. */
  rest?: ConvertedAmount[];
  containers: ReceiptContainer[];
}

/** One container about to be checked in: `quantity` units of `uom` eaches. */
export interface ReceiptContainerDraft extends GoodsAttributes {
  order: number;
  quantity: number;
  uom: number;
  inventoryStatus?: string;
  /** The supplier's LPN, where goods arrive with one. */
  code?: string;
  /** Written once the container is checked in, so that it never is again. */
  id?: number;
  /** Written once its label is asked for. It never comes twice: where it does not print, he is told and sees to it. */
  isLabelled?: boolean;
  containerCode?: string;
  referenceCode?: string;
  companyCode?: string;
  itemName?: string;
  csQty?: number;
  plQty?: number;
  toLocation?: string;
}
