/*
 * Repeats work from several flows against a server that sends its figures as text, and checks that
 * the terminal still adds, sorts and compares them as numbers. `inText` switches a talk over
 * before its first request, and the rest of each test runs as it would with plain numbers.
 */
import { PickingTalk } from '@testing/picking-talk';
import { TaskTalk } from '@testing/task-talk';
import { WarehouseTalk } from '@testing/warehouse-talk';

const COD = 'Cod fillet 5 kg';

/** Some servers write their figures as text: "0" is not nothing then, and "36" and "12" add up to "3612". */
const inText = <Talk extends WarehouseTalk>(talk: Talk): Talk => Object.assign(talk, { writesText: true });

// Runs after a failed test too, so a faked clock does not reach the next one.
afterEach(() => vi.useRealTimers());

it('what was picked to replenish stays in the list until it is put away', async () => {
  const talk = inText(new TaskTalk({ 'Runtime.pub.art.service:showSelectionConfirm': { value: 'PICK' } }));
  await talk.begin('Replenishment', 'Pick and put away', 'RP5001');
  await talk.tap('T-100');
  // Two part picks: 36 and 12 have to come to 48, although nothing is left to pick.
  for (const quantity of [36, 12]) await talk.answer({ quantity });
  await talk.tap('T-100');
  expect(talk.screen!.body).toMatchObject({ taskDetail: { itemCode: 'T-100' }, expectedQty: 48 });
});

it('lines come in the order of the way, and nothing is asked for one whose flags are all 0', async () => {
  const talk = inText(new TaskTalk({ 'Runtime.pub.art.service:showSelectionConfirm': { value: 'PICK' } }));
  await talk.begin('Replenishment', 'Pick and put away');
  // As text "10" sorts before "9"; as numbers the second line goes first.
  for (const [index, pickSeq] of [10, 9].entries()) talk.line('RP5001', index).pickSeq = pickSeq;
  await talk.answer([{ code: 'RP5001' }]);
  expect(talk.rows.map(({ itemCode }) => itemCode)).toEqual(['T-100', 'T-200']);
  await talk.tap('T-200');
  // Booked by the tap alone. A flag of "0" is truthy in JavaScript and would have opened a page if
  // taken as it stands.
  expect(talk.journal).toEqual(['pick 20 T-200']);
});

it('a group is as much as its details together, and is picked whole', async () => {
  const talk = inText(new PickingTalk());
  await talk.begin('ByOrder', 5001, 'S1001', COD);
  expect(talk.screen!.body['groupedTaskDetail']).toMatchObject({ fromQty: 36, totalQty: 36 });
  await talk.answer();
  expect([talk.groups.at(-1), talk.leftOf('S1001')]).toEqual([`${COD}: done`, [0, 7, 0]]);
});

it('what is on a cart adds up', async () => {
  const talk = await inText(new TaskTalk()).begin('Picking', 'By cart', 'CART01');
  // `toEqual` tells 12 from "12", so the rows must hold numbers by now.
  expect(talk.rows.map(({ fromQty }) => fromQty)).toEqual([12, 10]);
});

it('a container whose check-in has lost its reply gets its label, and the history adds up', async () => {
  const talk = inText(new WarehouseTalk('W1'));
  await talk.start('OrlendReceivingNextHandset.KVR.flow:Receiving');
  await talk.answer({ code: 'R1001' });
  await talk.pickLine('A-10442');
  const container = { uom: 1, lot: 'L1', inventoryStatus: 'GOOD' };
  // The check-in is booked but its reply is lost, so the container has to be recognised in the
  // records, whose quantity is text.
  talk.fail('/wms/vk/checkIn/confirm', { cut: 'after' });
  await talk.answer({
    receiptContainerListToReceive: [120, 60].map((quantity, index) => ({
      ...container,
      order: index + 1,
      quantity,
    })),
  });
  // One label for each container, and 120 + 60 = 180 in the history.
  expect([talk.prints.flat().length, talk.screen!.body['receiptContainerList']]).toMatchObject([
    2,
    [{ quantity: 180 }],
  ]);
});

it('a container is put away at the second try when the first has not arrived', async () => {
  const talk = inText(new WarehouseTalk('W1'));
  await talk.start('VelkorNextHandset.KVR.flow:DirectPutaway');
  await talk.answer({ LPN: 'LPN1001' });
  // The first request never reaches the server, so the container still lies where it was and the
  // second location can be booked.
  talk.fail('/wms/vk/putaway/quickPutaway', { cut: 'before' });
  for (const locationCode of ['B-02-01', 'B-02-02']) {
    await talk.settle(1500);
    await talk.answer({ locationCode, quantity: 48, uomName: 'EA' });
  }
  expect(talk.warehouse.putaway.lookUp('LPN1001').container).toBeUndefined();
});
