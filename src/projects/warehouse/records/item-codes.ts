import type { TaskDetail } from './task-work';

/** Whether a scan names the item: by its code in any letter case, or by one of its barcodes exactly. */
export const isItemOf = (
  { itemCode, barcodes }: Pick<TaskDetail, 'itemCode' | 'barcodes'>,
  scanned: string | null | undefined,
): boolean =>
  (scanned ?? '').toUpperCase() === String(itemCode ?? '').toUpperCase() ||
  !!barcodes?.some(({ barcode }) => barcode === scanned);
