/*
 * Leads an operator through putting goods away, from a preference to either the lines of a task or
 * the groups on a cart. On a cart the groups are read first; where the preference lets the
 * operator direct the work, he then names an item, and only the groups of that item are offered.
 * Each reader runs once as a step of its own and is handed on again as read, so that the working
 * steps can repeat it.
 */
import { choose, type Step } from '@core/flow/steps';
import { taskPutaway } from '../../warehouse/booking/task-lines';
import { page } from '../../warehouse/contracts/page-contracts';
import { isItemOf } from '../../warehouse/records/codes';
import { choosePreference, type PreferencePayload } from '../../warehouse/steps/choose-preference';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { flow } from '../../warehouse/steps/project-flow';
import { byInitMethod, chooseCart, chooseTask } from './choose-work';
import { positionsOf, readCart, readGroupAgain, workCart, type CartPayload } from './work-cart';
import { readLines, workLines, type LinesPayload } from './work-lines';

/**
 * Only the item page sets currentItemCode. On a cart worked without that page it holds nothing of
 * use, so offers tests isByItem before it compares the code.
 */
type Payload = PreferencePayload<'putaway'> & LinesPayload & CartPayload & { currentItemCode: string };
type Steps = Step<Payload, FlowTools>[];

const readTask = readLines<Payload>(({ currentTaskCode, putawayPref: { taskType, zones } }, { base }) =>
  base.getOpenPutawayTaskDetail({ taskCode: currentTaskCode!, taskType, zones }),
);

const byTask: Steps = [
  chooseTask<Payload>('Putaway_4_1_1', 'PutawayQuickFindPage', p => p.putawayPref),
  readTask,
  workLines<Payload>('Putaway_4_1_3', {
    read: readTask,
    open: 'fromQty',
    list: 'PutawayTaskDetailListPage',
    verification: 'PutawayVerificationPage',
    booking: ({ currentTaskDetail: line, detailQuantity: qty }) =>
      taskPutaway(line, { qty, taskDetailId: String(line.id) }),
  }),
];

/** The operator takes an item off the cart and is told where it goes. */
const isByItem = (p: Payload) => p.putawayPref.taskDirectedMethod === 'USER';

const askForItem: Steps = [
  page('Putaway_4_1_3_1', 'VelkorNextHandset.KVR.page:PutawayItemCodePage', {
    take: (p, { itemCode }) => (p.currentItemCode = itemCode),
  }),
  async (p, { stop }) => {
    // Searches the list that readGroups has filled, so that step has to come first. On a cart
    // without groups no code matches, and the operator is stopped here as well.
    if (!p.currentCartTaskDetailList.some(group => isItemOf(group, p.currentItemCode)))
      await stop('No matching record found');
  },
];

const readGroups = readCart<Payload>('getOpenPutawayTaskDetailByCart', p => p.putawayPref);

const byCart: Steps = [
  chooseCart<Payload>('Putaway_4_1_1', 'PutawayCartQuickFindPage', p => p.putawayPref),
  readGroups,
  choose(p => (isByItem(p) ? askForItem : undefined)),
  workCart<Payload>('Putaway_4_1_4', {
    read: readGroups,
    list: 'PutawayCartTaskListPage',
    // The other groups stay in the payload: after Back another item of the cart may be scanned.
    offers: (group, p) => !isByItem(p) || isItemOf(group, p.currentItemCode),
    positions: step =>
      page(step, 'VelkorNextHandset.KVR.page:PutawayByCartPage', {
        body: p => ({
          cartCode: p.currentCartCode,
          cartTaskDetail: p.currentCartTaskDetail,
          positions: positionsOf(p),
          putawayPref: p.putawayPref,
        }),
        readAgain: readGroupAgain,
      }),
  }),
];

export const Putaway = flow<Payload>(() => [
  choosePreference('putaway', 'Putaway_3_2'),
  byInitMethod<Payload>('Putaway_4_1', p => p.putawayPref, { byTask, byCart }),
]);
