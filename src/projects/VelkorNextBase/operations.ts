/*
 * Declares the server requests for login, putaway, picking, receiving, replenishment and inventory
 * as one table of typed calls. An entry fixes the HTTP method, the path and, where given, the
 * types of body and reply, so a caller passes only the body. Some entries also carry a function
 * that works out a value from the body or the running call, such as a detail id or the login name.
 * Modifiers chained to an entry, such as unsigned or raw, change how that one request is handled.
 * Putaway and picking share a single cart request, so a change to it reaches both.
 */
import { get, options, post, put, type Call } from '../warehouse/client/operation';
import type {
  CartTaskDetail,
  CheckInPreference,
  CheckInReply,
  CheckInRequest,
  ContainerLookup,
  ItemMeasure,
  ItemMeasureRequest,
  ItemUpdate,
  LoginReply,
  LoginRequest,
  PartialPickReply,
  PutawayRequest,
  ReceiptDetail,
  SerialNumberCheck,
  SerialNumberEntry,
  TaskDetail,
  TaskPreference,
  TransferRequest,
  WarehouseRow,
} from '../warehouse/records';

/**
 * Ignores the body and takes the name from the app state. The exclamation mark only quiets the
 * compiler: with no login user set, reading loginName throws. The warehouse list and
 * assignTaskHeader therefore need a user in the state first, while doLogin does not use this
 * function.
 */
const loginName = (_body: unknown, { service }: Call) => service.appState.loginUser!.loginName;

/** What a preference says about the tasks it covers. */
type TaskFilter = Pick<TaskPreference, 'taskType' | 'zones'>;
/**
 * Picking by task code and the cart query both build on this type; putaway by task code gets along
 * with the plain TaskFilter.
 */
type PickingFilter = TaskFilter & Pick<TaskPreference, 'multiPickMethod' | 'pickMethod'>;

/**
 * The literal types leave a caller no choice: itemCode and showTaskDetail must be present with
 * exactly these values, and true in place of 1 does not compile. Since linesOnCart also serves
 * putaway, putaway callers have to satisfy the picking part of this type too.
 */
type CartQuery = PickingFilter &
  Pick<TaskPreference, 'taskDirectedMethod'> & { cartCode: string; itemCode: ''; showTaskDetail: 1 };

/** Serves picking and putaway alike: the `taskType` of the query tells them apart. */
const linesOnCart = post<CartQuery, CartTaskDetail[]>('/wms/rf/pick/getTaskByCartCode');

/**
 * The part common to full and partial confirmation. The full one adds a single taskDetailId, the
 * partial one an array of taskDetailIds, so { qty: 3, taskDetailIds: [7, 8] } fits only the
 * latter. Just qty is required here; the compiler does not object when the other fields are left
 * out.
 */
interface PickConfirmation {
  pickMethod?: string;
  qty: number;
  pickedTaskListingPref?: string;
  serialNums?: SerialNumberEntry[];
}

/**
 * Sent for the pick as well as for the putaway of a replenishment; only the path tells the two
 * apart. The id must be a string here, whereas the picking and putaway confirmations also accept a
 * number, so a numeric 41 has to be passed as '41'.
 */
interface ReplenishmentConfirmation {
  prefId: number;
  qty: number;
  id: string;
  lpn?: string;
}

/**
 * Two putaway queries share this shape. Nothing in the body says which kind of code it holds, so
 * the caller has to choose the matching request: getReplPutawayTaskDetailByLPN for an LPN,
 * getReplPutawayTaskDetailById otherwise.
 */
interface ReplenishmentQuery {
  /** A task code or an LPN. */
  initCode: string;
  prefId: number;
}

export interface ReceiptQuery {
  receiptCode: string;
  /**
   * Required and fixed to the number 1, so a query built as a plain object needs the literal kept,
   * not widened to number.
   */
  showReceiptDetail: 1;
}

/** The server takes a list, and the terminal always names one container. */
type ContainerIds = [containerId: number];

