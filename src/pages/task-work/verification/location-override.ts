import { aboutOverride, putawayOverride } from '@projects/warehouse/booking/task-lines';
import type { TaskDetail } from '@projects/warehouse/records';
import type { FlowTools } from '@projects/warehouse/steps/flow-tools';

/** Lines whose override has not ended as it was asked: the server may plan another location than they name. */
const inDoubt = new WeakSet<TaskDetail>();

/** Asks the operator and then the server. True when the line goes to the location now; a failure is shown. */
export async function overrideLocation(
  { art, book, tryTo }: FlowTools,
  line: TaskDetail,
  locationCode: string,
  eaches: number,
): Promise<boolean> {
  const isMeant = await art.showBasicConfirm({
    title: 'Whether to override',
    text: 'Do you want to override location',
    data: { OKText: 'Yes', CancelText: 'No' },
  });
  if (!isMeant) return false;
  inDoubt.add(line);
  const outcome = await tryTo(book(putawayOverride(line, locationCode, eaches)));
  if (!outcome?.booked) return false;
  inDoubt.delete(line);
  line.toLoc = outcome.booked.to;
  return line.toLoc === locationCode;
}

/** After a lost reply the planned location would pass its check, and the goods be booked to the other one. */
export async function settleLocation({ afresh, base }: FlowTools, line: TaskDetail): Promise<void> {
  if (!inDoubt.has(line)) return;
  const read = () => base.getPutawayTaskDetailById({ taskDetailId: line.id });
  const now = await afresh(read, () => aboutOverride(line));
  line.toLoc = now?.toLoc ?? line.toLoc;
  inDoubt.delete(line);
}
