/*
 * Prepares loads, shipments and picking details for the list pages and keeps details in step with
 * the server's replies. Most functions change the rows they are given instead of building new
 * ones, so callers that hold the same objects see the result.
 */
import { compact, isNil } from 'es-toolkit';
import type { Call } from '../../warehouse/client/operation';
import type {
  Listed,
  LoadSummary,
  PartialPickReply,
  PickingShipmentSummary,
  PickingTaskDetail,
  ShipmentSummary,
  Status,
} from '../../warehouse/records';
import { sortedBy } from '../../warehouse/records/ordering';
import { isDone } from '../../warehouse/records/status';
import { renewWork } from '../../warehouse/records/work-rows';
import { servicesOf } from '../../warehouse/steps/service-clients';

type Load = Pick<LoadSummary, 'id' | 'twoPhaseFlag' | 'category1' | 'hasTransitLoc'>;

export async function findPickingTaskOnLoadList(
  { loadList, warehouseCode, companyCode }: { loadList: Load[]; warehouseCode: string; companyCode: string },
  call: Call,
): Promise<PickingTaskDetail[]> {
  const { orlend } = servicesOf(call);
  const details: PickingTaskDetail[] = [];
  // Loads are asked for one after another, so the details come back in the order of loadList. A
  // null reply counts as no details.
  for (const { id: loadId, twoPhaseFlag, category1, hasTransitLoc } of loadList) {
    const query = { loadId, twoPhaseFlag, category1, hasTransitLoc, warehouseCode, companyCode };
    details.push(...((await orlend.findPickingTaskOnLoad(query)) ?? []));
  }
  return details;
}

/**
 * Without a status the result is empty, so Object.assign leaves a taskCompleted that is already on
 * the row as it was.
 */
const completion = (taskStatus: Status | null | undefined) =>
  isNil(taskStatus) ? {} : { taskCompleted: isDone(taskStatus) };

type LoadOrShipment = Partial<LoadSummary> & (LoadSummary | PickingShipmentSummary);

/** Shapes loads or picking shipments for their list: open ones first, and then in the order of their leaving. */
export function prepareLoadList(body: {
  loadList: LoadOrShipment[] | null;
}): (Listed<LoadSummary> | Listed<PickingShipmentSummary>)[] {
  body.loadList = sortedBy(body.loadList ?? [], ['taskStatus', 'waveId', 'trailerPlate', 'trailerRuns']);
  return body.loadList.map(row => {
    // Expects shipTo and shipToName on each address, so rows that have already been through here
    // must not be passed in again.
    const addressList = (row.addressList ?? []).map(({ shipTo, shipToName }) => ({
      name: String(shipToName ?? ''),
      value: shipTo,
    }));
    return Object.assign(row, { idStr: row.id?.toString(), addressList }, completion(row.taskStatus));
  });
}

export function prepareShipmentList({ shipmentList }: { shipmentList: ShipmentSummary[] }): void {
  for (const row of shipmentList) {
    row.assignedUserList = compact(row.assignedUserList ?? []);
    Object.assign(row, { loadIdStr: row.loadId?.toString() }, completion(row.taskStatus));
  }
}

export function prepareAssignedUserList({
  list,
}: {
  list: Pick<ShipmentSummary, 'assignedUserList'>[];
}): void {
  // Turns plain names into name and value pairs. A second run over the same rows would wrap the
  // pairs once more.
  for (const row of list)
    Object.assign(row, {
      assignedUserList: (row.assignedUserList ?? []).map(name => ({ name, value: name })),
    });
}

/**
 * The step that rereads a detail ignores the returned record, so it relies on currentTaskDetail
 * itself being renewed.
 */
export const updateTaskDetail = ({
  currentTaskDetail,
  taskDetail,
}: {
  currentTaskDetail: PickingTaskDetail;
  taskDetail: Partial<PickingTaskDetail> | undefined;
}): PickingTaskDetail => renewWork(currentTaskDetail, taskDetail);

export function updateTaskDetailByMap({
  taskDetailMap,
  detailList,
}: {
  taskDetailMap: PartialPickReply | null | undefined;
  detailList: PickingTaskDetail[];
}): void {
  // A detail that the map does not mention keeps its status: with details 7 and 8 and a map
  // holding only 7, 8 stays as it was. A null map changes nothing.
  for (const detail of detailList) detail.status = taskDetailMap?.[detail.id] ?? detail.status;
}
