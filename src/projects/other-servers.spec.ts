/*
 * Runs whole pieces of work, from the first list to the last booking, against a server that writes
 * its records in different shapes, and expects the same outcome for each shape. An entry of pieces
 * opens a talk, plays the work and returns what was booked or shown, which the loop at the end
 * compares with books. Several pieces also cut a reply: 'after' loses it once the server has
 * booked, 'before' stops the request on its way. A test of its own checks that flags go back to
 * the server as they came.
 */
import type { CartTaskDetail } from '@projects/warehouse/records';
import { PickingTalk } from '@testing/picking-talk';
import { recordShapes } from '@testing/record-shapes';
import { TaskTalk } from '@testing/task-talk';
import { WarehouseTalk } from '@testing/warehouse-talk';
import { confirmOnCart, taskPick, taskPutaway } from './warehouse/booking/task-lines';
import { pickDetail, putOnTransit } from './warehouse/booking/shipment-picking';

const COD = 'Cod fillet 5 kg';
const SQUID = 'Squid rings 2.5 kg';
const QUESTION = 'Runtime.pub.art.service:showSelectionConfirm';

/** A piece of work from the first list to the last booking; what the server has booked then. */
interface Work {
  open(): WarehouseTalk;
  /**
   * The parameter is never so that pieces written for different kinds of talk fit into one table.
   */
  does: (talk: never) => Promise<unknown>;
  books: unknown;
}

/**
 * Checks does against the kind of talk that open returns; the cast then drops that kind for the
 * table.
 */
const work = <Talk extends WarehouseTalk>(
  open: () => Talk,
  does: (talk: Talk) => Promise<unknown>,
  books: unknown,
) => ({ open, does, books }) as Work;

/** Plays the cart page, which books the lines of its group one by one. */
const onCart =
  (booking: typeof taskPick | typeof taskPutaway, ...items: string[]) =>
  async (talk: TaskTalk) => {
    // Noted before anything is booked, because the rows change with each group.
    const offered = talk.rows.map(({ fromQty }) => fromQty);
    for (const item of items) {
      await talk.tap(item);
      const group: CartTaskDetail = talk.screen!.body['cartTaskDetail'];
      await talk.submit(async tools => {
        // Awaits each line before the next, so the journal keeps their order: the 12 of T-100 are
        // booked as 5 and then 7.
        for (const line of group.detailList)
          await confirmOnCart(
            tools,
            booking(line, { taskDetailId: line.id, qty: line.fromQty!, pickMethod: 'GROUP' }),
          );
      });
    }
    return [offered, talk.journal];
  };

