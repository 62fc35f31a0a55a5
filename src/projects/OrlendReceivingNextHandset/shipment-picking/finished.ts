import type { Status } from '../../warehouse/records';
import { COMPLETED, isDone } from '../../warehouse/records/status';

/** A load, a shipment or a group. */
interface Work {
  taskStatus?: Status | null;
  taskCompleted?: boolean;
}

export const hasOpenWork = (rows: Work[]): boolean => rows.some(({ taskStatus }) => !isDone(taskStatus));

/** For the list that has to come back without the server's word. */
export function markFinished(row: Work): void {
  row.taskStatus = COMPLETED;
  row.taskCompleted = true;
}
