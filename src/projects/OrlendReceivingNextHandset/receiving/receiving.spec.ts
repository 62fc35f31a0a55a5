/*
 * Plays whole receiving sessions against a simulated warehouse and checks what is booked,
 * labelled, shown and told. A test brings the operator to the page of a line, lines up faults for
 * the requests to come and then answers in his place. Faults wait in a queue for each path and are
 * used up one request at a time, so their number and order decide which request is hit. Many tests
 * turn on one question: a booking may have reached the server although its reply did not, and the
 * goods must still come in once and get one label.
 */
import { pause } from '@core/events/timing';
import type { Answers } from '@testing/flow-talk';
import { recordShapes } from '@testing/record-shapes';
import { WarehouseTalk } from '@testing/warehouse-talk';
import type { Fault } from '../../../../demo/faults';
import type { ReceiptContainerDraft } from '../../warehouse/records';
import { isKnown } from '../../warehouse/records/codes';

/**
 * Paths at which the tests let requests fail or wait. CONFIRM books a container, while LINE and
 * HISTORY are read around the bookings, so a fault there leaves the booking itself untouched.
 */
const CONFIRM = '/wms/vk/checkIn/confirm';
const RECEIPT = '/wms/vk/receiving/getReceipt';
const LINE = '/wms/vk/receiving/getReceiptDetail';
const HISTORY = '/wms/vk/receiving/container';
/**
 * Puts a whole container away; with Short at its end it is the path for putting away a part of
 * one.
 */
const PUTAWAY = '/wms/vk/putaway/quickPutaway';

/** As many containers as there are quantities, each counted in eaches. */
const containersOf = (...quantities: number[]) => ({
  receiptContainerListToReceive: quantities.map((quantity, index): ReceiptContainerDraft => {
    // With uom 1 a quantity is a count of eaches. The pack sizes make 50 one pallet and 30 three
    // cases, and the lot L1 is what received() looks for later.
    return { order: index + 1, quantity, uom: 1, lot: 'L1', inventoryStatus: 'GOOD', csQty: 10, plQty: 50 };
  }),
});

/** The operator has the receiving page of a line before him. */
async function atLine(receiptCode: string, itemCode: string, answers?: Answers): Promise<WarehouseTalk> {
  const talk = new WarehouseTalk('W1', answers);
  await talk.start('OrlendReceivingNextHandset.KVR.flow:Receiving');
  await talk.answer({ code: receiptCode });
  await talk.pickLine(itemCode);
  // Drops the requests made on the way here, so that a test sees just those that its own answers
  // cause.
  talk.takeRequests();
  return talk;
}

/** As above, in the warehouse where some goods go straight from the truck to their place. */
async function atLineWithQuickPutaway(
  itemCode = 'H-70001',
  prepare = (_: WarehouseTalk) => undefined as void,
) {
  const talk = new WarehouseTalk('W2', { 'Runtime.pub.art.service:showBasicConfirm': true });
  // Comes before the start, so that the flow meets the changed preferences and lines from its
  // first request on.
  prepare(talk);
  await talk.start('OrlendReceivingNextHandset.KVR.flow:Receiving');
  await talk.answer({ receivingPrefId: 21 });
  await talk.answer({ code: 'R2001' });
  await talk.pickLine(itemCode);
  return talk;
}

const putAway = async (talk: WarehouseTalk, quantity: number, uomName = 'EA') => {
  await talk.settle(1500);
  await talk.answer({ locationCode: 'A-01-01', quantity, uomName });
};

/**
 * Recognizes the data of a check-in reply by its containerId, so that a test can reshape that
 * reply and let other answers through as they are.
 */
const isReply = (data: unknown) => !!data && typeof data === 'object' && 'containerId' in data;

/** What has come in with the lot of these tests, in eaches. */
const received = ({ warehouse }: WarehouseTalk) =>
  warehouse.receiving.containers.filter(({ lot }) => lot === 'L1').map(({ quantity }) => quantity);

/** The whole cases that the printed labels tell. */
const labelledCases = ({ calls }: WarehouseTalk) =>
  calls
    .filter(([path]) => path.endsWith(':printZebraLabel'))
    .flatMap(([, body]) => (body as { labelContentArray: string[] }).labelContentArray)
    .map(label => Number(/\^FD(\d+) 箱/.exec(label)![1]));

/**
 * The start is counted from the length because count may be 0: slice(-0) would return every
 * container, whereas this returns none.
 */
const newest = ({ warehouse: { receiving } }: WarehouseTalk, count: number) =>
  receiving.containers.slice(receiving.containers.length - count).map(({ containerCode }) => containerCode);

/** The history can be read so many times more: once before each post. */
function loseHistoryAfter(talk: WarehouseTalk, reads: number, times = 1): void {
  // The first fault has no effect but to let that many reads pass; the cut after it then hits the
  // next ones. With reads at 1, the read before a post succeeds and the one that would show its
  // result fails.
  talk.fail(HISTORY, { times: reads });
  talk.fail(HISTORY, { cut: 'before', times });
}

/** A colleague brings in a pallet that is like those of these tests. */
function receiveToo({ warehouse: { receiving }, screen }: WarehouseTalk, quantity: number): void {
  // Books straight in the warehouse, past the flow. Lot and status are those of containersOf, so
  // with an equal quantity the goods alone do not tell this pallet from the operator's own.
  const { id } = screen!.body['receiptDetail'];
  const line = receiving.line(id);
  const goods = { quantity, lot: 'L1', inventorySts: 'GOOD', fromLocation: '' };
  receiving.receive(line, { ...line, receiptDetailId: id, ...goods });
}

/** What the receiving page says: the open quantity, and the containers of its history. */
function shown({ screen }: WarehouseTalk): [openQty: number, history: number] {
  // The history comes grouped by lot, so the groups are flattened to count containers and not
  // lots.
  const { receiptDetail, receiptContainerList } = screen!.body;
  return [
    receiptDetail.openQty,
    receiptContainerList.flatMap(({ containers }: { containers: object[] }) => containers).length,
  ];
}

it('checks in one container after the other, prints their labels together and shows the line of now', async () => {
  const talk = await atLine('R1001', 'A-10442');
  await talk.answer(containersOf(120, 120));
  // For each container the history and the line are read before the post and the line once more
  // after it. The last read of the history serves the next page. Both labels go out in one print,
  // and 300 - 240 leaves 60 open.
  expect(talk.takeRequests()).toEqual([
    ...['container', 'getReceiptDetail', 'confirm', 'getReceiptDetail'],
    ...['container', 'getReceiptDetail', 'confirm', 'getReceiptDetail'],
    'container',
  ]);
  expect(talk.prints).toEqual([newest(talk, 2)]);
  expect(shown(talk)).toEqual([60, 2]);
});

