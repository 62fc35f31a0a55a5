/*
 * Lets a call fail, or the warehouse change behind the operator's back, then books by the old
 * figures and checks what the screens say. In `cases` the form stays open: its figure is read
 * first and then, after Back, that of the list. In `ends` the form closes, so the last toast and
 * the remaining groups are compared. The tests after these tables cover lines that vanish, a
 * server too busy to answer, work that begins anew and the field that is marked as wrong. A change
 * that the form is to miss has to come after the form has opened.
 */
import { PickingTalk } from '@testing/picking-talk';
import { TaskTalk } from '@testing/task-talk';
import { WarehouseTalk } from '@testing/warehouse-talk';
import { pull } from 'es-toolkit';
import type { PickOption } from './OrlendReceivingNextHandset/shipment-picking/pick-quantities';
import { putOnTransit } from './warehouse/booking/shipment-picking';
import { confirmOnCart, taskPick, taskPutaway } from './warehouse/booking/task-lines';

const CHOICE = 'Runtime.pub.art.service:showSelectionConfirm';
const COD = 'Cod fillet 5 kg';

/** Books by figures that are no longer true, and tells what the form says afterwards, and the list behind it. */
type Refused = () => Promise<{ talk: WarehouseTalk; form: () => unknown; list?: () => unknown }>;

/**
 * Answers the question for a quantity with the last option offered, and with undefined if there is
 * none.
 */
const all = ({ options }: { options: PickOption[] }) => options.at(-1);

/** Two lines, of 10 and 13 cases, which are picked together. */
async function pickCod(goWrong: (talk: PickingTalk) => void) {
  // `goWrong` runs between the opening of the form and the booking. `form` and `list` are
  // functions because each is read later, when its own page is on screen.
  const talk = new PickingTalk({ [CHOICE]: all });
  await talk.begin('ByOrder', 5001, 'S1002', COD);
  goWrong(talk);
  await talk.answer({});
  return {
    talk,
    form: () => talk.screen!.body['groupedTaskDetail'].convertedFromQty,
    list: () => talk.groups.find(group => group.startsWith(COD)),
  };
}

/**
 * The prepared choice answers a selection if the flow asks for one on its way to the list of
 * lines.
 */
async function chooseLine(flow: string, preference: string, task: string, item: string) {
  const talk = await new TaskTalk({ [CHOICE]: { value: 'PUTAWAY' } }).begin(flow, preference, task);
  await talk.tap(item);
  return talk;
}

const listedLine = ({ screen }: WarehouseTalk, id: number) =>
  screen!.body['receiptDetailList'].find((line: { id: number }) => line.id === id);

