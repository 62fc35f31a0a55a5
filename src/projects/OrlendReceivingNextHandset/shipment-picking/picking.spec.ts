/*
 * Plays whole picking sessions against a simulated warehouse, from the choice of a road to the
 * last booking. A talk chooses rows, answers pages and goes Back, and the tests then read its
 * screen, groups, messages, requests and the quantities left in the warehouse. Faults are queued
 * per path and used up in order, so they must be set before the action they are meant to hit. Most
 * cases turn on one question: what may be posted again, and what must the operator be told, when a
 * reply is lost, late or refused, or a colleague was quicker.
 */
import { TestBed } from '@angular/core/testing';
import { Dialogs } from '@core/dialogs/dialogs';
import { PickingTalk } from '@testing/picking-talk';
import { pull } from 'es-toolkit';
import type { Fault } from '../../../../demo/faults';
import { pickDetail, putOnTransit } from '../../warehouse/booking/shipment-picking';
import type { PickOption } from './pick-quantities';

const PICK = '/wms/vk/pick/picking/execute';
const PARTIAL = '/wms/vk/pick/picking/partialExecute';
const PUT = '/wms/vk/pick/putTaskOnTransitLocation';
const ACQUIRE = '/wms/vk/pick/acquireTask';
/**
 * Serves two purposes: details are read here before a post, and again afterwards to find out
 * whether a post without a reply was booked.
 */
const DETAIL = '/wms/vk/pick/getPickingTaskDetailById';
const DETAILS = '/wms/vk/pick/findPickingTaskOnShipment';
const COD = 'Cod fillet 5 kg';
const SQUID = 'Squid rings 2.5 kg';
const NO_ANSWER = 'No answer from the server';

const ASK = 'Runtime.pub.art.service:showBasicConfirm';
const CHOICE = 'Runtime.pub.art.service:showSelectionConfirm';
/**
 * Answers the selection dialog with the option of this text. If none reads so, the answer is
 * undefined, which counts as no choice.
 */
const takes = (description: string) => ({
  [CHOICE]: ({ options }: { options: PickOption[] }) =>
    options.find(option => option.description === description),
});

/**
 * Names are compared whole, so execute does not count partialExecute.
 */
const count = (requests: string[], name: string) => requests.filter(request => request === name).length;

/** Holds the next reply to a path back until the returned function is called. */
function hold(talk: PickingTalk, path: string, fault: Fault = {}) {
  // The promise runs its executor at once, so release is set before the returned function can be
  // called.
  let release!: (value?: unknown) => void;
  talk.fail(path, { ...fault, wait: new Promise(resolve => (release = resolve)) });
  // Calling it lets the reply through and hands back the wait for everything that follows from it;
  // without awaiting that, the checks would run too early.
  return () => (release(), talk.settle());
}

/** Loses a reply, and the look after it. So many details are read before the post. */
function loseReply(talk: PickingTalk, path: string, fault: Fault, details = 2) {
  // The faults are used up in order: the post is hit, the given number of reads pass unharmed, and
  // the next read is cut. The number must match the details read before the post, or the cut would
  // hit the wrong read and leave no doubt to test.
  talk.fail(path, fault);
  talk.fail(DETAIL, { times: details });
  talk.fail(DETAIL, { cut: 'before' });
}

/**
 * The details come from the group on the screen, so a second put works with whatever the terminal
 * holds by then.
 */
const putOn = (talk: PickingTalk, location: string) =>
  talk.submit(tools => putOnTransit(tools, talk.screen!.body['groupedTaskDetail'].detailList, location));

const pickSingle = (talk: PickingTalk) => {
  // Picks everything that the shown detail says is open, which may be out of date against the
  // warehouse, as some cases below intend.
  const { taskDetail, pickedTaskListingPref } = talk.screen!.body;
  return talk.submit(tools =>
    pickDetail(tools, taskDetail, { qty: taskDetail.fromQty, pickedTaskListingPref }),
  );
};
/**
 * The index counts in the list on the screen, which may still show a detail as open that has been
 * booked since.
 */
const chooseDetail = (talk: PickingTalk, index: number) =>
  talk.answer(talk.screen!.body['pickingTaskDetailList'][index]);

