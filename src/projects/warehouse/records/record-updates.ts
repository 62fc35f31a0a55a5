import { isSameId } from '@core/records/ids';
import { isNil, omitBy, remove } from 'es-toolkit';
import { ItemMeasure, ReceiptDetail } from '.';
import { renewWork } from './work-rows';

/** Brings a line, and its entry in the receipt's list, up to what the server answered. */
export function updateReceiptDetail<Line extends { id?: unknown }>({
  responseBody,
  receiptDetailList,
  receiptDetail,
}: {
  responseBody: Partial<Line> | null | undefined;
  receiptDetailList: Line[];
  receiptDetail: Pick<Line, 'id'>;
}): { receiptDetailList: Line[]; receiptDetail?: Line } {
  const line = receiptDetailList.find(({ id }) => isSameId(id, receiptDetail.id));
  if (line) renewWork(line, responseBody);
  return { receiptDetailList: [...receiptDetailList], receiptDetail: line && { ...line } };
}

/** Writes the fresh values of `entity` into the record at hand; what the server left empty stays. */
export function updateEntity<Entity extends object>({
  entity,
  currentEntity,
}: {
  entity?: Partial<Entity> | null;
  currentEntity: Entity;
}): Entity {
  return entity ? renewWork(currentEntity, omitBy(entity as Record<string, unknown>, isNil)) : currentEntity;
}

type ItemRow = Partial<Pick<ReceiptDetail, 'itemCode' | 'warehouseCode' | 'companyCode' | 'csQty' | 'plQty'>>;

/** Gives every row of an item the pack sizes that were just measured. */
export function updateItemMeasure({
  list,
  itemUnitOfMeasure,
  itemCode,
  warehouseCode,
  companyCode,
}: {
  list: ItemRow[];
  itemUnitOfMeasure: ItemMeasure;
} & Pick<ItemRow, 'itemCode' | 'warehouseCode' | 'companyCode'>): void {
  const { csQty, plQty } = itemUnitOfMeasure;
  for (const row of list) {
    if (row.itemCode !== itemCode || row.warehouseCode !== warehouseCode || row.companyCode !== companyCode)
      continue;
    if (csQty && csQty > 0) row.csQty = csQty;
    if (plQty && plQty > 0) row.plQty = plQty;
  }
}

/** Moves finished lines behind the open ones, in the list itself. */
export function sortReceiptDetail<Line extends { openQty?: unknown }>({
  receiptDetailList,
}: {
  receiptDetailList: Line[];
}): Line[] {
  const finished = remove(receiptDetailList, ({ openQty }) => openQty === 0);
  receiptDetailList.push(...finished);
  return receiptDetailList;
}
