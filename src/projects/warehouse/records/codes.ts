import type { TaskDetail } from './task-work';

/** Codes that an operator has typed may differ from the server's in their case. Some servers send a code as a number. */
export const isSameCode = (one?: string | null, other?: string | null): boolean =>
  `${one ?? ''}`.toUpperCase() === `${other ?? ''}`.toUpperCase();

type Item = Pick<TaskDetail, 'itemCode' | 'barcodes'>;

/** Whether a scan names the item: by its code in any letter case, or by one of its barcodes exactly. */
export const isItemOf = ({ itemCode, barcodes }: Item, scanned: string | null | undefined): boolean =>
  isSameCode(itemCode, scanned) || !!barcodes?.some(({ barcode }) => barcode === scanned);

/** A line of a task or a receipt. */
export type NamingLine = Item & Pick<TaskDetail, 'fromLoc' | 'toLoc'>;

/** Whether one of the lines names an item so, or a place. */
export const isNamedBy = (lines: readonly NamingLine[], code: string): boolean =>
  lines.some(
    line => isItemOf(line, code) || [line.fromLoc, line.toLoc].some(place => isSameCode(place, code)),
  );
