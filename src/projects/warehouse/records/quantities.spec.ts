/*
 * Checks the pack arithmetic on worked cases: eaches to list text, to the largest whole unit, and
 * back to eaches. The functions are pure and get their translator as an argument, so no case
 * depends on another.
 */
import { eachesIn, getConvertedQty, getEachQty, putawayUnits, quantityText } from './quantities';

/**
 * A key without an entry comes back as it is, which is why "Each" stays English in the expected
 * texts.
 */
const chinese = (key: string) => ({ PL: '托', CS: '箱' })[key] ?? key;

describe('quantities on the floor', () => {
  it.each([
    [24, 12, '2箱'],
    [25, 12, '2箱 1Each'],
    ['25', '12', '2箱 1Each'],
    [11, 12, '11Each'],
    [7.5, 12, '7.5Each'],
    [12.3, 4.1, '3箱'],
    [4.199999999999999, 0, '4.2Each'],
    [7, null, '7Each'],
    [7, '', '7Each'],
    [7, NaN, '7Each'],
    [0, 12, '0Each'],
    [-25, 12, '-2箱 -1Each'],
    [null, 12, ''],
  ])('a list shows %s pieces, %s to a case, as "%s"', (quantity, csQty, shown) => {
    // `quantityText` asks for "Case", a key that `chinese` lacks, so it is turned into "CS" first.
    expect(quantityText(quantity, csQty, key => chinese(key === 'Case' ? 'CS' : key))).toBe(shown);
  });

  // Pallets are tried before cases: 36 leaves a rest on 48, so it becomes 3 cases of 12. Zero
  // divides without a rest and stays with pallets.
  it.each([
    [96, 12, 48, 2, 'PL', '托(4箱)'],
    [96, 0, 48, 2, 'PL', '托(48托)'],
    [100, 12, 100, 1, 'PL', '托(8箱)'],
    [36, 12, 48, 3, 'CS', 'CS'],
    [100, 12, 48, 100, 'EA', 'EA'],
    [5, null, null, 5, 'EA', 'EA'],
    [0, 12, 48, 0, 'PL', '托(4箱)'],
  ])(
    '%s pieces, %s to a case and %s to a pallet, are put away as %s %s',
    (quantity, csQty, plQty, convertedQty, uomName, uomNameDesc) => {
      expect(getConvertedQty({ quantity, csQty, plQty }, chinese)).toEqual({
        convertedQty,
        uomName,
        uomNameDesc,
      });
    },
  );

  it.each([
    [2, 'PL', 96],
    [2, 'CS', 24],
    [2, 'EA', 2],
    [2, undefined, 2],
    [0.1, 'CS', 1.2],
  ])('%s %s leave as %s pieces', (quantity, uomName, eaches) => {
    expect(getEachQty({ quantity, uomName, csQty: 12, plQty: 48 })).toBe(eaches);
  });

  it('books nothing for a unit that the item does not have', () => {
    // The absent `plQty` counts as 0, and 2 x 0 is 0.
    expect(getEachQty({ quantity: 2, uomName: 'PL', csQty: 12 })).toBe(0);
  });

  it('counts a container without a unit in pieces, and without the noise of fractions', () => {
    expect(eachesIn({ quantity: 50 })).toBe(50);
    // Unrounded, the product would be 0.30000000000000004.
    expect(eachesIn({ quantity: 0.1, uom: 3 })).toBe(0.3);
  });

  it('offers for putaway only the units that the item has', () => {
    expect(putawayUnits({ csQty: 0, plQty: 48 })).toEqual([
      { qty: 1, name: '个', value: 'EA' },
      { qty: 48, name: '托', value: 'PL' },
    ]);
  });
});
