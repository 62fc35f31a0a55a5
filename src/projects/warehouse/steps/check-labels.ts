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

/** Says whether a code is the label of something else: of an item or a place on these lines, or of the `pallet` just read. */
export const otherLabels =
  (lines: readonly NamingLine[], pallet?: string) =>
  (code: string): boolean =>
    !isMereNumber(code) && (isNamedBy(lines, code) || isSameCode(code, pallet));

/**
 * Ends the pass where the operator has read another label: on a carton that of the item stands beside all of these, and
 * the shelf is often scanned first.
 */
export async function checkLabels(
  { stop }: FlowTools,
  scanned: { [Field in keyof typeof refusals]?: string },
  ...others: Parameters<typeof otherLabels>
): Promise<void> {
  const isOther = otherLabels(...others);
  for (const [field, code] of Object.entries(scanned))
    if (code && isOther(code)) await stop(refusals[field as keyof typeof refusals], field);
}
