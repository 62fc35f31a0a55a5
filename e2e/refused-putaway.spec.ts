/*
 * Lets a putaway of 3 cases be refused, because fewer pieces are left or the place is full, and
 * follows what the form keeps of place and quantity. The ways table gives the line, the first try,
 * the answer to the refusal and the journal that must come of it, and one loop turns its entries
 * into tests. The line is changed in the demo warehouse before the form is opened, the cause of
 * the refusal only after, so the form still offers the old quantity. A last test types while the
 * line is being read again.
 */
import type { Page } from '@playwright/test';
import type { DemoServer } from '../demo/server';
import type { TaskLine } from '../demo/warehouse/task-work/rules';
import { TaskWorker } from './task-worker';
import { expect, test } from './test';

test.use({ baseURL: ({ demo }, use) => use(demo.fullMenuUrl) });

const READ = '/wms/vk/putaway/getTaskDetail';

const checked = { verifyItem: 0, verifyLocation: 1, verifyQuantity: 1 };
/**
 * The undefined is written out because Object.assign copies it over the seeded toLoc; with the key
 * left out the planned place would stand.
 */
const unplanned = { ...checked, verifyLocation: 0, toLoc: undefined };

/** Three cases of peas. */
const peas = (demo: DemoServer) =>
  demo.warehouse('W1').taskWork.lines.find(({ taskCode }) => taskCode === 'PA4001')!;

type Deed = (chen: TaskWorker) => Promise<unknown>;

const enter =
  (quantity: string): Deed =>
  async chen => {
    await chen.isAt('quantity');
    // An empty quantity types nothing, so that Enter confirms what the field offers.
    if (quantity) await chen.page.keyboard.type(quantity);
    await chen.press('Enter');
  };

const putAt =
  (place: string, quantity = ''): Deed =>
  async chen => {
    await chen.scan('toLoc', place);
    await enter(quantity)(chen);
  };

/** He does mean another place than the planned one, or than none. */
const putElsewhere =
  (place: string, quantity?: string): Deed =>
  async chen => {
    await putAt(place, quantity)(chen);
    await expect(chen.page.getByRole('button', { name: 'Yes' })).toBeFocused();
    await chen.takeTime();
    await chen.press('Enter');
  };

const toHisPlace = putElsewhere('B-03-02', '3');
const toTheNextPlace = putElsewhere('B-04-01');

/** Chen has the peas before him, of a line that is not as it was seeded. */
async function openLine(page: Page, demo: DemoServer, line: Partial<TaskLine>): Promise<TaskWorker> {
  Object.assign(peas(demo), line);
  const chen = await TaskWorker.at(page, 'Task putaway', 'By task');
  await chen.take('PA4001', 'Peas');
  await chen.isAt('toLoc');
  return chen;
}

interface Way {
  line: Partial<TaskLine>;
  /** What a colleague leaves of it; without that the place is full. */
  left?: number;
  begin: Deed;
  /** The line as it is read again. */
  shown?: string;
  goOn: Deed;
  booked: string[];
}

const ways: Record<string, Way> = {
  'the cases that are left go where he has said, where no place was planned': {
    line: unplanned,
    left: 24,
    begin: toHisPlace,
    shown: '2Case',
    goOn: enter('2'),
    booked: ['put 24 T-100 B-03-02'],
  },
  'a number of cases does not stand for eaches': {
    line: unplanned,
    left: 30,
    begin: toHisPlace,
    shown: '30Each',
    // The 3 typed before meant cases. The line now counts in eaches, since 30 is not a multiple of
    // 12, so the field has to be empty and Enter has to book nothing.
    goOn: async chen => {
      await chen.answerMessage();
      await chen.press('Enter');
      await expect(chen.error).toContainText('Required');
      await expect(chen.page.locator('[name=quantity]:focus')).toHaveValue('');
    },
    booked: [],
  },
  'a part of the goods is typed over what is offered now': {
    line: { ...checked, verifyQuantity: undefined },
    left: 24,
    begin: putAt('B-03-01'),
    shown: '2Case',
    goOn: enter('1'),
    booked: ['put 12 T-100 B-03-01'],
  },
  'the next shelf takes the place of a full one that he has chosen himself': {
    line: checked,
    begin: toHisPlace,
    goOn: toTheNextPlace,
    booked: ['put 36 T-100 B-04-01'],
  },
  'the next shelf takes the place of a full one, where none was planned': {
    line: unplanned,
    begin: toHisPlace,
    goOn: toTheNextPlace,
    booked: ['put 36 T-100 B-04-01'],
  },
};

for (const [name, { line, left, begin, shown = '3Case', goOn, booked }] of Object.entries(ways))
  test(`after a refused putaway ${name}`, async ({ page, demo }) => {
    const chen = await openLine(page, demo, line);
    // With a changed fromQty the server refuses by its own count, and the line then reads
    // differently: 24 is 2 cases of 12. A full place has to be staged, and leaves the 3 cases as
    // they were.
    if (left) peas(demo).fromQty = left;
    else demo.fail('/wms/vk/putaway/confirm', { refuse: 'Location is full' });
    await begin(chen);
    await expect(chen.error).toContainText(left ? `Only ${left} are left, not 36` : 'Location is full');
    await expect(page.locator('scan-screen')).toContainText(shown);
    await chen.look();
    await goOn(chen);
    await expect.poll(() => demo.warehouse('W1').taskWork.journal).toEqual(booked);
  });

test('a number that he types while the refused line is read again stays whole', async ({ page, demo }) => {
  const chen = await openLine(page, demo, unplanned);
  peas(demo).fromQty = 24;
  let answer!: (value?: unknown) => void;
  demo.fail(READ, {});
  // The empty fault before lets one read pass; this one holds the next until answer is called. A
  // Promise runs its executor at once, so answer is set by then.
  demo.fail(READ, { wait: new Promise(resolve => (answer = resolve)) });
  await toHisPlace(chen);
  await expect(chen.error).toContainText('Only 24 are left, not 36');
  await chen.isAt('quantity');
  await page.keyboard.type('0');
  answer();
  await expect(page.locator('scan-screen')).toContainText('2Case');
  // The 0 is in the field when the new line arrives. Had that cleared or selected it, this key
  // would leave 2 instead of 02.
  await page.keyboard.type('2');
  await expect(page.locator('[name=quantity]:focus')).toHaveValue('02');
  await chen.press('Enter');
  await expect.poll(() => demo.warehouse('W1').taskWork.journal).toEqual(['put 24 T-100 B-03-02']);
});
