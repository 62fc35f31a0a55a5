/*
 * Checks the receiving rules as plain functions, without rendering a page. `aForm` and `aSetting`
 * build a faultless form and a matching setting, and each test overrides just what it is about.
 * `received` and `counted` run the conversion into containers and shorten its result, so that a
 * whole delivery can be compared as one line of text. The tests follow the order of the rules:
 * quantities, form, then containers.
 */
import type { UomOption } from '@projects/warehouse/records';
import { LEAST_QUANTITY } from '@projects/warehouse/records/quantities';
import {
  containersToReceive,
  emptyForm,
  expirationDateOf,
  firstComplaint,
  freshForm,
  manufactureDateOf,
  ReceivingForm,
  ReceivingLine,
  receivingQuantity,
  ReceivingSetting,
} from './receiving-rules';

/**
 * Returns the key itself, so expected texts contain the translation keys, as in "2Case".
 */
const english = (key: string) => key;

/**
 * Has no fault on a line that asks for nothing extra. The overrides are spread last, so a test can
 * also blank a field with null.
 */
const aForm = (entries: Partial<ReceivingForm> = {}): ReceivingForm => ({
  ...emptyForm(),
  quantity: 1,
  uom: 'EA',
  lot: 'L1',
  inventoryStatus: 'OK',
  ...entries,
});

interface Goods {
  csQty?: number;
  plQty?: number;
  split?: boolean;
  /**
   * Spread over the sizes in `receiptDetail`, so it can replace them there without touching the
   * unit list.
   */
  line?: ReceivingLine;
  receivingPref?: ReceivingSetting['receivingPref'];
}

/**
 * Defaults stand in only for undefined: a size of 0 is kept, and means that the item has no such
 * unit.
 */
function aSetting({
  csQty = 10,
  plQty = 100,
  split = true,
  line,
  receivingPref,
}: Goods = {}): ReceivingSetting {
  // Ordered from small to large, because a fresh form takes the last unit when none was chosen
  // before.
  const units: UomOption[] = [
    { value: 1, name: '个', stdName: 'EA' },
    { value: csQty, name: '箱', stdName: 'CS' },
    { value: plQty, name: '托', stdName: 'PL', split },
  ];
  return {
    receiptDetail: { csQty, plQty, ...line },
    receivingPref,
    uomList: units.filter(({ value }) => value),
    inventoryStsList: [
      { value: 'OK', name: 'Good' },
      { value: 'BAD', name: 'Damaged' },
    ],
  };
}

function received(form: Partial<ReceivingForm>, goods?: Goods) {
  const result = containersToReceive(aForm(form), aSetting(goods));
  // A refusal comes back as its text and a success as the list, so callers tell them apart by
  // type.
  return 'refusal' in result ? result.refusal : result.receiptContainerListToReceive;
}

/** The containers as "#order quantity x pieces a unit", or the refusal. */
const counted = (form: Partial<ReceivingForm>, goods?: Goods) => {
  const drafts = received(form, goods);
  if (typeof drafts === 'string') return drafts;
  // `uom` in a draft is the number of pieces in the unit, not its name: 250 EA on pallets of 100
  // reads "#1 1x100, #2 1x100, #3 50x1".
  return drafts.map(({ order, quantity, uom }) => `#${order} ${quantity}x${uom}`).join(', ');
};

describe('the quantities of a line', () => {
  // The open quantity is in cases only when they come out even: 20 is "2Case", but 15 stays
  // "15Each". The total is split instead, 25 into "2Case5Each". A case size of 0, or "0" as a
  // string, leaves both in eaches, and 10.3 must not show the noise of floating point in its rest.
  it.each([
    [{ totalQty: 25, openQty: 20, csQty: 10 }, '2Case / 2Case5Each'],
    [{ totalQty: 25, openQty: 15, csQty: 10 }, '15Each / 2Case5Each'],
    [{ totalQty: 20, openQty: 0, csQty: 10 }, '0Case / 2Case'],
    [{ totalQty: 25, openQty: 20, csQty: 0 }, '20Each / 25Each'],
    [{ totalQty: 25, openQty: 15, csQty: '0' as unknown as number }, '15Each / 25Each'],
    [{ totalQty: 10.3, openQty: 0.3, csQty: 10 }, '0.3Each / 1Case0.3Each'],
    [undefined, '0 / 0Each'],
  ])('of %j read %s', (line, text) => {
    expect(receivingQuantity(line, english)).toBe(text);
  });
});

