/*
 * Supplies the steps by which task flows find their work: pages that offer tasks or carts, and a
 * switch between working by task and by cart. The preference comes in as a function of the
 * payload, so it is looked up when a step runs and may be chosen after the steps were built.
 */
import { always, choose, loop, type Step } from '@core/flow/steps';
import { page } from '../../warehouse/contracts/page-contracts';
import type { TaskQueryPageBody } from '../../warehouse/contracts/task-work';
import type { TaskPreference } from '../../warehouse/records';
import type { FlowTools } from '../../warehouse/steps/flow-tools';

type TaskList =
  | 'PickingTaskListPage'
  | 'PutawayQuickFindPage'
  | 'ReplenishmentTaskListPage'
  | 'ReplenishmentPutawayTaskListPage';

type CartList = 'PickingCartQuickFindPage' | 'PutawayCartQuickFindPage';

/**
 * Task and cart pages share this query, so a filter added here narrows both.
 */
const taskQuery = (preference: TaskPreference): TaskQueryPageBody => ({
  currentTaskType: preference.taskType,
  currentInternalTaskType: preference.internalTaskType,
  currentPickMethod: preference.pickMethod,
  currentZone: preference.zones,
});

/** Offers the open tasks that a preference covers. */
export const chooseTask = <P extends { currentTaskCode?: string }>(
  step: string,
  list: TaskList,
  preference: (payload: P) => TaskPreference,
) =>
  page<P, `VelkorNextHandset.KVR.page:${TaskList}`>(step, `VelkorNextHandset.KVR.page:${list}`, {
    body: p => taskQuery(preference(p)),
    // Takes the code of the first row of the answer and leaves the rest of the row behind.
    take: (p, [{ code }]) => (p.currentTaskCode = code),
  });

/** Offers the carts with open work that a preference covers. */
export const chooseCart = <P extends { currentCartCode: string }>(
  step: string,
  list: CartList,
  preference: (payload: P) => TaskPreference,
) =>
  page<P, `VelkorNextHandset.KVR.page:${CartList}`>(step, `VelkorNextHandset.KVR.page:${list}`, {
    body: p => taskQuery(preference(p)),
    // The cart's code is stored under another name than the row gives it, and later steps have to
    // read currentCartCode.
    take: (p, [{ pickingCartCode }]) => (p.currentCartCode = pickingCartCode),
  });

/** Works task after task, or cart after cart, as the preference says. Under any other method there is no work. */
export const byInitMethod = <P extends object>(
  step: string,
  preference: (payload: P) => TaskPreference,
  { byTask, byCart }: Record<'byTask' | 'byCart', Step<P, FlowTools>[]>,
) =>
  choose<P, FlowTools>(p => {
    // The method is read when the flow arrives here. The chosen loop has no end condition of its
    // own, so the work goes on until the operator leaves it.
    const { taskInitMethod } = preference(p);
    if (taskInitMethod === 'TASK_CODE') return [loop(step, always, byTask)];
    return taskInitMethod === 'CART_CODE' ? [loop(step, always, byCart)] : undefined;
  });
