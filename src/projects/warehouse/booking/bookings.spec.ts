/*
 * Puts each kind of booking through the same faults and checks that it is posted no more than once
 * and that the operator is told what became of it. The table `kinds` holds, for each kind, its
 * post, the reads around it and the way to its form. `open` returns the talk and a `submit` that
 * can be called again for a second try. Tests lay faults with `talk.fail` before they submit, and
 * `mendLine` takes them away. Later tests pick single kinds for moved goods, expired logins and
 * groups.
 */
import { pause } from '@core/events/timing';
import { PickingTalk } from '@testing/picking-talk';
import { TaskTalk } from '@testing/task-talk';
import { WarehouseTalk } from '@testing/warehouse-talk';
import type { Fault } from '../../../../demo/faults';
import { putOnTransit } from './shipment-picking';
import { confirmOnCart, putawayOverride, taskPick } from './task-lines';

/**
 * Faults are laid by path, so one hits every read that goes through it: replenishment lines and
 * stock both come from here.
 */
const QUERY = '/api/quickFind/query';
const TASK_LINE = '/wms/vk/putaway/getTaskDetail';
const DETAIL = '/wms/vk/pick/getPickingTaskDetailById';
const CONTAINERS = '/wms/vk/receiving/container';
const RECEIPT_LINE = '/wms/vk/checkIn/getReceiptDetail';
const PICK = '/wms/vk/pick/picking/execute';
const CHECK_IN = '/wms/vk/checkIn/confirm';

/** How the operator is told that something is booked. */
const IS_IN = /^(Booked|Check-in cancelled): \d/;

type Submit = () => Promise<void>;

/** A kind of booking: where it posts, what it reads after a lost reply, and the way to its form. */
interface Kind {
  post: string;
  /**
   * Reads that can tell whether the booking is in. A fault is laid on each of them, so a path left
   * out here would answer normally and give the outcome away.
   */
  looks: string[];
  /** So many of those reads come before the post, from each of them. */
  readsFirst?: number;
  /** No record tells who has done the work: after a lost reply only the operator can. */
  staysUnclear?: true;
  open(): Promise<[WarehouseTalk, Submit]>;
}

/**
 * The outer call only notes the arguments while the table is built. The talk is created by the
 * inner function, so each test gets a warehouse of its own.
 */
const taskLine =
  (flow: string, preference: string, task: string, item: string, quantity: number): Kind['open'] =>
  async () => {
    const talk = new TaskTalk({ 'Runtime.pub.art.service:showSelectionConfirm': undefined });
    await talk.begin(flow, preference, task);
    await talk.tap(item);
    return [talk, () => talk.answer({ quantity })];
  };

async function atReceiptLine(warehouse: string, flow: string, itemCode: string, ...answers: object[]) {
  const talk = new WarehouseTalk(warehouse, { 'Runtime.pub.art.service:showBasicConfirm': true });
  await talk.start(flow);
  // One answer for each page on the way to the line, in that order, since a page opens only when
  // the one before it is answered.
  for (const answer of answers) await talk.answer(answer);
  await talk.pickLine(itemCode);
  return talk;
}

/**
 * With preference 22 the quantity form books at once; with 23 the pages for the LPN and the cart
 * position follow first.
 */
const atTaskReceiving = (receivingPrefId: number) =>
  atReceiptLine(
    'W2',
    'VelkorNextHandset.KVR.flow:Receiving',
    'K-80002',
    { receivingPrefId },
    { code: 'R2002' },
  );

/**
 * A copy, so it keeps the figures of this moment when the stock record changes later.
 */
const cheeseOf = ({ warehouse }: WarehouseTalk) => ({
  ...warehouse.inventory.stock.find(({ itemCode }) => itemCode === 'G-80003'),
});

const twelve = { quantity: 12, uom: 1, lot: 'L1', inventoryStatus: 'GOOD' };

/**
 * This group has two details, 24 and 12 eaches, so booking its 36 takes two posts and a fault can
 * fall between them.
 */
async function atCod(): Promise<PickingTalk> {
  const talk = new PickingTalk();
  await talk.begin('ByOrder', 5001, 'S1001', 'Cod fillet 5 kg');
  return talk;
}

