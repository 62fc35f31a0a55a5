/*
 * Drives picking and putaway task by task and checks that what the operator sees agrees with what
 * the warehouse has booked. `talk.journal` tells what was really booked, `talk.sent` what was
 * asked for, and `left` what the list still offers. Most of the tests disturb the calls for
 * booking and reading a line, because a lost reply must lead neither to a second booking nor to a
 * line that is forgotten. The last group checks how a preference is chosen before the work starts.
 */
import { pause } from '@core/events/timing';
import { TaskTalk } from '@testing/task-talk';
import type { Fault } from '../../../../demo/faults';

const PICK = '/wms/vk/pick/picking/execute';
const READ = '/wms/vk/putaway/getTaskDetail';
const [TASKS, LINES, VERIFY] = ['Picking_4_1_1', 'Picking_4_1_4_1_2', 'Picking_4_1_4_1_3_1_1'];

const pickTask = () => new TaskTalk().begin('Picking', 'By task', 'PK1001');
const left = (talk: TaskTalk) => talk.rows.map(({ fromQty }) => fromQty);

it('picks a task line by line, stays on a line until nothing is left of it, and offers the tasks again', async () => {
  const talk = await pickTask();
  await talk.tap('T-200');
  await talk.answer({ quantity: 20 });
  expect(talk.screen).toMatchObject({
    step: VERIFY,
    body: { taskDetail: { fromQty: 5, verifyLocation: 1 } },
  });
  await talk.back();
  expect(left(talk)).toEqual([24, 5, 8]);

  await talk.tap('T-200');
  await talk.answer({ quantity: 5 });
  await talk.tap('T-300');
  // T-300 needs no page, so the tap itself has booked its 8. Of T-200 nothing is left, 25 - 20 - 5
  // = 0, and only the 24 of T-100 are still offered.
  expect([talk.screen?.step, left(talk)]).toEqual([LINES, [24]]);
  await talk.tap('T-100');
  await talk.answer({ quantity: 24 });

  expect(talk.journal).toEqual(['pick 20 T-200', 'pick 5 T-200', 'pick 8 T-300', 'pick 24 T-100']);
  expect(talk.sent('confirmPickingTaskDetail').at(-1)).toEqual({
    pickMethod: 'ORDER',
    qty: 24,
    taskDetailId: String(talk.line('PK1001').id),
  });
  expect(talk.screen).toMatchObject({
    step: TASKS,
    body: { currentTaskType: 'PICK', currentInternalTaskType: 'SHIPMENT', currentPickMethod: 'ORDER' },
  });
  expect(talk.toasts).toEqual([]);
});

it('puts a task away line by line', async () => {
  const talk = await new TaskTalk().begin('Putaway', 'By task', 'PA4001');
  await talk.tap('T-100');
  expect(talk.screen?.path).toMatch(/PutawayVerificationPage$/);
  await talk.answer({ quantity: 36 });
  await talk.tap('T-300');
  expect(talk.journal).toEqual(['put 36 T-100 B-03-01', 'put 20 T-300 B-03-02']);
  expect(talk.screen?.path).toMatch(/PutawayQuickFindPage$/);
});

it('books nothing at a touch where no place is planned for the goods', async () => {
  const talk = new TaskTalk();
  // With its place planned, a tap on T-300 books all 20 at once, as in the test above. Without
  // `toLoc` the line has to go through the page, where the place is asked for.
  talk.line('PA4001', 1).toLoc = undefined;
  await talk.begin('Putaway', 'By task', 'PA4001');
  await talk.tap('T-300');
  expect([talk.journal, talk.screen?.path]).toEqual([[], expect.stringMatching(/PutawayVerificationPage$/)]);
});

// `submits` is how often the operator has to press until the pick is booked and known to be. After
// a lost reply one press is enough if the line can be read again; if that fails too, the second
// press has to find the first pick instead of repeating it.
it.each<[what: string, pick: Fault | undefined, read: Fault | undefined, submits: number]>([
  ['is refused', { refuse: 'Location is locked' }, undefined, 2],
  ['never arrives', { cut: 'before' }, undefined, 2],
  ['loses its reply', { cut: 'after' }, undefined, 1],
  ['loses its reply and the look after it', { cut: 'after' }, { cut: 'before' }, 2],
  ['cannot be read again', undefined, { cut: 'before' }, 1],
])('books once and offers the rest when a pick %s', async (_, pick, read, submits) => {
  const talk = await pickTask();
  await talk.tap('T-200');
  if (pick) talk.fail(PICK, pick);
  // An empty fault uses up one read and leaves it undisturbed, so that `read` strikes the one
  // after it.
  talk.fail(READ, {});
  if (read) talk.fail(READ, read);
  // Each press asks for 10 of the 25. Two bookings would leave 5, so the 15 below proves that
  // there was one.
  for (let submit = 0; submit < submits; submit++) await talk.answer({ quantity: 10 });
  expect(talk.journal).toEqual(['pick 10 T-200']);
  expect(talk.screen).toMatchObject({ step: VERIFY, body: { taskDetail: { fromQty: 15 } } });
});