it('goes on to the other lines once nothing of a line is open, and then to the next receipt', async () => {
  const talk = await atLine('R1001', 'A-10443');
  await talk.answer(containersOf(96));
  // The 96 complete this line while others of the receipt are open, so the list of lines comes up.
  // Further down the 50 complete the last open line of R1002, which leads on to the question for a
  // receipt.
  expect(talk.screen?.step).toBe('Receiving_3_4_2');
  await talk.back();
  await talk.answer({ code: 'R1002' });
  await talk.pickLine('D-40007');
  await talk.answer(containersOf(50));
  expect(talk.screen).toMatchObject({ step: 'Receiving_3_1', body: {} });
  expect(talk.toasts).toEqual([]);
  await talk.answer({ code: 'R1002' });
  expect([talk.screen?.step, talk.toasts]).toEqual(['Receiving_3_1', ['All of this is received']]);
});

it('says of a chosen line that a colleague has completed it since the list was read, and shows it last', async () => {
  const talk = await atLine('R1001', 'A-10443');
  await talk.back();
  const line = talk.warehouse.receiving.linesOf('R1001').find(({ itemCode }) => itemCode === 'A-10443')!;
  // Changes the warehouse behind the list already on the screen, so the flow can learn of it only
  // by reading the line again once it is chosen.
  line.receivedQty = line.totalQty;
  await talk.pickLine('A-10443');
  expect([talk.screen!.step, talk.toasts]).toEqual(['Receiving_3_4_2', ['All of this is received']]);
  expect(talk.screen!.body['receiptDetailList'].slice(-2)).toMatchObject([
    { itemCode: 'A-10443', openQty: 0 },
    { itemCode: 'B-20901' },
  ]);
});

it('has an item measured first, and its line in the list gets the new pack size', async () => {
  // The first check still asks for the case size and the second is satisfied, so the page for
  // sizes comes up exactly once.
  const missing = [[{ collectCsQty: 1 }], []];
  const update = vi.fn();
  const talk = new WarehouseTalk('W1', {
    'VelkorNextBase.KVR.service:updateByCode': update,
    'VelkorNextBase.KVR.service:validateItemMeasure': () => missing.shift(),
  });
  await talk.start('OrlendReceivingNextHandset.KVR.flow:Receiving');
  await talk.answer({ code: 'R1001' });
  // A deep copy, so that the later comparison is with the list as it was before the new pack size.
  const [line, ...others] = structuredClone(talk.screen!.body['receiptDetailList']);
  await talk.answer({ receiptDetail: line, validationResult: [{ recordItemSizeWeight: 1 }] });
  await talk.answer({ unitLength: 30 });
  expect([talk.screen!.step, talk.screen!.body]).toEqual(['Receiving_3_4_3_1_1', { collectCsQty: 1 }]);
  await talk.answer({ csQty: 7, plQty: 0 });
  expect(update).toHaveBeenLastCalledWith({
    itemCode: line.itemCode,
    companyCode: line.companyCode,
    warehouseCode: 'W1',
    packingCode: 'STD',
    values: { csQty: 7, plQty: 0 },
  });
  expect(talk.screen!.step).toBe('Receiving_3_4_4_4');
  // The new size is written into the chosen line of the list that is already loaded, and the other
  // lines stay as they were.
  expect(talk.screen!.body['receiptDetailList']).toEqual([{ ...line, csQty: 7 }, ...others]);
});

it('knows the items of the receipt, but takes an LPN all the same that is called like one', async () => {
  const talk = await atLine('R1001', 'F-60010');
  expect(['A-10442', 'SUP-1'].map(code => isKnown(code, talk.screen!.body))).toEqual([true, false]);
  const [container] = containersOf(10).receiptContainerListToReceive;
  // The item code is known to the page, yet entered as an LPN it must be taken literally and end
  // up on the container.
  await talk.answer({ receiptContainerListToReceive: [{ ...container, code: 'A-10442' }] });
  expect([talk.toasts, newest(talk, 1)]).toEqual([[], ['A-10442']]);
});

it('prints the labels of a lot once more and leaves the line as it was', async () => {
  const talk = await atLine('R1001', 'C-30015');
  const [{ containers }] = talk.screen!.body['receiptContainerList'];
  await talk.answer({ operation: 'PRINT', receiptContainerListToPrint: containers });
  expect(talk.prints).toEqual([
    containers.map(({ containerCode }: { containerCode: string }) => containerCode),
  ]);
  expect(shown(talk)).toEqual([40, 3]);
  // A history that cannot be read during a print must not block what follows: the 40 are booked
  // afterwards, and once.
  talk.fail(HISTORY, { cut: 'before' });
  await talk.answer({ operation: 'PRINT', receiptContainerListToPrint: [] });
  await talk.answer(containersOf(40));
  expect(received(talk)).toEqual([40]);
});

