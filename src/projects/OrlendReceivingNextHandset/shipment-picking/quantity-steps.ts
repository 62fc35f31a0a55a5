/*
 * Writes readable quantities onto grouped picking rows, and settles how much of a group is picked
 * now. Both functions leave the arithmetic to pick-quantities and add what needs the running call:
 * its translations and, for a real choice, a dialog.
 */
import { memoize } from 'es-toolkit';
import type { Call } from '../../warehouse/client/operation';
import type { GroupedPickingTaskDetail, PartialPickChoice, PickingTaskDetail } from '../../warehouse/records';
import { servicesOf } from '../../warehouse/steps/service-clients';
import { ALL_OF_IT, isPickedInParts, pickOptions, quantityTexts } from './pick-quantities';

/**
 * Works in place: the array returned is the one passed in, its groups and details now carrying the
 * texts.
 */
export function convertGroupedPickingTaskDetailQty(
  { groupedTaskDetailList }: { groupedTaskDetailList: GroupedPickingTaskDetail[] },
  { service }: Call,
): GroupedPickingTaskDetail[] {
  // The same four words and the same few quantities, hundreds of times for a long shipment.
  const translate = memoize(service.translate);
  const textsOf = memoize((detail: PickingTaskDetail) => quantityTexts(detail, translate), {
    // Rows are separate objects, so they can share a result only through their quantities: 5, 10,
    // 1, 2 and 3 give the key "5,10,1,2,3".
    getCacheKey: ({ fromQty, totalQty, plQty, csQty, mpQty }) =>
      [fromQty, totalQty, plQty, csQty, mpQty].join(),
  });
  for (const group of groupedTaskDetailList) {
    Object.assign(group, quantityTexts(group, translate, ''));
    for (const detail of group.detailList ?? []) Object.assign(detail, textsOf(detail));
  }
  return groupedTaskDetailList;
}

/** Which part of a group is picked now; null when the operator chooses none. */
export async function confirmPartialPick(
  { groupedTaskDetail: group }: { groupedTaskDetail: GroupedPickingTaskDetail },
  call: Call,
): Promise<PartialPickChoice | null> {
  if (!isPickedInParts(group)) return ALL_OF_IT;

  const options = pickOptions(group, call.service.translate);
  // A single option is taken without asking; with no option at all, options[0] is undefined and
  // the result is null.
  const chosen =
    options.length > 1
      ? await servicesOf(call).art.showSelectionConfirm({ title: 'Pick quantity', options })
      : options[0];
  return chosen ? { partialQuantity: chosen.value, partialFlag: true } : null;
}
