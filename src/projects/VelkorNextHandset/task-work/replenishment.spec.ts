/*
 * Plays whole replenishment flows against a simulated warehouse and checks what the operator sees
 * and what gets booked. TaskTalk answers pages and taps rows, while its journal, toasts and calls
 * record the outcome. Tests change the server's lines directly to stand for a colleague's work,
 * and queue faults that the next calls to a path use up in order. Most cases turn on one quantity:
 * what this operator has picked and not yet put away.
 */
import { pause } from '@core/events/timing';
import { TaskTalk } from '@testing/task-talk';
import type { Fault } from '../../../../demo/faults';
import { isKnown } from '../../warehouse/records/codes';

const QUESTION = 'Runtime.pub.art.service:showSelectionConfirm';
/**
 * Lines are looked up again through this path around a booking, so a fault queued here blinds the
 * app to what the server has really booked.
 */
const QUERY = '/api/quickFind/query';
const PUTAWAY = '/wms/vk/replenishment/confirmPutaway';
/**
 * The list of tasks and the list of lines. Landing on TASKS means that the task has nothing more
 * for the operator, landing on LINES that some line is still open.
 */
const [TASKS, LINES] = ['Replenishment_4_1', 'Replenishment_4_5_2'];
const [VERIFY_PICK, VERIFY_PUTAWAY] = ['Replenishment_4_5_3_1_1', 'Replenishment_4_5_3_6_2_1_1'];

type Answer = 'PICK' | 'PUTAWAY';

/** The operator gives the last answer each time that he is asked from then on whether to put away. */
const replenish = (...answers: (Answer | undefined)[]) => {
  // Answers are used up from the front until one is left, and that one stays. With PICK and
  // PUTAWAY the first question gets PICK and every later one PUTAWAY.
  const answer = () => {
    const value = answers.length > 1 ? answers.shift() : answers[0];
    // An undefined answer is passed on as it is, like a question closed without a choice. The flow
    // then finds no PUTAWAY in nextStep and goes on picking.
    return value && { value };
  };
  return new TaskTalk({ [QUESTION]: answer }).begin('Replenishment', 'Pick and put away', 'RP5001');
};

/** How he was asked. Where no page follows, the question is the last that he sees before the booking. */
const offers = ({ calls }: TaskTalk) =>
  calls
    .filter(([path]) => path === QUESTION)
    .map(([, body]) => (body as { options: { description: string }[] }).options[1].description)
    .map(text => text.replaceAll('\u2060', '').replaceAll('\u00a0', ' '));

/**
 * A quantity still to pick hides what is in the hand: a line with 12 to pick and 36 in hand reads
 * as "12 to pick". Only at a fromQty of zero does the second form appear.
 */
const inList = ({ rows }: TaskTalk) =>
  rows.map(({ itemCode, fromQty, inHand }) =>
    fromQty ? `${fromQty} to pick ${itemCode}` : `${inHand} in hand ${itemCode}`,
  );

it('knows which lines are booked as soon as they are chosen', async () => {
  const talk = await replenish('PICK');
  // The list page carries isBookedAtOnce as a function in its body. It is fetched from the current
  // screen on each call, so the same helper serves the lists of different flows.
  const atOnce = () => talk.rows.filter(talk.screen!.body['isBookedAtOnce']).map(({ itemCode }) => itemCode);
  expect(atOnce()).toEqual(['T-200']);
  await talk.tap('T-200');
  // What is in his hand leads to a question here, and to its place from the other list.
  expect([inList(talk), atOnce()]).toEqual([['48 to pick T-100', '20 in hand T-200'], []]);
  await talk.begin('ReplenishmentPutaway', 'Pick and put away', 'RP5001');
  expect(atOnce()).toEqual(['T-200']);
  // Without a place to verify the line would need no page of its own. The relay still asks for an
  // LPN, so the list must not announce it as booked by the tap.
  talk.line('RP6001').verifyLocation = 0;
  // An LPN comes first.
  await talk.begin('Replenishment', 'Relay', 'RP6001');
  expect(atOnce()).toEqual([]);
});

