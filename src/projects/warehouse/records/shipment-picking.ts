import type { NameValueOption } from '../contracts/option';
import type { Status } from './basics';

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

/** A load or a picking shipment as its list shows it. */
export type Listed<Row extends LoadSummary | PickingShipmentSummary> = Omit<Row, 'addressList'> & {
  idStr?: string;
  /** Absent where the row has no status. */
  taskCompleted?: boolean;
  addressList: NameValueOption[];
};

/** A shipment as its list shows it. */
export interface ListedShipment extends Omit<ShipmentSummary, 'assignedUserList'> {
  loadIdStr?: string;
  taskCompleted?: boolean;
  assignedUserList: NameValueOption[];
}

export type TaskListingPref = 'ByPick' | 'ByOrder' | 'ByLoad';

/** The open and the total quantity in pallets, cases, middle packs and eaches: 2PL5CS, in PL(10CS) CS(10EA). */
export interface QuantityTexts {
  convertedFromQty: string;
  convertedUnit: string;
  convertedTotalQty: string;
  convertedTotalUnit: string;
}

/** One line of a shipment to pick. */
export interface PickingTaskDetail extends Partial<QuantityTexts> {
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

/** The details that are picked in one go: one item and lot at one location. */
export interface GroupedPickingTaskDetail extends Omit<
  PickingTaskDetail,
  'id' | 'status' | 'assignedUser' | 'referenceCode' | 'shipTo' | 'shipToAddress1'
> {
  /** The lowest status of its details. */
  taskStatus: Status;
  /** The flow's own records, not copies. */
  detailList: PickingTaskDetail[];
}

/** Only a flag together with a quantity above 0 restricts a pick; with 0 the operator has chosen all of it. */
export interface PartialPickChoice {
  partialQuantity: number;
  partialFlag: boolean;
}

/** The new status of each task line, by the line's id. */
export type PartialPickReply = Record<string, Status>;
