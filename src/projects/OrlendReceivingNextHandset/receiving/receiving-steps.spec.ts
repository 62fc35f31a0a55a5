/*
 * Checks the calculations behind receiving without any flow or server: the history grouped by lot,
 * the units and statuses offered for a line, the record sent at check-in, and the choice of
 * immediate putaway. Records go in and plain results are compared. The check-in test is the one
 * with an order to it: a single payload passes through takeDetail, eaches, buildReceiptEntity and
 * dropDetail, and has to end with the fields it began with.
 */
import type { Flag, ReceiptContainer, ReceiptContainerDraft, ReceiptDetail } from '../../warehouse/records';
import {
  buildReceiptEntity,
  dropDetail,
  eaches,
  takeDetail,
  type ContainerDetail,
} from '../../warehouse/records/receipt-entity';
import { serialEntries } from '../../warehouse/records/serial-numbers';
import { inventoryStatuses } from '../../warehouse/steps/receipt-lines';
import { groupByLot, putsAwayAtOnce, receivingUnits } from './receiving-steps';

/**
 * The quantity needs a figure because groupByLot sums it, and one undefined would turn the sum
 * into NaN.
 */
const aContainer = (facts: Partial<ReceiptContainer>) => ({ quantity: 0, ...facts }) as ReceiptContainer;

describe('the receiving history', () => {
  it('lists numbered lots first, by number, then the others as they arrived', () => {
    // Integer-like keys of an object come first in rising order, which puts 12 before 305. 007 is
    // no such key because of its zeros, and 4294967295 lies one above the largest array index, so
    // both stay where they arrived. __proto__ is an ordinary key in a record without a prototype,
    // and the two containers without a lot form one group.
    const lots = ['B7', '305', undefined, '12', '007', '__proto__', '4294967295', undefined];
    expect(groupByLot(lots.map(lot => aContainer({ lot }))).map(({ lot }) => lot)).toEqual([
      '12',
      '305',
      'B7',
      undefined,
      '007',
      '__proto__',
      '4294967295',
    ]);
  });

  // Amounts in one unit are simply added, and rounding turns 0.1 + 0.2 into 0.3. Mixed units go
  // through eaches: 108 + 108 + 8 + 0.5 = 224.5, which is 2 pallets of 108 with 8.5 left, too
  // little for a case of 12. Likewise 1.2 + 0.7 stays at 1.9 eaches.
  it.each([
    ['0.1 CS, 0.2 CS', '0.3 CS'],
    ['1 PL, 5 CS', '1 PL, 5 CS'],
    ['1 PL, 9 CS, 8 EA, 0.5 EA', '2 PL, 8.5 EA'],
    ['3 CS, 5 EA', '3 CS, 5 EA'],
    ['0.1 CS, 0.7 EA', '1.9 EA'],
  ])('adds up %s of one lot to %s', (arrived, shown) => {
    const sizes: Record<string, number> = { EA: 1, CS: 12, PL: 108 };
    const containers = arrived.split(', ').map(amount => {
      const [convertedQty, convertedQtyUm] = [parseFloat(amount), amount.slice(-2)];
      const quantity = convertedQty * sizes[convertedQtyUm];
      return aContainer({ lot: 'L1', csQty: 12, plQty: 108, quantity, convertedQty, convertedQtyUm });
    });
    // The largest amount is part of the group itself and the smaller ones stand in rest, so both
    // are joined again for the comparison.
    const [{ rest = [], ...largest }] = groupByLot(containers);
    const read = [largest, ...rest].map(
      ({ convertedQty, convertedQtyUm }) => `${convertedQty} ${convertedQtyUm}`,
    );
    expect(read.join(', ')).toBe(shown);
  });

  it('is empty before anything has arrived', () => {
    expect(groupByLot(null)).toEqual([]);
  });
});