/** The requests that every project shares. */
export const rest = {
  ping: options('').unsigned(),
  doLogin: post<LoginRequest, LoginReply>('/rest/auth/login').unsigned().raw(),
  getWarehouseList: get<void, WarehouseRow[] | null>('/wms/vk/login/getWarehouseList/', loginName)
    .withoutWarehouse()
    .raw(),

  // Putaway
  getReceiptContainerByLpn: get<{ lpn: string }, ContainerLookup>('/wms/vk/putaway/getReceiptContainerByLpn'),
  confirmDirectPutaway: post<PutawayRequest>('/wms/vk/putaway/quickPutaway'),
  quickPutawayShort: post<PutawayRequest>('/wms/vk/putaway/quickPutawayShort'),
  getPutawayPreferences: get<void, TaskPreference[]>('/wms/vk/putaway/pref').raw(),
  getOpenPutawayTaskDetail: post<TaskFilter & { taskCode: string }, TaskDetail[]>(
    '/wms/vk/putaway/getTaskByTaskCode',
  ),
  getOpenPutawayTaskDetailByCart: linesOnCart,
  getPutawayTaskDetailById: get<{ taskDetailId: number }, TaskDetail>(
    '/wms/vk/putaway/getTaskDetail/',
    ({ taskDetailId }) => taskDetailId,
  ).raw(),
  confirmPutawayTaskDetail: post<{ qty: number; taskDetailId: number | string }>('/wms/vk/putaway/confirm'),
  confirmShort: post<object, unknown>('/wms/vk/putaway/confirmShort'),
  overridePutaway: post<{ taskDetailId: number; locationCode: string; qty: number }>(
    '/wms/rf/putaway/override',
  ),

  // Picking
  getPickingPreferences: get<void, TaskPreference[]>('/wms/vk/pick/pref').raw(),
  getOpenPickingTaskDetail: post<PickingFilter & { taskCode: string }, TaskDetail[]>(
    '/wms/vk/pick/getTaskByTaskCode',
  ),
  getOpenPickingTaskDetailByCart: linesOnCart,
  getPickingTaskDetailById: post<object, unknown>('/wms/vk/pick/getTaskDetailById'),
  confirmPickingTaskDetail: put<PickConfirmation & { taskDetailId: number | string }>(
    '/wms/vk/pick/picking/execute',
  ),
  confirmPartialPickingTaskDetail: put<PickConfirmation & { taskDetailIds: number[] }, PartialPickReply>(
    '/wms/vk/pick/picking/partialExecute',
  ),
  assignTaskHeader: post<object, unknown>('/wms/vk/pick/assign/', loginName),
  groupTask: post<object, unknown>('/wms/rf/pick/groupTask'),
  acquireTask: put<{ taskDetailId: number; userCode: string }>('/wms/vk/pick/acquireTask'),

  // Receiving
  getCheckInPreferences: get<void, CheckInPreference[]>('/wms/vk/checkIn/pref').raw(),
  getReceipt: post<ReceiptQuery, ReceiptDetail[]>('/wms/vk/checkIn/getReceipt'),
  getReceiptDetailById: get<{ id: number }, ReceiptDetail>(
    '/wms/vk/checkIn/getReceiptDetail/',
    ({ id }) => id,
  ),
  confirmCheckIn: post<CheckInRequest, CheckInReply>('/wms/vk/checkIn/confirm'),
  cancelCheckIn: post<ContainerIds>('/wms/vk/receiving/cancelCheckIn'),
  unlocate: post<ContainerIds>('/wms/inbound/checkIn/unlocate'),
  checkSerialNumberWhenRec: post<SerialNumberCheck, string[]>(
    '/wms/vk/serialNumber/checkSerialNumberWhenRec',
  ),
  checkInboundSerialNumberWhenShip: post<SerialNumberCheck, { serialNumber: string }[]>(
    '/wms/vk/serialNumber/checkInboundSerialNumberWhenShip',
  ),

  // Replenishment
  getReplenishmentPreferences: get<void, TaskPreference[]>('/wms/vk/replenishment/pref'),
  getOpenReplenishmentTaskDetail: post<object, unknown>('/wms/vk/replenishment/getRmts'),
  getReplPickingTaskDetailById: post<object, unknown>('/wms/vk/replenishment/findPickTaskDetailsByDetailId'),
  getReplPutawayTaskDetailById: post<ReplenishmentQuery, TaskDetail[]>(
    '/wms/vk/replenishment/getPutawayTask',
  ),
  getReplPutawayTaskDetailByLPN: post<ReplenishmentQuery, TaskDetail[]>(
    '/wms/vk/replenishment/getPutawayTaskByLpn',
  ),
  confirmReplPickTaskDetail: post<ReplenishmentConfirmation>('/wms/vk/replenishment/confirmPick'),
  confirmReplPutawayTaskDetail: post<ReplenishmentConfirmation>('/wms/vk/replenishment/confirmPutaway'),

  // Items and inventory
  transfer: post<TransferRequest>('/wms/vk/invQuery/transfer'),
  validateItemMeasure: put<{ itemList: [ItemMeasureRequest] }, ItemMeasure[]>(
    '/wms/vk/inventory/item/measure/validate',
  ),
  updateByCode: post<ItemUpdate | { itemList: [ItemUpdate] }>('/wms/config/item/updateByCode'),
};
