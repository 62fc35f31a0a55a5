/*
 * These tests follow one condition tree into its two outputs: the list for the warehouse server
 * and the selector that other back ends and in-memory rows use. They also cover a tree built by a
 * holder from field keys, and the merging of picked conditions with fixed ones. What asks nothing
 * has to vanish from both outputs.
 */
import { conditionTree, type Condition } from './condition-tree';
import { Conditions } from './conditions';
import { matches } from './selector-matcher';

const conditions = new Conditions();
const day = new Date(2024, 0, 15);

// The columns are operator, value, server form and selector; undefined means that the condition
// falls away and leaves {}. The forms differ on purpose: `!=` with '' is dropped for the server
// but kept as a selector, a date stays a Date for the server but becomes milliseconds in the
// selector, and only LIKE gets percent signs.
it.each<[Condition['op'], unknown, unknown, unknown]>([
  ['=', 0, { name: 'f', op: '=', value: 0 }, { f: 0 }],
  ['=', '', undefined, undefined],
  ['=', null, undefined, undefined],
  ['!=', '', undefined, { f: { $ne: '' } }],
  ['>', day, { name: 'f', op: '>', value: day }, { f: { $gt: day.getTime() } }],
  ['IN', 'A, B', { name: 'f', op: 'IN', value: ['A', ' B'] }, { f: { $in: ['A', ' B'] } }],
  ['IN', 7, { name: 'f', op: 'IN', value: [7] }, { f: { $in: [7] } }],
  ['IN', [], undefined, undefined],
  ['LIKE', 'a(b', { name: 'f', op: 'LIKE', value: '%a(b%' }, { f: { $regex: 'a\\(b' } }],
  ['LIKE', 5, undefined, undefined],
  ['START_WITH', 'A1', { name: 'f', op: 'START_WITH', value: 'A1' }, { f: { $regex: '^A1' } }],
  ['END_WITH', 'A1', { name: 'f', op: 'END_WITH', value: 'A1' }, { f: { $regex: 'A1$' } }],
])('asks the warehouse server and the other back ends: %s %j', (op, value, onTheWire, selector) => {
  const tree = conditionTree('AND', { name: 'f', op, value });
  expect(conditions.prepareCondition(tree)).toEqual(onTheWire ? { op: 'AND', list: [onTheWire] } : {});
  expect(conditions.prepareQuickFindCondition(tree)).toEqual(selector ? { $and: [selector] } : {});
});

it('tells the server all that a condition says', () => {
  // Operators other than IN and LIKE are copied whole, so an extra member such as `zone` has to
  // survive.
  const condition = { name: 'day', op: '>=' as const, value: '20260115', zone: 'UTC' };
  expect(conditions.prepareCondition(conditionTree('AND', condition)).list).toEqual([condition]);
});

it('a search with a choice inside finds rows and asks the server alike', () => {
  const search = conditions.initHolder({
    fields: ['_=/lot#0', '_OR/#2_LIKE/code#0', '_OR/#2_START_WITH/name#1', '_OR/#3_=/code#0'],
  });
  search['_=/lot#0'] = 'L1';
  search['_OR/#2_LIKE/code#0'] = 'A+';
  search['_OR/#2_START_WITH/name#1'] = 'Tea';
  const rows = [
    { lot: 'L1', code: 'xA+', name: '' },
    { lot: 'L1', code: 'AA', name: 'Green Tea' },
    { lot: 'L1', code: '', name: 'Tea' },
    { lot: 'L2', code: 'A+', name: 'Tea' },
  ];
  // The second row shows why the text is escaped: as a bare pattern, A+ would match "AA". "Green
  // Tea" fails too, since START_WITH anchors at the beginning. The unfilled `_OR/#3` field leaves
  // no branch behind.
  const found = rows.filter(matches(conditions.prepareLocalQueryCondition(search.$value)));
  expect(found).toEqual([rows[0], rows[2]]);
  expect(conditions.prepareCondition(search.$value)).toEqual({
    op: 'AND',
    list: [
      { name: 'lot', op: '=', value: 'L1' },
      {
        op: 'OR',
        list: [
          { name: 'code', op: 'LIKE', value: '%A+%' },
          { name: 'name', op: 'START_WITH', value: 'Tea' },
        ],
      },
    ],
  });
});

it('joins picked conditions with those that always hold', () => {
  const [x, y, z] = ['x', 'y', 'z'].map(name => ({
    op: 'AND' as const,
    list: [{ name, op: '=' as const, value: 1 }],
  }));
  const either = { op: 'OR' as const, list: y.list };
  expect(conditions.mergeConditions({}, { Fixed: x }, { Picked: {} })).toEqual({ Fixed: x });
  // The empty `A` adds nothing, so the picked conditions pass unwrapped, and the fixed `Picked`
  // replaces the picked one of that name.
  expect(conditions.mergeConditions({ A: {} }, { Picked: x }, { Picked: y, Other: z })).toEqual({
    Picked: x,
    Other: z,
  });
  // An AND part is flattened into the joined list, while an OR part stays nested to keep its
  // meaning; `Fixed` does not receive `x`.
  expect(conditions.mergeConditions({ A: x }, { Fixed: z }, { Picked: either })).toEqual({
    Picked: { op: 'AND', list: [...x.list, either] },
    Fixed: z,
  });
});