const pieces: Record<string, Work> = {
  'a task is picked, with pages and without': work(
    () => new TaskTalk(),
    async talk => {
      await talk.begin('Picking', 'By task', 'PK1001');
      for (const quantity of [20, 5]) {
        // Taps only while a list is on screen. After 20 of 25 the page of the line may still be
        // open, and then the remaining 5 are entered there.
        if (talk.rows) await talk.tap('T-200');
        await talk.answer({ quantity });
      }
      // The tap alone books the 8 of T-300; no quantity is answered. That leaves the 24 of T-100
      // as the only row.
      await talk.tap('T-300');
      return [talk.journal, talk.rows.map(({ fromQty }) => fromQty)];
    },
    [['pick 20 T-200', 'pick 5 T-200', 'pick 8 T-300'], [24]],
  ),
  'a task is put away': work(
    () => new TaskTalk(),
    async talk => {
      await talk.begin('Putaway', 'By task', 'PA4001');
      await talk.tap('T-300');
      // Unlike T-300, which is booked by its tap, T-100 needs a quantity.
      await talk.tap('T-100');
      await talk.answer({ quantity: 36 });
      return talk.journal;
    },
    ['put 20 T-300 B-03-02', 'put 36 T-100 B-03-01'],
  ),
  'a replenishment is picked, and put away from the list': work(
    () => new TaskTalk({ [QUESTION]: { value: 'PICK' } }),
    async talk => {
      await talk.begin('Replenishment', 'Pick and put away', 'RP5001');
      await talk.tap('T-200');
      await talk.tap('T-100');
      // The two picks of T-100 add up to 48, and the put that follows must offer that sum as one
      // quantity.
      for (const quantity of [36, 12]) await talk.answer({ quantity });
      await talk.tap('T-100');
      await talk.answer({ quantity: talk.screen!.body['expectedQty'] });
      return talk.journal;
    },
    ['pick 20 T-200', 'pick 36 T-100', 'pick 12 T-100', 'put 48 T-100 A-02-01'],
  ),
  'lines come in the order of the way through the warehouse': work(
    () => new TaskTalk(),
    async talk => {
      // As numbers 9 comes before 10, as text it comes after, so this pair tells the two ways of
      // sorting apart. It is set before the list is read.
      for (const [index, pickSeq] of [10, 9].entries()) talk.line('RP5001', index).pickSeq = pickSeq;
      await talk.begin('Replenishment', 'Pick and put away', 'RP5001');
      return talk.rows.map(({ itemCode }) => itemCode);
    },
    ['T-100', 'T-200'],
  ),
  'a pallet is picked for a colleague, who puts it away': work(
    () => new TaskTalk(),
    async talk => {
      await talk.begin('Replenishment', 'Relay', 'RP6001');
      await talk.tap('T-100');
      await talk.answer({ quantity: 36 });
      await talk.answer({ LPN: 'LPN9' });
      // The same talk goes on as the colleague, who finds the 36 pieces by the LPN9 given when
      // they were picked.
      await talk.begin('ReplenishmentPutawayByTaskCode', 'Relay');
      await talk.answer({ LPN: 'LPN9' });
      await talk.tap('T-100');
      await talk.answer({ quantity: talk.screen!.body['expectedQty'] });
      return [talk.journal, talk.toasts];
    },
    [['pick 36 T-100', 'put 36 T-100 A-02-01'], []],
  ),
  'a cart is filled': work(
    () => new TaskTalk(),
    talk => talk.begin('Picking', 'By cart', 'CART01').then(onCart(taskPick, 'T-100', 'T-200')),
    [
      [12, 10],
      ['pick 5 T-100', 'pick 7 T-100', 'pick 10 T-200'],
    ],
  ),
  'a cart is emptied': work(
    () => new TaskTalk(),
    talk => talk.begin('Putaway', 'By cart', 'CART02').then(onCart(taskPutaway, 'T-100', 'T-200')),
    [
      [10, 10],
      ['put 4 T-100 B-03-01', 'put 6 T-100 B-03-01', 'put 10 T-200 B-03-03'],
    ],
  ),
  'a shipment is picked, and its reply lost': work(
    () => new PickingTalk({ [QUESTION]: ({ options }: { options: object[] }) => options.at(-1) }),
    async talk => {
      await talk.begin('ByOrder', 5001, 'S1002', COD);
      const { fromQty } = talk.screen!.body['groupedTaskDetail'];
      // The server books the pick but its reply is lost, so the work has to end as done: nothing
      // left on either line, and the list of shipments on screen.
      talk.fail('/wms/vk/pick/picking/execute', { cut: 'after' });
      await talk.answer();
      return [fromQty, talk.leftOf('S1002'), talk.pageName];
    },
    [276, [0, 0], 'ShipmentList'],
  ),
  'a shipment goes by way of a transit location': work(
    () => new PickingTalk(),
    async talk => {
      await talk.begin('ByOrder', 5002, 'S1004', SQUID);
      const { detailList } = talk.screen!.body['groupedTaskDetail'];
      // Both lines go to T-01 first; only then are they picked one by one from the list.
      await talk.submit(tools => putOnTransit(tools, detailList, 'T-01'));
      await talk.choose(SQUID);
      for (const index of [0, 1]) {
        // Index 1 is used after the first line has been picked, so the list has to keep that line
        // in its place.
        await talk.answer(talk.screen!.body['pickingTaskDetailList'][index]);
        const { taskDetail, pickedTaskListingPref } = talk.screen!.body;
        await talk.submit(tools =>
          pickDetail(tools, taskDetail, { qty: taskDetail.fromQty, pickedTaskListingPref }),
        );
      }
      return [talk.detailsOf('S1004').map(({ fromTransitLoc }) => fromTransitLoc), talk.leftOf('S1004')];
    },
    [
      ['T-01', 'T-01'],
      [0, 0],
    ],
  ),
  'pallets are received, the reply to the first is lost, and each gets its label': work(
    () => new WarehouseTalk('W1'),
    async talk => {
      await talk.start('OrlendReceivingNextHandset.KVR.flow:Receiving');
      await talk.answer({ code: 'R1001' });
      await talk.pickLine('A-10442');
      // Set after the line is opened and before the answer, so that it hits the first of the two
      // pallets.
      talk.fail('/wms/vk/checkIn/confirm', { cut: 'after' });
      await talk.answer({
        receiptContainerListToReceive: [120, 60].map((quantity, index) => ({
          ...{ order: index + 1, quantity, uom: 1, lot: 'L1', inventoryStatus: 'GOOD' },
        })),
      });
      const { receiptDetail, receiptContainerList } = talk.screen!.body;
      // Flattening counts the labels themselves, however they were spread over print calls: two
      // pallets, two labels.
      return [receiptDetail.openQty, receiptContainerList[0].quantity, talk.prints.flat().length];
    },
    [120, 180, 2],
  ),
  'a container that has come in is cancelled, and the reply lost': work(
    () => new WarehouseTalk('W1', { 'Runtime.pub.art.service:showBasicConfirm': true }),
    async talk => {
      await talk.start('OrlendReceivingNextHandset.KVR.flow:ReceivingContainerCancel');
      await talk.answer({ code: 'R1001' });
      await talk.pickLine('C-30015');
      talk.fail('/wms/vk/receiving/cancelCheckIn', { cut: 'after' });
      await talk.answer([talk.screen!.body['listData'][0]]);
      // The message has to name the 200 cancelled although the reply was lost, and two containers
      // remain listed.
      return [talk.screen!.body['listData'].length, talk.toasts];
    },
    [2, [expect.stringContaining('Check-in cancelled: 200 Each')]],
  ),
  'stock is moved, and the reply lost': work(
    () => new WarehouseTalk('W1'),
    async talk => {
      // A function, because the move changes the stock and it has to be read again afterwards.
      const stock = () => talk.warehouse.inventory.stock.filter(({ itemCode }) => itemCode === 'G-80002');
      const row = structuredClone(stock()[0]);
      await talk.start('VelkorNextHandset.KVR.flow:InventoryTransfer');
      await talk.answer([row]);
      // The move is booked although no reply comes. Sending it once more would move the 2 cases
      // again and change both quantities.
      talk.fail('/wms/vk/invQuery/transfer', { cut: 'after' });
      await talk.answer({ quantity: '2', quantityUm: 'CS', toLoc: 'A-04-01' });
      return [stock().map(({ quantity }) => quantity), talk.toasts];
    },
    [[105, 20], ['Booked: 2 Case, Herring 1 kg, D-04-01 → A-04-01']],
  ),
  'a container is received by task, and shown with its place': work(
    () => new WarehouseTalk('W2'),
    async talk => {
      await talk.start('VelkorNextHandset.KVR.flow:Receiving');
      await talk.answer({ receivingPrefId: 24 });
      await talk.answer({ code: 'R2002' });
      await talk.pickLine('K-80002');
      // Entered as 2 with uom 12, shown as 24.
      await talk.answer({ quantity: 2, uom: 12, inventoryStatus: 'GOOD' });
      return talk.screen!.body;
    },
    expect.objectContaining({ locationCode: 'B-01-02', quantity: 24 }),
  ),
  'a container is put away at the second try, when the first has not arrived': work(
    () => new WarehouseTalk('W1'),
    async talk => {
      await talk.start('VelkorNextHandset.KVR.flow:DirectPutaway');
      await talk.answer({ LPN: 'LPN1001' });
      talk.fail('/wms/vk/putaway/quickPutaway', { cut: 'before' });
      // The first request does not reach the server, so the container is still there for the
      // second try at another location. Once that is booked, looking it up finds none.
      for (const locationCode of ['B-02-01', 'B-02-02']) {
        await talk.settle(1500);
        await talk.answer({ locationCode, quantity: 48, uomName: 'EA' });
      }
      return talk.warehouse.putaway.lookUp('LPN1001').container;
    },
    undefined,
  ),
};

it('asks for the tasks of a shipment with its flags as the server has written them', async () => {
  // The shape is set before the work begins, so that the first records read already have it.
  const talk = Object.assign(new PickingTalk(), { shape: recordShapes['with flags as true and false'] });
  await talk.begin('ByOrder', 5002, 'S1004');
  // Takes the query actually sent. With this shape the flags have to be true and false there, not
  // another spelling of them.
  const [, query] = talk.calls.find(([path]) => path.endsWith(':findPickingTaskOnShipment'))!;
  expect(query).toMatchObject({ twoPhaseFlag: true, hasTransitLoc: false });
});

describe.each(Object.entries(pieces))('%s', (_, { open, does, books }) => {
  it.each(Object.entries(recordShapes))('%s', async (_, shape) => {
    // A new talk for every pairing of piece and shape, as the work uses up the warehouse's
    // records.
    const talk = Object.assign(open(), { shape });
    expect(await does(talk as never)).toEqual(books);
  });
});
