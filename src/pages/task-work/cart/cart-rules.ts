import type { TaskDetailVerificationPageResult } from '@projects/warehouse/contracts/task-work';
import type { TaskDetail } from '@projects/warehouse/records';
import { isItemOf } from '@projects/warehouse/records/item-codes';
import { firstFailed } from '../../family/scan-form/scan-form';

export const hasQuantityLeft = ({ fromQty }: TaskDetail): boolean => (fromQty ?? 0) > 0;

/** Two lines may share a position: the second comes when the first is done. */
export const openLineAt = (lines: TaskDetail[], position: string): TaskDetail | undefined =>
  lines.find(line => line.pickingCartPos === position && hasQuantityLeft(line));

/** Only what the line wants verified is compared. Less than is open passes, and leaves the rest open. */
export const failedField = (line: TaskDetail, { itemCode, fromQty }: TaskDetailVerificationPageResult) =>
  firstFailed({
    itemCode: !line.verifyItem || isItemOf(line, itemCode),
    fromQty: !line.verifyQuantity || (fromQty > 0 && fromQty <= (line.fromQty ?? 0)),
  });
