import { projectService } from '../warehouse/client/project-service';
import { sortReceiptDetail } from '../warehouse/records/record-updates';
import type { ReceiptDetail } from '../warehouse/records';
import { groupPickingTaskDetail } from './task-work/cart-groups';
import { choosePickOrPutaway } from './task-work/pick-or-put-away';

/** Steps of the handset project; it asks the server through the shared operations alone. */
export class VelkorNextHandsetService extends projectService({
  choosePickOrPutaway,
  groupPickingTaskDetail,
  sortReceiptDetail: sortReceiptDetail<ReceiptDetail>,
}) {}
