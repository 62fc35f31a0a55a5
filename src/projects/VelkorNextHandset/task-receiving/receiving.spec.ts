/*
 * Plays the receiving flow against a simulated warehouse and checks both what the operator sees
 * and which containers end up booked. The helpers lead a talk to the list of items or to one line,
 * and the tests then answer page by page. Faults are queued by path before the answer that runs
 * into them, and changes to a line's data are made before the line is picked when the flow is
 * meant to see them. Many expected numbers rest on the roll line, which starts with 96 open eaches
 * in pallets of 48.
 */
import { pause } from '@core/events/timing';
import type { Answers } from '@testing/flow-talk';
import { WarehouseTalk } from '@testing/warehouse-talk';
import type { Fault } from '../../../../demo/faults';
import { isKnown } from '../../warehouse/records/codes';

const CONFIRM = '/wms/vk/checkIn/confirm';
const LINE = '/wms/vk/checkIn/getReceiptDetail';
/**
 * Ids of receiving preferences. In the tests below CART leads through the pages for LPN and cart,
 * DOCK goes without both unless the goods bring an LPN, and RECOMMEND ends with the recommended
 * place.
 */
const [DOCK, CART, RECOMMEND] = [22, 23, 24];
/**
 * The first item asks for a lot and serial numbers, the second for neither, so a quantity of rolls
 * can be booked with a single answer under DOCK.
 */
const [THERMOMETERS, ROLLS] = ['K-80001', 'K-80002'];

/**
 * Stops at the list of items, so that a test can still change the lines of the warehouse before it
 * picks one.
 */
async function atReceipt(receivingPrefId: number, answers?: Answers): Promise<WarehouseTalk> {
  const talk = new WarehouseTalk('W2', answers);
  await talk.start('VelkorNextHandset.KVR.flow:Receiving');
  await talk.answer({ receivingPrefId });
  await talk.answer({ code: 'R2002' });
  return talk;
}

async function atLine(receivingPrefId: number, itemCode: string): Promise<WarehouseTalk> {
  const talk = await atReceipt(receivingPrefId);
  await talk.pickLine(itemCode);
  return talk;
}

/**
 * The unit is given by its size in eaches, as the quantity page does: 1 is a piece, and for the
 * rolls 12 is a case and 48 a pallet.
 */
const enter = (talk: WarehouseTalk, quantity: number, uom = 1) =>
  talk.answer({ quantity, uom, inventoryStatus: 'GOOD' });
const pageOf = ({ screen }: WarehouseTalk) => screen!.path.split('/').pop();
/**
 * The prefix keeps containers of other items in the warehouse out of the counts.
 */
const received = ({ warehouse }: WarehouseTalk) =>
  warehouse.receiving.containers.filter(({ itemCode }) => itemCode.startsWith('K-'));
const openQty = ({ screen }: WarehouseTalk) => screen!.body['receiptDetail'].openQty;

it('asks for all that line and preference demand, and sends it again whole after a refusal', async () => {
  const talk = await atLine(CART, THERMOMETERS);
  await enter(talk, 2);
  await talk.answer({ lot: 'L7' });
  // total and itemCode are taken out first, so isKnown has to find the item in the rest of the
  // body.
  const { total, itemCode, ...known } = talk.screen!.body;
  expect([total, itemCode, isKnown(THERMOMETERS, known)]).toEqual([2, undefined, true]);
  await talk.answer(['S2', 'S1']);
  await talk.answer({ detailContainerCode: 'BOX-1' });
  // The refusal meets the answer with C5. After it only the cart is given again, yet the booked
  // container must carry lot, serial numbers and LPN from the earlier pages.
  talk.fail(CONFIRM, { refuse: 'The cart is full' });
  await talk.answer({ detailCartId: 'C5', detailCartPos: '1' });
  await talk.answer({ detailCartId: 'C6', detailCartPos: '2' });

  expect(received(talk)).toMatchObject([
    { quantity: 2, lot: 'L7', serialNumbers: ['S2', 'S1'], containerCode: 'BOX-1', receivingCartId: 'C6' },
  ]);
  expect([pageOf(talk), openQty(talk)]).toEqual(['ItemQuantityPage', 1]);
});

it('knows the items of the receipt on each page that asks for a label, and the pallet where its cart is asked for', async () => {
  const talk = await atLine(CART, THERMOMETERS);
  // The small k shows that case does not matter for a known code. RC-0117 becomes known only once
  // it was given as the container code.
  const known = () => [THERMOMETERS, 'k-80002', 'RC-0117'].filter(code => isKnown(code, talk.screen!.body));
  await enter(talk, 1);
  expect(known()).toEqual([THERMOMETERS, 'k-80002']);
  await talk.answer({ lot: THERMOMETERS });
  await talk.answer(['S1']);
  expect(known()).toEqual([THERMOMETERS, 'k-80002']);
  await talk.answer({ detailContainerCode: 'RC-0117' });
  expect(known()).toEqual([THERMOMETERS, 'k-80002', 'RC-0117']);
  // Known codes are told apart from labels but not forbidden: one stands as cart and another as
  // position, and the booking goes through without a message.
  await talk.answer({ detailCartId: 'RC-0117', detailCartPos: ROLLS });
  expect([talk.toasts, received(talk)]).toMatchObject([
    [],
    [
      {
        lot: THERMOMETERS,
        containerCode: 'RC-0117',
        receivingCartId: 'RC-0117',
        receivingCartPos: ROLLS,
      },
    ],
  ]);
});

