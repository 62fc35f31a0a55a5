/*
 * Plays the direct putaway against a simulated warehouse, from the scanned LPN to what is left at
 * the dock. The first tests cover the way through the two pages, the quantity limits and the
 * suggested unit. The later ones break the network or change the container meanwhile. They hold
 * the flow to one rule: after a try whose outcome is unknown it posts nothing more for that
 * container before it has looked again, and it tells the operator what to check.
 */
import { pause } from '@core/events/timing';
import { WarehouseTalk } from '@testing/warehouse-talk';
import type { Fault } from '../../../demo/faults';

const SHORT = 'Runtime.pub.art.service:showBasicConfirm';
const PUTAWAY = '/wms/vk/putaway/quickPutaway';
const LOOK = '/wms/vk/putaway/getReceiptContainerByLpn';

/**
 * The second argument is the operator's answer when asked whether less than the whole container is
 * meant.
 */
async function scan(LPN: string, takesLess = true): Promise<WarehouseTalk> {
  const talk = new WarehouseTalk('W1', { [SHORT]: takesLess });
  await talk.start('VelkorNextHandset.KVR.flow:DirectPutaway');
  await talk.answer({ LPN });
  return talk;
}

const confirm = (talk: WarehouseTalk, quantity: number, uomName = 'EA', locationCode = 'B-02-02') =>
  talk.answer({ locationCode, quantity, uomName });

/** What is left at the dock of a container that held 48. */
const left = ({ warehouse }: WarehouseTalk) => warehouse.putaway.lookUp('LPN1001').container?.quantity ?? 0;

it('frees the container from its task, asks where it goes and starts over', async () => {
  const talk = await scan('LPN1001');
  // The two queries find the container and its task. The container is read last, after unlocate,
  // so the page shows it as it is once its place has been given up.
  expect(talk.takeRequests()).toEqual([
    ...['query', 'query', 'getTaskDetail', 'unlocate'],
    'getReceiptContainerByLpn',
  ]);
  // All 48 eaches make exactly one pallet, so the page suggests 1 PL and not 48 EA.
  expect(talk.screen).toMatchObject({
    step: 'DirectPutaway_1_10',
    body: {
      locationCode: 'B-02-01',
      LPN: 'LPN1001',
      companyCode: 'GREEN',
      itemName: 'Butter 250 g',
      lot: '20261104',
      quantity: 1,
      uomName: 'PL',
      uomList: [
        { qty: 1, name: '个', value: 'EA' },
        { qty: 12, name: '箱', value: 'CS' },
        { qty: 48, name: '托', value: 'PL' },
      ],
    },
  });
  // 4 cases of 12 are the full 48, so this counts as the whole container, and nobody is asked
  // about a smaller quantity.
  await confirm(talk, 4, 'CS');
  expect(talk.takeRequests()).toEqual(['quickPutaway']);
  expect(talk.screen).toMatchObject({ step: 'DirectPutaway_1_1', body: {} });
  expect(left(talk)).toBe(0);
});

it.each([
  ['LPN9999', 'No matching record found'],
  ['LPN1003', 'Task has already been completed.'],
  ['LPN1004', 'No matching record found'],
])('keeps the page when %s cannot be put away: %s', async (LPN, reason) => {
  const talk = await scan(LPN);
  expect([talk.screen?.step, talk.toasts]).toEqual(['DirectPutaway_1_1', [reason]]);
});