/**
 * `satisfies` checks each entry against `Kind` but keeps the names as literal keys, so a misspelt
 * `kinds[...]` does not compile.
 */
const kinds = {
  'a task pick': {
    post: PICK,
    looks: [TASK_LINE],
    readsFirst: 1,
    open: taskLine('Picking', 'By task', 'PK1001', 'T-200', 25),
  },
  'a task putaway': {
    post: '/wms/vk/putaway/confirm',
    looks: [TASK_LINE],
    readsFirst: 1,
    open: taskLine('Putaway', 'By task', 'PA4001', 'T-100', 36),
  },
  'a cart position': {
    post: PICK,
    looks: [TASK_LINE],
    readsFirst: 1,
    async open() {
      const talk = await new TaskTalk().begin('Picking', 'By cart', 'CART01');
      await talk.tap('T-100');
      // Taken from the screen when the form opens, not at the submit, so the booking rests on what
      // the operator saw even if the record changes in between.
      const [line] = talk.screen!.body['cartTaskDetail'].detailList;
      const request = { qty: 5, taskDetailId: line.id };
      return [talk, () => talk.submit(tools => confirmOnCart(tools, taskPick(line, request)))];
    },
  },
  'a replenishment pick': {
    post: '/wms/vk/replenishment/confirmPick',
    looks: [QUERY],
    readsFirst: 1,
    open: taskLine('Replenishment', 'Pick and put away', 'RP5001', 'T-100', 48),
  },
  'a replenishment putaway': {
    post: '/wms/vk/replenishment/confirmPutaway',
    looks: [QUERY],
    readsFirst: 1,
    open: taskLine('ReplenishmentPutaway', 'Pick and put away', 'RP5002', 'T-100', 24),
  },
  'a check-in with a label': {
    post: CHECK_IN,
    looks: [CONTAINERS, RECEIPT_LINE],
    readsFirst: 1,
    async open() {
      const flow = 'OrlendReceivingNextHandset.KVR.flow:Receiving';
      const talk = await atReceiptLine('W1', flow, 'A-10442', { code: 'R1001' });
      return [talk, () => talk.answer({ receiptContainerListToReceive: [{ ...twelve, order: 1 }] })];
    },
  },
  'a check-in by task': {
    post: CHECK_IN,
    looks: [RECEIPT_LINE],
    readsFirst: 1,
    async open() {
      const talk = await atTaskReceiving(22);
      return [talk, () => talk.answer(twelve)];
    },
  },
  'a cancelled check-in': {
    post: '/wms/vk/receiving/cancelCheckIn',
    looks: [CONTAINERS],
    // Nothing is read before this post, so the kind has no `readsFirst` and is left out of the
    // tests that hold such a read up.
    async open() {
      const flow = 'OrlendReceivingNextHandset.KVR.flow:ReceivingContainerCancel';
      const talk = await atReceiptLine('W1', flow, 'C-30015', { code: 'R1001' });
      const [container] = talk.screen!.body['listData'];
      return [talk, () => talk.answer([container])];
    },
  },
  'a direct putaway': {
    post: '/wms/vk/putaway/quickPutaway',
    looks: ['/wms/vk/putaway/getReceiptContainerByLpn'],
    staysUnclear: true,
    async open() {
      const talk = new WarehouseTalk('W1');
      await talk.start('VelkorNextHandset.KVR.flow:DirectPutaway');
      await talk.answer({ LPN: 'LPN1001' });
      return [talk, () => talk.answer({ locationCode: 'B-02-02', quantity: 48, uomName: 'EA' })];
    },
  },
  'a transfer': {
    post: '/wms/vk/invQuery/transfer',
    looks: [QUERY],
    readsFirst: 2,
    async open() {
      const talk = new WarehouseTalk('W1');
      await talk.start('VelkorNextHandset.KVR.flow:InventoryTransfer');
      await talk.answer([cheeseOf(talk)]);
      // The quantity is text here, as an entry field may give it; the message still reads "7.5
      // Each".
      return [talk, () => talk.answer({ quantity: '7.5', quantityUm: 'EA', toLoc: 'A-04-01' })];
    },
  },
  'a shipment pick': {
    post: PICK,
    looks: [DETAIL],
    readsFirst: 1,
    async open() {
      const talk = new PickingTalk();
      await talk.begin('ByOrder', 5001, 'S1001', 'Salmon side');
      return [talk, () => talk.answer()];
    },
  },
  'a put on a transit location': {
    post: '/wms/vk/pick/putTaskOnTransitLocation',
    looks: [DETAIL],
    readsFirst: 1,
    async open() {
      const talk = new PickingTalk();
      await talk.begin('ByPick', 'S1004', 'S1004', 'Squid rings 2.5 kg');
      // Only the first detail, because the tests over all kinds expect exactly one post.
      const details = talk.screen!.body['groupedTaskDetail'].detailList.slice(0, 1);
      return [talk, () => talk.submit(tools => putOnTransit(tools, details, 'T-01'))];
    },
  },
} satisfies Record<string, Kind>;