describe('of two pallets for a line with 300 open', () => {
  // Lets one request pass, so that the fault queued after it meets the following request on the
  // same path.
  const fine: Fault = {};
  const refused: Fault = { refuse: 'The dock is closed' };
  // The server has done the work and the reply does not arrive. With a cut before it, the request
  // does not get there and nothing is booked; to the operator both look alike at first.
  const lost: Fault = { cut: 'after' };
  const offline: Fault = { cut: 'before' };

  // After the faults come the quantities really booked, the open quantity and history count on the
  // page, and the number of labels. A refused second pallet gives 300 - 120 = 180 open, one
  // container and one label; where both are in, it is 60 open and two labels. When just the
  // closing read of the history fails, the page shows 60 open with no containers.
  it.each<[string, [path: string, fault: Fault][], isIn: number[], shown: [number, number], labels: number]>([
    [
      'the second is refused',
      [
        [CONFIRM, fine],
        [CONFIRM, refused],
      ],
      [120],
      [180, 1],
      1,
    ],
    ['the reply to the first gets lost', [[CONFIRM, lost]], [120, 120], [60, 2], 2],
    [
      'the reply to the second gets lost',
      [
        [CONFIRM, fine],
        [CONFIRM, lost],
      ],
      [120, 120],
      [60, 2],
      2,
    ],
    [
      'the line cannot be read again',
      [
        [CONFIRM, fine],
        [LINE, offline],
      ],
      [120, 120],
      [60, 2],
      2,
    ],
    [
      'the history cannot be read again',
      [
        [HISTORY, { times: 2 }],
        [HISTORY, offline],
      ],
      [120, 120],
      [60, 0],
      2,
    ],
    [
      'the network fails before the second',
      [
        [HISTORY, fine],
        [HISTORY, offline],
      ],
      [120],
      [180, 1],
      1,
    ],
    [
      'the network fails after the first',
      [
        [CONFIRM, fine],
        [LINE, offline],
        [CONFIRM, offline],
      ],
      [120],
      [180, 1],
      1,
    ],
  ])('the page comes up afresh with what is in when %s', async (_, faults, isIn, page, labels) => {
    const talk = await atLine('R1001', 'A-10442');
    // Queued once the page is up, so the counting begins with the first request that the answer
    // causes.
    for (const [path, fault] of faults) talk.fail(path, fault);
    await talk.answer(containersOf(120, 120));
    expect(talk.toasts.length).toBeGreaterThan(0);
    expect(received(talk)).toEqual(isIn);
    expect(shown(talk)).toEqual(page);
    expect(talk.prints.flat()).toHaveLength(labels);
  });

  it.each<[string, Fault]>([
    ['is refused', refused],
    ['never reaches the server', offline],
  ])('the page keeps its entries when the first %s, and they can be submitted again', async (_, fault) => {
    const talk = await atLine('R1001', 'A-10442');
    talk.fail(CONFIRM, fault);
    const entries = containersOf(120, 120);
    await talk.answer(entries);
    // Nothing is booked and the line still has its 300 open, so the very same entries can go out
    // again without doubling anything.
    expect([received(talk), shown(talk)]).toEqual([[], [300, 0]]);
    await talk.answer(entries);
    expect(received(talk)).toEqual([120, 120]);
  });

  it('none comes in twice when the network fails right after the booking and the operator tries again', async () => {
    const talk = await atLine('R1001', 'A-10442');
    talk.fail(CONFIRM, lost);
    // The read before the post passes. The one after it and the one at the second try are cut, so
    // the flow cannot tell whether the pallet is in and must not post again.
    loseHistoryAfter(talk, 1, 2);
    await talk.answer(containersOf(120, 120));
    await talk.answer(containersOf(120, 120));
    expect([received(talk), shown(talk)]).toEqual([[120], [300, 0]]);
    // The history can be read again: the first pallet is found there and only the second is
    // posted, which makes two in all and one print with both labels.
    await talk.answer(containersOf(120, 120));
    expect([received(talk), shown(talk)]).toEqual([
      [120, 120],
      [60, 2],
    ]);
    expect(talk.prints).toEqual([newest(talk, 2)]);
  });

  // After a refusal the second and third pallet are certainly not in and are named together, 60 +
  // 60 = 120. After a lost reply the second is in doubt, so the third alone is named as not
  // booked.
  it.each<[string, Fault[], told: string[]]>([
    ['refused', [fine, refused], ['Not booked: 120 Each, Cod fillet 5 kg. The dock is closed']],
    [
      'in doubt',
      [fine, lost],
      [
        'Not certain whether this is booked: 60 Each, Cod fillet 5 kg',
        'Not booked: 60 Each, Cod fillet 5 kg. No answer from the server',
      ],
    ],
  ])('what was to follow is named as not booked when the second is %s', async (_, faults, told) => {
    const talk = await atLine('R1001', 'A-10442');
    for (const fault of faults) talk.fail(CONFIRM, fault);
    // The reads before the two posts pass and the following nine fail, so the doubt cannot be
    // cleared up while the messages are made.
    loseHistoryAfter(talk, 2, 9);
    await talk.answer(containersOf(60, 60, 60));
    // The same text may be told more than once, so repeats are removed before comparing.
    expect([...new Set(talk.toasts.filter(text => text.startsWith('Not')))]).toEqual(told);
  });

  // No container can be posted any more and the entries go with the form, so the message has to
  // name the full 3 × 60 = 180.
  it('all of them are named as not booked when the form goes with an expired login', async () => {
    const talk = await atLine('R1001', 'A-10442');
    talk.expireLogins();
    await talk.answer(containersOf(60, 60, 60));
    const told = talk.toasts.filter(text => text.startsWith('Not'));
    expect(told.at(-1)).toBe(
      'Not booked: 180 Each, Cod fillet 5 kg. Your login has expired. Please log in again.',
    );
  });

  it('a print from the history does not arm the old entries again', async () => {
    const talk = await atLine('R1001', 'A-10442');
    talk.fail(CONFIRM, lost);
    loseHistoryAfter(talk, 1);
    await talk.answer(containersOf(120));
    // The flow comes upon the booked pallet while it handles this print. The page then has to
    // start from the new figures, 300 - 120 = 180 and one container, because the old entries would
    // stand for goods that are in.
    await talk.answer({ operation: 'PRINT', receiptContainerListToPrint: [] });
    expect(shown(talk)).toEqual([180, 1]);
    expect(talk.toasts.at(-1)).toBe(`Booked: 120 Each, Cod fillet 5 kg, ${newest(talk, 1)}`);
  });

  it.each<[string, (talk: WarehouseTalk) => Promise<void>]>([
    ['more is entered than is open', talk => talk.answer(containersOf(400))],
    [
      'a label from the history does not print',
      talk => {
        // Fails the next service call, which is the print asked for below, and lets later ones
        // through, so the label of the pallet that comes to light can still be printed.
        vi.mocked(talk.flowService.doInvocation).mockRejectedValueOnce(new Error('Printer is off'));
        const [container] = talk.warehouse.receiving.containers;
        return talk.answer({ operation: 'PRINT', receiptContainerListToPrint: [container] });
      },
    ],
  ])('the form begins afresh once a lost one has come to light because %s', async (_, goWrong) => {
    const talk = await atLine('R1001', 'A-10442');
    talk.fail(CONFIRM, lost);
    loseHistoryAfter(talk, 1);
    await talk.answer(containersOf(120));
    // After the lost reply the entries are kept for another try. They may go only when the pallet
    // is known to be in, which is what the answer that goes wrong brings about.
    expect(talk.keepsEntries).toBe(true);
    await goWrong(talk);
    expect(talk.toasts.at(-1)).toBe(`Booked: 120 Each, Cod fillet 5 kg, ${newest(talk, 1)}`);
    expect([talk.keepsEntries, shown(talk), talk.prints]).toEqual([false, [180, 1], [newest(talk, 1)]]);
  });

  // The counterpart to the tests above: the post was cut before the server, so the 120 are still
  // to be booked. A too large second answer is then turned down without the form being emptied.
  it('the form stays when what had failed before is not in', async () => {
    const talk = await atLine('R1001', 'A-10442');
    talk.fail(CONFIRM, offline);
    loseHistoryAfter(talk, 1);
    await talk.answer(containersOf(120));
    await talk.answer(containersOf(400));
    expect([talk.keepsEntries, talk.toasts.at(-1)]).toEqual([true, 'Quantity is above the upper limit']);
  });

  it('a further pallet on the next page is not taken for a second try of the one whose reply was lost', async () => {
    const talk = await atLine('R1001', 'A-10442');
    talk.fail(CONFIRM, fine);
    talk.fail(CONFIRM, lost);
    // The reads before both posts pass and the next two fail, so the page comes up while the
    // second pallet is still in doubt.
    loseHistoryAfter(talk, 2, 2);
    await talk.answer(containersOf(60, 60));
    expect(talk.toasts.at(-1)).toContain('Not certain whether this is booked: 60 Each');
    await talk.answer(containersOf(60));
    // The new 60 look just like the doubtful ones. The flow finds those in the warehouse, books
    // nothing for this answer and says so, which leaves it to the operator whether there is a
    // further pallet.
    expect(talk.toasts.at(-1)).toBe(
      `Already booked: 60 Each, Cod fillet 5 kg, ${newest(talk, 1)}. Nothing more was booked.`,
    );
  });

  it.each([null, '   '])(
    'the LPN that he has entered himself need not be in the reply (%j)',
    async containerCode => {
      const talk = await atLine('R1001', 'A-10442');
      // The reply names its container with null or with blanks. The label has to carry the entered
      // LPN77 then, and no toast tells of a problem.
      talk.shape = (_, value) => (isReply(value) ? { ...value, containerCode } : value);
      const [container] = containersOf(120).receiptContainerListToReceive;
      await talk.answer({ receiptContainerListToReceive: [{ ...container, code: 'LPN77' }] });
      expect([received(talk), talk.prints, talk.toasts]).toEqual([[120], [['LPN77']], []]);
    },
  );

  it.each([null, {}])('a success that names no container (%o) is looked into', async data => {
    const talk = await atLine('R1001', 'A-10442');
    // This answer takes the place of the server's own, so nothing is booked behind it although its
    // code says success. The history shows no new container, and the entries can be submitted
    // again.
    talk.fail(CONFIRM, { answer: { body: { code: 0, data } } });
    await talk.answer(containersOf(120, 120));
    expect([received(talk), shown(talk), talk.toasts]).toEqual([[], [300, 0], ['Empty response']]);
    // It may have come in all the same.
    talk.shape = (field, value) => (field === 'data' && isReply(value) ? {} : value);
    // Now the server does book and merely the data of its reply is emptied. Both containers have
    // to be found by looking them up, and both get their labels.
    await talk.answer(containersOf(120, 120));
    expect([received(talk), talk.prints]).toEqual([[120, 120], [newest(talk, 2)]]);
  });

  it('other goods are not received in the place of those whose reply was lost', async () => {
    const talk = await atLine('R1001', 'A-10442');
    talk.fail(CONFIRM, lost);
    loseHistoryAfter(talk, 1);
    await talk.answer(containersOf(120));
    // Before anything is posted the 120 come to light. The answer is then dropped as a whole:
    // neither of the 60s is booked, 180 stay open, and the label is that of the 120.
    await talk.answer(containersOf(60, 60));
    expect([received(talk), shown(talk), talk.prints]).toEqual([[120], [180, 1], [newest(talk, 1)]]);
    expect(talk.toasts.at(-1)).toContain('Already booked: 120 Each');
  });

  it("no label bears the LPN of a colleague's pallet", async () => {
    const talk = await atLine('R1001', 'A-10442');
    // The post is held up and its reply then lost, while a colleague brings in a pallet of the
    // same lot and quantity. Two new containers now fit equally well, so no label is printed and
    // the operator is asked to check.
    talk.fail(CONFIRM, { ...lost, wait: pause(1000) });
    await talk.answer(containersOf(120));
    receiveToo(talk, 120);
    await talk.settle(1000);
    expect([shown(talk), talk.prints.flat()]).toEqual([[60, 2], []]);
    expect(talk.toasts).toEqual([expect.stringContaining('Check whether this is booked: 120 Each')]);
  });

  it.each<[string, Fault, isIn: number[], labels: number, told: string]>([
    ['labelled although its reply gets lost', lost, [50, 120], 1, 'Booked: 120 Each'],
    ['not taken for booked when it is refused', refused, [50], 0, 'The dock is closed'],
    ['not taken for booked when it never arrives', offline, [50], 0, 'No answer from the server'],
  ])('one is %s after a colleague has received on the line', async (_, fault, isIn, labels, told) => {
    const talk = await atLine('R1001', 'A-10442');
    // This pallet is in before the post, so the history read right ahead of it already has it.
    // What is new afterwards can then only be the operator's own, and the outcome is told for
    // certain in all three cases.
    receiveToo(talk, 50);
    talk.fail(CONFIRM, fault);
    await talk.answer(containersOf(120));
    expect([received(talk), talk.prints.flat()]).toEqual([isIn, newest(talk, labels)]);
    expect(talk.toasts).toEqual([expect.stringContaining(told)]);
  });
});

