/*
 * Plays a handset user who leaves a page with Back, or whose booking comes in late, and checks the
 * list that he then sees. The talks drive the screens, while the tests change the warehouse's
 * records directly, as a colleague's work would. A fault set with talk.fail cuts or delays the
 * answer of one path, so it has to be set before the step that sends the request. Besides the
 * quantities, the tests follow cameFrom, the object in which a list notes how it was left, and
 * compare it by identity to tell a kept place from a fresh one.
 */
import { TestBed } from '@angular/core/testing';
import { Dialogs } from '@core/dialogs/dialogs';
import { pause } from '@core/events/timing';
import { PageService } from '@core/pages/page-service';
import { PickingTalk } from '@testing/picking-talk';
import { TaskTalk } from '@testing/task-talk';
import { WarehouseTalk } from '@testing/warehouse-talk';
import type { Fault } from '../../demo/faults';

const LINES = '/wms/vk/pick/getTaskByTaskCode';
const COD = 'Cod fillet 5 kg';

/**
 * Renders rows as "25 T-200", so that one comparison covers quantity, item and order.
 */
const left = ({ rows }: TaskTalk) => rows.map(({ itemCode, fromQty }) => `${fromQty} ${itemCode}`);

/** One line is on screen while a colleague takes others. */
async function atVerification() {
  // T-200 is the line with 25 open. The tests below count on its page being open and on nothing
  // being booked yet.
  const talk = await new TaskTalk().begin('Picking', 'By task', 'PK1001');
  await talk.tap('T-200');
  return talk;
}

describe('Back leads to a list that shows, after one request, what a colleague has left', () => {
  // The work is spread into begin; the task names the record that the colleague changes. With a
  // cart the two differ: CART01 is entered, but the line belongs to PK3001.
  it.each<
    [work: [flow: string, preference: string, code: string], task: string, item: string, list: string[]]
  >([
    [['Picking', 'By task', 'PK1001'], 'PK1001', 'T-200', ['1 T-100', '25 T-200', '8 T-300']],
    [['Picking', 'Distribute', 'PK2001'], 'PK2001', 'T-200', ['4 T-100', '4 T-200']],
    [['Picking', 'By cart', 'CART01'], 'PK3001', 'T-200', ['8 T-100', '10 T-200']],
    [['Putaway', 'By task', 'PA4001'], 'PA4001', 'T-100', ['1 T-100', '20 T-300']],
    [['Putaway', 'By cart', 'CART02'], 'PA4101', 'T-200', ['7 T-100', '10 T-200']],
    [['Replenishment', 'Relay', 'RP6001'], 'RP6001', 'T-100', ['1 T-100']],
  ])('%j', async (work, task, item, list) => {
    const talk = await new TaskTalk().begin(...work);
    await talk.tap(item);
    // The colleague leaves 1 on the first line of the task. On a cart, lines of one item are added
    // up: T-100 on CART01 has 5 and 7, so 1 and 7 make the expected 8.
    talk.line(task).fromQty = 1;
    // Empties the record of requests, so that the count below covers Back alone and not the way to
    // this page.
    talk.takeRequests();
    await talk.back();
    expect([left(talk), talk.takeRequests().length, talk.toasts]).toEqual([list, 1, []]);
  });

  it.each([
    ['ReplenishmentPutaway', [{ code: 'RP5002' }]],
    ['ReplenishmentPutawayByTaskCode', { taskCode: 'RP5002' }],
  ])('%s', async (flow, work) => {
    const talk = await new TaskTalk().begin(flow, 'Pick and put away');
    await talk.answer(work);
    await talk.tap('T-100');
    // Changed on the warehouse's record after the page was opened, so the 5 can reach the rows
    // only by a new reading.
    talk.line('RP5002').toQty = 5;
    await talk.back();
    expect(talk.rows).toMatchObject([{ toQty: 5 }]);
  });

  it('shipment picking', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByOrder', 5001, 'S1001', COD);
    Object.assign(talk.detailsOf('S1001')[0], { fromQty: 0, status: 900 });
    await talk.back();
    expect([talk.groups, talk.toasts]).toEqual([[`${COD}: 1CS`, 'Salmon side: 7EA'], []]);
  });
});

