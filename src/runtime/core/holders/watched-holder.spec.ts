/*
 * Checks that a WatchedHolder writes through to its record, tells its watcher, and shows lists and
 * records as views that follow the field. The cases start from `watched`, which ties together one
 * record, one holder and the list of notices sent. What is done through the holder is then checked
 * in the record, in the notices or in the views. The holder works on the record itself, so `value`
 * is the very object that was passed in.
 */
import { Subject } from 'rxjs';
import type { OpenRecord } from '../records/open';
import { WatchedHolder, type ChangeNotice } from './watched-holder';

/** A holder over `value` with the given fields, and the notices it has sent. */
function watched(value: OpenRecord, fields: string[] = Object.keys(value), propertyPath = '') {
  const watchSubject = new Subject<ChangeNotice>();
  const notices: string[] = [];
  watchSubject.subscribe(notice => notices.push(`${notice.propertyPath} was ${notice.oldValue}`));
  const holder = new WatchedHolder(value, { watchSubject, propertyPath });
  holder.fields = fields;
  return { holder, notices, value };
}

describe('a field', () => {
  it('tells of a change once, under its full path', () => {
    const { holder, notices, value } = watched({ quantity: 1 }, ['quantity'], 'detail');
    holder['quantity'] = 2;
    holder['quantity'] = 2;
    expect(notices).toEqual(['detail.quantity was 1']);
    expect(value).toEqual({ quantity: 2 });
    expect(holder.dirtyFields).toEqual(['quantity']);
  });

  // A number and a string are compared as text: 5 and '5' agree, while 1 and '01', or 0 and '', do
  // not. Null and undefined count as one, but null differs from 0 and from ''. Where nothing
  // changes, the record keeps its value, type included.
  it.each([
    [0, '', true],
    [0, null, true],
    [1, '01', true],
    ['', null, true],
    [5, '5', false],
    [null, undefined, false],
  ])('holding %j takes %j as a change: %s', (before, after, changes) => {
    const { holder, value } = watched({ quantity: before });
    holder['quantity'] = after;
    expect(value['quantity']).toBe(changes ? after : before);
  });

  it('leaves the list of names alone that several forms share', () => {
    // A push into the frozen array would throw, so the holder has to add the parent `address` to a
    // list of its own.
    const names = Object.freeze(['address.city']) as string[];
    expect(watched({}, names).holder.fields).toEqual(['address.city', 'address']);
  });
});

describe('a nested record', () => {
  it('has a holder of its own that writes into the same record', () => {
    const { holder, notices, value } = watched({}, ['address.city', 'lot']);
    // Declaring `address.city` has already put an empty `address` into the record without a
    // notice, so this write sends the only one. `lot` never got a value and is missing from the
    // result.
    holder['address'].city = 'Bern';
    expect(value).toEqual({ address: { city: 'Bern' } });
    expect(notices).toEqual(['address.city was undefined']);
    expect(holder.collectValue()).toEqual({ address: { city: 'Bern' } });
  });

  it('is filled anew as a whole, also with its own values', () => {
    const { holder, value } = watched({ address: { city: 'Bern', zip: 3000 } }, [
      'address.city',
      'address.zip',
    ]);
    // The record handed in is the one the nested holder writes to. It is read field by field;
    // emptying it first would lose Bern and 3000.
    holder.populateValue('address', value['address']);
    expect(value['address']).toEqual({ city: 'Bern', zip: 3000 });
    holder['address'] = { city: 'Basel' };
    expect(value['address']).toEqual({ city: 'Basel', zip: null });
    holder.populateValue('address.zip', 4000);
    expect(holder['address'].zip).toBe(4000);
  });

  it('has fields that go by their whole names, and what stands beside them stays', () => {
    const detail = { lot: 'L1', batch: 'B1', box: { id: 1, size: 2 } };
    const fields = ['detail.lot', 'detail.batch', 'detail.box.id', 'detail.box.size'];
    const { holder, notices, value } = watched({ detail }, fields);
    holder['detail.lot'] = 'L2';
    holder.populateValue('detail.box.id', 3);
    expect([holder['detail'].lot, holder['detail.box.id']]).toEqual(['L2', 3]);
    expect(notices).toEqual(['detail.lot was L1', 'detail.box.id was 1']);
    holder.reset(['detail.lot', 'detail.box.size']);
    expect(value['detail']).toEqual({ lot: null, batch: 'B1', box: { id: 3, size: null } });
    // The record is swapped without the holder. The nested holder looks its record up in the
    // parent at each access, so it finds L3.
    value['detail'] = { lot: 'L3' };
    expect(holder['detail.lot']).toBe('L3');
    // Setting `$value` swaps the record as a whole, whereas assigning to `detail` would refill it
    // field by field and leave a null `batch`.
    holder['detail'].$value = { lot: 'L4' };
    expect([value['detail'], holder['detail.lot']]).toEqual([{ lot: 'L4' }, 'L4']);
  });

  it('goes on showing the texts of its codes when it is declared once more', () => {
    const { holder, value } = watched({ detail: { status: 'A' } }, ['detail.status']);
    holder.initValueMap('detail.status', { A: 'Active', B: 'Blocked' });
    // Declaring a name again skips properties that exist already, so the map for `detail.status`
    // stays in force and Blocked is stored as its code B.
    holder.fields = ['detail.status'];
    holder['detail.status'] = 'Blocked';
    expect([value['detail'].status, holder['detail.status']]).toEqual(['B', 'Blocked']);
  });

  it('hears of a watcher that comes later, and of the end of watching', () => {
    const { holder, notices } = watched({}, ['address.city']);
    holder.populateWatcher({ ...holder.watcher!, propertyPath: 'form' });
    holder['address'].city = 'Bern';
    holder.disableWatch();
    // This is written but not told. The next notice names Basel as the old value, which shows that
    // the record took it.
    holder['address'].city = 'Basel';
    holder.enableWatch();
    holder['address'].city = 'Chur';
    expect(notices).toEqual(['form.address.city was undefined', 'form.address.city was Basel']);
  });
});

