import { loop, type Step, type Work } from '@core/flow/steps';
import { aboutLines, readLine, refreshLine } from '../../warehouse/booking/task-lines';
import { page } from '../../warehouse/contracts/page-contracts';
import type { CartTaskDetail, TaskPreference } from '../../warehouse/records';
import { workRows } from '../../warehouse/records/work-rows';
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
  /** How the groups were read, for whoever comes back to their list. */
  read: Work<P, FlowTools>;
  list: ListPage;
  /** The page on which the chosen group is confirmed, position by position. */
  positions(step: string): Step<P, FlowTools>;
  /** Narrows the work to some of the groups. */
  offers?(group: CartTaskDetail, payload: P): boolean;
}

/** Reads the groups from which the operator will book. */
export const readGroups =
  <P extends CartPayload>(
    ask: (payload: P, tools: FlowTools) => Promise<CartTaskDetail[] | null>,
  ): Work<P, FlowTools> =>
  async (p, tools) => {
    p.currentCartTaskDetailList = await tools.afresh(
      async () => withEachLineOnce((await ask(p, tools)) ?? []),
      groups => aboutLines(linesOf(groups)),
    );
  };

const linesOf = (groups: CartTaskDetail[]) => groups.flatMap(({ detailList }) => detailList);

function withEachLineOnce(groups: CartTaskDetail[]): CartTaskDetail[] {
  const lines = new Set(workRows(linesOf(groups)));
  for (const group of groups) group.detailList = group.detailList.filter(line => lines.has(line));
  return groups;
}

/** The groups on the chosen cart that a preference covers. */
export const readCart = <P extends CartPayload>(
  operation: 'getOpenPickingTaskDetailByCart' | 'getOpenPutawayTaskDetailByCart',
  preference: (payload: P) => TaskPreference,
) =>
  readGroups<P>((p, { base }) => {
    const { taskType, zones, multiPickMethod, pickMethod, taskDirectedMethod } = preference(p);
    const filter = { taskType, zones, multiPickMethod, pickMethod, taskDirectedMethod };
    return base[operation]({ cartCode: p.currentCartCode, itemCode: '', ...filter, showTaskDetail: 1 });
  });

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

/** The positions of all that is on the cart, done or not. */
export const positionsOf = ({ currentCartTaskDetailList: groups }: CartPayload) =>
  linesOf(groups).map(line => line.pickingCartPos);

/** While a group holds an open line the list is shown, and then the positions of the chosen group. */
export function workCart<P extends CartPayload>(
  step: string,
  { read, list, positions, offers = () => true }: CartWork<P>,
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
      isList: true,
      readAgain: async (p, tools) => {
        await read(p, tools);
        return openGroups(p).length > 0;
      },
    }),
    positions(`${step}_3`),
  ]);
}
