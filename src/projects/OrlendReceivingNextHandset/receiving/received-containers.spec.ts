/*
 * Plays the flows that reprint or cancel received containers against a simulated warehouse.
 * atContainers takes the operator through receipt and line to the list of containers; the tests
 * then answer in his place and look at the step, the listed statuses and the toasts. A fault has
 * to be set after that way in and before the answer it is meant for, since the same paths may be
 * read on the way.
 */
import type { ReceiptContainer } from '@projects/warehouse/records';
import { WarehouseTalk } from '@testing/warehouse-talk';

/** The operator has the containers of a line before him; two of its three are open. */
async function atContainers(flow: string, isSure = true): Promise<WarehouseTalk> {
  // The confirmation dialog is answered by isSure each time it comes up, so the tests need no
  // answer of their own for it.
  const talk = new WarehouseTalk('W1', { 'Runtime.pub.art.service:showBasicConfirm': isSure });
  // The first container of the line in the warehouse becomes a finished one, so the open one has
  // to be moved ahead of it to give 100, 900, 900.
  talk.warehouse.receiving.containers.find(({ itemCode }) => itemCode === 'C-30015')!.status = 900;
  await talk.start(`OrlendReceivingNextHandset.KVR.flow:${flow}`);
  await talk.answer({ code: 'R1001' });
  await talk.pickLine('C-30015');
  return talk;
}

const listed = (containers: ReceiptContainer[]) => containers.map(({ status }) => status);

it('offers the labels of all containers, the open ones first, and stays with them', async () => {
  const talk = await atContainers('ReceivingContainerPrint');
  const { receiptContainerList, ...body } = talk.screen!.body;
  expect(talk.screen!.step).toBe('ReceivingContainerPrint_1_3_4_1_2');
  expect(body).toMatchObject({
    containerLabelTemplateFile: 'receiving-container.ejs',
    receiptDetail: { itemCode: 'C-30015' },
  });
  expect(listed(receiptContainerList)).toEqual([100, 900, 900]);
  await talk.back();
  expect(talk.screen!.step).toBe('ReceivingContainerPrint_1_3_1');
});

// The columns after isSure are the path that fails with its refusal text, the statuses still
// listed afterwards, and the number of toasts.
it.each<[what: string, isSure: boolean, fault: [string, string], left: number[], toasts: number]>([
  ['takes the container off the list', true, ['', ''], [900, 900], 0],
  ['changes nothing when the operator thinks better of it', false, ['', ''], [100, 900, 900], 0],
  ['takes it off although the others cannot be read again', true, ['container', ''], [900, 900], 2],
  [
    'changes nothing when the server refuses',
    true,
    ['cancelCheckIn', 'Already on a truck'],
    [100, 900, 900],
    1,
  ],
])('%s', async (_, isSure, [path, refuse], left, toasts) => {
  const talk = await atContainers('ReceivingContainerCancel', isSure);
  // An empty path sets no fault, and an empty refusal text cuts the request off before the server.
  // In the third case the cancelling succeeds and the reading after it fails, so the new list has
  // to come from the old one: 100, 900, 900 without the picked container is 900, 900.
  if (path) talk.fail(`/wms/vk/receiving/${path}`, refuse ? { refuse } : { cut: 'before' });
  await talk.answer([talk.screen!.body['listData'][0]]);
  expect(talk.screen!.step).toBe('ReceivingContainerCancel_1_3_4_1');
  expect(listed(talk.screen!.body['listData'])).toEqual(left);
  expect(talk.toasts).toHaveLength(toasts);
});

it('takes a container off the list although the reply gets lost', async () => {
  const talk = await atContainers('ReceivingContainerCancel');
  // The server does the cancelling and its reply is cut, so the flow has to find out for itself
  // that the container is gone.
  talk.fail('/wms/vk/receiving/cancelCheckIn', { cut: 'after' });
  await talk.answer([talk.screen!.body['listData'][0]]);
  expect([listed(talk.screen!.body['listData']), talk.toasts]).toEqual([
    [900, 900],
    [expect.stringContaining('Check-in cancelled: 200 Each')],
  ]);
});

it('shows the lines again after the last container of one is cancelled', async () => {
  const talk = new WarehouseTalk('W1', { 'Runtime.pub.art.service:showBasicConfirm': true });
  await talk.start('OrlendReceivingNextHandset.KVR.flow:ReceivingContainerCancel');
  await talk.answer({ code: 'R1002' });
  expect([talk.screen!.step, talk.toasts]).toEqual([
    'ReceivingContainerCancel_1_1',
    ['None of this is received'],
  ]);
  await talk.answer({ code: 'R1000' });
  await talk.pickLine('D-40002');
  await talk.answer(talk.screen!.body['listData']);
  // With its last container gone the inner loop ends and the lines are read again, now with all 24
  // open. No toast is added, because the list ran empty through the operator's own work; choosing
  // the same line once more does bring the message.
  expect(talk.screen!.step).toBe('ReceivingContainerCancel_1_3_1');
  expect(talk.screen!.body['receiptDetailList']).toMatchObject([{}, { itemCode: 'D-40002', openQty: 24 }]);
  expect(talk.toasts).toHaveLength(1);
  await talk.pickLine('D-40002');
  expect([talk.screen!.step, talk.toasts.slice(1)]).toEqual([
    'ReceivingContainerCancel_1_3_1',
    ['None of this is received'],
  ]);
});