it('knows the cart of the last box, but none that the server has refused', async () => {
  const talk = await atLine(CART, ROLLS);
  const lastCart = () => talk.screen!.body['lastCartId'];
  await enter(talk, 1, 12);
  await talk.answer({ detailContainerCode: 'BOX-1' });
  expect(lastCart()).toBeUndefined();
  await talk.answer({ detailCartId: 'CART09', detailCartPos: '1' });

  await enter(talk, 1, 12);
  await talk.answer({ detailContainerCode: 'BOX-2' });
  talk.fail(CONFIRM, { refuse: 'The cart is full' });
  await talk.answer({ detailCartId: 'CART10', detailCartPos: '1' });
  // CART10 was refused, so the page still offers the cart of the box that did get in.
  expect([talk.toasts, lastCart()]).toEqual([['The cart is full'], 'CART09']);
});

it.each([
  [1, 2],
  [0.25, 0.5],
])('takes one serial number with %s case of two pieces', async (cases, quantity) => {
  const talk = await atReceipt(DOCK);
  // Gives the line a case of two before it is picked, so that the size 2 entered below means a
  // case. A quarter of it is 0.25 × 2 = 0.5 eaches, still with one serial number.
  talk.warehouse.receiving.lines.find(({ itemCode }) => itemCode === THERMOMETERS)!.csQty = 2;
  await talk.pickLine(THERMOMETERS);
  await enter(talk, cases, 2);
  await talk.answer({ lot: 'L7' });
  await talk.answer(['S1']);
  expect(received(talk)).toMatchObject([{ quantity, serialNumbers: ['S1'] }]);
});

it('asks for the LPN that goods bring along, although the server would give them one', async () => {
  const talk = await atReceipt(DOCK);
  // This mark alone brings up the LPN page, which DOCK otherwise skips.
  talk.warehouse.receiving.lines.find(({ itemCode }) => itemCode === ROLLS)!.trackQrCode = 1;
  await talk.pickLine(ROLLS);
  await enter(talk, 1, 48);
  expect(pageOf(talk)).toBe('ReceivingParentLPNPage');
  await talk.answer({ detailContainerCode: 'SUP-1' });
  expect(received(talk)).toMatchObject([{ quantity: 48, containerCode: 'SUP-1' }]);
});

it('lets nothing of a container that was given up go with another line', async () => {
  const talk = await atLine(DOCK, THERMOMETERS);
  await enter(talk, 1);
  await talk.answer({ lot: 'L7' });
  // Three steps back lead from the serial numbers over attributes and quantity to the list,
  // leaving a lot on the payload that the rolls must not inherit.
  for (const _page of ['serial numbers', 'attributes', 'quantity']) await talk.back();
  await talk.pickLine(ROLLS);
  await enter(talk, 1, 48);
  expect(received(talk).map(({ quantity, lot }) => [quantity, lot])).toEqual([[48, undefined]]);
});

// 9 × 12 = 108 is more than the 96 open. 2 × 48 = 96 just fits the line but is more than one
// pallet of 48, so each row meets a different limit.
it.each([
  [9, 12, 'Quantity is above the upper limit'],
  [2, 48, 'Quantity is above the load limit of pallet'],
])('takes no %s times %s: %s', async (quantity, uom, reason) => {
  const talk = await atLine(DOCK, ROLLS);
  await enter(talk, quantity, uom);
  expect([talk.toasts, received(talk)]).toEqual([[reason], []]);
});

it('shows the new container in eaches with its place, and puts nothing away from there', async () => {
  const talk = await atLine(RECOMMEND, ROLLS);
  await enter(talk, 2, 12);
  expect(talk.screen!.body).toMatchObject({
    LPN: received(talk)[0].containerCode,
    locationCode: 'B-01-02',
    quantity: 24,
    uomName: 'EA',
  });
  // Empties the record, so that the check below sees just the requests caused by leaving the page:
  // one read of the line. The open quantity is 96 − 24 = 72.
  talk.takeRequests();
  await talk.answer();
  expect([talk.takeRequests(), openQty(talk)]).toEqual([['getReceiptDetail'], 72]);
});

// The columns after the name say whether the reply to the check-in is lost, whether a read fails
// behind it, and how often the operator enters the same pallet. In each row one container of 48 is
// in and 48 stay open, even after a second entry.
it.each([
  ['its reply is lost', true, 0, 1],
  ['the network is gone right after it', true, 1, 2],
  ['the line cannot be read again', false, 1, 1],
])('checks a container in once when %s', async (_, isLost, failingReads, tries) => {
  const talk = await atLine(DOCK, ROLLS);
  if (isLost) talk.fail(CONFIRM, { cut: 'after' });
  if (failingReads) {
    // The read before the post.
    talk.fail(LINE, {});
    talk.fail(LINE, { cut: 'before' });
  }
  for (let tried = 0; tried < tries; tried++) await enter(talk, 1, 48);
  expect([received(talk).length, openQty(talk)]).toEqual([1, 48]);
});