describe('Back leads to the lines of a receipt as they are', () => {
  const goods = { quantity: 12, uom: 1, lot: 'L1', inventoryStatus: 'GOOD' };
  const isPeas = ({ itemCode }: { itemCode: string }) => itemCode === 'C-30015';

  interface Way {
    post: string;
    /** What he reports on the page of a line, and what that adds to its open quantity. */
    report(talk: WarehouseTalk): unknown;
    /**
     * Signed as the open quantity sees it: receiving 12 lowers it by 12, cancelling a container of
     * 200 gives 200 back.
     */
    change: number;
  }

  const ways: Record<string, Way> = {
    'OrlendReceivingNextHandset.KVR.flow:Receiving': {
      post: '/wms/vk/checkIn/confirm',
      report: () => ({ receiptContainerListToReceive: [{ ...goods, order: 1 }] }),
      change: -12,
    },
    'VelkorNextHandset.KVR.flow:Receiving': {
      post: '/wms/vk/checkIn/confirm',
      report: () => goods,
      change: -12,
    },
    'OrlendReceivingNextHandset.KVR.flow:ReceivingContainerCancel': {
      post: '/wms/vk/receiving/cancelCheckIn',
      report: ({ screen }) => screen!.body['listData'].slice(0, 1),
      change: 200,
    },
  };

  it.each(Object.entries(ways))('%s', async (flow, { post, report, change }) => {
    const talk = new WarehouseTalk('W1', { 'Runtime.pub.art.service:showBasicConfirm': true });
    // Looks the line up on the current screen at every call, since a renewed list may bring new
    // objects.
    const listed = () => talk.screen!.body['receiptDetailList'].find(isPeas).openQty;
    const line = talk.warehouse.receiving.lines.find(isPeas)!;
    await talk.start(flow);
    await talk.answer({ code: 'R1001' });
    const before = listed();

    await talk.pickLine('C-30015');
    // The colleague receives one piece while the page of the line is open, which takes 1 off the
    // open quantity.
    line.receivedQty += 1;
    // Holds the answer to the booking for 1000 ms, so that Back comes while it is still under way.
    talk.fail(post, { wait: pause(1000) });
    await talk.answer(report(talk));
    await talk.back();
    // The list has to count his own report before its answer is in. For a receipt of 12 that is 1
    // less for the colleague and 12 less for him, 13 below the start.
    expect(listed()).toBe(before - 1 + change);
    // A second piece, received after Back. It shows up only if the list is read again once the
    // booking is answered, which makes the difference 14 for a receipt of 12.
    line.receivedQty += 1;
    // Closed for a moment, the screen would lose the scan that arrives.
    const closes = vi.spyOn(TestBed.inject(Dialogs), 'showLoading');
    await talk.settle(1000);
    expect(closes).not.toHaveBeenCalled();
    expect([listed(), talk.toasts]).toEqual([
      before - 2 + change,
      [expect.stringMatching(/^(Booked|Check-in cancelled): \d/)],
    ]);
  });
});

// Follows one cameFrom object: it keeps its view while he goes between list and line, is the same
// object but without the view when he comes back by way of the tasks, and is replaced once a line
// is booked.
it('a list begins where he has left it, and afresh once the work is done', async () => {
  const talk = await atVerification();
  await talk.back();
  // The list writes there how it was left.
  const cameFrom = Object.assign(talk.cameFrom!, { view: 'filtered' });
  await talk.tap('T-100');
  await talk.back();
  expect(talk.cameFrom).toEqual({ view: 'filtered' });
  await talk.back();
  await talk.answer([{ code: 'PK1001' }]);
  expect(talk.cameFrom).toBe(cameFrom);
  // The identity check above holds for a changed object too, so the cleared view is checked
  // separately.
  expect(cameFrom.view).toBeUndefined();
  await talk.tap('T-200');
  await talk.answer({ quantity: 25 });
  expect([talk.rows.length, talk.cameFrom === cameFrom]).toEqual([2, false]);
});

