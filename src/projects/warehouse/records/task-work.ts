import { compact, uniq } from 'es-toolkit';
import type { Flag, Status } from './basics';
import { isExactCode } from './codes';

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
  /** What the operator himself has picked of a replenishment, and not put away. Only the terminal knows it. */
  readonly inHand?: number;
  /** Nobody had planned where it goes: what stands in `toLoc` is the operator's own choice. Only the terminal knows it. */
  isUnplanned?: boolean;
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

/** All of the line is picked, and the operator himself still holds some of it. */
export const waitsInHand = ({ fromQty, inHand }: TaskDetail): boolean => !fromQty && !!inHand;

/** Where no place is planned the operator names one, and another one if that is refused. */
export const wantsPlace = ({ toLoc, isUnplanned }: TaskDetail): boolean =>
  !!isUnplanned || isExactCode(toLoc, '');

/** The operator has to scan or enter something to confirm the line. */
export const asksToVerify = (line: TaskDetail): boolean =>
  !!(line.verifyItem || line.verifyLocation || line.verifyQuantity || line.verifyLpn || line.verifyCartPos);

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

/**
 * What the operator is to take, of a line or of a group: two lots of an item may lie on one shelf. A group names those that
 * are still open.
 */
export function goodsText({
  itemName,
  lot,
  detailList = [],
}: Pick<TaskDetail, 'itemName' | 'lot'> & Partial<Pick<CartTaskDetail, 'detailList'>>): string {
  const open = detailList.filter(({ fromQty }) => fromQty);
  return compact([itemName, ...uniq([lot, ...open.map(line => line.lot)])]).join(', ');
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

/** A row of the open-cart lists, joined in the same way. */
export interface OpenCartRow extends Pick<OpenTaskRow, 'fromLoc' | 'fromZone' | 'toLoc' | 'toZone'> {
  pickingCartCode: string;
}
