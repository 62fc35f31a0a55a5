/*
 * Checks confirmReplenishmentTaskDetail against a simulated server that holds one line of 10. The
 * three cases differ in what becomes of the execution's reply, and each compares the outcome and
 * the toasts shown, then the calls made.
 */
import { FlowMessage } from '@core/records/flow-message';
import { Refusal, errorText } from '@core/records/reply';
import { WarehouseTalk } from '@testing/warehouse-talk';

describe('the execution of a replenishment line', () => {
  const SERVICE = 'OrlendReceivingNextHandset.KVR.service';

  it.each([
    ['arrives', undefined, 6, []],
    ['gets lost', new Error('No network'), 6, ['Booked: 4 Each, Cod']],
    ['is a refusal', new Refusal('Closed'), 'Closed', []],
  ])('tells how the line stands when the reply %s', async (_, reply, result, toasts) => {
    const line = { id: 7, itemName: 'Cod', fromQty: 10 };
    const talk = new WarehouseTalk('W1', {
      [`${SERVICE}:acquireTask`]: undefined,
      [`${SERVICE}:executeReplenishmentTaskDetail`]: ({ qty }: { qty: number }) => {
        // A lost reply still counts as booked here: 10 - 4 leaves 6, as when the reply arrives.
        // Only a refusal leaves the 10 untouched.
        if (!(reply instanceof Refusal)) line.fromQty -= qty;
        return reply;
      },
      'VelkorNextBase.KVR.service:queryTaskDetail': () => [{ ...line }],
    });
    const body = { prefId: 1, qty: 4, id: 7 };
    // Success is reduced to the remaining quantity and failure to its text, so one expected value
    // serves both outcomes.
    const left = await talk.flowService
      .doInvocation(`${SERVICE}:confirmReplenishmentTaskDetail`, new FlowMessage(), body)
      .then(({ fromQty }) => fromQty, errorText);
    expect([left, talk.toasts]).toEqual([result, toasts]);
    expect(talk.calls).toContainEqual([`${SERVICE}:acquireTask`, { taskDetailId: 7, userCode: 'm.berger' }]);
    expect(talk.calls).toContainEqual([`${SERVICE}:executeReplenishmentTaskDetail`, body]);
  });
});