const cases: Record<string, [expected: [form: unknown, list?: unknown], refused: Refused]> = {
  'a group of which the second line has failed': [
    ['1PL3CS', `${COD}: 1PL3CS`],
    () =>
      pickCod(talk => {
        // The empty fault lets the first line through, so its 10 cases are booked, and the cut
        // stops the second. Of 23 cases, 2PL3CS, there remain 13, which is 1PL3CS with 10 cases to
        // a PL.
        talk.fail('/wms/vk/pick/picking/execute', {});
        talk.fail('/wms/vk/pick/picking/execute', { cut: 'before' });
      }),
  ],
  'a group that now lies at another place, of another lot': [
    ['A-02-02 L2', `${COD}: 2PL3CS`],
    async () => {
      const refused = await pickCod(talk => {
        // Both lines move alike, so they still make one group. Nothing is booked, and the quantity
        // stays at 2PL3CS.
        for (const detail of talk.detailsOf('S1002'))
          Object.assign(detail, { fromLoc: 'A-02-02', lot: 'L2' });
      });
      const { groupedTaskDetail: group } = refused.talk.screen!.body;
      return { ...refused, form: () => `${group.fromLoc} ${group.lot}` };
    },
  ],
  'a task line': [
    [15, 15],
    async () => {
      const talk = await chooseLine('Picking', 'By task', 'PK1001', 'T-200');
      // The 20 asked for would fit the 25 that the form shows, but not the 15 that are left.
      talk.line('PK1001', 1).fromQty = 15;
      await talk.answer({ quantity: 20 });
      return {
        talk,
        form: () => talk.screen!.body['taskDetail'].fromQty,
        list: () => talk.rows.find(({ itemCode }) => itemCode === 'T-200')?.fromQty,
      };
    },
  ],
  'a task line that is planned with another lot': [
    ['L2', 'L2'],
    async () => {
      // Begun without a task, so that the first lot is set before the lines are read. The form
      // then opens with L1.
      const talk = await new TaskTalk().begin('Picking', 'By task');
      talk.line('PK1001', 1).lot = 'L1';
      await talk.answer([{ code: 'PK1001' }]);
      await talk.tap('T-200');
      // The quantity of 25 is still right. The other lot alone must be enough for a refusal.
      talk.line('PK1001', 1).lot = 'L2';
      await talk.answer({ quantity: 25 });
      return {
        talk,
        form: () => talk.screen!.body['taskDetail'].lot,
        list: () => talk.rows.find(({ itemCode }) => itemCode === 'T-200')?.lot,
      };
    },
  ],
  'a position on a cart': [
    [4, 11],
    async () => {
      const talk = await chooseLine('Picking', 'By cart', 'CART01', 'T-100');
      // Less than the 5 asked for below. The list shows the group as a whole, so its 11 include
      // these 4.
      talk.line('PK3001').fromQty = 4;
      const [line] = talk.screen!.body['cartTaskDetail'].detailList;
      // Books one position without answering the page. It works on the very line on screen, so
      // what is read after the refusal shows in the form.
      await talk.submit(tools => confirmOnCart(tools, taskPick(line, { qty: 5, taskDetailId: line.id })));
      return {
        talk,
        form: () => talk.screen!.body['cartTaskDetail'].detailList[0].fromQty,
        list: () => talk.rows[0].fromQty,
      };
    },
  ],
  'a putaway that a colleague has planned anew': [
    ['B-04-01', 'B-04-01'],
    async () => {
      const talk = await chooseLine('Putaway', 'By task', 'PA4001', 'T-100');
      // Only the place changes. The full 36 are still open, and yet they must not go to the place
      // that the form showed.
      talk.line('PA4001').toLoc = 'B-04-01';
      await talk.answer({ quantity: 36 });
      return {
        talk,
        form: () => talk.screen!.body['taskDetail'].toLoc,
        list: () => talk.rows.find(({ itemCode }) => itemCode === 'T-100')?.toLoc,
      };
    },
  ],
  'one of two positions on a cart that now go to different places': [
    ['B-04-01, B-03-01', 'B-04-01, B-03-01'],
    async () => {
      const talk = await chooseLine('Putaway', 'By cart', 'CART02', 'T-100');
      // Only one of the two positions gets a new place, so the form has to name both places for
      // the group.
      talk.line('PA4101').toLoc = 'B-04-01';
      const [line] = talk.screen!.body['cartTaskDetail'].detailList;
      await talk.submit(tools => confirmOnCart(tools, taskPutaway(line, { qty: 4, taskDetailId: line.id })));
      return {
        talk,
        form: () => talk.screen!.body['cartTaskDetail'].toLoc,
        // Leaves out the rows of other items and joins the places of T-100, so the check does not
        // depend on how many rows they fill.
        list: () =>
          talk.rows.flatMap(({ itemCode, toLoc }) => (itemCode === 'T-100' ? toLoc : [])).join(', '),
      };
    },
  ],
  'goods that were just picked and now go to their place': [
    [30],
    async () => {
      const talk = await chooseLine('Replenishment', 'Pick and put away', 'RP5001', 'T-100');
      await talk.answer({ quantity: 36 });
      // The first 36 were the pick, and the next answer is the put. With `toQty` down to 30 the
      // same 36 are too many, and the form has to expect 30.
      talk.line('RP5001', 1).toQty = 30;
      await talk.answer({ quantity: 36 });
      return { talk, form: () => talk.screen!.body['expectedQty'] };
    },
  ],
  'a container at the dock': [
    [3],
    async () => {
      const talk = new WarehouseTalk('W1');
      await talk.start('VelkorNextHandset.KVR.flow:DirectPutaway');
      await talk.answer({ LPN: 'LPN1001' });
      // The form counts in a larger unit than the container does: 36 come out as 3, with 12 to
      // each.
      talk.warehouse.putaway.lookUp('LPN1001').container!.quantity = 36;
      await talk.answer({ locationCode: 'B-02-02', quantity: 1, uomName: 'PL' });
      return { talk, form: () => talk.screen!.body['quantity'] };
    },
  ],
  'stock that is moved': [
    [55],
    async () => {
      const talk = new WarehouseTalk('W1');
      const herring = talk.warehouse.inventory.stock.find(({ itemCode }) => itemCode === 'G-80002')!;
      await talk.start('VelkorNextHandset.KVR.flow:InventoryTransfer');
      // A copy, as a page would send it. With the warehouse's own record the change below would
      // alter the operator's choice as well.
      await talk.answer([structuredClone(herring)]);
      herring.quantity = 55;
      await talk.answer({ quantity: '60', quantityUm: 'EA', toLoc: 'A-04-01' });
      return { talk, form: () => talk.screen!.body['convertedQty'] };
    },
  ],
  'a line of a receipt': [
    [100, 100],
    async () => {
      const talk = new WarehouseTalk('W1');
      await talk.start('OrlendReceivingNextHandset.KVR.flow:Receiving');
      await talk.answer({ code: 'R1001' });
      await talk.pickLine('A-10442');
      const { id } = talk.screen!.body['receiptDetail'];
      // Leaves 100 open of what were 300, so the 120 of the answer are too many.
      talk.warehouse.receiving.line(id).receivedQty += 200;
      await talk.answer({
        receiptContainerListToReceive: [
          { order: 1, quantity: 120, uom: 1, lot: 'L1', inventoryStatus: 'GOOD' },
        ],
      });
      return {
        talk,
        form: () => talk.screen!.body['receiptDetail'].openQty,
        list: () => listedLine(talk, id).openQty,
      };
    },
  ],
  'received containers of which a colleague has cancelled one': [
    [2, 240],
    async () => {
      const talk = new WarehouseTalk('W1', { 'Runtime.pub.art.service:showBasicConfirm': true });
      await talk.start('OrlendReceivingNextHandset.KVR.flow:ReceivingContainerCancel');
      await talk.answer({ code: 'R1001' });
      await talk.pickLine('C-30015');
      const [row] = talk.screen!.body['listData'];
      // The row was taken from the screen before, so the operator still chooses a container whose
      // check-in is already cancelled. The list must come back without it, with 2 rows.
      talk.warehouse.receiving.cancelCheckIn(row.id);
      await talk.answer([row]);
      return {
        talk,
        form: () => talk.screen!.body['listData'].length,
        list: () => listedLine(talk, row.receiptDetailId).openQty,
      };
    },
  ],
};