describe('the receiving form', () => {
  const tooLittle = { minimum: { minimum: LEAST_QUANTITY } };

  // An empty status on the line counts as none, so the preference decides in the second row.
  it.each([
    ['the status of the line', { inventorySts: 'HOLD' }, { defaultInventorySts: 'BAD' }, 'HOLD'],
    ['else that of the preference', { inventorySts: '' }, { defaultInventorySts: 'BAD' }, 'BAD'],
    ['else the first there is', {}, {}, 'OK'],
  ])('starts with %s and the largest unit', (_, line, receivingPref, inventoryStatus) => {
    expect(freshForm(aSetting({ line, receivingPref }))).toEqual({
      ...emptyForm(),
      uom: 'PL',
      inventoryStatus,
    });
  });

  // The lot becomes a manufacture date only if it is eight digits that form a real day, so
  // 20240230 gives null. Without that date there is no expiration date either. The shelf life may
  // be a numeric string or negative; 0 means none and yields null.
  it.each([
    ['20240115', 30, ['20240115', '20240214']],
    ['20260115', '30' as unknown as number, ['20260115', '20260214']],
    ['20240115', -15, ['20240115', '20231231']],
    ['20240229', 366, ['20240229', '20250301']],
    ['20240115', 0, ['20240115', null]],
    ['20240230', 30, [null, null]],
    ['2024115', 30, [null, null]],
    ['2024011A', 30, [null, null]],
    ['202401150', 30, [null, null]],
    ['', 30, [null, null]],
  ])('takes from the lot "%s", good for %s days, the dates %j', (lot, daysToExpire, dates) => {
    const manufactureDate = manufactureDateOf(lot);
    expect([manufactureDate, expirationDateOf(manufactureDate, { daysToExpire })]).toEqual(dates);
  });

  // The first rows pin the order in which faults are reported, which differs from the order of the
  // entries: batch stands above lot in the form, yet a missing lot is reported first. A row
  // without its own errors expects `required`.
  it.each<[string, Partial<ReceivingForm>, ReceivingLine, string | undefined, object?]>([
    ['nothing', {}, {}, undefined],
    [
      'the expiration date before the quantity',
      { quantity: null },
      { expirationDateActive: 1 },
      'expirationDate',
    ],
    ['the manufacture date before the lot', { lot: '' }, { manufactureDateActive: 1 }, 'manufactureDate'],
    ['the lot before the batch above it', { lot: null }, { batchActive: 1 }, 'lot'],
    ['a missing batch only where it is shown', {}, { batchActive: 1 }, 'batch'],
    ['a missing LPN only where it is shown', {}, { trackQrCode: 1 }, 'containerCode'],
    ['a missing LPN however it is tracked', {}, { trackQrCode: 2 }, 'containerCode'],
    ['no LPN where none is tracked', {}, { trackQrCode: 0 }, undefined],
    ['a missing quantity', { quantity: null }, {}, 'quantity'],
    ['a quantity of 0', { quantity: 0 }, {}, 'quantity', tooLittle],
    ['a quantity that rounds to 0', { quantity: 1e-7 }, {}, 'quantity', tooLittle],
    ['a quantity below 0', { quantity: -5 }, {}, 'quantity', tooLittle],
    ['a date that is none', { manufactureDate: '20240230' }, {}, 'manufactureDate', { datetime: true }],
  ])('complains about %s', (_, entries, line, field, errors = { required: true }) => {
    const complaint = firstComplaint(aForm(entries), line);
    expect(complaint?.field).toBe(field);
    // Skipped where no complaint is expected, since the default `errors` would otherwise be
    // compared with undefined.
    if (field) expect(complaint?.errors).toEqual(errors);
  });
});