it.each<[string, Fault, isIn: number[], told: string]>([
  ['in although its reply is lost', { cut: 'after' }, [48], 'Booked: 48 Each'],
  ['not in when it is refused', { refuse: 'Closed' }, [], 'Closed'],
  ['not in when it never arrives', { cut: 'before' }, [], 'No answer from the server'],
])('knows that a pallet is %s, although a colleague has received some', async (_, fault, isIn, told) => {
  const talk = await atLine(DOCK, ROLLS);
  // Raised after the line was picked: the terminal still counts 96 open while the server has 48. A
  // risen received quantity is thus no proof that this pallet is in, as the row where the request
  // never arrives shows.
  talk.warehouse.receiving.lines.find(({ itemCode }) => itemCode === ROLLS)!.receivedQty += 48;
  talk.fail(CONFIRM, fault);
  await enter(talk, 1, 48);
  expect(received(talk).map(({ quantity }) => quantity)).toEqual(isIn);
  expect(talk.toasts).toEqual([expect.stringContaining(told)]);
});

it('shows where a pallet goes that has an LPN of its own, though the reply leaves that out', async () => {
  const talk = await atReceipt(RECOMMEND);
  talk.warehouse.receiving.lines.find(({ itemCode }) => itemCode === ROLLS)!.trackQrCode = 1;
  // Blanks the container code in the replies, so the LPN on the last page can only come from what
  // the operator entered.
  talk.shape = (field, value) => (field === 'containerCode' ? null : value);
  await talk.pickLine(ROLLS);
  await enter(talk, 2);
  await talk.answer({ detailContainerCode: 'LPN77' });
  expect([pageOf(talk), talk.screen!.body['LPN']]).toEqual(['DirectPutawayRecommendPage', 'LPN77']);
});

it('says of a line that all of it is in, and shows the list again', async () => {
  const talk = await atLine(DOCK, ROLLS);
  // Two pallets of 48 use up the 96. The second leads back to the list without a message, and only
  // picking the line again gives one.
  for (const _pallet of ['first', 'second']) await enter(talk, 1, 48);
  expect([pageOf(talk), talk.toasts]).toEqual(['ReceivingItemListPage', []]);
  await talk.pickLine(ROLLS);
  expect([pageOf(talk), talk.toasts]).toEqual(['ReceivingItemListPage', ['All of this is received']]);
});

it('says that a container is in when Back from the slow read behind it leads to one of its pages', async () => {
  const talk = await atLine(CART, ROLLS);
  await enter(talk, 1, 12);
  await talk.answer({ detailContainerCode: 'BOX-1' });
  // An empty fault lets one read pass untouched, so the wait queued next falls on the read behind
  // the check-in. Back is pressed while that one is still under way.
  talk.fail(LINE, {});
  talk.fail(LINE, { wait: pause(9000) });
  await talk.answer({ detailCartId: 'C5', detailCartPos: '1' });
  await talk.back();
  // BOX-2 is taken by the page but never booked: one container is in, and 96 − 12 = 84 stay open.
  await talk.answer({ detailContainerCode: 'BOX-2' });
  expect(talk.toasts.at(-1)).toBe('This container is booked already');
  expect([received(talk).length, pageOf(talk), openQty(talk)]).toEqual([1, 'ItemQuantityPage', 84]);
});

it('has an item measured first for as long as the server misses something', async () => {
  // Each validation takes the next entry: the first still misses the case quantity, the second
  // nothing, which ends the measuring.
  const missing = [[{ collectCsQty: 1 }], []];
  const update = vi.fn();
  const talk = await atReceipt(DOCK, {
    'VelkorNextBase.KVR.service:updateByCode': update,
    'VelkorNextBase.KVR.service:validateItemMeasure': () => missing.shift(),
  });
  const [receiptDetail] = talk.screen!.body['receiptDetailList'];
  await talk.answer({ receiptDetail, validationResult: [{ recordItemSizeWeight: 1 }] });
  await talk.answer({ unitLength: 30 });
  expect([pageOf(talk), talk.screen!.body]).toEqual(['ItemUnitOfMeasurePage', { collectCsQty: 1 }]);
  await talk.answer({ csQty: 6 });
  expect(update).toHaveBeenLastCalledWith({
    itemList: [
      {
        itemCode: THERMOMETERS,
        companyCode: 'LANTERN',
        warehouseCode: 'W2',
        packingCode: 'STD',
        values: { csQty: 6 },
      },
    ],
  });
  expect(pageOf(talk)).toBe('ItemQuantityPage');
  // Back from the quantity skips the measuring pages, which are done with, and lands on the list.
  await talk.back();
  expect(pageOf(talk)).toBe('ReceivingItemListPage');
});
