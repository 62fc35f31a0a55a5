import { isNamedBy, isSameCode, type NamingLine } from '../records/codes';
import type { FlowTools } from './flow-tools';

const noPallet = 'This is not the label of a pallet.';

/** By its entry, each label that the server takes for new, whatever it says. No later page shows it. */
const refusals = {
  batch: 'This is not the label of a batch.',
  lot: 'This is not the label of a lot.',
  LPN: noPallet,
  containerCode: noPallet,
  detailContainerCode: noPallet,
  detailCartId: 'This is not the label of a cart.',
  detailCartPos: 'This is not the label of a position.',
};

/** A box, a position, a batch: each may well have the number of another. */
const isMereNumber = (code: string): boolean => /^\d{1,2}$/.test(code);

/**
 * Ends the pass where the operator has read another label: on a carton that of the item stands beside all of these, and
 * the shelf is often scanned first. Nor is the `pallet` of the goods one that follows it.
 */
export async function checkLabels(
  { stop }: FlowTools,
  scanned: { [Field in keyof typeof refusals]?: string },
  lines: readonly NamingLine[],
  pallet?: string,
): Promise<void> {
  for (const [field, code] of Object.entries(scanned))
    if (code && !isMereNumber(code) && (isNamedBy(lines, code) || isSameCode(code, pallet)))
      await stop(refusals[field as keyof typeof refusals], field);
}