describe('what arrives becomes containers', () => {
  // Everything is first turned into pieces and divided by the pallet size. 26 cases of 12 are 312
  // pieces: three pallets of 100 and 12 left, which is one whole case. 9 cases of 12 are 108: one
  // pallet and 8 left, which fills no case and so counts in eaches. 4.5 cases of 3.6 are 16.2: one
  // pallet of 10.8 and 5.4 left, or 1.5 cases, because that pallet holds exactly three.
  it.each<[number, 'EA' | 'CS' | 'PL', string, Goods, string]>([
    [250, 'EA', 'full pallets and a rest', {}, '#1 1x100, #2 1x100, #3 50x1'],
    [25, 'CS', 'full pallets and a rest in cases', {}, '#1 1x100, #2 1x100, #3 5x10'],
    [3, 'PL', 'one container a pallet', {}, '#1 1x100, #2 1x100, #3 1x100'],
    [100, 'EA', 'one full pallet', {}, '#1 1x100'],
    [1.5, 'PL', 'a pallet and half a pallet', {}, '#1 1x100, #2 0.5x100'],
    [100.3, 'EA', 'a rest without the noise of fractions', {}, '#1 1x100, #2 0.3x1'],
    [250, 'EA', 'one for quick putaway', { receivingPref: { allowQuickPutaway: 1 } }, '#1 250x1'],
    [250, 'EA', 'one where pallets are not split', { split: false }, '#1 250x1'],
    [25, 'CS', 'one where the item has no pallet', { plQty: 0 }, '#1 25x10'],
    [25, 'CS', 'one where it has "0"', { plQty: 0, line: { plQty: '0' as unknown as number } }, '#1 25x10'],
    [26, 'CS', 'a rest in whole cases', { csQty: 12 }, '#1 1x100, #2 1x100, #3 1x100, #4 1x12'],
    [8.1, 'EA', 'full pallets by weight', { plQty: 2.7 }, '#1 1x2.7, #2 1x2.7, #3 1x2.7'],
    [4.5, 'CS', 'a rest in cases by weight', { csQty: 3.6, plQty: 10.8 }, '#1 1x10.8, #2 1.5x3.6'],
    [9, 'CS', 'the pieces of an opened case', { csQty: 12 }, '#1 1x100, #2 8x1'],
  ])('%s %s: %s', (quantity, uom, _, goods, containers) => {
    expect(counted({ quantity, uom }, goods)).toBe(containers);
  });

  // What counts is the number of containers: 150 pieces make a full pallet and a rest, so one LPN
  // cannot cover them, while 250 unsplit pieces are a single container.
  it.each<[string, Partial<ReceivingForm>, Goods, string]>([
    ['one pallet', { quantity: 100, containerCode: 'LPN9' }, {}, '#1 1x100'],
    ['more than a pallet', { quantity: 150, containerCode: 'LPN9' }, {}, 'less than one pallet'],
    ['two pallets', { quantity: 200, containerCode: 'LPN9' }, {}, 'less than one pallet'],
    ['pallets that are not split', { quantity: 250, containerCode: 'LPN9' }, { split: false }, '#1 250x1'],
  ])('the LPN of the supplier fits one container only: %s', (_, form, goods, result) => {
    expect(counted(form, { ...goods, line: { trackQrCode: 1 } })).toContain(result);
  });

  // A quantity of 10,000,000 or more is refused in whatever unit. The last row has no pallet size,
  // because on pallets of 100 its 2,500,000 pieces would make 25,000 containers and be refused for
  // their number.
  it.each<[quantity: number, uom: ReceivingForm['uom'], Goods, string]>([
    [6901234567892, 'EA', {}, 'Value is above the upper limit'],
    [6901234567892, 'EA', { csQty: 0, plQty: 0 }, 'Value is above the upper limit'],
    [40123455, 'CS', { plQty: 0 }, 'Value is above the upper limit'],
    [40123455, 'EA', { split: false }, 'Value is above the upper limit'],
    [2_500_000, 'EA', { csQty: 0, plQty: 0 }, '#1 2500000x1'],
  ])('tells a bar code scanned into the quantity from a large delivery: %s %s of %j', (...given) => {
    const [quantity, uom, goods, result] = given;
    expect(counted({ quantity, uom }, goods)).toBe(result);
  });

  it('tells each container what was entered and what its label and putaway need', () => {
    const line = {
      receiptCode: 'R1',
      companyCode: 'C1',
      itemName: 'Green tea',
      attribute1: 'X',
      trackQrCode: 1,
    };
    const entries = {
      quantity: 2,
      uom: 'CS' as const,
      manufactureDate: '20240115',
      expirationDate: '',
      containerCode: 'LPN9',
    };

    // `toStrictEqual` also fails on keys that are present but undefined. So the batch, which this
    // line does not show, and the empty expiration date must be left out entirely. The LPN appears
    // twice because `code` is copied from `containerCode` when the goods bring their own.
    expect(received({ ...entries, batch: 'left from another line' }, { line })).toStrictEqual([
      {
        order: 1,
        quantity: 2,
        uom: 10,
        lot: 'L1',
        inventoryStatus: 'OK',
        containerCode: 'LPN9',
        code: 'LPN9',
        manufactureDate: '2024-01-15',
        referenceCode: 'R1',
        companyCode: 'C1',
        itemName: 'Green tea',
        attribute1: 'X',
        csQty: 10,
        plQty: 100,
      },
    ]);
  });
});