/**
 * `takeRequests` gives bare names and empties the log, so a count covers what was sent since the
 * last take. The slash makes the name match a whole last part of the path.
 */
const posts = (talk: WarehouseTalk, { post }: Kind) =>
  talk.takeRequests().filter(name => post.endsWith(`/${name}`)).length;

/** The booking is submitted with one fault in its post, and another in every look from then on. */
async function submitWith(kind: Kind, post: Fault, look: Fault): Promise<[WarehouseTalk, Submit]> {
  const [talk, submit] = await kind.open();
  // Faults on one path are used up in the order in which they are laid, and one that names no
  // trouble lets the request through. With `readsFirst` 2, as for the transfer, two reads get
  // their normal answer, and the third, made after the post, is the first to meet `look`.
  for (const path of kind.looks) if (kind.readsFirst) talk.fail(path, { times: kind.readsFirst });
  talk.fail(kind.post, post);
  // `look` is spread last, so it can bring its own `times` and let later looks succeed.
  for (const path of kind.looks) talk.fail(path, { times: 99, ...look });
  // Drops what was requested on the way to the form; `posts` then counts from the first submit on.
  talk.takeRequests();
  await submit();
  return [talk, submit];
}

/**
 * Its zero quantities read like finished work, but the id is not the one that was asked for. A
 * look that went by figures alone would take it for proof.
 */
const stranger = {
  id: 1,
  status: 900,
  fromQty: 0,
  toQty: 0,
  openQty: 84,
  quantity: 0,
  fromTransitLoc: 'T-01',
};

describe.each(Object.entries<Kind>(kinds))('%s', (name, kind) => {
  // In all of these the server has answered, so the look is over and the question passes to the
  // operator. When no answer gets through, as in the next test, the look is left for the next try
  // instead.
  const noEvidence: Record<string, Fault> = {
    nothing: { answer: { body: { code: 0, data: null } } },
    'a refusal': { refuse: 'Unknown query' },
    'no such call': { answer: { status: 404 } },
    'an error of its own': { answer: { status: 500 } },
    // To a cancellation, a list of other containers is the very proof.
    ...(name !== 'a cancelled check-in' && {
      'another record': { answer: { body: { code: 0, data: [stranger], ...stranger } } },
    }),
  };

  it.each(Object.entries(noEvidence))(
    'is for the operator to check when the look brings %s',
    async (_, look) => {
      const [talk] = await submitWith(kind, { cut: 'before' }, look);
      expect(talk.toasts[0]).toMatch(/^Check whether (this|the check-in) is (booked|cancelled): \d/);
      // The case matters: "is booked" in the message expected above does not match "Booked". The
      // last two words would come from a TypeError over a reply of unexpected shape.
      expect(talk.toasts.join()).not.toMatch(/Booked|Check-in cancelled|iterable|Cannot read/);
    },
  );

  it.each<[string, Fault]>([
    ['there is no line', { cut: 'before' }],
    ['a gateway answers', { answer: { status: 502 } }],
  ])('is looked into at the next try when %s', async (_, look) => {
    // The post is in but its reply is lost, and the look fails as well, so the first message can
    // only be one of uncertainty. It is cut off below by `slice(1)`.
    const [talk, submit] = await submitWith(kind, { cut: 'after' }, look);
    talk.mendLine();
    await talk.settle(1500);
    await submit();
    const told = kind.staysUnclear ? /^Check whether/ : IS_IN;
    // The count spans both submits: the second one has looked up the first and sent nothing
    // itself.
    expect([posts(talk, kind), talk.toasts.slice(1)]).toEqual([1, [expect.stringMatching(told)]]);
  });
});

