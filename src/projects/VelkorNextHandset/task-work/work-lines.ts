import { choose, loop, type Step, type Work } from '@core/flow/steps';
import { sortBy } from 'es-toolkit';
import {
  aboutLines,
  confirmLine,
  refreshLine,
  type LineBooking,
  type OpenQuantity,
} from '../../warehouse/booking/task-lines';
import { page } from '../../warehouse/contracts/page-contracts';
import type { TaskDetail } from '../../warehouse/records';
import { asksToVerify, wantsPlace } from '../../warehouse/records/task-work';
import { workRows } from '../../warehouse/records/work-rows';
import type { FlowTools } from '../../warehouse/steps/flow-tools';

export interface LinesPayload {
  currentTaskCode?: string;
  currentTaskDetailList: TaskDetail[];
  /** The very record of the list, so that the list never offers what is booked already. */
  currentTaskDetail: TaskDetail;
  /** The eaches to confirm. */
  detailQuantity: number;
  /** What the last confirmation has booked as it was asked to; 0 when nothing may be built on it. */
  confirmedQty: number;
  /** The line goes back to the list although something is left of it. */
  isLineLeft: boolean;
}

type VerificationPage = 'PickingVerificationPage' | 'PutawayVerificationPage';
type ListPage = `${'Picking' | 'Putaway' | 'Replenishment'}TaskDetailListPage`;

/** All that differs between the ways of working through a task. */
interface LineWork<P extends LinesPayload> {
  /** How the lines were read, for whoever comes back to their list. */
  read: Work<P, FlowTools>;
  open: OpenQuantity;
  list: ListPage;
  verification: VerificationPage;
  booking(payload: P): LineBooking;
  /** Whether something else comes before a line is booked, also where that asks for no checks. */
  asksFirst?(payload: P, line: TaskDetail): unknown;
  /** Whether a line of which nothing is open has to be chosen once more. */
  isUnfinished?(payload: P, line: TaskDetail): unknown;
  /** Steps after the choice of a line. */
  chosen?: Step<P, FlowTools>[];
  /** Steps between the verification and the confirmation. */
  before?: Step<P, FlowTools>[];
  /** Steps after each confirmation. */
  after?: Step<P, FlowTools>[];
}

/** Reads the lines from which the operator will book. */
export const readLines =
  <P extends LinesPayload>(
    ask: (payload: P, tools: FlowTools) => Promise<TaskDetail[] | null>,
  ): Work<P, FlowTools> =>
  async (p, tools) => {
    p.currentTaskDetailList = await tools.afresh(async () => workRows(await ask(p, tools)), aboutLines);
    for (const line of p.currentTaskDetailList) if (tools.hasNamedPlace(line.id)) line.isUnplanned = true;
  };

/** Whether a line is confirmed on a page. Without one the very choice of the line books it. */
export const hasPage = (verification: VerificationPage, line: TaskDetail): boolean =>
  asksToVerify(line) || (verification === 'PutawayVerificationPage' && wantsPlace(line));

/** While a line is open the list is shown; the chosen one is verified and confirmed until nothing is left of it. */
export function workLines<P extends LinesPayload>(
  step: string,
  {
    read,
    open,
    list,
    verification,
    booking,
    asksFirst = () => false,
    isUnfinished = () => false,
    chosen = [],
    before = [],
    after = [],
  }: LineWork<P>,
): Step<P, FlowTools> {
  const leftOf = (line: TaskDetail) => line[open] ?? 0;
  /** What is unfinished comes last: the way leads on to the next open line. */
  const openLines = (p: P) =>
    sortBy(
      p.currentTaskDetailList.filter(line => leftOf(line) > 0 || isUnfinished(p, line)),
      [line => !leftOf(line)],
    );

  const readChosen = async (p: P, tools: FlowTools) => leftOf(await refreshLine(tools, booking(p))) > 0;

  const confirm = async (p: P, tools: FlowTools) => {
    const line = p.currentTaskDetail;
    const left = leftOf(line);
    p.confirmedQty = 0;
    // Back can bring the page of a line that has been finished since.
    if (!left) return;
    const { isAsAsked } = await confirmLine(tools, booking(p));
    if (isAsAsked) p.confirmedQty = p.detailQuantity;
    // Without a page nobody would stop the next confirmation, so it only follows one that has plainly got on.
    p.isLineLeft = !hasPage(verification, line) && !(isAsAsked && leftOf(line) < left);
  };

  return loop<P, FlowTools>(step, p => openLines(p).length, [
    page<P, `VelkorNextHandset.KVR.page:${ListPage}`>(`${step}_2`, `VelkorNextHandset.KVR.page:${list}`, {
      body: p => ({
        listData: openLines(p),
        openQuantity: open,
        isBookedAtOnce: line => !hasPage(verification, line) && !asksFirst(p, line),
      }),
      take: (p, [line]) => {
        p.currentTaskDetail = line;
        p.isLineLeft = false;
      },
      isList: true,
      readAgain: async (p, tools) => {
        await read(p, tools);
        return openLines(p).length > 0;
      },
    }),
    ...chosen,
    loop(`${step}_3`, p => leftOf(p.currentTaskDetail) > 0 && !p.isLineLeft, [
      verifyOrTakeAll<P>(
        `${step}_3_1_1`,
        verification,
        readChosen,
        open === 'fromQty' ? undefined : p => leftOf(p.currentTaskDetail),
      ),
      ...before,
      confirm,
      ...after,
    ]),
  ]);
}

/** Settles the quantity to confirm: on a page where the line asks for one, else all that is `expected`. */
export function verifyOrTakeAll<P extends LinesPayload>(
  step: string,
  verification: VerificationPage,
  readAgain: (payload: P, tools: FlowTools) => unknown,
  expected?: (payload: P) => number,
): Step<P, FlowTools> {
  const verify = page<P, `VelkorNextHandset.KVR.page:${VerificationPage}`>(
    step,
    `VelkorNextHandset.KVR.page:${verification}`,
    {
      body: p => ({ taskDetail: p.currentTaskDetail, ...(expected && { expectedQty: expected(p) }) }),
      take: (p, { quantity }) => (p.detailQuantity = quantity),
      readAgain,
    },
  );
  const takeAll = (p: P) => (p.detailQuantity = expected?.(p) ?? p.currentTaskDetail.fromQty!);
  return choose(p => [hasPage(verification, p.currentTaskDetail) ? verify : takeAll]);
}
