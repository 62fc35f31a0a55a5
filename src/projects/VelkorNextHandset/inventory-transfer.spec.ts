/*
 * Moves stock between locations through the transfer and overview flows and compares the simulated
 * warehouse with what the operator is told. Each test chooses a row, fills in the form and often
 * sets a fault on the transfer or on the stock search. When a reply is lost, the flow has to work
 * out from stock counted before and after whether the transfer was booked. The tests check that it
 * neither moves goods twice nor takes a colleague's change for its own.
 */
import { pause } from '@core/events/timing';
import { WarehouseTalk } from '@testing/warehouse-talk';
import type { Fault } from '../../../demo/faults';
import type { Stock } from '../../../demo/warehouse/inventory/rules';

const TRANSFER = '/wms/vk/invQuery/transfer';
const LOOK = '/api/quickFind/query';

/** 125 eaches of herring at 10 a case, 20 of them allocated; and 7.5 of cheese, which has no cases. */
const [HERRING, CHEESE] = ['G-80002', 'G-80003'];

const heaps = ({ warehouse }: WarehouseTalk, item: string) =>
  warehouse.inventory.stock.filter(({ itemCode }) => itemCode === item);

/**
 * Keyed by location, so two rows of one item at the same place would show up as one.
 */
const places = (talk: WarehouseTalk, item = HERRING) =>
  Object.fromEntries(heaps(talk, item).map(({ locationCode, quantity }) => [locationCode, quantity]));

async function choose(item = HERRING, flow = 'InventoryTransfer') {
  const talk = new WarehouseTalk('W1');
  // A copy, as a search result would be: later changes to the warehouse stock do not reach the
  // chosen row, which goes stale as it would on a real screen.
  const row = structuredClone(heaps(talk, item)[0]);
  await talk.start(`VelkorNextHandset.KVR.flow:${flow}`);
  const firstPage = talk.screen!.path;
  await talk.answer([row]);
  return { talk, row, firstPage };
}

const move = (talk: WarehouseTalk, quantity = '2', quantityUm = 'CS', toLoc = 'A-04-01') =>
  talk.answer({ quantity, quantityUm, toLoc });

it.each([
  ['InventoryTransfer', 'LocationInventoryPage'],
  ['InventoryOverview', 'LocationInventoryOverviewPage'],
])('%s moves what was entered, unconverted, and searches again', async (flow, searchPage) => {
  const { talk, row, firstPage } = await choose(HERRING, flow);
  expect(firstPage).toContain(searchPage);
  expect(talk.screen).toMatchObject({
    step: `${flow}_1_4`,
    body: {
      locationCode: 'D-04-01',
      itemCode: HERRING,
      inventorySts: 'GOOD',
      convertedQty: 125,
      uomName: 'EA',
    },
  });
  expect(talk.screen!.body['uomList'].map(({ name }: { name: string }) => name)).toEqual(['个', '箱', '托']);

  await move(talk);
  // Quantity and unit are sent as entered. The server converts them: 2 cases of 10 take 20 from
  // the 125 and leave 105.
  expect(talk.calls.at(-1)![1]).toEqual({ id: row.id, toLocCode: 'A-04-01', qty: '2', quantityUm: 'CS' });
  // Both queries come before the transfer and count the stock, to have something to compare with
  // if the reply is lost.
  expect(talk.takeRequests()).toEqual(['query', 'query', 'transfer']);
  expect(places(talk)).toEqual({ 'D-04-01': 105, 'A-04-01': 20 });
  expect([talk.screen!.step, talk.toasts]).toEqual([`${flow}_1_1`, []]);

  // A finished form must not come back, or the same transfer could be submitted again.
  await talk.back();
  expect(talk.screen?.step).not.toBe(`${flow}_1_4`);
});

