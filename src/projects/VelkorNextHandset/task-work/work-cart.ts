import { loop, type Step } from '@core/flow/steps';
import { aboutLines, readLine, refreshLine } from '../../warehouse/booking/task-lines';
import { page } from '../../warehouse/contracts/page-contracts';
import type { CartTaskDetail, TaskPreference } from '../../warehouse/records';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { gatherAgain } from './cart-groups';

export interface CartPayload {
  currentCartCode: string;
  currentCartTaskDetailList: CartTaskDetail[];
  /** The very record of the list: its page lowers the quantities of its lines in place. */
  currentCartTaskDetail: CartTaskDetail;
}

type ListPage = 'PickingCartTaskListPage' | 'PutawayCartTaskListPage';

/** All that differs between the ways of working at a cart. */
interface CartWork<P extends CartPayload> {
  list: ListPage;
  /** The page on which the chosen group is confirmed, position by position. */
  positions(step: string): Step<P, FlowTools>;
  /** Narrows the work to some of the groups. */
  offers?(group: CartTaskDetail, payload: P): boolean;
}

/** Reads the groups from which the operator will book. */
export function readCart(
  { afresh, base }: FlowTools,
  operation: 'getOpenPickingTaskDetailByCart' | 'getOpenPutawayTaskDetailByCart',
  cartCode: string,
  { taskType, zones, multiPickMethod, pickMethod, taskDirectedMethod }: TaskPreference,
): Promise<CartTaskDetail[]> {
  const filter = { taskType, zones, multiPickMethod, pickMethod, taskDirectedMethod };
  return afresh(
    async () => (await base[operation]({ cartCode, itemCode: '', ...filter, showTaskDetail: 1 })) ?? [],
    groups => aboutLines(groups.flatMap(({ detailList }) => detailList)),
  );
}

/** Brings the chosen group and its lines up to what the server holds; false when nothing is left of them. */
export async function readGroupAgain({ currentCartTaskDetail: group }: CartPayload, tools: FlowTools) {
  const open = group.detailList.filter(({ fromQty = 0 }) => fromQty > 0);
  await Promise.all(
    open.map(line =>
      refreshLine(tools, { line, open: 'fromQty', read: server => readLine(server, line.id) }),
    ),
  );
  gatherAgain(group);
  return group.fromQty > 0;
}

/** While a group holds an open line the list is shown, and then the positions of the chosen group. */
export function workCart<P extends CartPayload>(
  step: string,
  { list, positions, offers = () => true }: CartWork<P>,
): Step<P, FlowTools> {
  const openGroups = (p: P) => {
    const groups = p.currentCartTaskDetailList;
    groups.forEach(gatherAgain);
    return groups.filter(group => group.fromQty && offers(group, p));
  };

  return loop<P, FlowTools>(step, p => openGroups(p).length, [
    page<P, `VelkorNextHandset.KVR.page:${ListPage}`>(`${step}_2`, `VelkorNextHandset.KVR.page:${list}`, {
      body: p => ({ listData: openGroups(p) }),
      take: (p, [group]) => (p.currentCartTaskDetail = group),
    }),
    positions(`${step}_3`),
  ]);
}
