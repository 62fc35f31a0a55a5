import type { TaskDetail } from './task-work';

type Code = string | null | undefined;

/** Some servers send a code as a number, or fill it up with blanks to the width of its column. */
const plain = (code: Code): string => `${code ?? ''}`.trim();

/** Whether two codes are the very same. */
export const isExactCode = (one: Code, other: Code): boolean => plain(one) === plain(other);

/** The same in any letter case: what an operator has typed may differ from the server's in that. */
export const isSameCode = (one: Code, other: Code): boolean =>
  plain(one).toUpperCase() === plain(other).toUpperCase();

type Item = Pick<TaskDetail, 'itemCode' | 'barcodes'>;

/** Whether a scan names the item: by its code in any letter case, or by one of its barcodes exactly. */
export const isItemOf = ({ itemCode, barcodes }: Item, scanned: Code): boolean =>
  isSameCode(itemCode, scanned) || !!barcodes?.some(({ barcode }) => isExactCode(barcode, scanned));

/** A line of a task or a receipt. */
type NamingLine = Item & Pick<TaskDetail, 'fromLoc' | 'toLoc'>;

/** What a page that asks for new labels is given of the work at hand. */
export interface KnownLabels {
  receiptDetailList?: readonly NamingLine[];
  currentTaskDetailList?: readonly NamingLine[];
  /** The pallet just read. */
  detailContainerCode?: string;
}

/** A box, a position, a batch: each may well have the number of another. */
const isMereNumber = (code: string): boolean => /^\d{1,2}$/.test(code);

/** Whether a code can only be that very label: a mere number may be that of another thing as well. */
export const isLabelOf = (code: string, label?: string): boolean =>
  !isMereNumber(code) && isSameCode(code, label);

/**
 * Whether a code is known to be the label of an item, a place or the pallet: on a carton that of the item stands beside
 * all others, and the shelf is often scanned first.
 */
export const isKnown = (
  code: string,
  { receiptDetailList = [], currentTaskDetailList = [], detailContainerCode }: KnownLabels,
): boolean =>
  !isMereNumber(code) &&
  (isSameCode(code, detailContainerCode) ||
    [...receiptDetailList, ...currentTaskDetailList].some(
      line => isItemOf(line, code) || isSameCode(line.fromLoc, code) || isSameCode(line.toLoc, code),
    ));