describe('the roads of picking', () => {
  it('by order: a shipment is picked group by group, and then reads finished', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByOrder', 5001, 'S1001');
    // The first and third details of the shipment are the same goods, 24 and 12 eaches. At 12 to a
    // case they are listed as one group of 3CS.
    expect(talk.groups).toEqual([`${COD}: 3CS`, 'Salmon side: 7EA']);
    await talk.choose(COD);
    expect(talk.screen).toMatchObject({
      step: 'RZNPicking_2_4_4_6_5_5_3_2_3',
      body: { partialQuantity: 0, partialFlag: false, pickedTaskListingPref: 'ByOrder' },
    });
    await talk.answer();
    // Every detail is read before it is acquired and read again before it is posted, so a change
    // by somebody else is noticed each time. All of the group is acquired before the first post,
    // and the list is read once at the end.
    expect(talk.takeRequests()).toEqual([
      ...['getPickingTaskDetailById', 'getPickingTaskDetailById'],
      ...['acquireTask', 'acquireTask'],
      ...['getPickingTaskDetailById', 'getPickingTaskDetailById'],
      ...['execute', 'execute'],
      'findPickingTaskOnShipment',
    ]);
    // Each detail is posted with its own quantity, 24 for the first, not with the 36 of the group.
    expect(talk.calls).toContainEqual([
      'VelkorNextBase.KVR.service:confirmPickingTaskDetail',
      {
        pickMethod: 'DEFAULT',
        qty: 24,
        taskDetailId: talk.detailsOf('S1001')[0].id,
        pickedTaskListingPref: 'ByOrder',
        serialNums: [],
      },
    ]);
    // The finished group moves behind the open one and stays visible.
    expect(talk.groups).toEqual(['Salmon side: 7EA', `${COD}: done`]);

    await talk.choose('Salmon side');
    await talk.answer();
    // Nothing is left to choose in the shipment, so the operator lands one list higher, where it
    // already reads finished.
    expect(talk.pageName).toBe('ShipmentList');
    expect(talk.screen!.body['listData'][0]).toMatchObject({
      code: 'S1001',
      taskCompleted: true,
      assignedUserList: [{ name: 'm.berger', value: 'm.berger' }],
    });
    expect(talk.toasts).toEqual([]);
  });

  it('by pick: the last group leads back to the picking shipments, on the page that was left', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByPick');
    // Set by hand as if the operator had turned the page; the same value must come back after the
    // whole shipment is picked.
    talk.screen!.body['listPagination'].pageIndex = 1;
    await talk.choose('S1001', 'S1001', COD);
    await talk.answer();
    await talk.choose('Salmon side');
    await talk.answer();
    expect(talk.pageName).toBe('GroupedPickingShipmentList');
    expect(talk.screen!.body['listPagination']).toEqual({ pageIndex: 1 });
    expect(talk.screen!.body['listData'].at(-2)).toMatchObject({ code: 'S1001', taskCompleted: true });
  });

  it('by load: what two shipments want of one place is one group', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByLoad', 5003);
    // The 3CS of butter are 24 eaches of one shipment and 12 of the other.
    expect(talk.groups).toEqual(['Butter 250 g: 3CS', '酸奶 500 g: 1CS2MP']);
    await talk.choose('Butter 250 g');
    expect(talk.screen!.step).toBe('RZNPicking_2_4_4_8_3_2_3');
    await talk.answer();
    await talk.choose('酸奶 500 g');
    await talk.answer();
    // One answer per group has emptied the details of both shipments, and the load moves to the
    // end of the list as finished.
    expect([talk.pageName, talk.leftOf('S2001'), talk.leftOf('S2002')]).toEqual(['LoadList', [0, 0], [0]]);
    expect(talk.screen!.body['listData'].at(-1)).toMatchObject({ idStr: '5003', taskCompleted: true });
  });

  it('are closed where there is nothing to pick', async () => {
    const talk = new PickingTalk({}, 'W2');
    await talk.begin();
    // No page is opened at all; the message is everything the operator sees.
    expect([talk.toasts, talk.screen]).toEqual([
      ['There is no picking task of the picked company.'],
      undefined,
    ]);
  });

  it('leave a colleague his work', async () => {
    let quits = true;
    // The answer is read at the time of the question, so the test can change the operator's mind
    // half way.
    const talk = new PickingTalk({ [ASK]: () => quits });
    await talk.begin('ByOrder', 5002, 'S1005');
    // Agreeing to quit keeps him on the list of shipments.
    expect(talk.pageName).toBe('ShipmentList');
    quits = false;
    await talk.choose('S1005', COD);
    // Having gone on into the shipment, he is stopped at the group: its details belong to the
    // colleague, and no acquire is found among the requests.
    expect(talk.toasts).toEqual(['The task has already been assigned to user k.novak, do you want to quit?']);
    expect([talk.pageName, talk.takeRequests()]).toEqual([
      'GroupedPickingTaskList',
      ['findPickingTaskOnShipment', 'findPickingTaskOnShipment'],
    ]);
  });

  it('ask for nothing that a colleague has finished, though the server keeps its quantity', async () => {
    const talk = new PickingTalk({ [ASK]: true });
    // Finished by the colleague while its 24 eaches stay in the record. Status, not quantity, has
    // to decide what is still open.
    Object.assign(talk.detailsOf('S1001')[0], { status: 900, assignedUser: 'k.novak' });
    await talk.begin('ByOrder', 5001, 'S1001');
    expect(talk.groups).toEqual([`${COD}: 1CS`, 'Salmon side: 7EA']);
    await talk.choose(COD);
    expect(talk.screen!.body['groupedTaskDetail'].fromQty).toBe(12);
    await talk.answer();
    // The 24 stay untouched and the 12 of the open detail are gone; adding both would have asked
    // for 36.
    expect([talk.leftOf('S1001'), talk.toasts]).toEqual([[24, 7, 0], []]);
  });

  it('only finish a detail of which more was picked than planned, after the others', async () => {
    const talk = new PickingTalk();
    // A negative quantity means that more was picked than planned. Set off against the other
    // detail it would ask for 12 - 5 = 7 instead of 12.
    talk.detailsOf('S1001')[0].fromQty = -5;
    await talk.begin('ByOrder', 5001, 'S1001');
    expect(talk.groups).toEqual([`${COD}: 1CS`, 'Salmon side: 7EA']);
    await talk.choose(COD);
    await talk.answer();
    const picks = talk.calls.filter(([path]) => path.endsWith(':confirmPickingTaskDetail'));
    // The real quantity goes first. The overpicked detail is then posted with 0, which finishes it
    // without moving goods.
    expect(picks.map(([, pick]) => (pick as { qty: number }).qty)).toEqual([12, 0]);
    expect([talk.toasts, talk.groups]).toEqual([[], ['Salmon side: 7EA', `${COD}: done`]]);
  });

  it('lead on with what the terminal knows when no list can be read after the last pick', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByPick', 'S1001', 'S1001', COD);
    // Hits the reading of the list after the pick. The groups expected next can therefore come
    // only from what the terminal itself has booked.
    talk.fail(DETAILS, { cut: 'before' });
    await talk.answer();
    expect(talk.groups).toEqual(['Salmon side: 7EA', `${COD}: done`]);

    await talk.choose('Salmon side');
    // All the lists on the way up fail once, and the operator must still arrive where the finished
    // shipment belongs.
    for (const list of [
      'findPickingTaskOnShipment',
      'findUserPickingShipmentList',
      'findUserGroupedPickingShipmentList',
    ])
      talk.fail(`/wms/vk/pick/${list}`, { cut: 'before' });
    await talk.answer();
    expect(talk.pageName).toBe('GroupedPickingShipmentList');
    expect(talk.screen!.body['listData'][0]).toMatchObject({ code: 'S1001', taskCompleted: true });
  });
});