it('labels and names the goods that complete a line, although the reply gets lost', async () => {
  const talk = await atLine('R1002', 'D-40007');
  talk.fail(CONFIRM, { cut: 'after' });
  await talk.answer(containersOf(50));
  // The 50 leave nothing open on the receipt, so there is no further page of the line on which the
  // goods could be named. Label and message have to come on the way out.
  expect(talk.screen?.step).toBe('Receiving_3_1');
  expect([talk.prints, talk.toasts]).toEqual([
    [newest(talk, 1)],
    [`Booked: 50 Each, Green tea, ${newest(talk, 1)}`],
  ]);
});

it.each<[string, (talk: WarehouseTalk) => unknown]>([
  ['to the lines of its receipt', () => undefined],
  ['to it, in a dead spot before', talk => talk.fail(RECEIPT, { cut: 'before' })],
])(
  'names and labels the goods that have completed a line unseen when he comes back %s',
  async (_, goWrong) => {
    const talk = await atLine('R1002', 'D-40007');
    talk.fail(CONFIRM, { cut: 'after' });
    // The read after the booking fails, so the operator leaves a line that is complete without his
    // knowing it.
    loseHistoryAfter(talk, 1);
    await talk.answer(containersOf(50));
    goWrong(talk);
    await talk.back();
    // If the lines are on the screen, choosing the line again brings the message. In the other
    // case there is nothing to choose, and the message must have come by itself.
    if (talk.screen!.body['receiptDetailList']) await talk.pickLine('D-40007');
    expect(talk.toasts.at(-1)).toBe(`Booked: 50 Each, Green tea, ${newest(talk, 1)}`);
    expect(talk.prints).toEqual([newest(talk, 1)]);
  },
);