/**
 * Hands the talk back with its own type, so that a row of the table can create and start it in one
 * expression.
 */
const started = async <Talk extends WarehouseTalk>(talk: Talk, flow: string) => {
  await talk.start(flow);
  return talk;
};

// Each row gives three ways into a list: one, the same again, and another. In the task row the
// second way has the same id and code but one location less, so a place that hung on the whole
// record would be lost.
it.each<[string, () => Promise<WarehouseTalk>, ways: unknown[][]]>([
  [
    'company',
    () => started(new PickingTalk(), 'OrlendReceivingNextHandset.KVR.flow:RZNPicking'),
    ['FJORD', 'FJORD', 'GREEN'].map(value => [[{ value }], [{ value: 'ByOrder' }]]),
  ],
  [
    'receipt',
    () => started(new WarehouseTalk('W1'), 'VelkorNextHandset.KVR.flow:Receiving'),
    ['R1001', 'R1001', 'R1002'].map(code => [{ code }]),
  ],
  [
    'task, be it half done by now',
    () => new TaskTalk().begin('Picking', 'By task'),
    [
      [[{ id: 1, code: 'PK1001', fromLoc: 'A-02-01,A-02-02' }]],
      [[{ id: 1, code: 'PK1001', fromLoc: 'A-02-02' }]],
      [[{ id: 2, code: 'PK1002', fromLoc: 'A-02-03' }]],
    ],
  ],
])('a list keeps its place behind the same %s alone', async (_, begin, ways) => {
  const talk = await begin();
  const lists = [];
  for (const choices of ways) {
    for (const choice of choices) await talk.answer(choice);
    lists.push([talk.screen!.step, talk.cameFrom]);
    // One Back for each answer returns to the starting point, from which the next way sets out.
    for (const _ of choices) await talk.back();
  }
  const [[step, place], again, other] = lists;
  // The other list has to stand at the same step, which shows that its different place comes from
  // the choice and not from a different screen.
  expect([again[1] === place, other[1] === place, other[0]]).toEqual([true, false, step]);
});

it('a list of which nothing is left gives way to the tasks', async () => {
  const talk = await atVerification();
  for (const index of [0, 1, 2]) talk.line('PK1001', index).fromQty = 0;
  await talk.back();
  expect(talk.screen?.path).toMatch(/PickingTaskListPage$/);
});

// The faults are functions so that pause is called inside the running test and not while the table
// is built.
it.each<[string, () => Fault]>([
  ['at once where there is no network', () => ({ cut: 'before' })],
  ['as it was where no answer comes', () => ({ wait: pause(9000) })],
])('the list is there %s, and no late answer changes it', async (_, fault) => {
  const talk = await atVerification();
  talk.fail(LINES, fault());
  talk.line('PK1001').fromQty = 1;
  await talk.back();
  // 2500 ms is well short of the 9000 for which the answer is held, so the list checked next had
  // to appear without it.
  await talk.settle(2500);
  const { rows } = talk;
  // T-100 still reads 24 although the warehouse has 1: these are the figures from before.
  expect(left(talk)).toEqual(['24 T-100', '25 T-200', '8 T-300']);
  await talk.settle(9000);
  expect([talk.rows, talk.toasts]).toEqual([rows, []]);
  await talk.tap('T-200');
  await talk.answer({ quantity: 25 });
  // The booked line has gone, yet T-100 keeps its 24, so this list follows from the one on screen
  // and not from the warehouse's figures.
  expect(left(talk)).toEqual(['24 T-100', '8 T-300']);
});