describe('a reply that is no envelope', () => {
  // Has no `code`, so it says neither that the booking was done nor that it was refused; only the
  // records can.
  const body = { status: 500, error: 'Internal Server Error' };

  it.each(Object.entries<Kind>(kinds))('does not hide that %s is in', async (_, kind) => {
    const [talk, submit] = await kind.open();
    // `isBooked` has the server do the work and still answer with this body.
    talk.fail(kind.post, { answer: { body, isBooked: true } });
    await submit();
    const told = kind.staysUnclear ? /^Check whether/ : IS_IN;
    expect([posts(talk, kind), talk.toasts]).toEqual([1, [expect.stringMatching(told)]]);
  });

  it('leaves the form to the next try where nothing is booked', async () => {
    const [talk, submit] = await kinds['a task pick'].open();
    talk.fail(PICK, { answer: { body } });
    await submit();
    // The cast holds because this kind opens a TaskTalk, which the type of `open` does not tell.
    expect([talk.toasts, (talk as TaskTalk).journal]).toEqual([['The server reports an error'], []]);
    await submit();
    // The look has found the line as it was, so the same form may post again, and the journal
    // shows a single pick.
    expect((talk as TaskTalk).journal).toEqual(['pick 25 T-200']);
  });
});

/**
 * Never settles: a request that meets it gets neither an answer nor an error.
 */
const HANGS = { wait: new Promise(() => undefined), times: 99 };

it.each(Object.entries<Kind>(kinds))(
  '%s: why it was refused is told, whatever becomes of the records that are read then',
  async (_, { post, looks, readsFirst, open }) => {
    const [talk, submit] = await open();
    for (const path of looks) if (readsFirst) talk.fail(path, { times: readsFirst });
    talk.fail(post, { refuse: 'Closed' });
    // An empty path matches any request. As it is laid last, the reads before the post and the
    // refusal itself are served first, and only what is read after them hangs.
    talk.fail('', HANGS);
    await submit();
    expect(talk.toasts).toEqual(['Closed']);
  },
);

it.each(Object.entries<Kind>(kinds))(
  '%s: its goods are named when its form goes with an expired login',
  async (_, { open }) => {
    const [talk, submit] = await open();
    talk.expireLogins();
    await submit();
    // The form is gone, so the reason alone would leave open which goods it concerns; the quantity
    // and the goods come first.
    expect(talk.toasts[0]).toMatch(/^(Not booked|Check-in not cancelled): \d.*\. Your login has expired/);
  },
);

it.each(Object.entries<Kind>(kinds).filter(([, { staysUnclear }]) => !staysUnclear))(
  '%s keeps its form in a dead spot, and is booked from it behind that',
  async (_, kind) => {
    const [talk, submit] = await kind.open();
    // Read before the submit, to be compared with the step that is on screen afterwards.
    const { step } = talk.screen!;
    talk.fail('', { cut: 'before', times: 99 });
    await submit();
    expect([talk.screen!.step, talk.toasts]).toEqual([step, ['No answer from the server']]);

    talk.mendLine();
    // Forgets the attempts made in the dead spot, so the single post counted below is the one
    // behind it.
    talk.takeRequests();
    await talk.settle(1500);
    await submit();
    expect([posts(talk, kind), talk.toasts.slice(1)]).toEqual([1, []]);
  },
);

