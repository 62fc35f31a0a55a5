/*
 * Checks that a form offers the unit in which goods were last booked, but only for the same
 * record. Each entry of forms describes one flow: how to reach the choice of records, open one,
 * book in pieces and find the unit on the screen. The single test at the end runs them all with
 * two records of the same goods, so that a unit remembered by item would show up on the wrong one.
 */
import { WarehouseTalk } from '@testing/warehouse-talk';

type Named = { id: number } & object;

/** Another record of the same goods. */
function addTwin<R extends Named>(records: R[], record: R, own: Partial<R> = {}): R {
  // What is left of a line is worked out when it is asked for.
  const twin: R = Object.defineProperties({} as R, Object.getOwnPropertyDescriptors(record));
  // The id is shifted by 5000 to keep the two apart, and own is applied last, so it wins over
  // copied values. The pushed object is also the one returned, so later bookings show on it.
  records.push(Object.assign(twin, { id: record.id + 5000 }, own));
  return twin;
}

interface Form {
  warehouse: string;
  /** Leads to where the records are chosen from, and names two of the same goods. */
  begin(talk: WarehouseTalk): Promise<[Named, Named]>;
  /**
   * Opens the form for one record, starting from where the records are chosen.
   */
  open(talk: WarehouseTalk, record: Named): Promise<unknown>;
  /** Books some of it in pieces, and leads back to where the records are chosen from. */
  book(talk: WarehouseTalk): Promise<unknown>;
  /** Where the form is told its unit. */
  unit: string;
  /** What it is told of what he has not counted yet. */
  otherwise: unknown;
  /**
   * What the form is told after a booking in pieces, in its own notation: 'EA' for some, the
   * number 1 for another.
   */
  pieces: unknown;
}

/**
 * Holds what both receiving forms share; each adds its own book and pieces. The answers in way are
 * given in order, so for W2 the preference goes before the receipt.
 */
const receiving = (project: string, itemCode: string, ...way: object[]) => ({
  begin: async (talk: WarehouseTalk): Promise<[Named, Named]> => {
    const { lines } = talk.warehouse.receiving;
    const line = lines.find(one => one.itemCode === itemCode)!;
    // Added before the flow starts, so that the first reading already contains both lines.
    const twin = addTwin(lines, line);
    await talk.start(`${project}.KVR.flow:Receiving`);
    for (const answer of way) await talk.answer(answer);
    return [line, twin];
  },
  // Looks the line up by id each time, so earlier bookings are included. The clone turns
  // worked-out values into plain ones and keeps the screen from sharing the warehouse's object.
  open: (talk: WarehouseTalk, { id }: Named) =>
    talk.answer({ receiptDetail: structuredClone(talk.warehouse.receiving.line(id)) }),
  unit: 'chosenUnit',
  otherwise: undefined,
});

const forms: Record<string, Form> = {
  'a line that is received': {
    warehouse: 'W1',
    ...receiving('OrlendReceivingNextHandset', 'A-10442', { code: 'R1001' }),
    book: async talk => {
      const goods = { order: 1, quantity: 12, uom: 1, lot: 'L1', inventoryStatus: 'GOOD' };
      await talk.answer({ receiptContainerListToReceive: [goods], chosenUnit: 'EA' });
      await talk.back();
    },
    pieces: 'EA',
  },
  'a line that is received by task': {
    warehouse: 'W2',
    ...receiving('VelkorNextHandset', 'K-80002', { receivingPrefId: 22 }, { code: 'R2002' }),
    book: async talk => {
      await talk.answer({ quantity: 12, uom: 1, inventoryStatus: 'GOOD' });
      await talk.back();
    },
    pieces: 1,
  },
  'a container that is put away': {
    warehouse: 'W1',
    begin: async talk => {
      const { containers } = talk.warehouse.receiving;
      const container = containers.find(({ containerCode }) => containerCode === 'LPN1001')!;
      await talk.start('VelkorNextHandset.KVR.flow:DirectPutaway');
      // This form is opened by container code and not by id, so the twin needs a code of its own.
      return [container, addTwin(containers, container, { containerCode: 'LPN2001' })];
    },
    open: (talk, record) => talk.answer({ LPN: (record as { containerCode?: string }).containerCode }),
    book: talk => talk.answer({ locationCode: 'B-02-02', quantity: 12, uomName: 'EA' }),
    unit: 'uomName',
    otherwise: 'PL',
    pieces: 'EA',
  },
  'a heap that is moved': {
    warehouse: 'W1',
    begin: async talk => {
      const { stock } = talk.warehouse.inventory;
      const heap = stock.find(({ itemCode }) => itemCode === 'G-80002')!;
      await talk.start('VelkorNextHandset.KVR.flow:InventoryTransfer');
      return [heap, addTwin(stock, heap, { locationCode: 'A-03-02' })];
    },
    open: (talk, heap) => talk.answer([structuredClone(heap)]),
    book: talk => talk.answer({ quantity: '5', quantityUm: 'EA', toLoc: 'A-04-01' }),
    unit: 'chosenUnit',
    otherwise: undefined,
    pieces: 'EA',
  },
};

it.each(Object.keys(forms))('%s keeps the unit that he has entered, and no other one gets it', async name => {
  const { warehouse, begin, open, book, unit, otherwise, pieces } = forms[name];
  const talk = new WarehouseTalk(warehouse, { 'Runtime.pub.art.service:showBasicConfirm': true });
  const [first, second] = await begin(talk);
  const offered = async (record: Named) => {
    await open(talk, record);
    return talk.screen!.body[unit];
  };
  // Also leaves the form of the first record open, which is what book works on.
  expect(await offered(first)).toBe(otherwise);
  await book(talk);
  const units = [];
  // The second record comes first, straight after the booking, when a unit carried over by mistake
  // would show. The first then has to get its unit back even though another form was open in
  // between.
  for (const record of [second, first]) {
    units.push(await offered(record));
    await talk.back();
  }
  expect(units).toEqual([otherwise, pieces]);
  expect(talk.toasts).toEqual([]);
});