describe('a group of which a colleague has taken a part since it was listed', () => {
  const BUTTER = 'Butter 250 g';
  // Looks at the first detail of each shipment; together these two make up the butter group.
  const ownersOf = (talk: PickingTalk) =>
    ['S2001', 'S2002'].map(shipment => talk.detailsOf(shipment)[0].assignedUser);

  async function listed() {
    const talk = new PickingTalk();
    await talk.begin('ByLoad', 5003);
    // Handed out as a function, so each case decides at which moment the colleague steps in.
    const acquire = () => talk.warehouse.shipmentPicking.acquire(talk.detailsOf('S2002')[0].id, 'k.novak');
    return { talk, acquire };
  }

  it('is left to him whole', async () => {
    const { talk, acquire } = await listed();
    acquire();
    await talk.choose(BUTTER);
    // The free half was not acquired either: its owner is still undefined. Taking it would have
    // split the group between two people.
    expect([talk.pageName, ownersOf(talk)]).toEqual(['GroupedPickingTaskList', [undefined, 'k.novak']]);
    expect(talk.toasts).toEqual([expect.stringContaining('assigned to user k.novak')]);
  });

  it('does not lock both out when each has got a part', async () => {
    const { talk, acquire } = await listed();
    // Holding the first acquire opens a gap in which the colleague takes the second detail. The
    // operator then owns one half and is refused the other.
    const reply = hold(talk, ACQUIRE);
    await talk.choose(BUTTER);
    acquire();
    await reply();
    expect([talk.toasts, ownersOf(talk)]).toEqual([['The task belongs to k.novak'], ['m.berger', 'k.novak']]);
    await talk.choose(BUTTER);
    // Opened again, the group asks for just his own 24 of the 36. Refusing it because of the
    // colleague's part would leave neither able to finish.
    expect(talk.screen!.body['groupedTaskDetail'].fromQty).toBe(24);
    await talk.answer();
    // The colleague's 12 are untouched, and the list goes on offering them as 1CS.
    expect([talk.leftOf('S2001')[0], talk.leftOf('S2002'), talk.groups[0]]).toEqual([
      0,
      [12],
      `${BUTTER}: 1CS`,
    ]);
  });
});