describe('whoever leaves before the post', () => {
  // Only kinds that read before they post leave a gap between the submit and the post in which one
  // can leave.
  it.each(Object.entries<Kind>(kinds).filter(([, { readsFirst }]) => readsFirst))(
    'has not booked %s, under no name, and is told so',
    async (_, kind) => {
      const [talk, submit] = await kind.open();
      // The executor of a promise runs at once, so `release` is set before anything can call it;
      // the exclamation mark tells the compiler so.
      let release!: () => void;
      const wait = new Promise<void>(resolve => (release = resolve));
      talk.fail(kind.looks[0], { wait, times: kind.readsFirst });
      await submit();
      talk.flowService.doLogout();
      await talk.settle();
      // Told while the read still hangs: the operator does not have to wait for it.
      expect(talk.toasts).toEqual([expect.stringMatching(/^Not booked: \d.*It was left before it was sent/)]);

      talk.signIn();
      // Somebody else is signed in when the read comes back. Were the post to go out now, it would
      // be booked under the wrong name.
      talk.appState.loginUser!.loginName = 'l.chen';
      release();
      await talk.settle();
      expect(posts(talk, kind)).toBe(0);
    },
  );

  it('leaves the goods free at once', async () => {
    const [talk, submit] = await kinds['a task pick'].open();
    // The first booking never gets beyond its read. Going back has to give up its claim on the
    // line, or the second submit would wait for it without end.
    talk.fail(TASK_LINE, HANGS);
    await submit();
    await talk.back();
    talk.mendLine();
    await (talk as TaskTalk).tap('T-200');
    await submit();
    expect((talk as TaskTalk).journal).toEqual(['pick 25 T-200']);
  });
});

describe('a request that never arrived', () => {
  it.each<[string, object]>([
    ['a colleague has finished the line', { fromQty: 0, assignedUser: 'l.chen' }],
    ['the line has no figure', { fromQty: null }],
  ])('is not taken for booked because %s', async (_, change) => {
    const [talk, submit] = await kinds['a task pick'].open();
    talk.fail(TASK_LINE, { wait: pause(1000) });
    talk.fail(PICK, { cut: 'before' });
    await submit();
    // Changed before the look that follows the lost post. A `fromQty` of 0 with another user is a
    // colleague's work, not this pick. Null must not count as 0, which is what JavaScript makes of
    // it in a subtraction.
    Object.assign((talk as TaskTalk).line('PK1001', 1), change);
    await talk.settle(1000);
    expect(talk.toasts).toEqual([expect.stringMatching(/^Check whether/)]);
  });
});

it.each([
  ['OTHER-1', /^Check whether.*MINE-1/],
  ['mine-1', /^Booked.*MINE-1/],
])(
  'a lost reply is told by the LPN under which an equal pallet has come in: %s',
  async (containerCode, told) => {
    const talk = await atTaskReceiving(23);
    await talk.answer(twelve);
    await talk.answer({ detailContainerCode: 'MINE-1' });
    // The server checks the pallet in, but the reply is held for a second and then lost, which
    // leaves time to rename the container in the record.
    talk.fail(CHECK_IN, { cut: 'after', wait: pause(1000) });
    await talk.answer({ detailCartId: 'C5', detailCartPos: '1' });
    // The newest container is the one just checked in. OTHER-1 stands for a colleague's equal
    // pallet and leaves the matter open; mine-1 differs only in case and counts as the LPN that
    // was entered.
    talk.warehouse.receiving.containers.at(-1)!.containerCode = containerCode;
    await talk.settle(1000);
    expect(talk.toasts).toEqual([expect.stringMatching(told)]);
  },
);

