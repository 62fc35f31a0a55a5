import { projectService } from '../warehouse/client/project-service';
import { getConvertedQty, getEachQty, type PackSizes } from '../warehouse/records/quantities';
import type { Call } from '../warehouse/client/operation';
import { updateEntity, updateItemMeasure, updateReceiptDetail } from '../warehouse/records/record-updates';
import type { ReceiptDetail, TaskDetail } from '../warehouse/records';
import { rest } from './operations';
import * as queries from './queries';
import * as signIn from './sign-in-steps';

/** Steps that ask no server. */
const local = {
  ...signIn,
  getConvertedQty: (body: { quantity: number } & PackSizes, { service }: Call) =>
    getConvertedQty(body, service.translate),
  getEachQty,
  updateReceiptDetail: updateReceiptDetail<ReceiptDetail>,
  updateEntity: updateEntity<TaskDetail>,
  updateItemMeasure,
};

/** What all projects ask the warehouse server for, and the steps of every sign-in. */
export class VelkorNextBaseService extends projectService({ ...rest, ...queries, ...local }) {}
