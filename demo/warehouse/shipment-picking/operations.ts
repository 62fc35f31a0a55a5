/*
 * Answers the shipment picking calls, each found by its method and path. Reading calls filter the
 * warehouse's one list of details, then return them as they are or summed up by load or shipment.
 * Writing calls go to the rules in `ShipmentPicking`, which change those same details in place, so
 * the next read shows the result. A rule says no by throwing a `Refusal`.
 */
import { uniq } from 'es-toolkit';
import type { Call, Operations } from '../call';
import { COMPLETED } from '../status';
import { companyNames } from './seeds';
import { loadsOf, shipmentsOf } from './summaries';

/**
 * `userCode` becomes the detail's `assignedUser`. The picks below compare that with the login
 * name, so both must match or the pick is refused.
 */
interface Claim {
  taskDetailId: number;
  userCode: string;
}

/** The details of a company, or of the load or shipment that the query names. Its other flags select nothing. */
function asked({
  warehouse,
  body: { companyCode, loadId, shipmentCode },
}: Call<Record<string, string | undefined>>) {
  // A load or shipment that is not named falls back to the detail's own value and so always
  // matches. The company has no such fallback: without it nothing is found.
  return warehouse.shipmentPicking.details.filter(
    detail =>
      detail.companyCode === companyCode &&
      detail.loadId === Number(loadId ?? detail.loadId) &&
      detail.referenceCode === (shipmentCode ?? detail.referenceCode),
  );
}

const loads = { run: (call: Call) => loadsOf(asked(call)) };
const shipments = { run: (call: Call) => shipmentsOf(asked(call)) };

export const shipmentPickingOperations: Operations = {
  'GET /wms/vk/pick/findUserCompanyList': {
    run: ({ warehouse }) => {
      const open = warehouse.shipmentPicking.details.filter(({ status }) => status !== COMPLETED);
      return uniq(open.map(({ companyCode }) => companyCode)).map(companyCode => ({
        companyCode,
        companyName: companyNames[companyCode],
      }));
    },
  },
  'GET /wms/vk/pick/findUserGroupedShipmentList': loads,
  'GET /wms/vk/pick/findUserLoadList': loads,
  'GET /wms/vk/pick/findUserGroupedPickingShipmentList': shipments,
  'GET /wms/vk/pick/findUserShipmentList': shipments,
  'GET /wms/vk/pick/findUserPickingShipmentList': shipments,
  'GET /wms/vk/pick/findPickingTaskOnShipment': { run: asked },
  'GET /wms/vk/pick/findPickingTaskOnLoad': { run: asked },
  'GET /wms/vk/pick/getPickingTaskDetailById/*': {
    // A tail that is no number becomes NaN, which equals no id, and ends in "Task not found".
    run: ({ warehouse, tail }) => warehouse.shipmentPicking.detail(Number(tail)),
  },
  'PUT /wms/vk/pick/acquireTask': {
    run: ({ warehouse, body }: Call<Claim>) =>
      warehouse.shipmentPicking.acquire(body.taskDetailId, body.userCode),
  },
  'PUT /wms/vk/pick/putTaskOnTransitLocation': {
    // Must come before the pick for details with `twoPhaseFlag` '1', as `pick` refuses them
    // without a transit location.
    run: ({ warehouse, body }: Call<Claim & { locationCode: string }>) =>
      warehouse.shipmentPicking.putOnTransitLocation(body.taskDetailId, body.locationCode, body.userCode),
  },
  // The lines of picking tasks are confirmed here as well.
  'PUT /wms/vk/pick/picking/execute': {
    // `void` drops the statuses that `pick` returns.
    run: ({
      warehouse: { taskWork, shipmentPicking },
      body,
      login: { operator },
    }: Call<{ taskDetailId: number; qty: number }>) =>
      taskWork.find(body.taskDetailId)
        ? taskWork.pick(body, operator)
        : void shipmentPicking.pick([body.taskDetailId], body, operator.loginName),
  },
  'PUT /wms/vk/pick/picking/partialExecute': {
    // With butter lines of 24 and 12, a quantity of 30 completes the first and leaves 6 open on
    // the second.
    run: ({ warehouse, body, login }: Call<{ taskDetailIds: number[]; qty: number }>) =>
      warehouse.shipmentPicking.pick(body.taskDetailIds, body, login.operator.loginName),
  },
  'POST /wms/vk/serialNumber/checkInboundSerialNumberWhenShip': {
    run: ({ warehouse, body }) =>
      warehouse.shipmentPicking.knownSerialNumbers(body).map(serialNumber => ({ serialNumber })),
  },
};