describe('the pick of a whole group', () => {
  it('goes on after a lost reply with what is not in', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByOrder', 5001, 'S1001', COD);
    // The first post is booked but its reply is lost, and the look after it fails as well, so the
    // terminal cannot tell.
    loseReply(talk, PICK, { cut: 'after' });
    await talk.answer();
    expect([talk.pageName, talk.leftOf('S1001')]).toEqual(['PickingGroupVerification', [0, 7, 12]]);
    await talk.answer();
    // Two posts in total, one per detail: the second answer first finds out that the 24 are in and
    // sends just the 12.
    expect([talk.leftOf('S1001'), count(talk.takeRequests(), 'execute')]).toEqual([[0, 7, 0], 2]);
  });

  it('stops at Back, and the group is offered anew with what is left', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByOrder', 5001, 'S1001', COD);
    const reply = hold(talk, PICK);
    await talk.answer();
    // Back is pressed while the first post is still under way. That one can no longer be recalled,
    // but the second must not follow.
    await talk.back();
    await reply();
    // The operator has left the page that would have shown the result, so a message has to tell
    // him what was booked.
    expect([talk.leftOf('S1001'), talk.toasts]).toEqual([[0, 7, 12], [`Booked: 24 Each, ${COD}, A-01-01`]]);

    expect(talk.groups).toEqual([`${COD}: 1CS`, 'Salmon side: 7EA']);
    await talk.choose(COD);
    await talk.answer();
    expect([talk.leftOf('S1001'), count(talk.takeRequests(), 'execute')]).toEqual([[0, 7, 0], 2]);
  });

  it('is told of when the operator does not wait for the list that would show it', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByOrder', 5001, 'S1001', COD);
    // The release function is dropped on purpose: the list never arrives, and Back has to work
    // without it.
    hold(talk, DETAILS);
    await talk.answer();
    await talk.back();
    expect(talk.toasts).toEqual([`Booked: 36 Each, ${COD}, A-01-01`]);
  });

  it('is told of as far as it got, and Back leads to a list with the rest', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByOrder', 5001, 'S1001', COD);
    // An empty fault lets one post through, so the refusal hits the second detail.
    talk.fail(PICK, {});
    talk.fail(PICK, { refuse: 'Closed' });
    await talk.answer();
    await talk.back();
    // What was booked before the refusal is told with its amount, 24 of 36, and the rest is listed
    // as 1CS.
    expect([talk.toasts, talk.groups[0]]).toEqual([
      [`Booked: 24 Each, ${COD}, A-01-01`, 'Closed'],
      `${COD}: 1CS`,
    ]);
  });

  it.each([
    ['may be in', { cut: 'before' }, [`Not certain whether this is booked: 24 Each, ${COD}, A-01-01`]],
    ['was seen not to be in', {}, []],
  ] as const)('that %s is given up with the right word', async (_, look, told) => {
    const talk = new PickingTalk();
    await talk.begin('ByOrder', 5001, 'S1001', COD);
    talk.fail(PICK, { cut: 'before' });
    talk.fail(DETAIL, { times: 2 });
    // The deciding read. When it is cut, the 24 may or may not be in; when it passes, it shows
    // them still open, and nothing needs to be said.
    talk.fail(DETAIL, look);
    await talk.answer();
    await talk.back();
    // The first message is about the lost answer itself and is left out here; what counts is what
    // Back adds to it.
    expect(talk.toasts.slice(1)).toEqual(told);
  });

  it('is not mixed up with the same numbers in another warehouse', async () => {
    const talk = new PickingTalk();
    // Switches the warehouse of the signed-in user, as if he had gone to work elsewhere with a
    // booking still unanswered.
    const work = (value: string) => (talk.appState.loginUser!.warehouse = { value, description: value });
    await talk.begin('ByOrder', 5001, 'S1001', COD);
    const reply = hold(talk, PICK, { cut: 'after' });
    await talk.answer();
    await talk.back();
    work('W2');
    talk.takeRequests();
    await reply();
    // The same detail ids could mean other goods in the second warehouse, so nothing may be asked
    // there. The doubt is told and kept.
    expect([talk.takeRequests(), talk.toasts]).toEqual([[], [expect.stringContaining('Not certain')]]);
    work('W1');
    // Back in the first warehouse, choosing the group settles the doubt, and the booking proves to
    // have gone in.
    await talk.choose(COD);
    expect(talk.toasts.at(-1)).toBe(`Booked: 24 Each, ${COD}, A-01-01`);
  });

  it('that is refused by load leaves the page open to the next label while the groups are read again', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByLoad', 5003, 'Butter 250 g');
    // Installed after the group is open, so it sees just the loading signs of the coming answer.
    const { mock } = vi.spyOn(TestBed.inject(Dialogs), 'showLoading');
    talk.fail(PICK, { refuse: 'Closed' });
    const reply = hold(talk, '/wms/vk/pick/findPickingTaskOnLoad');
    await talk.answer();
    expect(talk.takeRequests().at(-1)).toBe('findPickingTaskOnLoad');
    // A loading sign that still waits would be listed as incomplete. None may be, although the
    // groups are still being read, or the next label could not be scanned.
    expect(mock.settledResults.filter(({ type }) => type === 'incomplete')).toEqual([]);
    await reply();
    expect([talk.pageName, talk.toasts]).toEqual(['PickingGroupVerification', ['Closed']]);
  });

  it('opens at once after a Back that changed nothing', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByOrder', 5001, 'S1001', COD);
    await talk.back();
    // Acquired by himself a moment ago, the group must count neither as taken by another nor as
    // booked.
    await talk.choose(COD);
    await talk.answer();
    expect(talk.groups).toEqual(['Salmon side: 7EA', `${COD}: done`]);
  });
});

