/*
 * Checks how a task line's quantity is put into cases or eaches for a pick and for a putaway, and
 * which entered field is the first to disagree with the line. The tables go through the pure
 * functions directly, without a page or a server.
 */
import type { TaskDetail } from '@projects/warehouse/records';
import {
  countedForPick,
  countedForPutaway,
  firstMismatch,
  type Counted,
  type LineValues,
} from './line-rules';

const aLine = (given: Partial<TaskDetail>): TaskDetail => ({ id: 1, status: 100, totalQty: 48, ...given });
/**
 * Converts the shown number back as well, so a wrong unit shows up even where the number is right.
 */
const inWords = ({ convertedQty, convertedUnit, inEaches }: Counted) =>
  `${convertedQty} ${convertedUnit} = ${inEaches(convertedQty)}`;

// For 25 at 10 to a case the pick asks for 2 cases, which is 20, and leaves 5 for a later round.
// That 5 holds no whole case and is asked for in eaches.
it.each([
  [7, undefined, '7 Each = 7'],
  [7, 0, '7 Each = 7'],
  [25, 10, '2 Case = 20'],
  [10, 10, '1 Case = 10'],
  [5, 10, '5 Each = 5'],
  [0.5, 10, '0.5 Each = 0.5'],
])('a pick of %d at %s to a case is %s', (fromQty, csQty, shown) =>
  expect(inWords(countedForPick(aLine({ fromQty, csQty })))).toBe(shown),
);

// Both numbers must divide evenly: 24 is 2 cases of 12, but a total of 30 leaves 6 loose, so even
// the 24 is counted in eaches.
it.each([
  [24, 48, 12, '2 Case = 24'],
  [24, 30, 12, '24 Each = 24'],
  [25, 48, 12, '25 Each = 25'],
  [24, undefined, 12, '24 Each = 24'],
  [24, 48, 0, '24 Each = 24'],
])('a putaway of %d out of %s at %d to a case is %s', (eaches, totalQty, csQty, shown) =>
  expect(inWords(countedForPutaway(aLine({ totalQty, csQty }), eaches))).toBe(shown),
);

describe('the checks', () => {
  // All four checks are on, and a row switches one off with 0 or frees it with `undefined`, which
  // overrides the 1 when spread.
  const line = aLine({
    ...{ itemCode: 'COD', barcodes: [{ barcode: 'x400' }], fromLoc: 'A-01', fromQty: 7 },
    ...{ verifyItem: 1, verifyLocation: 1, verifyLpn: 1, verifyQuantity: 1 },
  });

  it.each<[LineValues, Partial<TaskDetail>, string | undefined]>([
    [{ itemCode: 'cod' }, {}, undefined],
    [{ itemCode: 'x400' }, {}, undefined],
    [{ itemCode: 'X400' }, {}, 'itemCode'],
    [{}, { itemCode: undefined }, 'itemCode'],
    [{ itemCode: '7788' }, { itemCode: 7788 as unknown as string }, undefined],
    [{ fromLoc: 'a-01' }, {}, 'fromLoc'],
    [{ fromLoc: 'a-01' }, { verifyLocation: 0 }, undefined],
    // A free entry counts when it is filled in, and where there is something to compare it with.
    [{ fromLoc: 'a-01' }, { verifyLocation: undefined }, 'fromLoc'],
    [{ fromLoc: '' }, { verifyLocation: undefined }, undefined],
    [{ fromLoc: 'a-01' }, { verifyLocation: undefined, fromLoc: undefined }, undefined],
    [{ itemCode: 'SALMON' }, { verifyItem: undefined }, 'itemCode'],
    [{ quantity: 6 }, { verifyQuantity: undefined }, undefined],
    // As some servers send their codes.
    [{ fromLoc: '1012' }, { fromLoc: 1012 as unknown as string }, undefined],
    [{ fromLoc: 'A-01' }, { fromLoc: 'A-01  ' }, undefined],
    [{ itemCode: 'x400' }, { barcodes: [{ barcode: 'x400  ' }] }, undefined],
    [{ fromLPN: '' }, { fromLPN: '    ' }, undefined],
    [{ fromLPN: '' }, {}, undefined],
    [{ fromLPN: 'L1' }, { fromLPN: 'L2' }, 'fromLPN'],
    [{ quantity: 6 }, {}, 'quantity'],
  ])('answer %o for a line with %o by %s', (entered, given, failed) => {
    // The defaults agree with the line, so only what a row changes can fail.
    const values = { itemCode: 'COD', fromLoc: 'A-01', quantity: 7, ...entered };
    expect(
      firstMismatch(
        ['itemCode', 'fromLoc', 'fromLPN', 'quantity'],
        values,
        { ...line, ...given },
        countedForPick(line),
      ),
    ).toBe(failed);
  });
});
