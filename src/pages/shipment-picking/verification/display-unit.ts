import type { PickingTaskDetail } from '@projects/warehouse/records';
import { eachesIn, wholePacks } from '@projects/warehouse/records/quantities';

/** Eaches, as they travel. A pack size that is left out is not tried. */
export type PickQuantities = Pick<PickingTaskDetail, 'totalQty' | 'fromQty' | 'csQty' | 'mpQty'>;

/** The quantities of a pick as the operator counts them. */
export interface DisplayUnit {
  /** Translation key of the unit. */
  convertedUnit: 'Case' | 'MP' | 'Each';
  convertedQty: number;
  convertedTotalQty: number;
  inEaches(quantity: number): number;
}

/** Cases where both quantities are whole cases, else middle packs where both are whole packs, else eaches. */
export function displayUnit({ totalQty, fromQty, csQty, mpQty }: PickQuantities): DisplayUnit {
  const [perCase, perPack] = [Number(csQty), Number(mpQty)];
  const fits = (size: number) => wholePacks(totalQty, size) && wholePacks(fromQty, size);
  const uom = [perCase, perPack].find(fits) ?? 1;
  return {
    // A case of one each is still a case.
    convertedUnit: uom === perCase ? 'Case' : uom === perPack ? 'MP' : 'Each',
    convertedQty: wholePacks(fromQty, uom) ?? fromQty,
    convertedTotalQty: wholePacks(totalQty, uom) ?? totalQty,
    inEaches: quantity => eachesIn({ quantity, uom }),
  };
}