// In the last two cases the request arrives and the reply is lost, but the server cannot book a
// unit that the item lacks or a quantity that is no number.
it.each<[string, Fault, string, string, string]>([
  ['refused', { refuse: 'Closed' }, HERRING, '2', 'CS'],
  ['lost on its way there', { cut: 'before' }, HERRING, '2', 'CS'],
  ['lost, and in a unit that the item lacks', { cut: 'after' }, CHEESE, '2', 'CS'],
  ['lost, and no number', { cut: 'after' }, HERRING, 'two', 'EA'],
])('keeps the form when the transfer is %s', async (_, fault, item, quantity, unit) => {
  const { talk } = await choose(item);
  talk.fail(TRANSFER, fault);
  await move(talk, quantity, unit);
  expect(talk.screen!.step).toBe('InventoryTransfer_1_4');
  expect(talk.toasts).toEqual([expect.not.stringContaining('Booked')]);

  await move(talk, '3', 'EA');
  // Exactly 3 shows that the first try moved nothing; with the 2 cases of herring booked it would
  // be 23.
  expect(places(talk, item)['A-04-01']).toBe(3);
});

// Moving all 7.5 leaves no row to compare with, so a row that has disappeared has to count as used
// up.
it.each([
  ['a part', HERRING, '2', 'CS', { 'D-04-01': 105, 'A-04-01': 20 }],
  ['all, so that the row is gone', CHEESE, '7.5', 'EA', { 'A-04-01': 7.5 }],
])('finds out that it has moved %s when the reply is lost', async (_, item, quantity, unit, expected) => {
  const { talk } = await choose(item);
  talk.fail(TRANSFER, { cut: 'after' });
  await move(talk, quantity, unit);
  expect(places(talk, item)).toEqual(expected);
  expect([talk.screen!.step, talk.toasts]).toEqual([
    'InventoryTransfer_1_1',
    [expect.stringMatching(/^Booked/)],
  ]);
});

// Picking 20 leaves 105 at the source, just what a booked transfer would, so the source alone
// proves nothing. Picking 5 leaves 120, which fits neither outcome. In each case nothing has
// arrived at the target, and the operator is asked to check.
it.each<[string, string, string, string, (stock: Stock) => unknown]>([
  ['picked as much', HERRING, '2', 'CS', stock => (stock.quantity -= 20)],
  ['picked some', HERRING, '2', 'CS', stock => (stock.quantity -= 5)],
  ['locked the row', CHEESE, '7.5', 'EA', stock => (stock.lockCode = 'RECALL')],
])(
  'takes no lost transfer for booked because a colleague has %s',
  async (_, item, quantity, unit, change) => {
    const { talk } = await choose(item);
    // The error comes back after a second, which gives the colleague time to change the row while
    // the transfer is under way.
    talk.fail(TRANSFER, { answer: { status: 502 }, wait: pause(1000) });
    await move(talk, quantity, unit);
    change(heaps(talk, item)[0]);
    await talk.settle(1000);
    expect(Object.keys(places(talk, item))).toEqual(['D-04-01']);
    expect([talk.screen!.step, talk.toasts]).toEqual([
      'InventoryTransfer_1_1',
      [expect.stringMatching(/^Check whether this is booked/)],
    ]);
  },
);

// The chosen row still says 125. With a case gone, 115 would look like a booked transfer when
// compared with it. With a case added, 135 less the 10 moved is 125 again and would look like
// none. Only a count taken right before posting tells them apart.
it.each<[string, number, Fault, string]>([
  ['left', -10, { answer: { status: 502 } }, 'The server reports an error'],
  ['joined', 10, { cut: 'after' }, 'Booked: 1 Case'],
])('is not misled by a case that has %s the row since the search', async (_, change, fault, told) => {
  const { talk } = await choose();
  heaps(talk, HERRING)[0].quantity += change;
  // The target already holds 50, so finding stock there afterwards is no proof either.
  talk.warehouse.inventory.add({ ...heaps(talk, HERRING)[0], locationCode: 'A-04-01', quantity: 50 });
  talk.fail(TRANSFER, fault);
  await move(talk, '1');
  expect(talk.toasts).toEqual([expect.stringContaining(told)]);
});

it('posts all the same when the stock cannot be counted first', async () => {
  const { talk } = await choose();
  // Both counts before the transfer are refused. They serve only to clear up a lost reply, so the
  // transfer goes ahead without them.
  talk.fail(LOOK, { refuse: 'Unknown query', times: 2 });
  await move(talk);
  expect([places(talk)['A-04-01'], talk.toasts]).toEqual([20, []]);
});