it('offers the lines along the way through the warehouse, those off the way last', async () => {
  const talk = await new TaskTalk().begin('Replenishment', 'Pick and put away');
  const line = talk.line('RP5001');
  // The place without a sequence is "A", which would come first by name alone. It must end up last
  // because a null pickSeq counts as Infinity; the two nines are then ordered by place, C before
  // D.
  const places: [number | null, string][] = [
    [null, 'A'],
    [10, 'B'],
    [9, 'D'],
    [9, 'C'],
  ];
  // The lines have to be there before the task is chosen, because choosing it reads them. The mark
  // after pickSeq only quiets the type check: the null still goes in.
  talk.warehouse.taskWork.lines.push(
    ...places.map(([pickSeq, fromLoc], id) => ({ ...line, id, taskCode: 'RP1', pickSeq: pickSeq!, fromLoc })),
  );
  await talk.answer([{ code: 'RP1' }]);
  expect(talk.rows.map(({ fromLoc }) => fromLoc)).toEqual(['C', 'D', 'B', 'A']);
});

it('asks for the place where none is planned, right after the pick and from either list', async () => {
  const talk = new TaskTalk({ [QUESTION]: { value: 'PUTAWAY' } });
  // Changed before the task is opened, since readTask copies the lines and would not notice a
  // later change. T-200 normally needs no page; the missing place alone brings one up.
  talk.line('RP5001').toLoc = undefined;
  await talk.begin('Replenishment', 'Pick and put away', 'RP5001');
  await talk.tap('T-200');
  const isAsked = () => expect(talk.screen?.path).toMatch(/PutawayVerificationPage$/);
  isAsked();
  await talk.back();
  await talk.tap('T-200');
  isAsked();
  await talk.begin('ReplenishmentPutaway', 'Pick and put away', 'RP5001');
  await talk.tap('T-200');
  isAsked();
  // Three visits to the page and no answer to it: only the pick may have been booked, and the
  // goods are still in the hand.
  expect(talk.journal).toEqual(['pick 20 T-200']);
});

it('offers nothing to put away where the server has counted on below zero', async () => {
  const talk = await replenish('PUTAWAY');
  // Picking 20 on top of -40 still leaves the count below zero, so no question may come up,
  // although PUTAWAY stands ready as its answer.
  Object.assign(talk.line('RP5001'), { toQty: -40 });
  await talk.tap('T-200');
  expect([offers(talk), talk.journal]).toEqual([[], ['pick 20 T-200']]);
});

it.each(['PICK', undefined] as const)(
  'goes on picking when the question is answered with %s, and leaves the goods in the list to be put away',
  async answer => {
    // The first three answers go to the pick of T-200, the second tap on its row and the pick of
    // T-100. PUTAWAY is left for the last tap on T-200. T-100 uses up none when put away from the
    // list, as its page opens without a question.
    const talk = await replenish(answer, answer, answer, 'PUTAWAY');
    await talk.tap('T-200');
    expect(inList(talk)).toEqual(['48 to pick T-100', '20 in hand T-200']);
    // Without a page an Enter too many must not book them where he has not been.
    await talk.tap('T-200');
    expect(talk.journal).toEqual(['pick 20 T-200']);
    await talk.tap('T-100');
    await talk.answer({ quantity: 48 });
    await talk.tap('T-100');
    expect(talk.screen).toMatchObject({ step: VERIFY_PUTAWAY, body: { expectedQty: 48 } });
    await talk.answer({ quantity: 40 });
    // Of the 48 in hand 40 are put away, so 8 stay, and the row stays with them until these are
    // booked too.
    expect(inList(talk)).toEqual(['8 in hand T-100', '20 in hand T-200']);
    await talk.tap('T-200');
    await talk.tap('T-100');
    await talk.answer({ quantity: 8 });
    expect(talk.journal).toEqual([
      ...['pick 20 T-200', 'pick 48 T-100'],
      ...['put 40 T-100 A-02-01', 'put 20 T-200 A-02-02', 'put 8 T-100 A-02-01'],
    ]);
    expect(talk.screen?.step).toBe(TASKS);
  },
);