describe('the choices for a line', () => {
  const packed = (split: Flag) => [{ unitList: [{ unitCode: 'CS' }, { unitCode: 'PL', split }] }];

  // Eaches are offered when showEach is 1 or when the line has neither a case nor a pallet size,
  // so there is always a unit to choose. Figures may come as text: '0' counts as zero. A unitDesc
  // renames the eaches and leaves the other units alone.
  it.each([
    [{ showEach: 1, csQty: 12, plQty: 48 }, ['个', '箱', '托']],
    [{ showEach: 1, unitDesc: 'Bag', csQty: 12 }, ['Bag', '箱']],
    [{ showEach: 0, csQty: 0, plQty: 48 }, ['托']],
    [{ showEach: 0, csQty: 0 }, ['个']],
    [{ unitDesc: 'Bag' }, ['Bag']],
    [{ showEach: '0', csQty: '0', plQty: '0' }, ['个']],
  ])('offer for %j the units %s', (line, names) => {
    expect(receivingUnits(line as ReceiptDetail).map(({ name }) => name)).toEqual(names);
  });

  // Without a packing list nothing is known about splitting, which must stay distinct from a plain
  // no: split is then left out instead of being false.
  it.each([
    [packed(1), true],
    [packed(0), false],
    [[], undefined],
    [undefined, undefined],
  ])('say whether pallets are split: %j', (packingList, split) => {
    expect(receivingUnits({ plQty: 48, packingList })).toEqual([
      { value: 48, name: '托', stdName: 'PL', split },
    ]);
  });

  it('name the statuses as the server describes them', () => {
    const inventoryStsList = [{ identifier: 'OK', description: 'Good' }];
    expect(inventoryStatuses({ inventoryStsList })).toEqual([{ value: 'OK', name: 'Good' }]);
    expect(inventoryStatuses({})).toEqual([]);
  });
});

describe('the check-in of a container', () => {
  it('sends what is known of it, counted in pieces, and leaves nothing behind for the next', () => {
    const receiptContainer: ReceiptContainerDraft = {
      order: 1,
      quantity: 3,
      uom: 12,
      inventoryStatus: 'OK',
      lot: 'L1',
      manufactureDate: '2024-01-15',
      code: 'LPN9',
    };
    const payload: ContainerDetail & { receiptContainer: ReceiptContainerDraft } & Record<string, unknown> = {
      receiptContainer,
      serialNums: ['S1'],
    };
    const receiptDetail = {
      id: 5,
      receiptId: 1,
      receiptCode: 'R1',
      itemCode: 'A12',
      openQty: 90,
    } as ReceiptDetail;

    takeDetail(payload);

    // The numbers belong to the container just taken, so the list is empty before the next one is
    // scanned.
    expect(payload.serialNums).toEqual([]);
    expect(eaches(payload)).toBe(36);
    // 3 units of 12 go out as 36 pieces. The entered code becomes containerCode, and
    // inventoryStatus becomes inventorySts.
    expect(buildReceiptEntity({ ...payload, receiptDetail })).toEqual({
      receiptId: 1,
      receiptCode: 'R1',
      itemCode: 'A12',
      fromLocation: 'RECV-01',
      receiptDetailId: 5,
      quantity: 36,
      inventorySts: 'OK',
      lot: 'L1',
      manufactureDate: '2024-01-15',
      containerCode: 'LPN9',
    });

    // The payload serves the next container too, so the lot, date and status of this one must be
    // gone from it.
    dropDetail(payload);
    expect(Object.keys(payload)).toEqual(['receiptContainer', 'serialNums']);
  });

  it('sends serial numbers one piece each', () => {
    expect(serialEntries(['S1'])).toEqual([{ serialNumber: 'S1', unitCode: 'EA', unitQty: '1' }]);
    expect(serialEntries(undefined)).toEqual([]);
  });

  // Codes are compared exactly, so ' C2' with its blank does not match C2, and an empty entry does
  // not match goods without a company. With useQuickCheckIn off the list of companies has no
  // effect.
  it.each([
    [{ useQuickCheckIn: 1, quickPutawayCompanies: ['C1', 'C2'] }, 'C2', true],
    [{ useQuickCheckIn: 1, quickPutawayCompanies: ['C1', ' C2'] }, 'C2', false],
    [{ useQuickCheckIn: 1, quickPutawayCompanies: [''] }, undefined, false],
    [{ useQuickCheckIn: 0, quickPutawayCompanies: ['C2'] }, 'C2', false],
  ])('with %j puts goods of %s away at once: %s', (receivingPref, companyCode, atOnce) => {
    expect(putsAwayAtOnce({ receivingPref, receiptDetail: { companyCode } })).toBe(atOnce);
  });
});
