/*
 * Declares search inputs by names such as `_=/warehouseCode#0`, writes to the holder's properties
 * of these names, and checks the condition tree that results in `$value`.
 */
import { conditionTree } from '../conditions/condition-tree';
import type { Condition } from '../conditions/condition-tree';
import { ConditionHolder } from './condition-holder';

const searchFor = (...fields: string[]) => {
  const holder = new ConditionHolder(conditionTree());
  // This assignment builds the conditions and defines the properties, so it must come before any
  // value is written.
  holder.fields = fields;
  return holder;
};

it('what is typed into a search input becomes its condition', () => {
  const search = searchFor('_=/warehouseCode#0', '_START_WITH/lot_no#1');
  search['_=/warehouseCode#0'] = 'W1';
  search['_START_WITH/lot_no#1'] = 'L';
  expect([...search.$value]).toEqual([
    { name: 'warehouseCode', op: '=', value: 'W1' },
    { name: 'lot_no', op: 'START_WITH', value: 'L' },
  ]);
  // Only the named input is emptied, and its condition stays in the tree with null; without names
  // all are emptied.
  search.reset(['_=/warehouseCode#0']);
  expect(search.$value.map(condition => (condition as Condition).value)).toEqual([null, 'L']);
  search.reset();
  expect(search['_START_WITH/lot_no#1']).toBeNull();
});

// Both names begin with `_OR/#0`: the first creates the nested tree at index 0, the second finds
// it there and adds its condition at index 1.
it('inputs that name the same place share one nested tree', () => {
  const search = searchFor('_OR/#0_LIKE/itemName#0', '_OR/#0_LIKE/itemCode#1');
  search['_OR/#0_LIKE/itemCode#1'] = 'A';
  expect(search.$value).toEqual(
    conditionTree(
      'AND',
      conditionTree('OR', { name: 'itemName', op: 'LIKE' }, { name: 'itemCode', op: 'LIKE', value: 'A' }),
    ),
  );
});

it('an input shows the text of a code and stores the code', () => {
  const search = searchFor('_=/status#0');
  // Redefines the property that `fields` made, so that 'Active' is written as 'A' and read back as
  // 'Active'.
  search.initValueMap('_=/status#0', { A: 'Active' });
  search['_=/status#0'] = 'Active';
  expect(search.$value[0]).toEqual({ name: 'status', op: '=', value: 'A' });
  expect(search['_=/status#0']).toBe('Active');
});