// Quantities are compared in eaches: 1 CS is 12 and leaves 36, while 2 PL are 96 and exceed the
// 48. Whatever is refused leaves all 48 and keeps the form open.
it.each<[quantity: number, uomName: string, takesLess: boolean, left: number, toasts: string[]]>([
  [1, 'CS', true, 36, []],
  [1, 'CS', false, 48, ['The input quantity is less than that of receipt container.']],
  [2, 'PL', true, 48, ['The input quantity is above that of receipt container.']],
  [0, 'EA', true, 48, ['Value is under the lower limit']],
  [-48, 'EA', true, 48, ['Value is under the lower limit']],
])(
  'for %s %s, less is fine: %s, leaves %s of 48 at the dock',
  async (quantity, uomName, less, rest, toasts) => {
    const talk = await scan('LPN1001', less);
    await confirm(talk, quantity, uomName);
    expect([left(talk), talk.toasts]).toEqual([rest, toasts]);
    expect(talk.screen?.step).toBe(toasts.length ? 'DirectPutaway_1_10' : 'DirectPutaway_1_1');
  },
);

it.each([
  [12, 'EA', 36, 'EA'],
  [1, 'CS', 3, 'CS'],
  [2.5, 'CS', 18, 'EA'],
])('after %s %s offers the rest of the container as %s %s', async (quantity, unit, rest, uomName) => {
  const talk = await scan('LPN1001');
  await confirm(talk, quantity, unit);
  await talk.answer({ LPN: 'LPN1001' });
  expect(talk.screen!.body).toMatchObject({ quantity: rest, uomName });
});

// The unit is remembered even though the entry of 1 CS was turned down and nothing was booked: 48
// / 12 gives 4 cases instead of 1 pallet.
it('offers a whole pallet in cases to whoever counts it in cases', async () => {
  const talk = await scan('LPN1001', false);
  await confirm(talk, 1, 'CS');
  await talk.back();
  await talk.answer({ LPN: 'LPN1001' });
  expect(talk.screen!.body).toMatchObject({ quantity: 4, uomName: 'CS' });
});

// The entry used up the container in eaches, yet the page body stays at 1 PL. A new suggestion
// here would overwrite what the operator is correcting.
it('offers nothing else while he corrects what was refused', async () => {
  const talk = await scan('LPN1001');
  await confirm(talk, 48, 'EA', 'X-99-01');
  expect([talk.keepsEntries, talk.screen!.body]).toMatchObject([true, { quantity: 1, uomName: 'PL' }]);
});

/** The server books, and then the network is gone for a while. */
async function loseReply(quantity: number): Promise<WarehouseTalk> {
  // Less than the full 48 goes to an address of its own, ending in Short, so the fault has to be
  // set on the one that this quantity will use.
  const talk = await scan('LPN1001');
  talk.fail(quantity < 48 ? `${PUTAWAY}Short` : PUTAWAY, { cut: 'after' });
  // The look that would settle the matter fails too, which leaves the outcome open and the form on
  // the screen.
  talk.fail(LOOK, { cut: 'before' });
  await confirm(talk, quantity);
  await talk.settle(1500);
  expect(talk.screen?.step).toBe('DirectPutaway_1_10');
  // Empties the record, so that a test sees just the requests of the second try.
  talk.takeRequests();
  return talk;
}

const BUTTER = 'Each, Butter 250 g, LPN1001, → B-02-02';

/** A colleague may have put as much elsewhere, and no record would tell. */
const UNCLEAR = 'Check whether this is booked:';

// The second try may repeat the first, name another place or ask for another quantity; none of
// them is posted. The message names the first try, with its quantity and place, because that is
// the one in doubt.
it.each<[lost: number, then: number, place: string]>([
  [12, 12, 'B-02-02'],
  [48, 48, 'B-02-02'],
  [48, 48, 'C-01-01'],
  [12, 48, 'B-02-02'],
])('after a lost reply for %s, books no %s to %s and asks to check', async (lost, then, place) => {
  const talk = await loseReply(lost);
  await confirm(talk, then, 'EA', place);
  expect(talk.takeRequests().join()).not.toContain('quickPutaway');
  expect([left(talk), talk.screen?.step, talk.toasts.at(-1)]).toEqual([
    48 - lost,
    'DirectPutaway_1_1',
    `${UNCLEAR} ${lost} ${BUTTER}`,
  ]);
});

