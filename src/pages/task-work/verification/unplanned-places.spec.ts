import { TaskTalk } from '@testing/task-talk';
import { overrideLocation } from './location-override';

const PUTAWAY = '/wms/vk/putaway/confirm';

/** Does what the page does with a place that is not the planned one, and reports what was put there. */
async function putAt(talk: TaskTalk, place: string, quantity = 20): Promise<void> {
  const { taskDetail } = talk.screen!.body;
  let isTaken = false;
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

afterEach(() => vi.useRealTimers());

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
  expect(talk.journal).toEqual([]);
  await putAt(talk, 'B-03-03');
  expect(talk.journal).toEqual(['put 20 T-300 B-03-03']);
});

it('asks for the place of the rest where the server takes his own for a part alone', async () => {
  const talk = await begin();
  const { taskWork } = talk.warehouse;
  const putAway = taskWork.putAway.bind(taskWork);
  taskWork.putAway = (...given) => {
    putAway(...given);
    talk.line('PA4001', 1).toLoc = undefined;
  };
  await putAt(talk, 'B-03-02', 10);
  expect(talk.screen!.body['taskDetail'].toLoc).toBeUndefined();
});