describe('what is in gets its label, and only one,', () => {
  const RECEIVING = 'OrlendReceivingNextHandset.KVR.flow:Receiving';
  const CANCEL = 'OrlendReceivingNextHandset.KVR.flow:ReceivingContainerCancel';

  // Starts a flow anew within the same session, so what an earlier run left unsettled is still
  // there for this one to deal with.
  async function openCod(talk: WarehouseTalk, flow: string): Promise<void> {
    await talk.start(flow);
    await talk.answer({ code: 'R1001' });
    await talk.pickLine('A-10442');
  }

  it.each([
    ['while the second pallet is booked', CONFIRM],
    ['right after that', LINE],
  ])('when the operator goes back %s', async (_, path) => {
    const talk = await atLine('R1001', 'A-10442');
    talk.fail(path, {});
    // Going back does not call off what is under way. The message names 120 of the three 60s, so
    // the third was no longer sent, and each of the other two has exactly one label.
    talk.fail(path, { wait: pause(5000) });
    await talk.answer(containersOf(60, 60, 60));
    await talk.back();
    await talk.settle(5000);
    expect(talk.toasts.at(-1)).toContain('Booked: 120 Each');
    await talk.pickLine('A-10442');
    expect(talk.prints.flat()).toEqual(newest(talk, 2));
  });

  it.each([RECEIVING, 'OrlendReceivingNextHandset.KVR.flow:ReceivingContainerPrint', CANCEL])(
    'when it has come to light in another run: %s',
    async flow => {
      const talk = await atLine('R1001', 'A-10442');
      talk.fail(CONFIRM, { cut: 'after' });
      // Cuts the read after the booking and the one on going back, which is why no label is out by
      // then. Whichever flow opens the line next must book it as known and print.
      loseHistoryAfter(talk, 1, 2);
      await talk.answer(containersOf(120));
      await talk.back();
      expect(talk.prints).toEqual([]);
      await talk.back();
      await openCod(talk, flow);
      expect(talk.toasts.at(-1)).toContain('Booked: 120 Each');
      // Opening the line once more must not print a second label for the pallet that was settled
      // in the run before.
      await openCod(talk, RECEIVING);
      expect(talk.prints).toEqual([newest(talk, 1)]);
    },
  );

  it('before its check-in can be cancelled, however late the reply comes', async () => {
    const talk = await atLine('R1001', 'A-10442');
    talk.fail(CONFIRM, { wait: pause(5000) });
    await talk.answer(containersOf(120));
    await openCod(talk, CANCEL);
    // The booking is still open, so the cancel flow has no list on its screen yet: it settles the
    // line before it reads the containers. Once the reply is in, the container is listed and its
    // label already printed.
    expect([talk.screen!.body['listData'], talk.prints]).toEqual([undefined, []]);
    await talk.settle(5000);
    expect([talk.screen!.body['listData'].length, talk.prints]).toEqual([1, [newest(talk, 1)]]);
  });

  it('when the network goes with the second pallet, at the first check-in since the start', async () => {
    const talk = await atLine('R1001', 'A-10442');
    // Set after the line was opened, by which time the label file has been fetched. From here on
    // it cannot be loaded, so the label has to come from the kept template.
    vi.spyOn(talk.flowService, 'loadResource').mockRejectedValue(new Error('Out of reach'));
    talk.fail(CONFIRM, {});
    talk.fail(CONFIRM, { cut: 'after' });
    loseHistoryAfter(talk, 2, 9);
    await talk.answer(containersOf(120, 120));
    // Both pallets are in, but only the first is known to be; the second stays in doubt through
    // nine failed reads and gets no label yet.
    expect([received(talk), talk.prints]).toEqual([[120, 120], [newest(talk, 2).slice(0, 1)]]);
  });

  it('when the label file has not come with the line, which waits for nothing', async () => {
    const talk = new WarehouseTalk('W1');
    const loadResource = vi.spyOn(talk.flowService, 'loadResource');
    // The first loading of the file never ends. The page of the line must come up all the same,
    // and the check-in must get the file by another attempt instead of waiting for this one.
    loadResource.mockReturnValueOnce(new Promise(() => undefined));
    await openCod(talk, RECEIVING);
    await talk.answer(containersOf(120));
    expect([received(talk), talk.prints]).toEqual([[120], [newest(talk, 1)]]);
  });

  it('when a second try has found it and the operator does not wait for the next page', async () => {
    const talk = await atLine('R1001', 'A-10442');
    talk.fail(CONFIRM, { cut: 'after' });
    loseHistoryAfter(talk, 1);
    await talk.answer(containersOf(120));
    talk.fail(HISTORY, {});
    // The first read of this answer finds the pallet and the second, held up here, belongs to the
    // next page. The label must not depend on that second read, as the operator leaves before it
    // is done.
    talk.fail(HISTORY, { wait: pause(5000) });
    await talk.answer(containersOf(120));
    await talk.back();
    expect(talk.prints).toEqual([newest(talk, 1)]);
  });
});

it('shows no history of the line before when the server answers with none', async () => {
  const talk = await atLine('R1001', 'C-30015');
  await talk.back();
  // The server answers with success and null in place of a list. The containers of C-30015, shown
  // a moment ago, must not stay in the payload.
  talk.fail(HISTORY, { answer: { body: { code: 0, data: null } } });
  await talk.pickLine('A-10442');
  expect(shown(talk)).toEqual([300, 0]);
});

it.each(['generateReceivingZebraLabelContent', 'printZebraLabel'])(
  'tells that the labels did not print, and lets nobody receive the goods again for it: %s',
  async step => {
    const talk = await atLine('R1001', 'A-10442', {
      [`OrlendReceivingNextHandset.KVR.service:${step}`]: new Error('Out of reach'),
    });
    await talk.answer(containersOf(60, 60));
    expect(talk.toasts).toEqual([
      expect.stringMatching(/^Booked: 120 Each/),
      'No label was printed: Out of reach',
    ]);
    // The goods are in although the labels are not: 300 - 120 = 180 open and two containers in the
    // history. The booking is therefore told first and the print failure after it.
    expect(shown(talk)).toEqual([180, 2]);
  },
);

it('tells that no label was printed also when the operator does not wait for the printer', async () => {
  const talk = await atLine('R1001', 'A-10442', {
    'OrlendReceivingNextHandset.KVR.service:printZebraLabel': async () => {
      await pause(5000);
      throw new Error('Out of paper');
    },
  });
  await talk.answer(containersOf(120));
  // He leaves while the print is still running, so the failure arrives when the page is gone and
  // still has to reach him.
  await talk.back();
  await talk.settle(5000);
  expect(talk.toasts.at(-1)).toBe('No label was printed: Out of paper');
});

it('names a long row of containers by its first and its last', async () => {
  const talk = await atLine('R1001', 'A-10442', {
    'OrlendReceivingNextHandset.KVR.service:printZebraLabel': new Error('Out of paper'),
  });
  await talk.answer(containersOf(50, 50, 50, 50));
  const [first, , , last] = newest(talk, 4);
  // Of four containers the message gives the total of 200 and two codes, the first and the last in
  // the order of booking.
  expect(talk.toasts[0]).toBe(`Booked: 200 Each, Cod fillet 5 kg, ${first} … ${last}`);
});

// The line has 160 open and 80 + 80 + 10 makes 170. Without the permission the whole answer is
// turned down before the first post, so not even the two that would fit are booked.
it.each([
  [0, ['Quantity is above the upper limit'], []],
  [1, [], [80, 80, 10]],
])(
  'takes more than is open only where the preference allows it, and else no part of it: %s',
  async (allowOverReceiving, toasts, isIn) => {
    const talk = await atLineWithQuickPutaway('H-70002', ({ warehouse }) => {
      Object.assign(warehouse.receiving.preferences[0], { allowOverReceiving });
    });
    await talk.answer(containersOf(80, 80, 10));
    expect([talk.toasts, received(talk)]).toEqual([toasts, isIn]);
  },
);