describe('a list view changes its field', () => {
  const pair = (key: string, value: unknown) => ({ _list_key_: key, _list_value_: value });

  it('as rows of a record', () => {
    const { holder, value, notices } = watched({ sizes: { s: 1 } });
    const rows = holder.getArrayLike('sizes');
    // The null row has no key, so it stays among the rows but puts nothing into the record. Each
    // of the three calls sends one notice, however many rows it touches, with null as the old
    // value.
    rows.push(pair('k', 2), null);
    rows.splice(0, 1, pair('s', 3));
    rows.splice(1, 1);
    expect(value).toEqual({ sizes: { s: 3 } });
    expect([...rows]).toEqual([pair('s', 3), null]);
    expect(notices).toEqual(Array(3).fill('sizes was null'));
  });

  it('as a list of the same elements', () => {
    const [a, b, c] = [{ lot: 'A' }, { lot: 'B' }, { lot: 'C' }];
    const { holder, value } = watched({ lines: [a] });
    const lines = holder.getOrInitArray('lines');
    lines.push(b);
    lines.set(0, c);
    expect(value['lines']).toEqual([c, b]);
    expect(lines.filter(line => line === b)).toEqual([b]);
    const copy = lines.clone();
    // Changing the copy makes it the field's view: the record follows it down to one element,
    // while the first view keeps its two.
    copy.splice(0, 1);
    expect([lines.length, copy.length, value['lines'].length]).toEqual([2, 1, 1]);
    expect(holder.getOrInitArray('lines')).toBe(copy);
  });

  it('as rows around plain texts, made where there was no list', () => {
    const { holder, value } = watched({ detail: null }, ['detail.codes']);
    holder.getArrayOfObjectLike('detail.codes').push({ _list_value_: 'A' }, null);
    expect(value).toEqual({ detail: { codes: ['A', null] } });
  });

  it('and takes in its place only what it can show, also its own rows, and leaves the given list alone', () => {
    const { holder, value } = watched({ lines: [1, 2, 3] });
    const lines = () => holder.getOrInitArray('lines');
    const given = [4];
    lines().push(0);
    holder.populateValue('lines', given);
    holder.populateValue('lines', 'no list');
    holder.populateValue('lines', lines());
    lines().push(5);
    expect([value['lines'], given]).toEqual([[4, 5], [4]]);
  });

  it.each([['a text'], [0], [{ id: 1 }]])('but leaves alone what is no list: %j', lines => {
    const { holder, value, notices } = watched({ lines });
    expect(holder.getOrInitArray('lines')).toHaveLength(0);
    // The value does not fit the view, which is therefore empty, and a push neither changes the
    // field nor sends a notice. Even 0 counts as content: only null, undefined and '' are replaced
    // by a new list.
    holder.getArrayOfObjectLike('lines').push({ _list_value_: 2 });
    expect([value, notices]).toEqual([{ lines }, []]);
    holder.reset();
    expect(value).toEqual({ lines: null });
  });
});

