import { aboutOverride, putawayOverride, readLine } from '@projects/warehouse/booking/task-lines';
import type { TaskDetail } from '@projects/warehouse/records';
import { isSameCode } from '@projects/warehouse/records/codes';
import { wantsPlace } from '@projects/warehouse/records/task-work';
import type { FlowTools } from '@projects/warehouse/steps/flow-tools';

const plannedLocation = async (tools: FlowTools, { id }: TaskDetail) => (await readLine(tools, id))?.toLoc;

/** Asks the operator and then the server. True when the line goes to the location now; a failure is shown. */
export async function overrideLocation(
  tools: FlowTools,
  line: TaskDetail,
  locationCode: string,
  eaches: number,
): Promise<boolean> {
  const { art, book, tryTo } = tools;
  const isMeant = await art.showBasicConfirm({
    title: 'Whether to override',
    text: 'Do you want to override location',
    data: { OKText: 'Yes', CancelText: 'No' },
  });
  if (!isMeant) return false;
  // A place that he names where none was planned stays his to correct.
  if (wantsPlace(line)) line.isUnplanned = true;
  const outcome = await tryTo(book(putawayOverride(line, locationCode, eaches)));
  if (!outcome) return false;
  // Where nobody can say which location is planned now, none passes without the question.
  line.toLoc = outcome.booked?.to ?? (await tryTo(plannedLocation(tools, line)));
  return isSameCode(line.toLoc, locationCode);
}

/** After a lost reply the planned location would pass its check, and the goods be booked to the other one. */
export async function settleLocation(tools: FlowTools, line: TaskDetail): Promise<void> {
  const read = async (isAgain: boolean) => (isAgain ? plannedLocation(tools, line) : undefined);
  line.toLoc = (await tools.afresh(read, () => aboutOverride(line))) ?? line.toLoc;
}
