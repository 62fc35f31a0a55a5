/*
 * Leads an operator through picking: he settles a preference, and that decides whether the work is
 * opened by task or by cart. Work by task splits once more on the pick method, into booking line
 * by line or sharing groups out over the positions of a cart page. Distribution and work by cart
 * use the same steps and differ in their reader and cart code. One payload passes through all
 * steps, so a task or cart must be chosen before its lines are read.
 */
import { choose, type Step, type Work } from '@core/flow/steps';
import { taskPick } from '../../warehouse/booking/task-lines';
import { page } from '../../warehouse/contracts/page-contracts';
import { choosePreference, type PreferencePayload } from '../../warehouse/steps/choose-preference';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { flow } from '../../warehouse/steps/project-flow';
import { byInitMethod, chooseCart, chooseTask } from './choose-work';
import { positionsOf, readCart, readGroupAgain, readGroups, workCart, type CartPayload } from './work-cart';
import { readLines, workLines, type LinesPayload } from './work-lines';

type Payload = PreferencePayload<'picking'> & LinesPayload & CartPayload;
type Steps = Step<Payload, FlowTools>[];

const pickOntoCart = (
  step: string,
  cartCode: (p: Payload) => string,
  read: Work<Payload, FlowTools>,
): Steps => [
  read,
  workCart<Payload>(step, {
    read,
    list: 'PickingCartTaskListPage',
    positions: step =>
      page(step, 'VelkorNextHandset.KVR.page:PickByCartPage', {
        body: p => ({
          cartCode: cartCode(p),
          cartTaskDetail: p.currentCartTaskDetail,
          positions: positionsOf(p),
          pickingPref: p.pickingPref,
        }),
        readAgain: readGroupAgain,
      }),
  }),
];

/**
 * Both ways of working a task read through this, so they get the same lines for the same
 * preference. A task must have been chosen before, since currentTaskCode is only asserted, not
 * checked.
 */
const openLines = ({ currentTaskCode, pickingPref }: Payload, { base }: FlowTools) => {
  const { taskType, zones, multiPickMethod, pickMethod } = pickingPref;
  const filter = { taskType, zones, multiPickMethod, pickMethod };
  return base.getOpenPickingTaskDetail({ taskCode: currentTaskCode!, ...filter });
};

const readTask = readLines(openLines);

const lineByLine: Steps = [
  readTask,
  workLines<Payload>('Picking_4_1_4_1', {
    read: readTask,
    open: 'fromQty',
    list: 'PickingTaskDetailListPage',
    verification: 'PickingVerificationPage',
    booking: ({ currentTaskDetail: line, detailQuantity: qty, pickingPref: { pickMethod } }) =>
      taskPick(line, { pickMethod, qty, taskDetailId: String(line.id) }),
  }),
];

/** The lines of one item at one location are taken together and shared out over the positions. */
const distribute = pickOntoCart(
  'Picking_4_1_4_2',
  () => '',
  readGroups(async (p, tools) =>
    tools.handset.groupPickingTaskDetail({ detailList: (await openLines(p, tools)) ?? [] }),
  ),
);

/**
 * The pick method is looked at only when this step is reached, after the preference and the task
 * are settled. A method other than DISTRIBUTE, or none at all, leads to lineByLine.
 */
const byTask: Steps = [
  chooseTask<Payload>('Picking_4_1_1', 'PickingTaskListPage', p => p.pickingPref),
  choose(p => (p.pickingPref.pickMethod === 'DISTRIBUTE' ? distribute : lineByLine)),
];

const byCart: Steps = [
  chooseCart<Payload>('Picking_4_1_1', 'PickingCartQuickFindPage', p => p.pickingPref),
  ...pickOntoCart(
    'Picking_4_1_3',
    p => p.currentCartCode,
    readCart('getOpenPickingTaskDetailByCart', p => p.pickingPref),
  ),
];

export const Picking = flow<Payload>(() => [
  choosePreference('picking', 'Picking_3_2'),
  byInitMethod<Payload>('Picking_4_1', p => p.pickingPref, { byTask, byCart }),
]);