it('leaves him what he has picked of a line that a colleague has finished', async () => {
  const talk = await replenish('PICK');
  await talk.tap('T-100');
  await talk.answer({ quantity: 36 });
  // The operator has picked 36 of 48. A colleague takes the other 12, so the server now counts
  // nothing to pick and 48 to put away.
  Object.assign(talk.line('RP5001', 1), { fromQty: 0, toQty: 48 });
  await talk.answer({ quantity: 12 });
  // In hand is the smaller of his own picks and the server's toQty: min(36, 48) = 36. The
  // colleague's 12 are not offered to him, and his own attempt at them adds nothing.
  expect(inList(talk)).toEqual(['20 to pick T-200', '36 in hand T-100']);
  await talk.tap('T-100');
  expect(talk.screen).toMatchObject({ step: VERIFY_PUTAWAY, body: { expectedQty: 36 } });
});

it('knows what he holds also when he signs in again with his name in other letters', async () => {
  const talk = await replenish('PICK');
  await talk.tap('T-200');
  // The list is not opened again: inHand is worked out when a row is looked at, so the new
  // spelling of the name takes effect at once.
  Object.assign(talk.appState.loginUser!, { loginName: 'M.Berger' });
  expect(inList(talk)).toEqual(['48 to pick T-100', '20 in hand T-200']);
});

