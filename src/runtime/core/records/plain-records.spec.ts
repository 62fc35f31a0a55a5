/*
 * Checks that changes to the rows reach the list in the body, and that the clean-ups go through
 * nested records and lists.
 */
import { PlainRecords } from './plain-records';

const records = new PlainRecords();

it('changes the list behind its rows, and makes a missing one', () => {
  const body = {};
  const rows = records.getOrInitArrayOfObjectLike(body, 'box.lots')!;
  expect(rows.push({ _list_value_: 'L1' }, { _list_value_: 'L2' }, { _list_value_: 'L3' })).toBe(3);
  expect(rows.splice(1, 1, { _list_value_: 'L9' })).toEqual([{ _list_value_: 'L2' }]);
  // Without a count everything from index 2 on goes: here L3, which leaves L1 and L9.
  rows.splice(2);
  expect(body).toEqual({ box: { lots: ['L1', 'L9'] } });
  expect(records.getOrInitArrayOfObjectLike(body, 'box.lots')).toEqual(rows);
  expect(records.getOrInitArrayOfObjectLike(null, 'lots')).toBeNull();
});

it('cleans a record at every depth', () => {
  // Strict equality also fails on a key that is left behind as undefined.
  expect(records.pruneNull({ a: null, b: { c: null, d: 0 }, e: [null, { f: null }] })).toStrictEqual({
    b: { d: 0 },
    e: [null, {}],
  });
  const order = {
    vSelected: true,
    head: { lines: [{ vSelected: true, boxes: [{ vSelected: false, id: 1 }] }] },
  };
  // The outer mark stays, since only rows of a list lose theirs.
  expect(records.pruneVSelected(order)).toEqual({
    vSelected: true,
    head: { lines: [{ boxes: [{ id: 1 }] }] },
  });
});
