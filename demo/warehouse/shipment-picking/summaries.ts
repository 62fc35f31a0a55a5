/*
 * Sums up picking details as one row for each shipment or load. Both exports group the details
 * first and then share `progressOf`, which reads `details[0]` and relies on groups never being
 * empty. Load 5002 starts with one of its five details done, so it shows 1/5 and status 100.
 */
import type { LoadSummary, PickingShipmentSummary, ShipmentSummary } from '@projects/warehouse/records';
import { packsFor } from '@projects/warehouse/records/quantities';
import { groupBy, pick, sumBy, uniq, uniqBy } from 'es-toolkit';
import { COMPLETED } from '../status';
import type { Detail } from './rules';

/** How a shipment or a load stands: no further than the least of its details. */
const progressOf = (details: Detail[]) => ({
  ...pick(details[0], ['trailerPlate', 'dock', 'category1']),
  taskStatus: Math.min(...details.map(({ status }) => Number(status))),
  totalCases: sumBy(details, ({ totalQty, csQty }) => packsFor(totalQty, csQty || totalQty)),
  completionProgress: `${details.filter(({ status }) => status === COMPLETED).length}/${details.length}`,
  twoPhaseFlag: details.some(({ twoPhaseFlag }) => twoPhaseFlag === '1') ? '1' : '0',
  hasTransitLoc: details.some(({ fromTransitLoc }) => fromTransitLoc) ? 'Y' : 'N',
  addressList: uniqBy(details, ({ shipTo }) => shipTo).map(({ shipTo = '', shipToName }) => ({
    shipTo,
    shipToName,
  })),
});

/**
 * Null in `assignedUserList` stands for details that nobody holds: S1005, with one held line and
 * one free, lists its holder and null.
 */
export const shipmentsOf = (all: Detail[]): (ShipmentSummary & PickingShipmentSummary)[] =>
  Object.entries(groupBy(all, ({ referenceCode }) => referenceCode)).map(([code, details]) => ({
    code,
    ...pick(details[0], ['loadId', 'shipToAddress1']),
    ...progressOf(details),
    assignedUserList: uniq(details.map(({ assignedUser }) => assignedUser ?? null)),
  }));

/**
 * Load ids are integer keys, so the loads come out in ascending order, whatever the order of the
 * details.
 */
export const loadsOf = (all: Detail[]): LoadSummary[] =>
  Object.values(groupBy(all, ({ loadId }) => loadId)).map(details => ({
    id: details[0].loadId,
    waveId: details[0].waveId,
    trailerRuns: 1,
    ...progressOf(details),
  }));