// The form must wait for the pending transfer, because the 125 of the row may no longer be there.
// After the reply it opens with 105, and 2 more cases leave 85.
it('offers a row that is chosen again during its transfer only with what that leaves', async () => {
  const { talk, row } = await choose();
  let reply!: () => void;
  talk.fail(TRANSFER, { wait: new Promise<void>(resolve => (reply = resolve)) });
  await move(talk);
  await talk.back();
  await talk.answer([row]);
  expect(talk.screen!.step).toBe('InventoryTransfer_1_1');

  reply();
  await talk.settle();
  expect(talk.toasts.at(-1)).toMatch(/^Booked: 2 Case/);
  expect(talk.screen).toMatchObject({ step: 'InventoryTransfer_1_4', body: { convertedQty: 105 } });
  await move(talk);
  expect(places(talk)).toEqual({ 'D-04-01': 85, 'A-04-01': 40 });
});

// The message given after Back settles the transfer, so choosing the row again adds no second one.
it('is told of once after Back, and not again over the form of the same stock', async () => {
  const { talk, row } = await choose();
  talk.fail(TRANSFER, { wait: pause(1000) });
  await move(talk);
  await talk.back();
  await talk.settle(1000);
  await talk.answer([row]);
  expect(talk.screen).toMatchObject({ step: 'InventoryTransfer_1_4', body: { convertedQty: 105 } });
  expect(talk.toasts).toEqual([expect.stringMatching(/^Booked: 2 Case/)]);
});

describe('when the network is gone before anybody knows', () => {
  async function loseTransfer(...args: [item: string, quantity: string, unit: string]) {
    const chosen = await choose(args[0]);
    chosen.talk.fail(TRANSFER, { cut: 'after' });
    // Faults on one path are used up in order: the two counts before the transfer pass, and the
    // two looks after it are cut. That leaves the outcome unknown and the form open.
    chosen.talk.fail(LOOK, { times: 2 });
    chosen.talk.fail(LOOK, { cut: 'before', times: 2 });
    await move(chosen.talk, args[1], args[2]);
    expect(chosen.talk.screen!.step).toBe('InventoryTransfer_1_4');
    return chosen;
  }

  // The second submit finds out about the first instead of posting: a second transfer would leave
  // 85 and 40.
  it('moves nothing at the second submit', async () => {
    const { talk } = await loseTransfer(HERRING, '2', 'CS');
    await move(talk);
    expect(places(talk)).toEqual({ 'D-04-01': 105, 'A-04-01': 20 });
    expect(talk.screen!.step).toBe('InventoryTransfer_1_1');
  });

  it('says so and shows what is left when the row is chosen again', async () => {
    const { talk, row } = await loseTransfer(HERRING, '2', 'CS');
    await talk.back();
    await talk.answer([row]);
    expect(talk.toasts.at(-1)).toMatch(/^Booked: 2 Case/);
    expect(talk.screen!.body['convertedQty']).toBe(105);
  });

  // The answer holds the whole stock, unfiltered, so taking its first row blindly could open the
  // form on another item.
  it('opens the form on the row that was chosen, whatever else the server lists', async () => {
    const { talk, row } = await loseTransfer(HERRING, '2', 'CS');
    await talk.back();
    talk.fail(LOOK, { answer: { body: { code: 0, data: talk.warehouse.inventory.stock } }, times: 3 });
    await talk.answer([row]);
    expect(talk.screen!.body).toMatchObject({ itemCode: HERRING, convertedQty: 105 });
  });

  // The outcome is told first, then that nothing is left. The quantity is read from the very row
  // object that was chosen, so the flow has to set it to 0 there for the list to stop offering
  // 7.5.
  it('says so when the row that is chosen again is used up', async () => {
    const { talk, row } = await loseTransfer(CHEESE, '7.5', 'EA');
    await talk.back();
    await talk.answer([row]);
    expect([talk.screen!.step, ...talk.toasts.slice(-2), row.quantity]).toEqual([
      'InventoryTransfer_1_1',
      expect.stringMatching(/^Booked: 7.5 Each/),
      'No matching record found',
      0,
    ]);
  });
});