describe('"Switch to putaway"', () => {
  it('puts away what was just picked, with a page or without', async () => {
    const talk = await replenish('PUTAWAY');
    await talk.tap('T-200');
    await talk.tap('T-100');
    await talk.answer({ quantity: 36 });
    expect(talk.screen).toMatchObject({ step: VERIFY_PUTAWAY, body: { expectedQty: 36 } });
    // T-200 has no page, so its question has to name quantity and place. For T-100 the page that
    // follows shows them, and the short text will do.
    expect(offers(talk)).toEqual(['Switch to putaway: 2Case → A-02-02', 'Switch to putaway']);
    await talk.answer({ quantity: 36 });
    expect(talk.journal).toEqual([
      'pick 20 T-200',
      'put 20 T-200 A-02-02',
      'pick 36 T-100',
      'put 36 T-100 A-02-01',
    ]);
    // Of 48 pieces 36 are picked and put away, so the flow returns to the pick page for the
    // remaining 12.
    expect(talk.screen).toMatchObject({ step: VERIFY_PICK, body: { taskDetail: { fromQty: 12 } } });
  });

  it('books once when neither the line could be read after the pick nor the reply to the putaway comes', async () => {
    const talk = await replenish('PUTAWAY');
    await talk.tap('T-100');
    // An empty fault lets one call pass. It takes up the look before the pick, so that the next
    // fault meets the look after it.
    talk.fail(QUERY, {});
    talk.fail(QUERY, { cut: 'before' });
    await talk.answer({ quantity: 36 });
    // Cut after means that the server has booked and only its reply is lost. Sending the putaway
    // again would book the 36 twice.
    talk.fail(PUTAWAY, { cut: 'after' });
    await talk.answer({ quantity: 36 });
    expect([talk.journal, talk.screen?.step]).toEqual([
      ['pick 36 T-100', 'put 36 T-100 A-02-01'],
      VERIFY_PICK,
    ]);
  });

  it('puts the next pick away too when the operator has gone back from a slow putaway', async () => {
    const talk = await replenish('PUTAWAY');
    await talk.tap('T-100');
    await talk.answer({ quantity: 36 });
    // The putaway takes three seconds and Back is pressed before its reply. Settling lets it
    // finish on the server while the operator is already on the pick page again.
    talk.fail(PUTAWAY, { wait: pause(3000) });
    await talk.answer({ quantity: 36 });
    await talk.back();
    await talk.settle(3000);
    await talk.answer({ quantity: 12 });
    await talk.answer({ quantity: 12 });
    // The second putaway must be 12 and not 48: the 36 were booked after he had left, and have to
    // be off his hands before the next pick is added.
    expect(talk.journal.slice(1)).toEqual(['put 36 T-100 A-02-01', 'pick 12 T-100', 'put 12 T-100 A-02-01']);
  });

  it.each([
    ['refused', { refuse: 'Closed' }, 0],
    ['lost in a dead spot', { cut: 'after' }, 1],
  ] as const)(
    'puts away what was picked when its row is chosen again after a putaway that was %s',
    async (_, fault, blindLooks) => {
      const talk = await replenish('PUTAWAY');
      talk.fail(PUTAWAY, fault);
      // Before and after the pick, and before the putaway.
      talk.fail(QUERY, { times: 3 });
      // Only the lost reply needs this fourth fault. It blinds the look that would have shown the
      // putaway as booked, so the row is still there for the second tap.
      if (blindLooks) talk.fail(QUERY, { cut: 'before' });
      await talk.tap('T-200');
      await talk.tap('T-200');
      // Both cases end with one putaway. After the refusal the second tap books it; after the lost
      // reply it was booked already, and the tap must find that out instead of posting again.
      expect(talk.journal).toEqual(['pick 20 T-200', 'put 20 T-200 A-02-02']);
      expect(talk.rows.map(({ itemCode }) => itemCode)).toEqual(['T-100']);
    },
  );

  it('offers all that is in the hand after several picks whose putaways were refused', async () => {
    const talk = await replenish('PUTAWAY');
    await talk.tap('T-200');
    await talk.tap('T-100');
    // Each refusal leaves the goods in the hand and Back returns to the page before. The quantity
    // expected thus grows from 36 to 48 with the second pick, and falls to 12 once 36 are put
    // away.
    const isRefused = async (quantity: number) => {
      expect(talk.screen).toMatchObject({ step: VERIFY_PUTAWAY, body: { expectedQty: quantity } });
      talk.fail(PUTAWAY, { refuse: 'Closed' });
      await talk.answer({ quantity });
      await talk.back();
    };
    await talk.answer({ quantity: 36 });
    await isRefused(36);
    await talk.answer({ quantity: 12 });
    await isRefused(48);
    await talk.back();
    await talk.tap('T-100');
    await talk.answer({ quantity: 36 });
    await talk.tap('T-100');
    await isRefused(12);
    await talk.tap('T-100');
    await talk.answer({ quantity: 12 });
    // The first two entries belong to T-200, which was picked and put away without trouble.
    expect(talk.journal.slice(2)).toEqual([
      'pick 36 T-100',
      'pick 12 T-100',
      'put 36 T-100 A-02-01',
      'put 12 T-100 A-02-01',
    ]);
    expect(talk.screen?.step).toBe(TASKS);
  });

  const first = { quantity: 36 };
  // Takes a function because a pause begins to run when it is created. Built in the table below,
  // it would be over before its test started.
  const leaveUnknown = (fault: () => Fault) => async (talk: TaskTalk) => {
    // The look before the pick, and the one that would tell what has become of it.
    talk.fail(QUERY, {});
    talk.fail(QUERY, { cut: 'before' });
    talk.fail('/wms/vk/replenishment/confirmPick', fault());
    await talk.answer(first);
    await talk.back();
    await talk.settle(3000);
    await talk.tap('T-100');
    // He is told that it is booked.
    await talk.answer(first);
  };

  // Each row gives the end of the title, the quantity that must be offered after the last pick,
  // and how the first pick was made. Without a colleague that is 36 + 12 = 48.
  it.each<[string, number, (talk: TaskTalk) => Promise<unknown>]>([
    ['on the same page', 48, talk => talk.answer(first)],
    [
      'before he went back to the tasks',
      48,
      async talk => {
        await talk.answer(first);
        await talk.back();
        await talk.back();
        await talk.answer([{ code: 'RP5001' }]);
        await talk.tap('T-100');
      },
    ],
    [
      'before he left for the menu',
      48,
      async talk => {
        await talk.answer(first);
        await talk.begin('Replenishment', 'Pick and put away', 'RP5001');
        await talk.tap('T-100');
      },
    ],
    ['and left by Back while it was slow', 48, leaveUnknown(() => ({ wait: pause(2000) }))],
    ['in a dead spot', 48, leaveUnknown(() => ({ cut: 'after' }))],
    [
      'less what a colleague has put away since',
      28,
      async talk => {
        await talk.answer(first);
        // The server's count falls from 36 to 16 and rises to 28 with the last 12. The operator
        // has picked 48 himself, but min(48, 28) = 28 is all that is still there to put away.
        talk.line('RP5001', 1).toQty -= 20;
      },
    ],
    [
      'and not what a colleague has picked',
      38,
      async talk => {
        // A colleague has picked 10 of the 48. The operator picks 26 here and 12 later, so he
        // holds 38, although the server then counts 48 to put away.
        Object.assign(talk.line('RP5001', 1), { fromQty: 38, toQty: 10 });
        await talk.answer({ quantity: 26 });
      },
    ],
  ])('offers with the last pick of a line all that he has picked %s', async (_, held, pickFirst) => {
    // A variable instead of a list of answers, because the rows of the table raise the question a
    // different number of times before the last pick.
    let value = 'PICK';
    const talk = new TaskTalk({ [QUESTION]: () => ({ value }) });
    await talk.begin('Replenishment', 'Pick and put away', 'RP5001');
    await talk.tap('T-100');
    await pickFirst(talk);
    value = 'PUTAWAY';
    await talk.answer({ quantity: 12 });
    expect(talk.screen).toMatchObject({ step: VERIFY_PUTAWAY, body: { expectedQty: held } });
    await talk.answer({ quantity: held });
    // T-200 has not been touched, so the flow ends at the list of lines and not at the tasks.
    expect([talk.journal.at(-1), talk.screen?.step]).toEqual([`put ${held} T-100 A-02-01`, LINES]);
  });

  it('keeps the row of a refused putaway for whoever goes back to the tasks and comes again', async () => {
    const talk = await replenish('PUTAWAY');
    talk.fail(PUTAWAY, { refuse: 'Closed' });
    await talk.tap('T-200');
    // The refused putaway had no page, so Back leads from the lines to the tasks. Opening the task
    // reads its lines anew, and the row must still know the 20 in hand.
    await talk.back();
    await talk.answer([{ code: 'RP5001' }]);
    await talk.tap('T-200');
    expect(talk.journal).toEqual(['pick 20 T-200', 'put 20 T-200 A-02-02']);
  });

  it('leaves the lines behind the pick of the rest', async () => {
    const talk = await replenish('PICK', 'PUTAWAY');
    await talk.tap('T-100');
    await talk.answer({ quantity: 12 });
    await talk.back();
    await talk.tap('T-100');
    // This answers the putaway page, not the pick page. Choosing a line with 12 in hand raises the
    // question first, and PUTAWAY brings up that page; the pick of the other 36 follows.
    await talk.answer({ quantity: 12 });
    expect(talk.screen?.step).toBe(VERIFY_PICK);
    await talk.back();
    expect(talk.screen?.step).toBe(LINES);
  });

  it('no longer offers goods in the hand that a colleague has booked', async () => {
    const talk = await replenish('PUTAWAY');
    talk.fail(PUTAWAY, { refuse: 'Closed' });
    await talk.tap('T-200');
    // A colleague has put all 20 away, so min(20, 0) leaves nothing in the hand. The tap may only
    // tell him so and drop the row.
    talk.line('RP5001').toQty = 0;
    await talk.tap('T-200');
    expect(talk.toasts.at(-1)).toContain('Only 0 are left, not 20');
    expect(talk.rows.map(({ itemCode }) => itemCode)).toEqual(['T-100']);
  });

  it('puts away what a colleague has left in the hand', async () => {
    const talk = await replenish('PUTAWAY');
    talk.fail(PUTAWAY, { refuse: 'Closed' });
    await talk.tap('T-200');
    talk.line('RP5001').toQty = 8;
    // The first tap only shows that 8 are left and books nothing; the second one books the 8. A
    // smaller quantity is never put away before he has seen it.
    await talk.tap('T-200');
    await talk.tap('T-200');
    expect(talk.toasts).toEqual([
      'Booked: 20 Each, Sweet corn 2.5 kg, C-02-03',
      'Closed',
      'Only 8 are left, not 20',
    ]);
    expect(talk.journal.at(-1)).toBe('put 8 T-200 A-02-02');
  });

  it('posts nothing when Back has brought the page of the finished pick', async () => {
    const talk = await replenish('PUTAWAY');
    await talk.tap('T-100');
    await talk.answer({ quantity: 48 });
    await talk.back();
    // All 48 are picked and the page is out of date. Its answer must not reach the server as a
    // second pick, hence the count of one below.
    await talk.answer({ quantity: 48 });
    expect(talk.sent('confirmReplPickTaskDetail')).toHaveLength(1);
    expect(talk.screen?.step).toBe(LINES);
  });
});