it('takes more than is open also where the server counts on below zero', async () => {
  const talk = await atLineWithQuickPutaway('H-70002', ({ warehouse: { receiving } }) => {
    Object.assign(receiving.preferences[0], { allowOverReceiving: 1 });
    // Here openQty is calculated from the totals and drops below zero: 160 - 240 = -80 after three
    // pallets. The page has to show 0 then and still take the fourth.
    for (const line of receiving.lines)
      Object.defineProperty(line, 'openQty', { get: () => line.totalQty - line.receivedQty });
  });
  talk.fail(CONFIRM, { times: 3 });
  talk.fail(CONFIRM, { refuse: 'The dock is closed' });
  await talk.answer(containersOf(80, 80, 80, 80));
  expect(shown(talk)[0]).toBe(0);
  await talk.back();
  await talk.pickLine('H-70002');
  expect(shown(talk)[0]).toBe(0);
  await talk.answer(containersOf(80));
  expect(received(talk)).toEqual([80, 80, 80, 80]);
});

describe('the third of three pallets where two are open, and more may come,', () => {
  // Two pallets of 80 fill the 160 of the line, so the first two posts pass and the fault strikes
  // the third, which goes beyond what is open. Values in line replace fields of the warehouse's
  // line before the start.
  async function atLineOfTwo(fault: Fault, line: object = {}) {
    const talk = await atLineWithQuickPutaway('H-70002', ({ warehouse: { receiving } }) => {
      Object.assign(receiving.preferences[0], { allowOverReceiving: 1 });
      Object.assign(
        receiving.lines.find(({ itemCode }) => itemCode === 'H-70002')!,
        line,
      );
    });
    talk.fail(CONFIRM, { times: 2 });
    talk.fail(CONFIRM, fault);
    return talk;
  }

  it('can be entered again after a refusal, a label from the history in between, and closes the line', async () => {
    const talk = await atLineOfTwo({ refuse: 'The dock is closed' });
    await talk.answer(containersOf(80, 80, 80));
    // Nothing is open any more, yet the page stays up because a pallet that was entered has not
    // come in. Neither the print nor a second refusal may end that; the booking that succeeds
    // does.
    expect([talk.screen!.step, shown(talk)]).toEqual(['Receiving_3_4_4_4', [0, 2]]);
    await talk.answer({ operation: 'PRINT', receiptContainerListToPrint: [] });
    talk.fail(CONFIRM, { refuse: 'The dock is closed' });
    await talk.answer(containersOf(80));
    expect(talk.keepsEntries).toBe(true);
    await talk.answer(containersOf(80));
    expect([received(talk), talk.screen!.step]).toEqual([[80, 80, 80], 'Receiving_3_4_2']);
  });

  it('can be entered when he comes back to its line, though all of the receipt is in', async () => {
    const talk = await atLineOfTwo({ refuse: 'The dock is closed' });
    await talk.answer(containersOf(80, 80, 80));
    const other = talk.warehouse.receiving.lines.find(({ itemCode }) => itemCode === 'H-70001')!;
    // Completes the other line too, so by quantity the whole receipt is done. It must still open
    // for the pallet that was refused, while H-70001 is turned away as received.
    other.receivedQty = other.totalQty;
    await talk.back();
    await talk.pickLine('H-70001');
    expect([talk.screen!.step, talk.toasts.at(-1)]).toEqual(['Receiving_3_4_2', 'All of this is received']);
    await talk.back();
    await talk.answer({ code: 'R2001' });
    await talk.pickLine('H-70002');
    await talk.answer(containersOf(80));
    expect([received(talk), talk.screen!.step]).toEqual([[80, 80, 80], 'Receiving_3_1']);
  });

  it('keeps its serial numbers after a refusal', async () => {
    const talk = await atLineOfTwo({ refuse: 'The dock is closed' }, { totalQty: 2, trackSerialNum: 1 });
    await talk.answer(containersOf(1, 1, 1));
    // S3 is given twice because its first post is refused and the page for the numbers comes back.
    // The second try books it, making three containers of one piece each.
    for (const number of ['S1', 'S2', 'S3', 'S3']) await talk.answer([number]);
    expect([received(talk), talk.toasts]).toEqual([[1, 1, 1], ['The dock is closed']]);
    expect(talk.screen!.step).toBe('Receiving_3_4_2');
  });

  it('is not asked for again once it has come to light, and has its label', async () => {
    const talk = await atLineOfTwo({ cut: 'after' });
    // The reads before the three posts pass and a single one after the last is cut. The next read
    // finds the third pallet, so the line closes and all three have labels.
    loseHistoryAfter(talk, 3);
    await talk.answer(containersOf(80, 80, 80));
    expect([received(talk), talk.prints.flat().length]).toEqual([[80, 80, 80], 3]);
    expect([talk.screen!.step, talk.toasts.at(-1)]).toEqual([
      'Receiving_3_4_2',
      expect.stringContaining(newest(talk, 1)[0]),
    ]);
  });

  it.each([70, 90])(
    'is not asked for again where he has corrected its 80, which are in, to %s',
    async corrected => {
      const talk = await atLineOfTwo({ cut: 'after' });
      await talk.answer(containersOf(40, 40));
      // The read before the post of the 80 passes and the one after it fails, so the page returns
      // with the pallet in doubt. Since 40 + 40 + 80 fills the line, a corrected figure must not
      // be booked on top.
      loseHistoryAfter(talk, 1);
      await talk.answer(containersOf(80));
      expect(talk.screen!.step).toBe('Receiving_3_4_4_4');
      await talk.answer(containersOf(corrected));
      expect(received(talk)).toEqual([40, 40, 80]);
      expect([talk.screen!.step, talk.toasts.at(-1)]).toEqual([
        'Receiving_3_4_2',
        expect.stringContaining('Already booked: 80 Each'),
      ]);
    },
  );

  it('is not asked for again where he has entered it anew, not knowing that it was in', async () => {
    const talk = await atLineOfTwo({ cut: 'after' });
    // Two reads fail after the third post, enough for the page to come up without the pallet being
    // found. The 80 entered anew are recognized as that one, and no fourth container appears.
    loseHistoryAfter(talk, 3, 2);
    await talk.answer(containersOf(80, 80, 80));
    expect(talk.screen!.step).toBe('Receiving_3_4_4_4');
    await talk.answer(containersOf(80));
    expect([received(talk), talk.screen!.step, talk.toasts.at(-1)]).toEqual([
      [80, 80, 80],
      'Receiving_3_4_2',
      expect.stringContaining('Already booked: 80 Each'),
    ]);
  });

  it('is not taken for one of another lot, which is still to come', async () => {
    const talk = await atLineOfTwo({ cut: 'after' });
    loseHistoryAfter(talk, 3, 2);
    await talk.answer(containersOf(80, 80, 80));
    const [other] = containersOf(80).receiptContainerListToReceive;
    // The lot differs, so this pallet cannot be the doubtful one. It is answered twice and ends up
    // booked once, behind the three of L1.
    const ofOtherLot = () => talk.answer({ receiptContainerListToReceive: [{ ...other, lot: 'L2' }] });
    await ofOtherLot();
    await ofOtherLot();
    expect(talk.warehouse.receiving.containers.slice(-4).map(({ lot }) => lot)).toEqual([
      ...['L1', 'L1', 'L1'],
      'L2',
    ]);
  });

  it('can still be entered after it was taken for the one before, of which nobody knew', async () => {
    const talk = await atLineOfTwo({ cut: 'after' });
    loseHistoryAfter(talk, 3, 2);
    // The third post gets lost, so the fourth pallet is not sent. The next 80 are matched with the
    // third, and the page has to stay up because one of the entered pallets is still not in.
    await talk.answer(containersOf(40, 40, 80, 80));
    await talk.answer(containersOf(80));
    expect([talk.screen!.step, talk.toasts.at(-1)]).toEqual([
      'Receiving_3_4_4_4',
      expect.stringContaining('Already booked: 80 Each'),
    ]);
    await talk.answer(containersOf(80));
    expect([received(talk), talk.screen!.step]).toEqual([[40, 40, 80, 80], 'Receiving_3_4_2']);
  });
});

