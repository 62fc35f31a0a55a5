/*
 * Runs whole putaway flows against a simulated warehouse for lines that have no planned location.
 * The helper putAt stands in for the verification page and calls the real overrideLocation, and
 * the journal of the talk shows what was booked in the end. The cases turn on what is remembered
 * of a place that the operator named himself, after a refusal and after a part of the goods.
 */
import { TaskTalk } from '@testing/task-talk';
import { overrideLocation } from './location-override';

const PUTAWAY = '/wms/vk/putaway/confirm';
const READ = '/wms/vk/putaway/getTaskDetail';

/** Does what the page does: it asks about a place that is not the planned one, and reports what was put there. */
async function putAt(talk: TaskTalk, place: string, quantity = 20): Promise<void> {
  const { taskDetail } = talk.screen!.body;
  let isTaken = taskDetail.toLoc === place;
  // A "No" or a failed override leaves isTaken false, and then nothing is answered and nothing
  // booked.
  if (!isTaken)
    await talk.tryOn(async tools => {
      isTaken = await overrideLocation(tools, taskDetail, place, quantity);
    });
  if (isTaken) await talk.answer({ quantity });
}

/** No place is planned for the goods, and the office checks nothing. */
async function begin(): Promise<TaskTalk> {
  const talk = new TaskTalk({ 'Runtime.pub.art.service:showBasicConfirm': true });
  talk.line('PA4001', 1).toLoc = undefined;
  await talk.begin('Putaway', 'By task', 'PA4001');
  await talk.tap('T-300');
  return talk;
}

it.each<[string, (talk: TaskTalk) => Promise<unknown>]>([
  ['from the list', async () => undefined],
  ['after another one that does not exist', talk => putAt(talk, 'X-99')],
  ['after the next login', async talk => talk.signIn()],
])('one touch never books to a place of his own that has refused the goods: %s', async (_, meanwhile) => {
  const talk = await begin();
  talk.fail(PUTAWAY, { refuse: 'Location is full' });
  await putAt(talk, 'B-03-02');
  await meanwhile(talk);
  await talk.begin('Putaway', 'By task', 'PA4001');
  await talk.tap('T-300');
  // Opening the task again must not book to B-03-02, which has just refused the goods.
  expect(talk.journal).toEqual([]);
  await putAt(talk, 'B-03-03');
  expect(talk.journal).toEqual(['put 20 T-300 B-03-03']);
});

it.each<[string, string, string, boolean]>([
  ['Putaway', 'By task', 'PA4001', false],
  ['Putaway', 'By task', 'PA4001', true],
  ['Replenishment', 'Pick and put away', 'RP5001', false],
])(
  '%s %s: the rest goes where he says, though the server has taken his place for a part alone',
  async (flow, preference, task, isCutOff) => {
    const talk = new TaskTalk({
      'Runtime.pub.art.service:showBasicConfirm': true,
      'Runtime.pub.art.service:showSelectionConfirm': { value: 'PUTAWAY' },
    });
    const { taskWork } = talk.warehouse;
    const line = taskWork.lines.find(({ taskCode, verifyItem, verifyLocation }) => {
      return taskCode === task && !verifyItem && !verifyLocation;
    })!;
    line.toLoc = undefined;
    // Both deeds are wrapped to clear toLoc once they are done, so the record itself no longer
    // tells where the first part went.
    for (const deed of ['putAway', 'replenish'] as const) {
      const put = taskWork[deed].bind(taskWork) as (...given: unknown[]) => void;
      taskWork[deed] = (...given: unknown[]) => {
        put(...given);
        line.toLoc = undefined;
        // In the cut variant the reading of the line that follows the putaway fails as well.
        if (isCutOff) talk.fail(READ, { cut: 'before' });
      };
    }
    await talk.begin(flow, preference, task);
    // The same place twice, 10 eaches each time: two equal entries are expected in the journal.
    for (const place of ['B-03-02', 'B-03-02']) {
      if (talk.rows) await talk.tap(line.itemCode);
      await putAt(talk, place, 10);
    }
    expect(talk.journal.filter(deed => deed.startsWith('put'))).toEqual(
      Array(2).fill(`put 10 ${line.itemCode} B-03-02`),
    );
  },
);