describe('a partial pick', () => {
  it('is spent over the open details, and the rest is offered without a question', async () => {
    const talk = new PickingTalk(takes('2PL'));
    await talk.begin('ByOrder', 5001, 'S1002', COD);
    // The open 276 eaches are two pallets of 120 and three cases of 12, so the chosen part is 240.
    expect(talk.screen!.body).toMatchObject({ partialQuantity: 240, partialFlag: true });
    await talk.answer({ partialConfirmedQty: 240 });
    // The first detail gives its 120 and the second another 120 of its 156. The remaining 36 are
    // one part, 3CS, so there is nothing to choose and the dialog would have no fitting option
    // anyway.
    expect([talk.groups, talk.leftOf('S1002')]).toEqual([[`${COD}: 3CS`], [0, 36]]);
    await talk.choose(COD);
    await talk.answer({ partialConfirmedQty: 36 });
    expect([talk.pageName, talk.leftOf('S1002'), talk.toasts]).toEqual(['ShipmentList', [0, 0], []]);
  });

  it('sets no detail of which more was picked than planned off against the others, and finishes it last', async () => {
    const talk = new PickingTalk();
    // The overpicked detail comes first, so a simple run over the details in their order would
    // meet the -5 before the goods that are really open.
    const [over, other] = talk.detailsOf('S1002');
    Object.assign(over, { fromQty: -5 });
    Object.assign(other, { fromQty: 36 });
    await talk.begin('ByOrder', 5001, 'S1002', COD);
    // Both parts together are the full 36. Had the -5 been set off, just 31 would have been open
    // and the second part refused.
    for (const partialConfirmedQty of [24, 12]) {
      await talk.answer({ partialConfirmedQty });
      await talk.choose(COD);
    }
    // Nothing is left to pick, yet the overpicked detail is still open and needs one more answer
    // to be finished.
    expect(talk.leftOf('S1002')).toEqual([-5, 0]);
    await talk.answer();
    expect([talk.toasts, talk.detailsOf('S1002').map(({ status }) => status)]).toEqual([[], [900, 900]]);
  });

  it('asks for no serial numbers where nothing is left', async () => {
    const talk = new PickingTalk();
    const details = talk.detailsOf('S1002');
    // Goods that require serial numbers, but with nothing open: asking for numbers would stop the
    // operator at a page that he cannot fill.
    for (const detail of details) Object.assign(detail, { trackSerialNum: 1, fromQty: 0 });
    await talk.begin('ByOrder', 5001, 'S1002', COD);
    await talk.answer();
    expect([talk.toasts, details.map(({ status }) => status)]).toEqual([[], [900, 900]]);
  });

  it('needs a choice; the choice of all takes and picks every detail', async () => {
    let choice = '';
    // Wrapped in a function so that the choice is looked up when the dialog opens; the empty text
    // matches no option.
    const talk = new PickingTalk({ [CHOICE]: (body: never) => takes(choice)[CHOICE](body) });
    await talk.begin('ByOrder', 5001, 'S1002', COD);
    expect([talk.pageName, talk.toasts]).toEqual([
      'GroupedPickingTaskList',
      ['Must choose item to continue'],
    ]);
    choice = '2PL 3CS(All)';
    await talk.choose(COD);
    talk.takeRequests();
    await talk.answer();
    // In a partial pick each detail is acquired directly before its own post, and not the whole
    // group in advance. The reads in between are filtered out.
    expect(
      talk
        .takeRequests()
        .filter(name => name !== 'getPickingTaskDetailById')
        .slice(0, 4),
    ).toEqual(['acquireTask', 'execute', 'acquireTask', 'execute']);
  });

  it.each<[string, Fault]>([
    ['a conflict', { answer: { status: 409 } }],
    ['an error of its own', { answer: { status: 500 } }],
    ['nothing that can be read', { answer: { body: [] } }],
    ['nothing', { cut: 'after' }],
  ])('leaves out a detail that is not given to him when the server answers with %s', async (_, fault) => {
    const talk = new PickingTalk(takes('2PL 3CS(All)'));
    await talk.begin('ByOrder', 5001, 'S1002', COD);
    // Lets the first acquire pass, so the fault meets the second detail.
    talk.fail(ACQUIRE, {});
    talk.fail(ACQUIRE, fault);
    await talk.answer();
    // The first detail is booked with its 120. The second was never surely his, so its 156 are not
    // posted, whichever way the server failed.
    expect([talk.leftOf('S1002'), talk.toasts]).toEqual([
      [0, 156],
      [`Booked: 120 Each, ${COD}, A-01-01`, expect.any(String)],
    ]);
    await talk.answer();
    // The second answer posts the missing detail alone: two posts in all.
    expect([talk.leftOf('S1002'), count(talk.takeRequests(), 'execute')]).toEqual([[0, 0], 2]);
  });

  it('is held up by no record that the server does not know', async () => {
    const talk = new PickingTalk(takes('2PL 3CS(All)'));
    await talk.begin('ByOrder', 5001, 'S1002', COD);
    // Enough for every read of both details. A server that knows no such record gives no reason to
    // stop, so the pick goes through.
    talk.fail(DETAIL, { answer: { status: 404 }, times: 9 });
    await talk.answer();
    expect([talk.leftOf('S1002'), talk.toasts]).toEqual([[0, 0], []]);
  });

  describe('of the cases, while a colleague picks the pallets,', () => {
    async function pickCases(pickedByColleague: number, fault: Fault = {}) {
      const talk = new PickingTalk(takes('3CS'));
      await talk.begin('ByOrder', 5001, 'S1002', COD);
      const ids = talk.detailsOf('S1002').map(({ id }) => id);
      // The colleague picks directly in the warehouse, behind the back of the open page, which
      // still believes that 276 are left.
      talk.warehouse.shipmentPicking.pick(ids, { qty: pickedByColleague }, 'k.novak');
      talk.fail(PARTIAL, fault);
      await talk.answer({ partialConfirmedQty: 36 });
      return talk;
    }

    it.each<[string, Fault, string[]]>([
      ['is booked', {}, []],
      [
        'is known to be booked when its reply is lost',
        { cut: 'after' },
        [`Booked: 36 Each, ${COD}, A-01-01`],
      ],
    ])('%s', async (_, fault, told) => {
      const talk = await pickCases(240, fault);
      // After the colleague's 240 exactly 36 are left, which cover the three cases even though the
      // pallets have gone.
      expect([talk.leftOf('S1002'), talk.toasts, talk.pageName]).toEqual([[0, 0], told, 'ShipmentList']);
    });

    it('is told when less is left than he holds', async () => {
      const talk = await pickCases(252);
      // Of 276 the colleague took 252, so 24 remain against the 36 in hand. Nothing is booked; the
      // operator is told the amount and finds 2CS in the list.
      expect([talk.leftOf('S1002'), talk.toasts]).toEqual([
        [0, 24],
        ['Only 24 Each of these goods are left.'],
      ]);
      expect(talk.groups).toEqual([`${COD}: 2CS`]);
    });
  });

  it('is one of the whole group, whoever has begun on which detail', async () => {
    const talk = new PickingTalk(takes('3CS'));
    await talk.begin('ByOrder', 5001, 'S1002');
    const [first, second] = talk.detailsOf('S1002');
    talk.warehouse.shipmentPicking.acquire(first.id, 'm.berger');
    talk.warehouse.shipmentPicking.acquire(second.id, 'k.novak');
    await talk.choose(COD);
    // When a group is picked in parts, two people may share it. The quantity stays 120 + 156 = 276
    // instead of shrinking to the operator's own detail.
    expect(talk.screen!.body['groupedTaskDetail'].fromQty).toBe(276);
  });

  async function inDoubt(): Promise<PickingTalk> {
    const talk = new PickingTalk(takes('3CS'));
    await talk.begin('ByOrder', 5001, 'S1002', COD);
    // The 36 are really booked, but neither the reply nor the look after it arrives: the warehouse
    // has 84 and 156 left while the terminal is in doubt.
    loseReply(talk, PARTIAL, { cut: 'after' });
    await talk.answer({ partialConfirmedQty: 36 });
    return talk;
  }

  it('that comes to light in the place of another is gone from the list, also from one that cannot be read', async () => {
    const talk = await inDoubt();
    talk.fail(DETAILS, { cut: 'before' });
    await talk.answer({ partialConfirmedQty: 12 });
    // The new 12 are not booked on top. The earlier 36 come to light first, and the list, worked
    // out by the terminal itself, shows the remaining 240 as 2PL.
    expect([talk.groups, talk.leftOf('S1002')]).toEqual([[`${COD}: 2PL`], [84, 156]]);
  });

  it('in doubt does not bar its shipment for good when the office drops one of its details', async () => {
    const talk = await inDoubt();
    // Removes the detail from the warehouse itself, and with it the one record that could prove
    // the booking.
    pull(talk.warehouse.shipmentPicking.details, [talk.detailsOf('S1002')[0]]);
    await talk.back();
    expect(talk.groups).toEqual([`${COD}: 1PL3CS`]);
    // As the question can no longer be answered, it goes to the operator, and the remaining 156
    // are offered again.
    expect(talk.toasts.at(-1)).toContain('Check whether this is booked: 36 Each');
  });

  it.each([
    ['reply', 'after', 1],
    ['request', 'before', 2],
  ] as const)('is booked once when its %s is lost and the server cannot be asked', async (_, cut, posts) => {
    const talk = new PickingTalk(takes('3CS'));
    await talk.begin('ByOrder', 5001, 'S1002', COD);
    loseReply(talk, PARTIAL, { cut });
    await talk.answer({ partialConfirmedQty: 36 });
    expect(talk.pageName).toBe('PickingGroupVerification');
    // Now the list cannot be read either, so the groups below must be right without it.
    talk.fail(DETAILS, { cut: 'before' });
    await talk.answer({ partialConfirmedQty: 36 });
    // Both rows end in the same place, 36 less in the first detail. They differ in the number of
    // posts: one if the booking had gone in, two if it had not.
    expect([talk.groups, talk.leftOf('S1002')]).toEqual([[`${COD}: 2PL`], [84, 156]]);
    expect(count(talk.takeRequests(), 'partialExecute')).toBe(posts);
  });
});