it.each<[string, (holder: WatchedHolder, value: OpenRecord) => unknown]>([
  ['as a whole', holder => (holder['box'] = { lots: ['A', 'B'] })],
  ['by the name of its field', holder => (holder['box.lots'] = ['A', 'B'])],
  ['in one of its views', holder => holder.getOrInitArray('box.lots').push('B')],
  ['as text', holder => holder.setJsonLike('box', '{"lots":["A","B"]}')],
  ['past its holder', (_, value) => value['box'].lots.push('B')],
])('all views of a record show what was changed %s', (_, change) => {
  const { holder, value } = watched({ box: { lots: ['A'] } }, ['box.lots']);
  const shown = () => [
    [...holder.getOrInitArray('box.lots')],
    holder.getArrayOfObjectLike('box.lots').map(row => row._list_value_),
    [...holder.getArrayLike('box')].map(row => row._list_value_)[0],
    JSON.parse(holder.getJsonLike('box')!).lots,
  ];
  expect(shown()).toEqual(Array(4).fill(['A']));
  // One case pushes into the raw array, where no setter runs, so the views have to notice it at
  // the next read.
  change(holder, value);
  expect(shown()).toEqual(Array(4).fill(['A', 'B']));
  expect(holder.getOrInitArray('box.lots')).toBe(holder.getOrInitArray('box.lots'));
});

it('a record is edited as JSON text, and half a text changes nothing', () => {
  const { holder, value, notices } = watched({ chart: null });
  expect(holder.getJsonLike('chart')).toBe('{}');
  holder.setJsonLike('chart', '{"a":1}');
  holder.setJsonLike('chart', '{"a":');
  expect(value).toEqual({ chart: { a: 1 } });
  // The text comes back as typed, without indentation, because the record still matches it. After
  // `{ b: 2 }` is assigned it no longer does, and new text is made.
  expect(holder.getJsonLike('chart')).toBe('{"a":1}');
  expect(notices).toEqual(['chart was null', 'chart was [object Object]']);
  holder['chart'] = { b: 2 };
  expect(JSON.parse(holder.getJsonLike('chart')!)).toEqual({ b: 2 });
});

it('the result leaves out what never had a value, and the marks of the list', () => {
  const { holder } = watched({ lot: null, lines: [{ id: 1, vSelected: true, vExpanded: true }, 'x'] }, [
    'lot',
    'lines',
    'quantity',
  ]);
  // The marks are removed only from a field that has this view, so it must exist before the result
  // is collected.
  holder.getOrInitArray('lines');
  holder['lot'] = 'L1';
  const result = holder.collectValue();
  expect(result).toEqual({ lot: 'L1', lines: [{ id: 1 }, 'x'] });
  expect(result['dirtyFields']).toEqual(['lot']);
});

it('a reset empties every field and tells of lists only', () => {
  const { holder, notices, value } = watched({ lot: 'L1', lines: [1], address: { city: 'Bern' } }, [
    'lot',
    'lines',
    'address.city',
  ]);
  const lines = holder.getOrInitArray('lines');
  // `lines` has a list view, so it is spliced empty and reports a change. The other fields have
  // none and are set to null without a notice.
  holder.reset();
  expect(value).toEqual({ lot: null, lines: [], address: { city: null } });
  expect(lines).toHaveLength(0);
  expect(notices).toEqual(['lines was null']);
});

it('a removed field is gone, and the holder keeps quiet until it is watched again', () => {
  const { holder, notices, value } = watched({ lot: 'L1', address: { city: 'Bern' } }, [
    'lot',
    'address.city',
  ]);
  // Removing a field switches watching off for the whole holder, so the write to `lot` reaches the
  // record silently. `address` itself stays declared, now as an empty record.
  holder.removeField('address.city');
  holder['lot'] = 'L2';
  expect(notices).toEqual([]);
  expect(value).toEqual({ lot: 'L2', address: {} });
  expect(holder.collectValue()).toEqual({ lot: 'L2', address: {} });
});

it('a removed record takes its fields along, until they are declared again', () => {
  const { holder, notices, value } = watched({ address: { city: 'Bern' } }, ['address.city']);
  holder.removeField('address');
  expect([holder['address.city'], holder.fields, value]).toEqual([undefined, [], {}]);
  holder.enableWatch();
  holder.fields = ['address.city'];
  holder['address.city'] = 'Basel';
  expect([notices, holder.collectValue()]).toEqual([
    ['address.city was undefined'],
    { address: { city: 'Basel' } },
  ]);
});

it.each(['store', 'change', 'temp', 'watch', 'read', 'write', 'locate'])(
  'holds a field called %s like any other',
  name => {
    // A name already present on the holder gets no property of its own, so a public member called
    // `read` would hide the field.
    const { holder, notices } = watched({ [name]: 'A', box: { [name]: 'B' } }, [name, `box.${name}`]);
    holder[name] += '1';
    holder['box'][name] += '2';
    expect(holder.collectValue()).toEqual({ [name]: 'A1', box: { [name]: 'B2' } });
    expect(notices).toEqual([`${name} was A`, `box.${name} was B`]);
  },
);
