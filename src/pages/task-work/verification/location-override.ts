import { Refusal } from '@core/records/reply';
import { aboutOverride, putawayOverride, readLine } from '@projects/warehouse/booking/task-lines';
import type { TaskDetail } from '@projects/warehouse/records';
import { isSameCode } from '@projects/warehouse/records/codes';
import { isOpen } from '@projects/warehouse/records/status';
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
  let isRefused = false;
  const booking = book(putawayOverride(line, locationCode, eaches)).catch((failure: unknown) => {
    isRefused = failure instanceof Refusal;
    throw failure;
  });
  const outcome = await tryTo(booking);
  if (!outcome) return isRefused && hasBeenDone(tools, line);
  // Where nobody can say which location is planned now, none passes without the question.
  line.toLoc = outcome.booked?.to ?? (await tryTo(plannedLocation(tools, line)));
  return isSameCode(line.toLoc, locationCode);
}

/** Where a colleague has done the work meanwhile no place is wanted any more, and the flow goes on. */
async function hasBeenDone(tools: FlowTools, line: TaskDetail): Promise<boolean> {
  const now = await readLine(tools, line.id).catch(() => undefined);
  if (!now || isOpen(now)) return false;
  Object.assign(line, { fromQty: 0, toQty: 0 });
  return true;
}

/** After a lost reply the planned location would pass its check, and the goods be booked to the other one. */
export async function settleLocation(tools: FlowTools, line: TaskDetail): Promise<void> {
  const read = async (isAgain: boolean) => (isAgain ? plannedLocation(tools, line) : undefined);
  line.toLoc = (await tools.afresh(read, () => aboutOverride(line))) ?? line.toLoc;
}