it.each(Object.entries(cases))('shows what is open now of %s', async (_, [expected, refused]) => {
  const { talk, form, list } = await refused();
  // Without a toast the booking was not refused, and figures that happen to fit would prove
  // nothing.
  expect(talk.toasts).not.toEqual([]);
  const shown = [form()];
  // Read before Back, which leaves the form. A case without a `list` expects this one value only.
  if (list) {
    await talk.back();
    shown.push(list());
  }
  expect(shown).toEqual(expected);
});

/** The colleague has finished it. */
const DONE = { fromQty: 0, status: 900 };
const SQUID = 'Squid rings 2.5 kg';

async function atPicking(load: number, shipment: string, item: string) {
  const talk = new PickingTalk({ [CHOICE]: all });
  await talk.begin('ByOrder', load, shipment, item);
  return talk;
}

/**
 * Puts all details of the group on screen on one location in a single submit, which can therefore
 * stop half way.
 */
const putOn = (talk: PickingTalk, location: string) =>
  talk.submit(tools => putOnTransit(tools, talk.screen!.body['groupedTaskDetail'].detailList, location));

/**
 * Each entry gives the last toast, the groups listed afterwards and the way to get there. Where
 * lines of one group have come apart, the list shows them as separate groups.
 */
const ends: Record<string, [told: string, list: string[], refused: () => Promise<WarehouseTalk>]> = {
  'of a group of which a colleague has finished a line': [
    'Task has already been completed.',
    [`${COD}: 1PL3CS`],
    async () => {
      const talk = await atPicking(5001, 'S1002', COD);
      // Finishes the line of 10 cases. The other 13 are left, which is 1PL3CS.
      Object.assign(talk.detailsOf('S1002')[0], DONE);
      await talk.answer();
      return talk;
    },
  ],
  'of a group that lies at two places now': [
    'These goods are at A-02-02 now.',
    [`${COD}: 1PL`, `${COD}: 1PL3CS`],
    async () => {
      const talk = await atPicking(5001, 'S1002', COD);
      // The group falls in two: 10 cases, 1PL, at the old place and 13, 1PL3CS, at the new one.
      talk.detailsOf('S1002')[1].fromLoc = 'A-02-02';
      await talk.answer();
      return talk;
    },
  ],
  'of serial numbers that are too many by now': [
    'Only 3 Each of these goods are left.',
    ['Data logger: 3EA'],
    async () => {
      const talk = await atPicking(5001, 'S1003', 'Data logger');
      await talk.answer();
      // Finished only after the quantity was settled, when the form already waits for serial
      // numbers. Five are given, but 3 pieces are left.
      Object.assign(talk.detailsOf('S1003')[0], DONE);
      await talk.answer(['DL-01', 'DL-02', 'DL-03', 'DL-04', 'DL-05']);
      return talk;
    },
  ],
  'of goods that were brought to others of their kind': [
    'These goods are at A-02-02 now.',
    ['Salmon side: 7EA', `${COD}: 3CS`],
    async () => {
      const talk = new PickingTalk();
      await talk.begin('ByOrder', 5001);
      const [cod, , others] = talk.detailsOf('S1001');
      // Moved before the choice, so that the form opens with `cod` alone. Once `cod` has followed
      // to the same place, its 2 cases and this 1 make a single group of 3CS.
      others.fromLoc = 'A-02-02';
      await talk.choose('S1001', COD);
      cod.fromLoc = 'A-02-02';
      await talk.answer();
      return talk;
    },
  ],
  'of a group that a colleague has taken over': [
    'The task belongs to k.novak',
    [`${COD}: 3CS`, 'Salmon side: 7EA'],
    async () => {
      const talk = await atPicking(5001, 'S1001', COD);
      // The group stays in the list with its full 3CS, although another user now holds it.
      for (const detail of talk.detailsOf('S1001')) detail.assignedUser = 'k.novak';
      await talk.answer();
      return talk;
    },
  ],
  'of a put that was refused half way': [
    'Occupied',
    [`${SQUID}: 2CS`, `${SQUID}: 3CS`],
    async () => {
      const talk = await atPicking(5002, 'S1004', SQUID);
      // The first detail gets through and the second is refused. One is then on T-01 and the other
      // is not, so 2CS and 3CS are listed apart.
      talk.fail('/wms/vk/pick/putTaskOnTransitLocation', {});
      talk.fail('/wms/vk/pick/putTaskOnTransitLocation', { refuse: 'Occupied' });
      await putOn(talk, 'T-01');
      return talk;
    },
  ],
  'of a put of which a colleague has done a part': [
    'These goods are at T-01 now.',
    [`${SQUID}: 2CS`, `${SQUID}: 3CS`],
    async () => {
      const talk = await atPicking(5002, 'S1004', SQUID);
      // A colleague has put the first detail on T-01 already, so the put of the whole group on
      // T-02 must not carry it along.
      talk.detailsOf('S1004')[0].fromTransitLoc = 'T-01';
      await putOn(talk, 'T-02');
      return talk;
    },
  ],
  'of a detail on a transit location that a colleague has picked': [
    'Task has already been completed.',
    [`${SQUID}: 3CS`],
    async () => {
      const talk = await atPicking(5002, 'S1004', SQUID);
      await putOn(talk, 'T-01');
      await talk.choose(SQUID);
      const [detail] = talk.detailsOf('S1004');
      Object.assign(detail, DONE);
      // No quantity is booked here. The mere attempt to take on the finished task has to close the
      // form.
      await talk.submit(({ orlend, user }) =>
        orlend.acquireTask({ taskDetailId: detail.id, userCode: user.loginName }),
      );
      return talk;
    },
  ],
};