it('finds the label of a lost reply also where the server does not tell what is open', async () => {
  const talk = await atLine('R1001', 'A-10442');
  // A different path from LINE, although it ends alike. With it answering 404 throughout, the lost
  // booking has to be found by other means, and the label still comes.
  talk.fail('/wms/vk/checkIn/getReceiptDetail', { answer: { status: 404 }, times: 9 });
  talk.fail(CONFIRM, { cut: 'after' });
  await talk.answer(containersOf(120));
  expect(talk.prints).toEqual([newest(talk, 1)]);
});

it.each(['as the demo server writes them', 'with figures as text'] as const)(
  'takes the last of goods that are weighed, however the server calculates: records %s',
  async shape => {
    const talk = await atLine('R1001', 'A-10443');
    talk.shape = recordShapes[shape];
    const line = talk.warehouse.receiving.lines.find(({ itemCode }) => itemCode === 'A-10443')!;
    line.totalQty = 12.5;
    talk.fail(LINE, {});
    // The server's figure comes from 12.5 - (4.1 + 4.2), which in binary fractions may differ from
    // 4.2 by a hair. The last 4.2 must count as fitting and not as too much, with figures sent as
    // numbers or as text.
    talk.fail(LINE, { answer: { body: { ...line, openQty: 12.5 - (4.1 + 4.2) } } });
    for (const kilos of [4.1, 4.2, 4.2]) await talk.answer(containersOf(kilos));
    expect([received(talk), talk.toasts]).toEqual([[4.1, 4.2, 4.2], []]);
  },
);

describe('goods with serial numbers', () => {
  const numbered = (...numbers: string[]) => numbers;

  it('are asked for the numbers of each container, which go with no other', async () => {
    const talk = await atLine('R1001', 'E-50001');
    await talk.answer(containersOf(2, 1));
    // The total asks for the numbers of one container at a time, here 2 and then 1. They are
    // booked in the order scanned, S2 before S1.
    expect(talk.screen).toMatchObject({
      step: 'Receiving_3_4_4_5_2_4_1',
      body: { warehouseCode: 'W1', companyCode: 'GREEN', itemCode: 'E-50001', total: 2 },
    });
    await talk.answer(numbered('S2', 'S1'));
    expect(talk.screen?.body['total']).toBe(1);
    await talk.answer(numbered('S3'));
    expect(talk.warehouse.receiving.containers.slice(-2).map(({ serialNumbers }) => serialNumbers)).toEqual([
      ['S2', 'S1'],
      ['S3'],
    ]);
    expect(shown(talk)).toEqual([2, 3]);
  });

  it('that are refused can be numbered again', async () => {
    const talk = await atLine('R1001', 'E-50001');
    await talk.answer(containersOf(1, 1));
    for (const [index, number] of ['TL-0003', 'TL-0004'].entries()) {
      await talk.answer(numbered('TL-0001'));
      // Each refusal adds a toast and no container, so in both rounds there is one toast more than
      // there are containers in. The labels wait until both are booked and go out together.
      expect([talk.toasts.length, received(talk).length]).toEqual([index + 1, index]);
      await talk.answer(numbered(number));
    }
    expect([received(talk), talk.prints]).toEqual([[1, 1], [newest(talk, 2)]]);
  });

  it.each<[string, number[], string[][], shown: [number, number], labels: number]>([
    ['all of them', [5], [['S1', 'S2', 'S3', 'S4', 'S5']], [3, 1], 0],
    ['the second container', [1, 4], [['S1'], ['S2', 'S3', 'S4', 'S5']], [2, 2], 1],
  ])(
    'lead back to the quantity once a colleague has left too few for %s',
    async (_, quantities, numbers, page, labels) => {
      const talk = await atLine('R1001', 'E-50001');
      await talk.answer(containersOf(...quantities));
      for (const scanned of numbers.slice(0, -1)) await talk.answer(scanned);
      // Takes two pieces away just before the last numbers are sent. Of 5 open 3 are left for the
      // container of 5; in the second case 5 - 1 - 2 leaves 2 for the container of 4, while the
      // first one stays booked and labelled.
      talk.warehouse.receiving.lines.find(({ itemCode }) => itemCode === 'E-50001')!.receivedQty += 2;
      await talk.answer(numbers.at(-1));
      expect(talk.toasts).toContainEqual(expect.stringMatching(/^Only \d Each of these goods are left/));
      expect([talk.screen!.step, shown(talk)]).toEqual(['Receiving_3_4_4_4', page]);
      expect(talk.prints.flat()).toHaveLength(labels);
    },
  );

  it('stand in the history, with their label, when the operator goes back before the next container', async () => {
    const talk = await atLine('R1001', 'E-50001');
    await talk.answer(containersOf(2, 1));
    await talk.answer(numbered('S1', 'S2'));
    await talk.back();
    // The first container is in, so 5 - 2 leaves 3 open and the history grows from one to two.
    // Going back gives up the second container, but not the label of the first.
    expect([shown(talk), talk.prints]).toEqual([[3, 2], [newest(talk, 1)]]);
  });

  it('show up before more is received when the operator went back while the server was still at work', async () => {
    const talk = await atLine('R1001', 'E-50001');
    await talk.answer(containersOf(2));
    talk.fail(CONFIRM, { wait: pause(5000) });
    await talk.answer(numbered('S1', 'S2'));
    await talk.back();
    // The booking is not finished on the server, so the page still shows the old 5 and 1. The next
    // entries must wait for its outcome: the first 2 turn out to be in, and the second container
    // is not booked.
    expect(shown(talk)).toEqual([5, 1]);
    await talk.answer(containersOf(2));
    await talk.answer(numbered('S3', 'S4'));
    await talk.settle(5000);
    expect([received(talk), shown(talk)]).toEqual([[2], [3, 2]]);
    expect(talk.toasts).toContainEqual(expect.stringContaining('Already booked: 2 Each'));
  });
});