// The look is cut once more, for the second try. The 36 left are the 12 of the first try alone; a
// second posting would leave 24.
it('posts nothing while the server cannot be asked what has become of the last try', async () => {
  const talk = await loseReply(12);
  talk.fail(LOOK, { cut: 'before' });
  await confirm(talk, 12);
  expect([left(talk), talk.screen?.step, talk.toasts.length]).toEqual([36, 'DirectPutaway_1_10', 2]);
});

// The open question belongs to the container, however its LPN is spelled: scanned in lower case,
// it still brings up the message about the 12. The form then starts from 36, and 12 more leave 24.
it.each(['LPN1001', 'lpn1001'])('offers what is left after Back, and books from that: %s', async LPN => {
  const talk = await loseReply(12);
  await talk.back();
  talk.warehouse.putaway.lookUp('LPN1001').container!.containerCode = LPN;
  await talk.answer({ LPN });
  expect([talk.screen?.body['quantity'], talk.toasts.at(-1)]).toEqual([36, `${UNCLEAR} 12 ${BUTTER}`]);
  await confirm(talk, 12);
  expect(talk.warehouse.putaway.lookUp(LPN).container!.quantity).toBe(24);
});

// The posting never reached the server, but the container is no longer open afterwards, just as if
// it had been put away. The flow must therefore ask for a check and not report it as booked.
it('does not take a container that was cancelled meanwhile for put away', async () => {
  const talk = await scan('LPN1001');
  talk.fail(PUTAWAY, { cut: 'before' });
  await confirm(talk, 48);
  talk.warehouse.receiving.cancelCheckIn(talk.warehouse.putaway.lookUp('LPN1001').container!.id);
  await talk.settle(1500);
  await confirm(talk, 48);
  expect(talk.toasts.at(-1)).toContain(UNCLEAR);
});

// The reply takes 3 seconds and the operator leaves before it comes. The outcome must still reach
// him, exactly once, on the page where he is by then.
it.each<[Fault, string]>([
  [{}, `Booked: 12 ${BUTTER}`],
  [{ refuse: 'The aisle is closed' }, `Not booked: 12 ${BUTTER}. The aisle is closed`],
])('tells an operator who has gone back meanwhile what has become of it: %o', async (fault, told) => {
  const talk = await scan('LPN1001');
  talk.fail(`${PUTAWAY}Short`, { ...fault, wait: pause(3000) });
  await confirm(talk, 12);
  await talk.back();
  await talk.settle(3000);
  expect([talk.screen?.step, talk.toasts]).toEqual(['DirectPutaway_1_1', [told]]);
});

it('finds no container where the server answers with nothing', async () => {
  const talk = await scan('LPN9999');
  // A reply that reports success but carries no data ends like an unknown LPN.
  talk.fail(LOOK, { answer: { body: { code: 0, data: null } } });
  await talk.answer({ LPN: 'LPN1002' });
  expect(talk.toasts.at(-1)).toBe('No matching record found');
});

// Here the look at the container is not cut, unlike in loseReply. It still holds 48, so the first
// try is known to have booked nothing and another place may follow at once.
it.each<Fault>([{ cut: 'before' }, { refuse: 'Location B-02-01 is frozen' }])(
  'puts a container away at another place right after %o',
  async fault => {
    const talk = await scan('LPN1001');
    talk.fail(PUTAWAY, fault);
    await confirm(talk, 48, 'EA', 'B-02-01');
    expect([left(talk), talk.toasts.length]).toEqual([48, 1]);
    await confirm(talk, 48);
    expect(left(talk)).toBe(0);
  },
);

// Status 900 is the first that the search for open containers leaves out.
it('ends with a container that a colleague has put away meanwhile', async () => {
  const talk = await scan('LPN1001');
  talk.warehouse.putaway.lookUp('LPN1001').container!.status = 900;
  await confirm(talk, 48);
  expect([talk.screen?.step, talk.toasts.length]).toEqual(['DirectPutaway_1_1', 1]);
});