describe('serial numbers', () => {
  const numbersOf = (talk: PickingTalk) =>
    talk.detailsOf('S1003').map(({ serialNumbers }) => serialNumbers.join());

  it('are dealt out over the details, and none goes out again after a refusal half way', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByOrder', 5001, 'S1003', 'Data logger');
    await talk.answer();
    // The total of 5 is 2 for the first detail and 3 for the second.
    expect(talk.screen!.body).toEqual({
      warehouseCode: 'W1',
      companyCode: 'FJORD',
      itemCode: 'E-50002',
      trackSerialNum: 3,
      total: 5,
    });
    // The first two numbers go with the first detail and are booked. The unknown X then has the
    // second detail refused as a whole, so DL-03 and DL-05 stay free.
    await talk.answer(['DL-01', 'DL-02', 'DL-03', 'X', 'DL-05']);
    expect([talk.toasts, numbersOf(talk)]).toEqual([
      ['Booked: 2 Each, Data logger, D-01-02', 'Serial number X is not in stock'],
      ['DL-01,DL-02', ''],
    ]);
    // The full set is scanned again in another order. The two booked numbers are sifted out, and
    // the other three go to the second detail in the order of scanning.
    await talk.answer(['DL-04', 'DL-01', 'DL-02', 'DL-03', 'DL-05']);
    expect(numbersOf(talk)).toEqual(['DL-01,DL-02', 'DL-04,DL-03,DL-05']);

    // Ordinary goods picked next must not carry the numbers of the logger along.
    await talk.choose('S1001', 'Salmon side');
    await talk.answer();
    expect(
      talk.calls.filter(([path]) => path.endsWith(':confirmPickingTaskDetail')).at(-1)![1],
    ).toMatchObject({ qty: 7, serialNums: [] });
  });

  it('are asked for only as the open details need them, and a booked one is not taken again', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByOrder', 5001, 'S1003', 'Data logger');
    await talk.answer();
    // Enough valid numbers for the first detail, and none for the second.
    await talk.answer(['DL-01', 'DL-02', 'X', 'Y', 'Z']);
    await talk.back();
    expect(talk.screen!.body['groupedTaskDetail'].fromQty).toBe(3);
    await talk.answer();
    // Just the second detail is open, so three numbers are asked for instead of five.
    expect(talk.screen!.body['total']).toBe(3);
    // DL-02 went out with the first detail. With a fresh total of 3 it cannot be passed over as a
    // repeat, so the entry is invalid.
    await talk.answer(['DL-02', 'DL-03', 'DL-04']);
    expect(talk.toasts.at(-1)).toBe('Invalid serial number');
  });

  it('go with a part of a piece, too', async () => {
    const talk = new PickingTalk();
    // Leaves 1.5 and 2.5 eaches open. Each detail needs a number for its broken piece too, so 2 +
    // 3 = 5 are asked for, where the sum of 4 would be one short.
    for (const detail of talk.detailsOf('S1003')) detail.fromQty -= 0.5;
    await talk.begin('ByOrder', 5001, 'S1003', 'Data logger');
    await talk.answer();
    expect(talk.screen!.body['total']).toBe(5);
    await talk.answer(['DL-01', 'DL-02', 'DL-03', 'DL-04', 'DL-05']);
    expect([numbersOf(talk), talk.leftOf('S1003')]).toEqual([
      ['DL-01,DL-02', 'DL-03,DL-04,DL-05'],
      [0, 0],
    ]);
  });

  it('do not lead Back to a form that books its part again', async () => {
    const talk = new PickingTalk(takes('3EA'));
    // With 4 to a pallet, the 2 + 5 = 7 open eaches fall into 1PL and 3EA, which makes the group
    // one that is picked in parts.
    for (const detail of talk.detailsOf('S1003')) Object.assign(detail, { plQty: 4 });
    talk.detailsOf('S1003')[1].fromQty = talk.detailsOf('S1003')[1].totalQty = 5;
    await talk.begin('ByOrder', 5001, 'S1003', 'Data logger');
    await talk.answer({ partialConfirmedQty: 1 });
    // The list after the booking never arrives, so Back is pressed with the quantity form still
    // behind the page of serial numbers.
    hold(talk, DETAILS);
    await talk.answer(['DL-01']);
    await talk.back();
    await talk.answer({ partialConfirmedQty: 1 });
    // One each has left the first detail, and the second answer to the same form has booked
    // nothing more.
    expect([talk.pageName, talk.leftOf('S1003')]).toEqual(['GroupedPickingTaskList', [1, 5]]);
  });
});