it.each([
  ['the list of lines', 1],
  ['the list of tasks', 2],
])('books once when the operator goes back to %s while the server is slow', async (_, backs) => {
  const talk = await pickTask();
  await talk.tap('T-200');
  talk.fail(PICK, { wait: pause(3000) });
  await talk.answer({ quantity: 20 });
  for (let back = 0; back < backs; back++) await talk.back();
  // Two steps back have left the task, so it has to be chosen again before its lines are listed.
  if (backs === 2) await talk.answer([{ code: 'PK1001' }]);
  await talk.settle(3000);

  await talk.tap('T-200');
  // After one step back the same 20 are sent again. They must be recognised as the pick that has
  // gone through meanwhile, which leaves 25 - 20 = 5.
  if (backs === 1) await talk.answer({ quantity: 20 });
  expect(talk.journal).toEqual(['pick 20 T-200']);
  expect(talk.screen).toMatchObject({ step: VERIFY, body: { taskDetail: { fromQty: 5 } } });
  await talk.answer({ quantity: 5 });
  expect(talk.journal).toEqual(['pick 20 T-200', 'pick 5 T-200']);
});

it('confirms a line without a page only once when the server goes on showing it as open', async () => {
  const talk = await pickTask();
  // The server agrees each time but books nothing, so the 8 stay open. Without a page nobody would
  // stop the loop: `isLineLeft` ends it after the first confirmation and the line goes back to the
  // list.
  talk.fail(PICK, { answer: { body: { code: 0 } }, times: 100 });
  await talk.tap('T-300');
  expect(talk.sent('confirmPickingTaskDetail')).toHaveLength(1);
  expect([talk.screen?.step, left(talk)]).toEqual([LINES, [24, 25, 8]]);
});

it('does not take for his own pick that a colleague has picked more than was open', async () => {
  const talk = await pickTask();
  talk.fail(READ, { wait: pause(1000) });
  talk.fail(PICK, { cut: 'before' });
  await talk.tap('T-300');
  const line = talk.line('PK1001', 2);
  // The open quantity falls from 8 to -4, by 12 where only 8 were asked for, so the drop cannot be
  // put down to this pick.
  talk.fail(READ, { answer: { body: { ...line, fromQty: -4 } } });
  await talk.settle(1000);
  expect([talk.journal, talk.toasts]).toEqual([[], [expect.stringContaining('Check whether')]]);
});

it('offers a line without a page no more once it was refused and then taken, nor those after it', async () => {
  const talk = await pickTask();
  // Now all three lines are booked by their mere choice. The task is opened anew below because its
  // lines were read before this change.
  for (const line of [0, 1, 2]) talk.line('PK1001', line).verifyLocation = 0;
  await talk.back();
  await talk.answer([{ code: 'PK1001' }]);
  talk.fail(PICK, { refuse: 'Location is locked' });
  // The page goes on with the rows that it was given.
  const { rows } = talk;
  // The first answer for row 1 is refused, the second books its 25, and row 2 books its 8. The 24
  // of row 0 remain.
  for (const line of [1, 1, 2]) await talk.answer([rows[line]]);
  expect([talk.toasts, left(talk)]).toEqual([['Location is locked'], [24]]);
});

it('leaves the rest of a line without a page to the operator when a colleague has taken from it meanwhile', async () => {
  const talk = await pickTask();
  talk.fail(READ, { wait: pause(1000) });
  talk.fail(PICK, { cut: 'before' });
  await talk.tap('T-300');
  // Changed while the read is held up: 3 of the 8 are gone, but the pick never arrived. The 5 that
  // remain must be offered and not booked unasked.
  talk.line('PK1001', 2).fromQty = 5;
  await talk.settle(1000);
  expect(talk.toasts).toEqual([expect.stringContaining('Check whether this is booked')]);
  expect([talk.journal, left(talk)]).toEqual([[], [24, 25, 5]]);
});

describe('the preference', () => {
  const keep = ({ warehouse: { taskWork } }: TaskTalk, ...names: string[]) => {
    const kept = taskWork.preferences.filter(({ name }) => names.includes(name));
    // Changes the array in place, so that whoever holds it sees the shorter list. The records
    // returned are the warehouse's own, and a test may alter them.
    taskWork.preferences.splice(0, Infinity, ...kept);
    return kept;
  };

  it('is not asked for when there is only one', async () => {
    const talk = new TaskTalk();
    keep(talk, 'Distribute');
    await talk.start('VelkorNextHandset.KVR.flow:Picking');
    expect(talk.screen).toMatchObject({ step: TASKS, body: { currentPickMethod: 'DISTRIBUTE' } });
  });

  it('stays on screen when it starts work in an unknown way', async () => {
    const talk = new TaskTalk();
    // The index follows the order of the warehouse's preferences, not that of the names given
    // here.
    keep(talk, 'By task', 'Distribute')[0].taskInitMethod = 'VOICE';
    await talk.begin('Picking', 'By task');
    expect([talk.screen?.step, talk.toasts]).toEqual(['Picking_3_2', []]);
  });

  it.each(['Picking', 'Putaway'])(
    'of %s must be one for group carts when a cart is to be linked',
    async kind => {
      const talk = new TaskTalk();
      const flow = `VelkorNextHandset.KVR.flow:${kind}LinkCart`;
      await talk.start(flow);
      expect(talk.screen).toMatchObject({
        step: `${kind}LinkCart_5`,
        body: { [`${kind.toLowerCase()}Pref`]: { name: 'By cart' } },
      });

      // Neither of these will do for linking a cart, not even the one by cart that asks for the
      // item first.
      keep(talk, 'By task', 'By cart, item first');
      await talk.back();
      await talk.start(flow);
      expect(talk.toasts).toEqual(['No matching record found']);
    },
  );
});