it.each(Object.entries(ends))(
  'ends the form %s, and lists what is left',
  async (_, [told, list, refused]) => {
    // The table is typed by the wider class, but `groups` is read here, so each entry has to
    // return a PickingTalk.
    const talk = (await refused()) as PickingTalk;
    expect([talk.toasts.at(-1), talk.groups]).toEqual([told, list]);
  },
);

// A finished line still exists with nothing open, while one taken out cannot be found at all. The
// toasts differ, but both lines have to leave the list.
it.each<[string, string, (talk: TaskTalk, id: number) => unknown]>([
  [
    'that a colleague has finished',
    'Task has already been completed.',
    ({ warehouse }, id) => Object.assign(warehouse.taskWork.find(id)!, DONE),
  ],
  [
    'that was taken out of its task',
    'Task not found',
    ({ warehouse: { taskWork } }, id) => pull(taskWork.lines, [taskWork.find(id)!]),
  ],
])('a line %s goes from form and list', async (_, told, change) => {
  const talk = await chooseLine('Picking', 'By task', 'PK1001', 'T-200');
  change(talk, talk.line('PK1001', 1).id);
  await talk.answer({ quantity: 25 });
  // No Back is played before this: with nothing left of the line the flow has gone back to the
  // list by itself.
  expect([talk.toasts, talk.rows.map(({ itemCode }) => itemCode)]).toEqual([[told], ['T-100', 'T-300']]);
});

