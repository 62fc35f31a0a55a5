/*
 * Plays whole jobs at a cart through TaskTalk and checks which groups the list offers after each
 * one is finished. `finishGroup` writes zeros into the record on screen before it answers, and the
 * next list is right because the flow keeps that same record in its own list. The other tests
 * cover where a group gets its place from and how a scanned item narrows the cart.
 */
import type { CartTaskDetail } from '@projects/warehouse/records';
import { TaskTalk } from '@testing/task-talk';

const items = (talk: TaskTalk) => talk.rows.map(({ itemCode }) => itemCode);

/** Plays the cart page, which lowers the lines of its group in place. */
async function finishGroup(talk: TaskTalk): Promise<void> {
  const { detailList }: CartTaskDetail = talk.screen!.body['cartTaskDetail'];
  // `workCart` gathers each group again before it counts, and one whose `fromQty` is then 0 drops
  // out.
  for (const line of detailList) line.fromQty = 0;
  await talk.answer();
}

it.each([
  ['Picking', 'By cart', 'CART01', 'CART01', 'PickByCartPage', 'PickingCartQuickFindPage'],
  ['Picking', 'Distribute', 'PK2001', '', 'PickByCartPage', 'PickingTaskListPage'],
  ['Putaway', 'By cart', 'CART02', 'CART02', 'PutawayByCartPage', 'PutawayCartQuickFindPage'],
])(
  '%s %s offers the groups of %s until all are done',
  async (flow, preference, code, cartCode, page, first) => {
    const talk = await new TaskTalk().begin(flow, preference, code);
    expect(items(talk)).toEqual(['T-100', 'T-200']);
    await talk.tap('T-100');
    expect(talk.screen).toMatchObject({
      path: expect.stringContaining(page),
      body: { cartCode, cartTaskDetail: { detailList: [{ pickingCartPos: '1' }, { pickingCartPos: '2' }] } },
    });
    await finishGroup(talk);
    expect(items(talk)).toEqual(['T-200']);
    await talk.tap('T-200');
    await finishGroup(talk);
    expect(talk.screen?.path).toContain(first);
  },
);

it('a group whose place only its lines name has theirs', async () => {
  const talk = new TaskTalk();
  // Strips the place from the groups alone, so it can only come from their lines.
  talk.shape = (field, value) =>
    field === 'data' && Array.isArray(value) ? value.map(group => ({ ...group, toLoc: undefined })) : value;
  await talk.begin('Putaway', 'By cart', 'CART02');
  expect(talk.rows.map(({ toLoc }) => toLoc)).toEqual(['B-03-01', 'B-03-03']);
});

it('narrows a cart to the scanned item, and to another one after Back', async () => {
  const talk = await new TaskTalk().begin('Putaway', 'By cart, item first', 'CART03');
  await talk.answer({ itemCode: 'T-300' });
  expect([talk.screen?.step, talk.toasts]).toEqual(['Putaway_4_1_3_1', ['No matching record found']]);
  await talk.answer({ itemCode: '4000100' });
  expect(items(talk)).toEqual(['T-100']);
  await talk.back();
  // The case of the scanned code does not matter, and the narrowing to T-100 has to be gone.
  await talk.answer({ itemCode: 't-200' });
  expect(items(talk)).toEqual(['T-200']);
  await talk.tap('T-200');
  await finishGroup(talk);
  expect(talk.screen?.step).toBe('Putaway_4_1_1');
});
