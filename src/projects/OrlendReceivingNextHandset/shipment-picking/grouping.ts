import { compact, minBy, pick, sumBy, uniq } from 'es-toolkit';
import type { GroupedPickingTaskDetail, PickingTaskDetail } from '../../warehouse/records';
import { groupsBy, sortedBy } from '../../warehouse/records/ordering';
import { leftToPick } from '../../warehouse/records/picking-details';
import { roundQuantity } from '../../warehouse/records/quantities';
import { isOpen } from '../../warehouse/records/status';

export interface Grouping {
  /** What the details of one group agree in. */
  key(detail: PickingTaskDetail): unknown[];
  order: (keyof GroupedPickingTaskDetail)[];
}

export const groupings = {
  /** When a shipment has just been chosen. */
  ofShipment: {
    key: d => [d.itemCode, d.lot, d.twoPhaseFlag, d.fromTransitLoc || d.fromLoc],
    order: ['taskStatus', 'fromLoc', 'fromTransitLoc'],
  },
  /** Each time the operator comes back from one of its groups. */
  ofShipmentAgain: {
    key: d => [d.itemCode, d.lot, d.twoPhaseFlag, d.category1, d.fromTransitLoc || d.fromLoc],
    order: ['taskStatus'],
  },
  ofLoad: {
    key: d => [d.loadId, d.itemCode, d.lot, d.twoPhaseFlag, d.category1, d.fromLoc, d.fromTransitLoc],
    order: ['taskStatus'],
  },
} satisfies Record<string, Grouping>;

/** What a group takes from its first open detail. */
const SHARED = [
  'companyCode',
  'itemCode',
  'itemName',
  'trackSerialNum',
  'category1',
  'csQty',
  'mpQty',
  'plQty',
  'fromLoc',
  'fromTransitLoc',
  'twoPhaseFlag',
  'loadId',
  'trailerPlate',
  'dock',
] as const;

// Not spread, which the build makes slow: a long shipment has hundreds of groups.
export const groupOf = (detailList: PickingTaskDetail[]): GroupedPickingTaskDetail =>
  Object.assign(pick(detailList.find(isOpen) ?? detailList[0], SHARED), {
    lot: detailList[0].lot ?? '',
    attribute1: uniq(compact(detailList.map(({ attribute1 }) => attribute1))).join('/'),
    fromQty: leftToPick(detailList),
    totalQty: roundQuantity(sumBy(detailList, ({ totalQty }) => totalQty)),
    taskStatus: minBy(detailList, ({ status }) => Number(status))!.status,
    detailList,
  });

export const groupDetails = (
  details: PickingTaskDetail[],
  { key, order }: Grouping,
): GroupedPickingTaskDetail[] => sortedBy(groupsBy(details, key).map(groupOf), order);
