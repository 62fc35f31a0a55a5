/*
 * Pins how server answers are written into the records a flow holds. Object identity matters here
 * as much as the values: `toBe` and `not.toBe` tell what is changed in place from what is copied,
 * and other holders of the same record depend on that difference.
 */
import { sortReceiptDetail, updateEntity, updateItemMeasure, updateReceiptDetail } from './record-updates';

describe('records after a server call', () => {
  it('brings the line and its entry in the list up to date', () => {
    const receiptDetailList = [
      { id: 1, openQty: 5, lot: 'L1' },
      { id: 2, openQty: 9, lot: 'L2' },
    ];
    const [, entry] = receiptDetailList;

    // Entry 2 goes from 9 to 4 open, while the undefined `lot` leaves "L2" standing.
    const updated = updateReceiptDetail({
      responseBody: { openQty: 4, lot: undefined },
      receiptDetail: { id: 2 },
      receiptDetailList,
    });

    expect(updated.receiptDetail).toEqual({ id: 2, openQty: 4, lot: 'L2' });
    // The returned line is a shallow copy taken after the merge; the new array still holds the
    // very entries of the old one.
    expect(updated.receiptDetail).not.toBe(entry);
    expect(updated.receiptDetailList).not.toBe(receiptDetailList);
    expect(updated.receiptDetailList[1]).toBe(entry);
    expect(entry.openQty).toBe(4);
  });

  it('finds no line for an id that the receipt does not have', () => {
    const receiptDetailList = [{ id: 1, openQty: 5 }];
    expect(
      updateReceiptDetail({ responseBody: { openQty: 0 }, receiptDetail: { id: 7 }, receiptDetailList }),
    ).toEqual({ receiptDetailList: [{ id: 1, openQty: 5 }], receiptDetail: undefined });
  });

  it('keeps the target location when the server sends none', () => {
    const currentEntity = { toLoc: 'A-1' as string | null, toQty: 5 };
    // Nulls are dropped before the merge, so only `toQty` changes, from 5 to 3.
    expect(updateEntity({ entity: { toLoc: null, toQty: 3 }, currentEntity })).toBe(currentEntity);
    expect(currentEntity).toEqual({ toLoc: 'A-1', toQty: 3 });
    expect(updateEntity({ entity: null, currentEntity })).toBe(currentEntity);
  });

  it('lets no reply change what every record has', () => {
    // `JSON.parse` makes `__proto__` an own key, which an object literal would not, so the merge
    // really meets it.
    const entity = JSON.parse('{"__proto__":{"booked":true},"constructor":{"prototype":{"booked":true}}}');
    updateEntity({ entity, currentEntity: {} });
    expect(({} as { booked?: boolean }).booked).toBeUndefined();
  });

  it('gives measured pack sizes to every line of that item, and to no other', () => {
    const item = { itemCode: 'A12', warehouseCode: 'WH1', companyCode: 'C1' };
    const list = [
      { ...item, csQty: 12, plQty: 48 },
      { ...item, companyCode: 'C2', csQty: 12, plQty: 48 },
    ];
    // A 0 counts as not measured, so `plQty` stays 48; the second row differs in its company alone
    // and is passed over.
    updateItemMeasure({ ...item, list, itemUnitOfMeasure: { csQty: 24, plQty: 0 } });
    expect(list.map(({ csQty, plQty }) => [csQty, plQty])).toEqual([
      [24, 48],
      [12, 48],
    ]);
  });

  it('lists finished lines last and keeps the order otherwise', () => {
    // Ids are the positions in the array. Only the number 0 counts as finished, so ids 0 and 3
    // move back in their order and the text '0' stays in front.
    const receiptDetailList = [0, 5, '0', 0, 3].map((openQty, id) => ({ id, openQty }));
    expect(sortReceiptDetail({ receiptDetailList })).toBe(receiptDetailList);
    expect(receiptDetailList.map(({ id }) => id)).toEqual([1, 2, 4, 0, 3]);
  });
});
