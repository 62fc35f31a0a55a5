import { WarehouseTalk } from '@testing/warehouse-talk';

const SHORT = 'Runtime.pub.art.service:showBasicConfirm';
const PUTAWAY = '/wms/vk/putaway/quickPutaway';

async function scan(LPN: string, takesLess = true): Promise<WarehouseTalk> {
  const talk = new WarehouseTalk('W1', { [SHORT]: takesLess });
  await talk.start('VelkorNextHandset.KVR.flow:DirectPutaway');
  await talk.answer({ LPN });
  return talk;
}

const confirm = (talk: WarehouseTalk, quantity: number, uomName = 'EA', locationCode = 'B-02-02') =>
  talk.answer({ locationCode, quantity, uomName });

/** What is left at the dock of a container that held 48. */
const left = ({ warehouse }: WarehouseTalk) => warehouse.putaway.lookUp('LPN1001').container?.quantity ?? 0;

afterEach(() => vi.useRealTimers());

it('frees the container from its task, asks where it goes and starts over', async () => {
  const talk = await scan('LPN1001');
  expect(talk.takeRequests()).toEqual([
    ...['query', 'query', 'getTaskDetail', 'unlocate'],
    'getReceiptContainerByLpn',
  ]);
  expect(talk.screen).toMatchObject({
    step: 'DirectPutaway_1_10',
    body: {
      locationCode: 'B-02-01',
      LPN: 'LPN1001',
      companyCode: 'GREEN',
      itemName: 'Butter 250 g',
      lot: '20261104',
      quantity: 1,
      uomName: 'PL',
      uomList: [
        { qty: 1, name: '个', value: 'EA' },
        { qty: 12, name: '箱', value: 'CS' },
        { qty: 48, name: '托', value: 'PL' },
      ],
    },
  });
  await confirm(talk, 4, 'CS');
  expect(talk.takeRequests()).toEqual(['quickPutaway']);
  expect(talk.screen).toMatchObject({ step: 'DirectPutaway_1_1', body: {} });
  expect(left(talk)).toBe(0);
});

it.each([
  ['LPN9999', 'No matching record found'],
  ['LPN1003', 'Task has already been completed.'],
  ['LPN1004', 'No matching record found'],
])('keeps the page when %s cannot be put away: %s', async (LPN, reason) => {
  const talk = await scan(LPN);
  expect([talk.screen?.step, talk.toasts]).toEqual(['DirectPutaway_1_1', [reason]]);
});

it.each<[quantity: number, uomName: string, takesLess: boolean, left: number, toasts: string[]]>([
  [1, 'CS', true, 36, []],
  [1, 'CS', false, 48, ['The input quantity is less than that of receipt container.']],
  [2, 'PL', true, 48, ['The input quantity is above that of receipt container.']],
  [0, 'EA', true, 48, ['Value is under the lower limit']],
  [-48, 'EA', true, 48, ['Value is under the lower limit']],
])(
  'for %s %s, less is fine: %s, leaves %s of 48 at the dock',
  async (quantity, uomName, less, rest, toasts) => {
    const talk = await scan('LPN1001', less);
    await confirm(talk, quantity, uomName);
    expect([left(talk), talk.toasts]).toEqual([rest, toasts]);
    expect(talk.screen?.step).toBe(toasts.length ? 'DirectPutaway_1_10' : 'DirectPutaway_1_1');
  },
);

it('takes a part from a container once, although the reply gets lost and the operator tries again', async () => {
  const talk = await scan('LPN1001');
  talk.fail(`${PUTAWAY}Short`, { cut: 'after' });
  await confirm(talk, 12);
  expect([left(talk), talk.screen?.step]).toEqual([36, 'DirectPutaway_1_10']);
  await talk.settle(1500);
  await confirm(talk, 12);
  expect([left(talk), talk.screen?.step]).toEqual([36, 'DirectPutaway_1_1']);
});

it('puts a container away at the second try when the first never reached the server', async () => {
  const talk = await scan('LPN1001');
  talk.fail(PUTAWAY, { cut: 'before' });
  await confirm(talk, 48);
  await confirm(talk, 48);
  expect(left(talk)).toBe(48);
  await talk.settle(1500);
  await confirm(talk, 48);
  expect(left(talk)).toBe(0);
});