it('takes a line for picked that the server no longer has', async () => {
  const talk = await replenish('PICK');
  await talk.tap('T-100');
  talk.fail(QUERY, {});
  // A successful reply without lines, unlike a lost one, means that the line is gone. Nothing more
  // is to be picked of it then, though 36 of the 48 were open, and the 12 already picked stay in
  // hand.
  talk.fail(QUERY, { answer: { body: { code: 0, data: [] } } });
  await talk.answer({ quantity: 12 });
  expect(inList(talk)).toEqual(['20 to pick T-200', '12 in hand T-100']);
});

it('picks onto an LPN in a relay, asks no question, and keeps that LPN from the picks of another preference', async () => {
  const talk = await new TaskTalk({ [QUESTION]: { value: 'PICK' } }).begin(
    'Replenishment',
    'Relay',
    'RP6001',
  );
  await talk.tap('T-100');
  await talk.answer({ quantity: 36 });
  await talk.answer({ LPN: 'LPN9' });
  expect(talk.calls.map(([path]) => path)).not.toContain(QUESTION);

  await talk.back();
  await talk.prefer('Pick and put away');
  await talk.answer([{ code: 'RP5001' }]);
  await talk.tap('T-200');
  // toEqual passes over undefined properties, so the second entry demands that no LPN is sent.
  // Without the reset at the start of each round LPN9 would go along with this pick.
  expect(talk.sent('confirmReplPickTaskDetail')).toEqual([
    { prefId: expect.any(Number), qty: 36, id: String(talk.line('RP6001').id), lpn: 'LPN9' },
    { prefId: expect.any(Number), qty: 20, id: String(talk.line('RP5001').id) },
  ]);
});

