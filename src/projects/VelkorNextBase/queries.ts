import { mapValues } from 'es-toolkit';
import { conditionTree } from '@core/conditions/condition-tree';
import { onceEach } from '@core/records/ids';
import { ServiceRegistry } from '@core/registry/service-registry';
import type { DataService } from '@core/services/data-service';
import type { QuickFindOptions } from '@pagelets/quick-find/quick-find-options';
import type { Call } from '../warehouse/client/operation';
import type { LocationInventory, TaskDetail } from '../warehouse/records';
import type { VelkorNextBaseResource } from './resource';

/** Asks for the rows whose columns equal the values given for each point cut. */
function ask<Row>(
  { message, service: { injector, commonService } }: Call,
  body: object,
  asked: { nodePath?: string; sql?: string },
  wanted: Record<string, Record<string, unknown>>,
): Promise<Row[]> {
  const resources: VelkorNextBaseResource = injector.get(ServiceRegistry.get('VelkorNextBase.KVR.resource')!);
  const conditions = mapValues(wanted, values =>
    commonService.prepareCondition(
      conditionTree(
        'AND',
        ...Object.entries(values).map(([name, value]) => ({ name, op: '=' as const, value })),
      ),
    ),
  );
  return resources
    .getResource<DataService>(message, body, 'WMSDataSource')
    .doQuickFind(message, body, { ...asked, conditions: commonService.mergeConditions({}, conditions, {}) });
}

/**
 * A fixed question to the quick find: `Body` names the columns that must equal its values. Values travel beside
 * the text, never in it; the server puts them where `_VYX_CONDITION_POINT_CUT` stands.
 */
const query =
  <Body extends object, Row>(
    name: string,
    sql: string,
    conditions: (body: Body, warehouseCode: string | undefined) => Record<string, unknown>,
  ) =>
  (body: Body, call: Call): Promise<Row[]> =>
    ask(
      call,
      body,
      { nodePath: `VelkorNextBase.KVR.query:${name}`, sql },
      { ReadonlyPointCut: conditions(body, call.service.appState.loginUser?.warehouse?.value) },
    );

/** The open container with an LPN, if there is one. */
export const queryReceiptContainer = query<{ containerCode: string }, { id: number }>(
  'ReceiptContainerQuery',
  "SELECT rc.id FROM receipt_container rc WHERE rc.status < 900 AND _VYX_CONDITION_POINT_CUT('ReadonlyPointCut', 'rc') LIMIT 1",
  ({ containerCode }, warehouseCode) => ({ containerCode, warehouseCode }),
);

/** The task that brings a received container to its place, if it has one. */
export const queryOpenReceiptPutawayTaskDetail = query<
  { receiptContainerId: number },
  Pick<TaskDetail, 'id' | 'taskId' | 'taskCode' | 'status'>
>(
  'OpenReceiptPutawayTaskDetailQuery',
  "SELECT td.id, td.taskId, td.taskCode, td.status FROM task_detail td WHERE td.internalTaskType = 'RECEIPT' AND _VYX_CONDITION_POINT_CUT('ReadonlyPointCut', 'td') LIMIT 1",
  ({ receiptContainerId: referenceContId }, warehouseCode) => ({ referenceContId, warehouseCode }),
);

export const queryTaskDetail = query<{ id: number }, TaskDetail>(
  'TaskDetailQuery',
  "SELECT td.id, td.totalQty, td.fromQty, td.toQty, td.fromLoc, td.toLoc, td.fromLPN, td.toLPN, td.fromZone, td.toZone, td.currentLoc, td.currentLPN, td.status, td.assignedUser, td.pickingCartPos, td.csQty, td.plQty FROM task_detail td WHERE _VYX_CONDITION_POINT_CUT('ReadonlyPointCut', 'td') LIMIT 1",
  ({ id }) => ({ id }),
);

/** All lines of a task, with what the operator must verify at each and its place on the way. */
export const queryTaskDetailList = query<{ taskCode: string; companyCode?: string }, TaskDetail>(
  'TaskDetailListQuery',
  'SELECT td.id, td.taskCode, td.totalQty, td.fromQty, td.toQty, td.fromLoc, td.toLoc, td.fromLPN, td.toLPN, td.fromZone, td.toZone, td.currentLoc, td.currentLPN, td.itemCode, td.itemName, td.lot, td.status, td.assignedUser, td.pickingCartPos, td.csQty, td.plQty, ' +
    'tho.verifyItem, tho.verifyLocation, tho.verifyQuantity, tho.verifyLpn, tho.verifyCartPos, loc.pickSeq FROM task_detail td INNER JOIN location loc ON td.warehouseCode = loc.warehouseCode AND td.fromLoc = loc.code ' +
    "LEFT JOIN task_handling_option tho ON td.warehouseCode = tho.warehouseCode AND td.taskType = tho.taskType WHERE _VYX_CONDITION_POINT_CUT('ReadonlyPointCut', 'td')",
  ({ taskCode, companyCode }, warehouseCode) => ({ taskCode, companyCode, warehouseCode }),
);

/** Stock as it stands now, asked with the query of the inventory search. What is used up has no row. */
export async function queryLocationInventory(
  body: Pick<LocationInventory, 'locationCode' | 'itemCode'>,
  call: Call,
): Promise<LocationInventory[]> {
  const { context, loginUser } = call.service.appState;
  const { queryList }: QuickFindOptions =
    context.$pageletSettings!['VelkorNextHandset.KVR.quickFind:LocationInventoryQuickFind'];
  const { nodePath, sql } = queryList![0];
  const rows = await ask<LocationInventory>(
    call,
    body,
    { nodePath, sql },
    {
      ReadonlyPointCut: { value1: loginUser?.warehouse?.value, user: loginUser?.loginName },
      LocationInventoryPointCut: body,
    },
  );
  // No list is not an empty shelf.
  return Array.isArray(rows) ? onceEach(rows) : Promise.reject(new Error('Empty response'));
}
