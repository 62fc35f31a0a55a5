import type { Complaint } from '@pagelets/entry/entry';
import type { TaskDetailVerificationPageResult } from '@projects/warehouse/contracts/task-work';
import type { TaskDetail } from '@projects/warehouse/records';
import { isExactCode, isItemOf } from '@projects/warehouse/records/codes';
import { isBookable } from '@projects/warehouse/records/quantities';
import { firstFailed } from '../../family/scan-form';

export const hasQuantityLeft = ({ fromQty }: TaskDetail): boolean => (fromQty ?? 0) > 0;

/** Two lines may share a position: the second comes when the first is done. */
export const openLineAt = (lines: TaskDetail[], position: string): TaskDetail | undefined =>
  lines.find(line => isExactCode(line.pickingCartPos, position) && hasQuantityLeft(line));

/** What is wrong with the goods that are shown for a line. Less than is open passes, and leaves the rest open. */
export function complaintAbout(
  line: TaskDetail,
  { itemCode, fromQty }: TaskDetailVerificationPageResult,
): Complaint | undefined {
  const field = firstFailed({
    itemCode: !line.verifyItem || isItemOf(line, itemCode),
    fromQty: isBookable(fromQty, line.fromQty ?? 0),
  });
  return field && { field, errors: { 'Task execution verification failed': true } };
}