it('picks the rest of a relay line onto the pallet that holds the first of it, until that is put away', async () => {
  const talk = await new TaskTalk().begin('Replenishment', 'Relay', 'RP6001');
  const line = talk.line('RP6001');
  const pick = async (quantity: number, LPN: string) => {
    await talk.answer({ quantity });
    await talk.answer({ LPN });
  };
  await talk.tap('T-100');
  await pick(12, 'LPN-A');
  await pick(12, 'LPN-B');
  // The second 12 are refused because the first 12 lie on LPN-A, and the count stays at 12.
  expect([talk.toasts, line]).toMatchObject([[expect.stringMatching(/belongs to LPN-A$/)], { toQty: 12 }]);
  // Stands for the pallet having been put away. The LPN page is still open, so the same 12 can now
  // go onto LPN-B without being entered again.
  line.toQty = 0;
  await talk.answer({ LPN: 'LPN-B' });
  expect([talk.journal, line.currentLPN]).toEqual([['pick 12 T-100', 'pick 12 T-100'], 'LPN-B']);
});

it('knows the items of the task and their places where the pallet is asked for, and takes what he types', async () => {
  const talk = await new TaskTalk().begin('Replenishment', 'Relay');
  // Without a place to verify, the tap on T-100 leads straight to the LPN page, whose body is what
  // isKnown looks into.
  const peas = Object.assign(talk.line('RP6001'), { verifyLocation: 0 });
  const barcodes = [{ barcode: '4000300' }];
  talk.warehouse.taskWork.lines.push({ ...peas, id: 1, itemCode: 'X-1', barcodes, fromLoc: 'C-01-01' });
  await talk.answer([{ code: 'RP6001' }]);
  await talk.tap('T-100');
  const others = ['c-01-03', 'A-02-01', 'T-100', '4000100', 'x-1', 'C-01-01', '4000300'];
  // The task code is added as a counter-check: it has to drop out, while items, places and bar
  // codes of both lines are found, whatever their case.
  expect([...others, 'RP6001'].filter(code => isKnown(code, talk.screen!.body))).toEqual(others);
  // An item code typed on purpose is still accepted as the LPN, so being known does not bar a code
  // from being used.
  await talk.answer({ LPN: 'T-100' });
  expect([talk.toasts, talk.sent('confirmReplPickTaskDetail')]).toMatchObject([[], [{ lpn: 'T-100' }]]);
});