it('a group of which a colleague has taken a part opens at the second press', async () => {
  const talk = new PickingTalk();
  await talk.begin('ByOrder', 5001, 'S1001');
  Object.assign(talk.detailsOf('S1001')[0], DONE);
  // The list on screen still counts the 2 cases that are done. This press only brings it from 3CS
  // to 1CS, and the next one opens the form.
  await talk.choose(COD);
  expect(talk.groups).toEqual([`${COD}: 1CS`, 'Salmon side: 7EA']);
  await talk.choose(COD);
  expect(talk.pageName).toBe('PickingGroupVerification');
});

it('a line stays in the list when the server is too busy to tell what is left of it', async () => {
  const talk = await chooseLine('Picking', 'By task', 'PK1001', 'T-200');
  talk.fail('/wms/vk/pick/picking/execute', { refuse: 'Location is locked' });
  // One read goes through undisturbed. Those after it are refused on both paths, so nothing can
  // tell what is left.
  talk.fail('/wms/vk/putaway/getTaskDetail', {});
  for (const read of ['/wms/vk/putaway/getTaskDetail', '/api/quickFind/query'])
    talk.fail(read, { refuse: 'Server is busy', times: 9 });
  await talk.answer({ quantity: 25 });
  // Not knowing is not the same as nothing left: the form keeps its 25, and the line is not
  // dropped.
  expect(talk.screen!.body['taskDetail'].fromQty).toBe(25);
});

it.each<[string, string, string, () => Promise<WarehouseTalk>]>([
  [
    'stock that a colleague has taken',
    'Inventory not found',
    'LocationInventoryPage',
    async () => {
      const talk = new WarehouseTalk('W1');
      const { stock } = talk.warehouse.inventory;
      const herring = stock.find(({ itemCode }) => itemCode === 'G-80002')!;
      await talk.start('VelkorNextHandset.KVR.flow:InventoryTransfer');
      await talk.answer([structuredClone(herring)]);
      // Takes the record out of the warehouse's own array after the operator has chosen his copy,
      // so there is nothing left to move.
      pull(stock, [herring]);
      await talk.answer({ quantity: '60', quantityUm: 'EA', toLoc: 'A-04-01' });
      return talk;
    },
  ],
  [
    'more goods than are still to come',
    'Only 1 Each of these goods are left.',
    'ItemQuantityPage',
    async () => {
      const talk = new WarehouseTalk('W2');
      await talk.start('VelkorNextHandset.KVR.flow:Receiving');
      await talk.answer({ receivingPrefId: 23 });
      await talk.answer({ code: 'R2002' });
      await talk.pickLine('K-80001');
      const { id } = talk.screen!.body['receiptDetail'];
      await talk.answer({ quantity: 2, uom: 1, inventoryStatus: 'GOOD' });
      await talk.answer({ lot: 'L7' });
      await talk.answer(['S1', 'S2']);
      await talk.answer({ detailContainerCode: 'BOX-1' });
      // Comes at the last page, when quantity, lot, serial numbers and box are all given for 2
      // pieces. As only 1 is still to come, the work has to go back to the quantity.
      talk.warehouse.receiving.line(id).receivedQty = 2;
      await talk.answer({ detailCartId: 'C5', detailCartPos: '1' });
      return talk;
    },
  ],
])('%s cannot be booked at a second try: the work begins anew', async (_, told, page, refused) => {
  const talk = await refused();
  expect([talk.toasts, talk.screen!.path.split('/').pop()]).toEqual([[told], page]);
});

it.each([
  ['Putaway', 'By task', 'PA4001', 'fromQty', '/wms/vk/putaway/confirm'],
  ['ReplenishmentPutaway', 'Pick and put away', 'RP5002', 'toQty', '/wms/vk/replenishment/confirmPutaway'],
] as const)(
  '%s %s: another place is asked for, or another quantity where less is left',
  async (flow, preference, task, open, path) => {
    const talk = await chooseLine(flow, preference, task, 'T-100');
    const line = talk.line(task);
    // Kept as a number, because `line` is the warehouse's own record and is lowered below.
    const quantity = line[open];
    talk.fail(path, { refuse: 'Location is full' });
    await talk.answer({ quantity });
    expect(talk.fault).toBe('toLoc');
    // No fault is prepared for the second try. The unchanged quantity is now 12 more than is left,
    // so the mark has to move from the place to the quantity.
    line[open] -= 12;
    await talk.answer({ quantity });
    expect(talk.fault).toBe('quantity');
  },
);
