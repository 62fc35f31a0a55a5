import { compact, pick, sumBy, uniq } from 'es-toolkit';
import type { CartTaskDetail, TaskDetail } from '../../warehouse/records';
import { groupsBy } from '../../warehouse/records/ordering';
import { roundQuantity } from '../../warehouse/records/quantities';

/** The eaches that are left of some lines. */
export const openQuantity = (lines: TaskDetail[]): number =>
  roundQuantity(sumBy(lines, ({ fromQty }) => fromQty ?? 0));

const places = ['fromLoc', 'fromZone', 'toLoc', 'toZone'] as const;

/** Brings a group up to its lines: how much of them is left, and where. Some servers name the places in one of them only. */
export function gatherAgain(group: CartTaskDetail): void {
  const open = group.detailList.filter(({ fromQty = 0 }) => fromQty > 0);
  group.fromQty = openQuantity(open);
  for (const place of places)
    group[place] = uniq(compact(open.map(line => line[place]))).join(', ') || group[place];
}

/** Gathers the lines of one item at one location, which are picked with one grip. */
export const groupPickingTaskDetail = ({ detailList }: { detailList: TaskDetail[] }): CartTaskDetail[] =>
  groupsBy(detailList, ({ itemCode, fromLoc }) => [itemCode, fromLoc]).map(lines => ({
    ...pick(lines[0], ['barcodes', 'itemName', 'fromLoc', 'fromZone']),
    itemCode: lines[0].itemCode!,
    detailList: lines,
    fromQty: openQuantity(lines),
  }));
