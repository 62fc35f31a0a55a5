import type { PickingTaskDetail } from '@projects/warehouse/records';

/** Eaches, as they travel. A pack size that is left out is not tried. */
export type PickQuantities = Pick<PickingTaskDetail, 'totalQty' | 'fromQty' | 'csQty' | 'mpQty'>;

/** The quantities of a pick as the operator counts them. */
export interface DisplayUnit {
  /** Eaches in one unit. */
  convertedUom: number;
  /** Translation key of the unit. */
  convertedUnit: 'Case' | 'MP' | 'Each';
  convertedQty: number;
  convertedTotalQty: number;
}

/** Cases where both quantities are whole cases, else middle packs where both are whole packs, else eaches. */
export function displayUnit({ totalQty, fromQty, csQty, mpQty }: PickQuantities): DisplayUnit {
  const [perCase, perPack] = [Number(csQty), Number(mpQty)];
  const fits = (size: number) => [totalQty, fromQty].every(qty => qty >= size && qty % size === 0);
  const convertedUom = [perCase, perPack].find(fits) ?? 1;
  return {
    convertedUom,
    // A case of one each is still a case.
    convertedUnit: convertedUom === perCase ? 'Case' : convertedUom === perPack ? 'MP' : 'Each',
    convertedQty: Math.floor(fromQty / convertedUom),
    convertedTotalQty: Math.floor(totalQty / convertedUom),
  };
}
