import { SelectionSearch } from './selection-search';

const towns = new SelectionSearch(['Cold Store North', 'Cold Store South', 'Harbour'].map(aWarehouse));

const chinese = new SelectionSearch([
  { value: '东港冷库', pinyinName: [['dong'], ['gang'], ['leng'], ['ku']] },
  { value: '重庆', pinyinName: [['zhong', 'chong'], ['qing']] },
  { value: 'without readings' },
]);

function aWarehouse(description: string) {
  return { value: description, description };
}

it.each([
  ['', ['Cold Store North', 'Cold Store South', 'Harbour']],
  ['  CS ', ['Cold Store North', 'Cold Store South']],
  ['CSN', ['Cold Store North']],
  ['CSS', ['Cold Store South']],
  ['Ho', ['Harbour']],
  ['oo', ['Cold Store North', 'Cold Store South']],
  ['cold', []],
  ['NC', []],
])('finds the warehouses that hold the letters of "%s" in their order', (text, found) => {
  expect(towns.find(text).map(({ value }) => value)).toEqual(found);
});

it.each([
  ['dglk', ['东港冷库']],
  ['cq', ['重庆']],
  ['zc', ['重庆']],
  ['cz', []],
  ['gd', []],
  ['DG', []],
])('finds a Chinese name by the first letters "%s" of its syllables', (text, found) => {
  expect(chinese.find(text).map(({ value }) => value)).toEqual(found);
});

it('looks only at what the typed letters have left', () => {
  const options = ['Alpha', 'Beta', 'Alba'].map(aWarehouse);
  const read = vi.fn((name: string) => name);
  const watched = options.map(({ value }) => ({
    value,
    get description() {
      return read(value);
    },
  }));
  const search = new SelectionSearch(watched);
  search.find('Al');
  read.mockClear();
  search.find('Alp');
  expect(read.mock.calls).toEqual([['Alpha'], ['Alba']]);
  read.mockClear();
  expect(search.find('Al')).toHaveLength(2);
  expect(read).not.toHaveBeenCalled();
});
