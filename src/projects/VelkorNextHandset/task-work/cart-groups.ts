import { pick, sumBy } from 'es-toolkit';
import type { CartTaskDetail, TaskDetail } from '../../warehouse/records';
import { groupsBy } from '../../warehouse/records/ordering';
import { roundQuantity } from '../../warehouse/records/quantities';

/** The eaches that are left of some lines. */
export const openQuantity = (lines: TaskDetail[]): number =>
  roundQuantity(sumBy(lines, ({ fromQty }) => fromQty ?? 0));

/** Gathers the lines of one item at one location, which are picked with one grip. */
export const groupPickingTaskDetail = ({ detailList }: { detailList: TaskDetail[] }): CartTaskDetail[] =>
  groupsBy(detailList, ({ itemCode, fromLoc }) => [itemCode, fromLoc]).map(lines => ({
    ...pick(lines[0], ['barcodes', 'itemName', 'fromLoc', 'fromZone']),
    itemCode: lines[0].itemCode!,
    detailList: lines,
    fromQty: openQuantity(lines),
  }));