describe('goods that are elsewhere by now', () => {
  /** A colleague changes the places of all the work in the warehouse. */
  const move = ({ warehouse: { taskWork, shipmentPicking } }: WarehouseTalk, place: object) => {
    for (const record of [...taskWork.lines, ...shipmentPicking.details]) Object.assign(record, place);
  };

  const places: [kind: keyof typeof kinds, place: object, told: string][] = [
    ['a task pick', { fromLoc: 'T-02' }, 'These goods are at T-02 now.'],
    ['a task putaway', { toLoc: 'T-02' }, 'These goods go to T-02 now.'],
    ['a cart position', { fromLoc: 'T-02' }, 'These goods are at T-02 now.'],
    ['a replenishment pick', { fromLoc: 'T-02' }, 'These goods are at T-02 now.'],
    ['a replenishment putaway', { toLoc: 'T-02' }, 'These goods go to T-02 now.'],
    ['a shipment pick', { fromLoc: 'T-02' }, 'These goods are at T-02 now.'],
    ['a put on a transit location', { fromTransitLoc: 'T-02' }, 'These goods are at T-02 now.'],
  ];

  it.each(places)('are not booked as %s, and the operator is told where', async (name, place, told) => {
    const [talk, submit] = await kinds[name].open();
    // Moved between opening the form and submitting it, so the screen still shows the old place
    // and the read before the post finds the new one.
    move(talk, place);
    await submit();
    expect([posts(talk, kinds[name]), talk.toasts]).toEqual([0, [told]]);
  });

  it.each(places)('are not taken for booked as %s whose request was lost', async (name, place) => {
    const [talk, submit] = await kinds[name].open();
    talk.fail(kinds[name].post, { wait: pause(1000), answer: { status: 504 } });
    await submit();
    // The zeros make the record look finished while the post is still waiting for its 504. As the
    // place differs too, that is no proof that this request did it.
    move(talk, { fromQty: 0, toQty: 0, ...place });
    await talk.settle(1000);
    expect(talk.toasts).toEqual([expect.stringMatching(/^Check whether this is booked/)]);
  });

  it.each<[string, Fault]>([
    ['No answer from the server', { cut: 'before' }],
    ['Server is busy', { refuse: 'Server is busy' }],
  ])('stay unbooked when nobody can say where they are: %s', async (told, fault) => {
    const [talk, submit] = await kinds['a task putaway'].open();
    talk.fail(TASK_LINE, { ...fault, times: 9 });
    await submit();
    await talk.back();
    // Back adds no second message: nothing was posted, so nothing is uncertain.
    expect([posts(talk, kinds['a task putaway']), talk.toasts]).toEqual([0, [told]]);
  });
});

describe('a look that the server turns down', () => {
  it('bars nothing after Back', async () => {
    const [talk] = await submitWith(kinds['a transfer'], { cut: 'before' }, { cut: 'before' });
    // Copied before leaving the page, to choose the same stock again further down.
    const cheese = cheeseOf(talk);
    await talk.back();
    talk.mendLine();
    // The 404 ends the question about the first transfer as unclear. The operator is told to
    // check, and the form for the same stock opens instead of being held up by a look that cannot
    // succeed.
    talk.fail(QUERY, { answer: { status: 404 }, times: 99 });
    await talk.answer([cheese]);
    expect([talk.screen!.step, talk.toasts.at(-1)]).toEqual([
      'InventoryTransfer_1_4',
      expect.stringMatching(/^Check whether this is booked: 7.5 Each/),
    ]);
  });

  it('is made again after the next sign-in when it was the login that had expired', async () => {
    const kind = kinds['a replenishment pick'];
    // An expired login says nothing about the booking, so the look must be repeated rather than
    // end as unclear. `times: 1` lets the repeated one through, and the count below shows that the
    // pick is not posted twice.
    const [talk] = await submitWith(kind, { cut: 'after' }, { refuse: '登录超时，请重新登录', times: 1 });
    await talk.settle(1000);
    talk.signIn();
    await (talk as TaskTalk).begin('Replenishment', 'Pick and put away', 'RP5001');
    expect([posts(talk, kind), talk.toasts.at(-1)]).toEqual([1, expect.stringMatching(/^Booked: 48/)]);
  });
});