describe('two phases', () => {
  it('of a shipment: the group goes to the transit location, and from there detail by detail', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByPick', 'S1004', 'S1004', SQUID);
    // The first phase moves the whole group in one go; choosing it again then leads to its single
    // details.
    await putOn(talk, 'T-01');
    await talk.choose(SQUID);
    await chooseDetail(talk, 1);
    await pickSingle(talk);
    // The finished detail keeps its place in this list and shows no open quantity, while the other
    // still has its 12 eaches, 2CS.
    expect(talk.screen!.body['pickingTaskDetailList']).toMatchObject([
      { status: 100, convertedFromQty: '2CS' },
      { status: 900, convertedFromQty: '', assignedUser: 'm.berger' },
    ]);
    await chooseDetail(talk, 0);
    await pickSingle(talk);
    expect([talk.pageName, talk.leftOf('S1004'), talk.toasts]).toEqual([
      'GroupedPickingShipmentList',
      [0, 0],
      [],
    ]);
  });

  it.each([
    ['whoever holds it', 'k.novak'],
    ['himself, who has signed in with his name in other letters', 'M.BERGER'],
  ])('of a load: the second is a pick of the group, taken over from %s', async (_, assignedUser) => {
    const talk = new PickingTalk();
    await talk.begin('ByLoad', 5002, SQUID);
    await putOn(talk, 'T-02');
    await talk.back();
    // Changed in the warehouse after the move. In the second phase the goods lie ready for whoever
    // comes, and the case of the letters in a name must not make the operator a stranger to
    // himself.
    talk.detailsOf('S1004')[0].assignedUser = assignedUser;
    await talk.choose(5002, SQUID);
    await talk.answer();
    expect([talk.leftOf('S1004'), talk.toasts]).toEqual([[0, 0], []]);
  });

  it.each([
    ['a lost reply posts nothing again', { cut: 'after' }, 2],
    ['a lost request posts only that again', { cut: 'before' }, 3],
  ] as const)('the put after %s', async (_, fault, posts) => {
    const talk = new PickingTalk();
    await talk.begin('ByPick', 'S1004', 'S1004', SQUID);
    // The first detail is put without trouble; the second loses its reply or its request.
    talk.fail(PUT, {});
    loseReply(talk, PUT, fault);
    await putOn(talk, 'T-01');
    expect(talk.toasts).toEqual([`Booked: 12 Each, ${SQUID}, A-02-01 → T-01`, NO_ANSWER]);
    // The line works again, so the second try can first look where each detail lies.
    talk.mendLine();
    await putOn(talk, 'T-01');
    expect(talk.detailsOf('S1004')).toMatchObject([{ fromTransitLoc: 'T-01' }, { fromTransitLoc: 'T-01' }]);
    // With the reply lost both details were already moved, which makes two posts. With the request
    // lost the second has to be sent once more, which makes three.
    expect(count(talk.takeRequests(), 'putTaskOnTransitLocation')).toBe(posts);
  });

  it.each([
    ['reply', 'after', 1],
    ['request', 'before', 2],
  ] as const)(
    'a detail of which nothing is left is finished once when its %s is lost',
    async (_, cut, posts) => {
      const talk = new PickingTalk();
      // Picking 0 leaves the quantity as it was, so only the status can tell whether the post went
      // in.
      talk.detailsOf('S1004')[0].fromQty = 0;
      await talk.begin('ByPick', 'S1004', 'S1004', SQUID);
      await putOn(talk, 'T-01');
      await talk.choose(SQUID);
      await chooseDetail(talk, 0);
      // One read comes before the post of a single detail, not two as for a group.
      loseReply(talk, PICK, { cut }, 1);
      await pickSingle(talk);
      expect(talk.toasts).toEqual([NO_ANSWER]);
      await pickSingle(talk);
      expect(talk.detailsOf('S1004')).toMatchObject([{ status: 900 }, { status: 100 }]);
      expect([count(talk.takeRequests(), 'execute'), talk.pageName]).toEqual([posts, 'PickingTaskList']);
    },
  );

  it('no detail is moved to another location while it is unknown where the next one lies', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByPick', 'S1004', 'S1004', SQUID);
    talk.fail(PUT, {});
    loseReply(talk, PUT, { cut: 'after' });
    await putOn(talk, 'T-01');
    // The second detail may already be at T-01. Sending the group to T-02 now could tear it apart,
    // so the doubt is settled first and the new location is not used.
    await putOn(talk, 'T-02');
    expect(talk.detailsOf('S1004')).toMatchObject([{ fromTransitLoc: 'T-01' }, { fromTransitLoc: 'T-01' }]);
    expect(talk.toasts.at(-1)).toContain('→ T-01. Nothing more was booked.');
  });

  it('goods stay where a colleague has put them while another location was refused', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByPick', 'S1004', 'S1004', SQUID);
    talk.fail(PUT, { refuse: 'Occupied' });
    await putOn(talk, 'T-03');
    // Stands for the colleague, who moves both details after the refusal.
    for (const detail of talk.detailsOf('S1004')) detail.fromTransitLoc = 'T-01';
    await putOn(talk, 'T-02');
    // The second try reads the details first, finds them at T-01 and moves nothing. The list then
    // shows the place where the goods really are.
    expect(talk.toasts).toEqual(['Occupied', 'These goods are at T-01 now.']);
    expect(talk.screen!.body['listData'][0]).toMatchObject({ itemName: SQUID, fromTransitLoc: 'T-01' });
  });

  it('nothing is moved where the office has just closed some of it, until he has seen what is left', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByPick', 'S1004', 'S1004', SQUID);
    // Closes 12 of the 30 eaches while the page still shows all of them.
    talk.detailsOf('S1004')[0].status = 900;
    await putOn(talk, 'T-01');
    expect([talk.toasts, talk.groups]).toEqual([
      ['Only 18 Each of these goods are left.'],
      [`${SQUID}: 3CS`],
    ]);
    // Not even the open detail is moved: the operator holds goods for 30 and must see the 18
    // first.
    expect(count(talk.takeRequests(), 'putTaskOnTransitLocation')).toBe(0);
  });

  it("a colleague's pick is not taken for the one whose request was lost", async () => {
    const talk = new PickingTalk();
    await talk.begin('ByPick', 'S1004', 'S1004', SQUID);
    await putOn(talk, 'T-01');
    await talk.choose(SQUID);
    await chooseDetail(talk, 0);
    // The record now looks just as his own pick would have left it, finished with nothing open,
    // except for the name of its owner.
    Object.assign(talk.detailsOf('S1004')[0], { assignedUser: 'k.novak', fromQty: 0, status: 900 });
    talk.fail(PICK, { cut: 'before' });
    await pickSingle(talk);
    // The owner gives it away: the lost request is not reported as booked, and the operator is
    // asked to look for himself.
    expect(talk.toasts).toEqual([expect.stringContaining('Check whether this is booked: 12 Each')]);
  });

  it('a detail that was booked behind a Back is not opened again', async () => {
    const talk = new PickingTalk();
    await talk.begin('ByPick', 'S1004', 'S1004', SQUID);
    await putOn(talk, 'T-01');
    await talk.choose(SQUID);
    await chooseDetail(talk, 0);
    const reply = hold(talk, PICK);
    await pickSingle(talk);
    await talk.back();
    await reply();
    // The list on the screen dates from before the reply and still offers the detail; opening it
    // would invite a second booking.
    await chooseDetail(talk, 0);
    expect(talk.pageName).toBe('PickingTaskList');
    // The choice brings the list up to date instead of opening a page.
    expect(talk.screen!.body['pickingTaskDetailList']).toMatchObject([{ status: 900 }, { status: 100 }]);
  });
});