it('picks onto a pallet also where the server does not tell the bar codes of the goods', async () => {
  const talk = await new TaskTalk().begin('Replenishment', 'Relay', 'RP6001');
  await talk.tap('T-100');
  // The bar codes are fetched in the background as the LPN page opens, so the fault must be queued
  // before the quantity is answered. Failing to learn them may neither show a message nor hold up
  // the pick.
  talk.fail('/wms/vk/putaway/getTaskDetail', { cut: 'before' });
  await talk.answer({ quantity: 36 });
  await talk.answer({ LPN: 'LPN9' });
  expect([talk.toasts, talk.journal]).toEqual([[], ['pick 36 T-100']]);
});

it.each<[string, object, (talk: TaskTalk) => Promise<void>]>([
  ['on its page', {}, talk => talk.answer({ quantity: 24 })],
  ['in the list', { verifyLocation: 0 }, talk => talk.tap('T-100')],
])('shows %s what a colleague has left before it goes onto the LPN', async (_, flags, confirm) => {
  const talk = await new TaskTalk().begin('Replenishment', 'Relay');
  const line = Object.assign(talk.line('RP6001'), flags);
  await talk.answer([{ code: 'RP6001' }]);
  await talk.tap('T-100');
  if (line.verifyLocation) await talk.answer({ quantity: 36 });
  // Changed while the LPN page is open, so the 36 chosen before no longer fit. The flow must go
  // back to where the quantity can be seen, instead of booking 24 unasked.
  line.fromQty = 24;
  await talk.answer({ LPN: 'LPN9' });
  expect(talk.toasts).toEqual(['Only 24 are left, not 36']);
  // The page of a line has taskDetail in its body; the list has none, so there the first row is
  // looked at.
  expect((talk.screen!.body['taskDetail'] ?? talk.rows[0]).fromQty).toBe(24);
  await confirm(talk);
  await talk.answer({ LPN: 'LPN9' });
  expect(talk.journal).toEqual(['pick 24 T-100']);
});