describe('what is named', () => {
  it.each([
    'a task pick',
    'a task putaway',
    'a replenishment pick',
    'a replenishment putaway',
    'a check-in with a label',
    'a check-in by task',
    'a cancelled check-in',
  ] as const)('comes before the failure of the read behind %s', async name => {
    // The empty fault lets the post succeed, and the failure hits the read that follows. If that
    // one were told first, the operator might take the booking for failed.
    const [talk] = await submitWith(kinds[name], {}, { cut: 'before' });
    expect(talk.toasts).toEqual([expect.stringMatching(IS_IN), 'No answer from the server']);
  });

  const WHOLE_GROUP = 'Booked: 36 Each, Cod fillet 5 kg, A-01-01';

  it('adds up to both details of a group when the first reply is lost', async () => {
    const talk = await atCod();
    // Only the first of the two posts loses its reply. The look finds its 24, the second adds 12,
    // and one message names 36.
    talk.fail(PICK, { cut: 'after' });
    await talk.answer();
    expect(talk.toasts).toEqual([WHOLE_GROUP]);
  });

  it.each<[string, (talk: PickingTalk) => unknown, told: string]>([
    ['the login has expired', talk => talk.expireLogins(), 'Not booked: 36 Each, Cod fillet 5 kg, A-01-01'],
    [
      'it expires during the second',
      talk => {
        // The first detail goes through and the second is refused, so 12 of the 36 remain to be
        // named.
        talk.fail(PICK, {});
        talk.fail(PICK, { refuse: '登录超时' });
      },
      'Not booked: 12 Each, Cod fillet 5 kg, A-01-01',
    ],
  ])('is all that is left of a group when %s', async (_, goWrong, told) => {
    const talk = await atCod();
    goWrong(talk);
    await talk.answer();
    expect(talk.toasts.filter(text => text.startsWith('Not'))).toEqual([expect.stringContaining(told)]);
  });

  it('adds up to both details of a group when Back is pressed during the second', async () => {
    const talk = await atCod();
    talk.fail(PICK, {});
    talk.fail(PICK, { wait: pause(1000) });
    await talk.answer();
    await talk.back();
    await talk.settle(1000);
    // The last message counts, as the news about this group may have been told before with a
    // smaller quantity.
    expect(talk.toasts.at(-1)).toBe(WHOLE_GROUP);
  });

  it('comes before the failure of the read behind a page that books by itself', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByPick', 'S1004', 'S1004', 'Squid rings 2.5 kg');
    talk.fail('/wms/vk/pick/findPickingTaskOnShipment', { cut: 'before' });
    await talk.submit(tools =>
      putOnTransit(tools, talk.screen!.body['groupedTaskDetail'].detailList, 'T-01'),
    );
    expect(talk.toasts).toEqual([expect.stringMatching(/^Booked: 30 Each/), 'No answer from the server']);
  });

  it('is the new plan, not goods, after an override', async () => {
    const [talk] = await kinds['a task putaway'].open();
    talk.fail('/wms/rf/putaway/override', { wait: pause(1000) });
    await talk.submit(({ book }) => book(putawayOverride(talk.screen!.body['taskDetail'], 'B-04-01', 36)));
    await talk.back();
    await talk.settle(1000);
    // No quantity is given, since a change of plan moves nothing.
    expect(talk.toasts).toEqual(['Planned location changed: Peas 1 kg, → B-04-01']);
  });

  it.each([
    ['LPN-A', /^Already booked: 36 Each, Peas 1 kg, LPN-A/],
    ['lpn-a', /^Already booked: 36 Each, Peas 1 kg, LPN-A/],
    ['LPN-C', /^Check whether this is booked/],
  ])(
    'after a relay onto LPN-A in a dead spot depends on the LPN they lie on: %s',
    async (currentLPN, told) => {
      // Called at once with a second pair of brackets, as this relay is not in the table.
      const [talk, submit] = await taskLine('Replenishment', 'Relay', 'RP6001', 'T-100', 36)();
      await submit();
      talk.fail(kinds['a replenishment pick'].post, { cut: 'after' });
      // The read before the post is let through and the look after it is cut, so the fate of the
      // first LPN is unknown when the second is entered.
      talk.fail(QUERY, {});
      talk.fail(QUERY, { cut: 'before' });
      await talk.answer({ LPN: 'LPN-A' });
      (talk as TaskTalk).line('RP6001').currentLPN = currentLPN;
      // The operator tries another LPN, which makes the terminal look up the first attempt. Goods
      // on LPN-A, in either case, prove that one, and the message names LPN-A, not LPN-B. LPN-C
      // fits neither entry and stays unclear.
      await talk.answer({ LPN: 'LPN-B' });
      expect(talk.toasts.at(-1)).toMatch(told);
    },
  );
});