describe('goods that go straight to their place', () => {
  it('are put away one container after the other, without labels', async () => {
    const talk = await atLineWithQuickPutaway();
    await talk.answer(containersOf(50, 30));
    // The pages for putaway follow once both containers are in, and the first to be put away is
    // the first received. Its 50 are offered as 1 pallet, the 30 of the next as 3 cases.
    expect(talk.screen).toMatchObject({
      step: 'Receiving_3_4_4_5_3_1_3',
      body: {
        LPN: talk.warehouse.receiving.containers.at(-2)!.containerCode,
        lot: 'L1',
        quantity: 1,
        uomName: 'PL',
      },
    });
    await putAway(talk, 1, 'PL');
    expect(talk.screen?.body).toMatchObject({ quantity: 3, uomName: 'CS' });
    await putAway(talk, 3, 'CS');
    expect(talk.warehouse.receiving.containers.map(({ status }) => status)).toEqual([900, 900]);
    expect(talk.prints).toEqual([]);
    expect(shown(talk)).toEqual([40, 2]);
  });

  it('go on with the next container when a colleague has put one away', async () => {
    const talk = await atLineWithQuickPutaway();
    await talk.answer(containersOf(50, 30));
    // The container is done before the operator answers for it. His putaway brings one toast and
    // then moves on to the next container instead of stopping there.
    talk.warehouse.receiving.containers.at(-2)!.status = 900;
    await putAway(talk, 1, 'PL');
    expect(talk.toasts).toHaveLength(1);
    expect(talk.screen?.body).toMatchObject({ quantity: 3, uomName: 'CS' });
    await putAway(talk, 3, 'CS');
    expect(talk.warehouse.receiving.containers.map(({ status }) => status)).toEqual([900, 900]);
  });

  it('of another company get their labels', async () => {
    const talk = await atLineWithQuickPutaway('H-70002');
    await talk.answer(containersOf(80));
    expect([talk.prints.length, shown(talk)]).toEqual([1, [80, 1]]);
  });

  it('are neither received nor put away again when the operator goes back to the serial numbers', async () => {
    const talk = await atLineWithQuickPutaway('H-70001', ({ warehouse }) => {
      warehouse.receiving.lines.find(({ itemCode }) => itemCode === 'H-70001')!.trackSerialNum = 1;
    });
    await talk.answer(containersOf(1, 1));
    await talk.answer(['S1']);
    await talk.answer(['S2']);
    await putAway(talk, 1);
    await talk.back();
    expect(talk.screen?.step).toBe('Receiving_3_4_4_5_2_4_1');
    talk.takeRequests();
    await talk.answer(['S2']);
    await putAway(talk, 1);
    // No confirm is among the requests: the container numbered S2 is already in and is not
    // received again. The single quickPutaway is for the second container, as the first was put
    // away before he went back.
    expect(talk.takeRequests()).toEqual(['container', 'quickPutaway', 'container']);
    expect(talk.warehouse.receiving.containers.map(({ status }) => status)).toEqual([900, 900]);
  });

  it('leave their container once when the reply gets lost', async () => {
    const talk = await atLineWithQuickPutaway();
    await talk.answer(containersOf(50));
    // Takes 20 of the 50 away and loses the reply, and the look-up that would settle it is cut as
    // well. The same page returns, and the repeated 20 must not be taken off again: 30 remain.
    talk.fail(`${PUTAWAY}Short`, { cut: 'after' });
    talk.fail('/wms/vk/putaway/getReceiptContainerByLpn', { cut: 'before' });
    await putAway(talk, 20);
    expect(talk.screen?.step).toBe('Receiving_3_4_4_5_3_1_3');
    await putAway(talk, 20);
    expect([received(talk), shown(talk)]).toEqual([[30], [70, 1]]);
  });

  // The last column is the whole cases on the label of the second container, which holds 30, or 3
  // cases of 10. After 10 are put away it must say 2, and when nothing stays at the dock there is
  // no label.
  it.each<[string, (talk: WarehouseTalk) => Promise<unknown>, labels: number[]]>([
    ['is put away whole', talk => putAway(talk, 30), []],
    ['is put away in part', talk => putAway(talk, 10), [2]],
    ['waits as the operator goes back', talk => talk.back(), [3]],
    ['waits as he goes home', async talk => talk.flowService.exitFlow(), [3]],
    [
      'may not be put away',
      async talk => {
        talk.fail(PUTAWAY, { refuse: 'The aisle is closed' });
        await putAway(talk, 30);
        await talk.back();
      },
      [3],
    ],
    [
      'was put away by a colleague',
      async talk => {
        talk.warehouse.receiving.containers.at(-1)!.status = 900;
        await putAway(talk, 30);
      },
      [],
    ],
    [
      'was put away in part, as nobody could say at first',
      async talk => {
        talk.fail(`${PUTAWAY}Short`, { cut: 'after' });
        talk.fail('/wms/vk/putaway/getReceiptContainerByLpn', { cut: 'before' });
        await putAway(talk, 10);
        await putAway(talk, 30);
      },
      [2],
    ],
  ])('get a label for what stays at the dock, and only one: the second %s', async (_, goOn, cases) => {
    const talk = await atLineWithQuickPutaway();
    await talk.answer(containersOf(50, 30));
    await putAway(talk, 50);
    await goOn(talk);
    // One more step back, so that a label that falls due on leaving the work has been printed
    // before the count.
    await talk.back();
    expect(talk.prints).toEqual(cases.map(() => newest(talk, 1)));
    expect(labelledCases(talk)).toEqual(cases);
  });

  it('get their labels when the rest is refused', async () => {
    const talk = await atLineWithQuickPutaway();
    talk.fail(CONFIRM, {});
    talk.fail(CONFIRM, { refuse: 'The dock is closed' });
    await talk.answer(containersOf(50, 30));
    // With the second post refused the first container gets a label in place of its putaway, and
    // 120 - 50 leaves 70 open.
    expect([shown(talk), talk.prints]).toEqual([[70, 1], [newest(talk, 1)]]);
  });

  it('get their label when they come to light late', async () => {
    const talk = await atLineWithQuickPutaway();
    talk.fail(CONFIRM, { cut: 'after' });
    loseHistoryAfter(talk, 1);
    await talk.answer(containersOf(50));
    await talk.back();
    // The booking is found when the line is opened again. The container is then labelled like
    // goods that stay at the dock, although its company has its goods put away at once.
    await talk.pickLine('H-70001');
    expect([shown(talk), talk.prints]).toEqual([[70, 1], [newest(talk, 1)]]);
  });
});