it.each([
  ['ReplenishmentPutaway', 'Pick and put away', [{ code: 'RP5002' }], 'T-100', 24],
  ['ReplenishmentPutawayByTaskCode', 'Pick and put away', { taskCode: 'RP5002' }, 'T-100', 24],
  ['ReplenishmentPutawayByTaskCode', 'Relay', { LPN: 'LPN6002' }, 'T-200', 30],
])(
  '%s under "%s" puts away what is picked, once, and asks for the next',
  async (flow, preference, work, item, qty) => {
    const talk = await new TaskTalk().begin(flow, preference);
    const first = talk.screen!.path;
    await talk.answer(work);
    await talk.tap(item);
    expect(talk.screen?.body['expectedQty']).toBe(qty);
    // The reply to the first part is lost, yet the page must go on with the 10 that are left. For
    // 24 the bookings are 14 and 10, for 30 they are 20 and 10, each sent once.
    talk.fail(PUTAWAY, { cut: 'after' });
    await talk.answer({ quantity: qty - 10 });
    expect(talk.screen?.body['expectedQty']).toBe(10);
    await talk.answer({ quantity: 10 });
    expect(talk.sent('confirmReplPutawayTaskDetail')).toEqual(
      [qty - 10, 10].map(qty => ({ prefId: expect.any(Number), id: expect.any(String), qty })),
    );
    // With the line finished the loop begins again at the page that asked for the work, whichever
    // of the three that was.
    expect(talk.screen?.path).toBe(first);
  },
);

it('says when a code has nothing left to put away, and takes the next', async () => {
  const talk = await new TaskTalk().begin('ReplenishmentPutawayByTaskCode', 'Pick and put away');
  // Nothing of this task has been picked yet, so its lines have no toQty above zero. The page
  // stays open and takes the next code.
  await talk.answer({ taskCode: 'RP5001' });
  expect(talk.toasts).toEqual(['There is nothing to put away for this code.']);
  await talk.answer({ taskCode: 'RP5002' });
  expect(talk.rows.map(({ itemCode }) => itemCode)).toEqual(['T-100']);
});

/** The work is started with the preference and the first code. */
async function startWith(preference: string, code: object): Promise<TaskTalk> {
  const talk = new TaskTalk();
  const replenishmentPref = talk.warehouse.taskWork.preferences.find(({ name }) => name === preference);
  // Starts the flow with a filled payload instead of going through the menu, so the steps that
  // would ask for these values find them there.
  await talk.start('VelkorNextHandset.KVR.flow:ReplenishmentPutawayByTaskCode', {
    replenishmentPref,
    ...code,
  });
  return talk;
}

it('skips the preference and the first code where its starter gives them', async () => {
  const talk = await startWith('Relay', { LPN: 'LPN6002' });
  await talk.tap('T-200');
  await talk.answer({ quantity: 30 });
  // The code of the starter serves for one round only. Once its line is put away the page for the
  // next LPN appears, while the preference is kept.
  expect(talk.screen?.path).toMatch(/LPNPage$/);
});

it.each([
  ['has nothing left to put away', 'RP5001', 'There is nothing to put away for this code.'],
  ['is refused', 'RP1', 'No replenishment task for RP1'],
])('says when the code of its starter %s, and asks for another', async (_, currentTaskCode, reason) => {
  // No page has asked for this code, so there is none to stay on. The reason must be shown and the
  // next round must ask, also when the server itself refuses the code.
  const talk = await startWith('Pick and put away', { currentTaskCode });
  expect([talk.toasts, talk.screen?.path]).toEqual([[reason], expect.stringMatching(/TaskCodePage$/)]);
  await talk.answer({ taskCode: 'RP5002' });
  expect(talk.rows.map(({ itemCode }) => itemCode)).toEqual(['T-100']);
});
