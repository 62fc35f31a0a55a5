import type { CartTaskDetail, OpenCartRow, OpenTaskRow, TaskDetail, TaskPreference } from '../records';
import type { Choice } from './choice';
import type { NameValueOption } from './option';

/** What the chosen preference says about the tasks to look for. */
export interface TaskQueryPageBody {
  currentTaskType: string | undefined;
  currentInternalTaskType: string | undefined;
  currentPickMethod: string | undefined;
  /** Zone codes joined by ",". */
  currentZone: string | undefined;
  pickedCompanyCode?: string;
}

export interface PickingVerificationPageBody {
  taskDetail: TaskDetail;
}

export interface PutawayVerificationPageBody extends PickingVerificationPageBody {
  /** The eaches to put away, where that is not the line's `fromQty`: a replenishment has picked those already. */
  expectedQty?: number;
}

export interface PickingVerificationPageResult {
  /** In eaches. */
  quantity: number;
}

export interface CartPageBody {
  /** Empty where a task is distributed without a cart of its own. */
  cartCode: string;
  /** The flow's own record: the page lowers `fromQty` of its lines in place. */
  cartTaskDetail: CartTaskDetail;
  /** Those of all that is on the cart. */
  positions?: (string | undefined)[];
}

export interface PickByCartPageBody extends CartPageBody {
  pickingPref: TaskPreference;
}

export interface PutawayByCartPageBody extends CartPageBody {
  putawayPref: TaskPreference;
}

export interface TaskDetailVerificationPageResult {
  itemCode: string;
  fromQty: number;
}

export interface TaskDetailVerificationPageBody extends Pick<CartPageBody, 'positions'> {
  /** Without a line nothing is compared. */
  taskDetail?: TaskDetail;
}

interface PreferencePage<Kind extends string> {
  body: Record<`${Kind}PrefOptions`, NameValueOption<number>[]>;
  result: Record<`${Kind}PrefId`, number>;
}

interface QuickFindPage<Row> {
  body: TaskQueryPageBody;
  result: Row[];
}

interface LineListBody {
  /** Names the figure of a line that will be booked, so that the list shows it. */
  openQuantity: 'fromQty' | 'toQty';
  /** Whoever chooses the line has booked it. */
  isBookedAtOnce(line: TaskDetail): boolean;
}

type LineChoice = Choice<TaskDetail, LineListBody>;

interface LinkCartPositionPage {
  body: { pickingCartCode: string; taskPref: TaskPreference };
  result: void;
}

export interface TaskWorkContracts {
  'VelkorNextHandset.KVR.page:PickingPreferencePage': PreferencePage<'picking'>;
  'VelkorNextHandset.KVR.page:PutawayPreferencePage': PreferencePage<'putaway'>;
  'VelkorNextHandset.KVR.page:ReplenishmentPreferencePage': PreferencePage<'replenishment'>;

  'VelkorNextHandset.KVR.page:PickingTaskListPage': QuickFindPage<OpenTaskRow>;
  'VelkorNextHandset.KVR.page:PutawayQuickFindPage': QuickFindPage<OpenTaskRow>;
  'VelkorNextHandset.KVR.page:ReplenishmentTaskListPage': QuickFindPage<OpenTaskRow>;
  'VelkorNextHandset.KVR.page:ReplenishmentPutawayTaskListPage': QuickFindPage<OpenTaskRow>;
  'VelkorNextHandset.KVR.page:PickingCartQuickFindPage': QuickFindPage<OpenCartRow>;
  'VelkorNextHandset.KVR.page:PutawayCartQuickFindPage': QuickFindPage<OpenCartRow>;

  'VelkorNextHandset.KVR.page:TaskCodePage': { body: object; result: { taskCode: string } };
  'VelkorNextHandset.KVR.page:PutawayItemCodePage': { body: object; result: { itemCode: string } };

  'VelkorNextHandset.KVR.page:PickingTaskDetailListPage': LineChoice;
  'VelkorNextHandset.KVR.page:PutawayTaskDetailListPage': LineChoice;
  'VelkorNextHandset.KVR.page:ReplenishmentTaskDetailListPage': LineChoice;
  'VelkorNextHandset.KVR.page:PickingCartTaskListPage': Choice<CartTaskDetail>;
  'VelkorNextHandset.KVR.page:PutawayCartTaskListPage': Choice<CartTaskDetail>;

  'VelkorNextHandset.KVR.page:PickingVerificationPage': {
    body: PickingVerificationPageBody;
    result: PickingVerificationPageResult;
  };
  'VelkorNextHandset.KVR.page:PutawayVerificationPage': {
    body: PutawayVerificationPageBody;
    result: PickingVerificationPageResult;
  };
  'VelkorNextHandset.KVR.page:PickByCartPage': { body: PickByCartPageBody; result: object };
  'VelkorNextHandset.KVR.page:PutawayByCartPage': { body: PutawayByCartPageBody; result: object };
  'VelkorNextHandset.KVR.page:TaskDetailVerificationPage': {
    body: TaskDetailVerificationPageBody;
    result: TaskDetailVerificationPageResult;
  };

  // The terminal does not link carts: no page answers to these four.
  'VelkorNextHandset.KVR.page:PickingLinkCartPage': {
    body: { pickingPref: TaskPreference };
    result: { pickingCartCode: string };
  };
  'VelkorNextHandset.KVR.page:PutawayLinkCartPage': {
    body: { putawayPref: TaskPreference };
    result: { pickingCartCode: string };
  };
  'VelkorNextHandset.KVR.page:PickingLinkCartPositionPage': LinkCartPositionPage;
  'VelkorNextHandset.KVR.page:PutawayLinkCartPositionPage': LinkCartPositionPage;
}