it.each([
  ['the list that he sees', async () => undefined],
  [
    'the one that comes next',
    async (talk: TaskTalk) => {
      // Waits on the page of another line until the first booking is answered, so the news arrives
      // while no list is on screen.
      await talk.tap('T-100');
      await talk.settle(3000);
      await talk.answer({ quantity: 24 });
    },
  ],
])('what is booked after Back is no longer offered in %s', async (_, goOn) => {
  const talk = await atVerification();
  talk.fail('/wms/vk/pick/picking/execute', { wait: pause(3000) });
  await talk.answer({ quantity: 20 });
  // It was not in yet when they were read.
  talk.fail(LINES, { cut: 'before' });
  // The reading is cut and the booking of 20 is unanswered, so the full 25 is offered for now; 5
  // remain once it is in.
  await talk.back();
  expect(left(talk)).toContain('25 T-200');
  await goOn(talk);
  await talk.settle(3000);
  expect(talk.toasts).toEqual([expect.stringContaining('Booked: 20 Each')]);
  expect(left(talk)).toContain('5 T-200');
});

it.each<[string, () => Fault]>([
  ['fails', () => ({ cut: 'before' })],
  ['gets no answer', () => ({ wait: pause(9000) })],
])('a list whose reading after a late booking %s is true on the next page', async (_, fault) => {
  const talk = await new TaskTalk().begin('Picking', 'By task', 'PK1001');
  talk.line('PK1001', 1).fromQty = 5;
  talk.fail(LINES, fault());
  // Stands in for the news of a late booking, without making one.
  TestBed.inject(PageService).renewList();
  await talk.settle(3000);
  expect(left(talk)).toContain('25 T-200');
  await talk.tap('T-100');
  await talk.answer({ quantity: 24 });
  // The list last showed 25 for T-200, so the 5 proves that the failed reading was made up for on
  // the way to this page.
  expect(left(talk)).toEqual(['5 T-200', '8 T-300']);
});

describe('after two late bookings', () => {
  const tellLate = () => TestBed.inject(PageService).renewList();

  it('the list shows the newer figures, whichever answer comes last', async () => {
    const talk = await new TaskTalk().begin('Picking', 'By task', 'PK1001');
    // The first reading, for 20, is held for 1000 ms and the second, for 10, starts about 100 ms
    // later. The older answer can therefore come in last and must not replace the newer one.
    talk.fail(LINES, { wait: pause(1000) });
    for (const fromQty of [20, 10]) {
      talk.line('PK1001').fromQty = fromQty;
      tellLate();
      await talk.settle(100);
    }
    await talk.settle(2000);
    expect(left(talk)).toContain('10 T-100');
  });

  it('groups of which none was chosen yet are true, too', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByOrder', 5001, 'S1001');
    Object.assign(talk.detailsOf('S1001')[0], { fromQty: 0, status: 900 });
    tellLate();
    await talk.settle();
    expect(talk.groups).toEqual([`${COD}: 1CS`, 'Salmon side: 7EA']);
  });

  it('Back reads the list once', async () => {
    const talk = await atVerification();
    // Told twice while the list is off screen; Back must still settle everything with a single
    // request.
    tellLate();
    tellLate();
    talk.takeRequests();
    await talk.back();
    expect(talk.takeRequests()).toHaveLength(1);
  });
});

it('a list that is read anew goes on noting how it is left', async () => {
  const talk = await new TaskTalk().begin('Picking', 'By task', 'PK1001');
  const { cameFrom } = talk;
  talk.line('PK1001').fromQty = 1;
  TestBed.inject(PageService).renewList();
  await talk.settle();
  expect([left(talk)[0], talk.cameFrom]).toEqual(['1 T-100', cameFrom]);
  // Guards the comparison above, which two undefined values would pass as well.
  expect(cameFrom).toBeDefined();
});

it('Back leads past a list that is still being read', async () => {
  const talk = await atVerification();
  talk.fail(LINES, { wait: pause(9000) });
  await talk.back();
  // The first Back has started a reading that is held for 9000 ms; the second must not wait for
  // it.
  await talk.back();
  expect(talk.screen?.path).toMatch(/PickingTaskListPage$/);
});
