/*
 * Drives the warehouse client into an expired login by several routes and expects the same end for
 * each. An entry of the table brings a fresh talk to the point where the server refuses, then
 * returns what the test has to await. The shared test afterwards checks the toast, the emptied
 * context and the number of exits and logouts.
 */
import { TestBed } from '@angular/core/testing';
import { FlowMessage } from '@core/records/flow-message';
import type { DataService } from '@core/services/data-service';
import { ServiceRegistry } from '@core/registry/service-registry';
import { WarehouseTalk } from '@testing/warehouse-talk';

const PUTAWAY = 'VelkorNextHandset.KVR.flow:DirectPutaway';
const PREFERENCES = 'VelkorNextBase.KVR.service:getPickingPreferences';

const search = (): DataService =>
  TestBed.inject(ServiceRegistry.get('VelkorNextBase.KVR.resource')!).getResource(null, {}, 'WMSDataSource');

/** Whoever has asked, and whatever he does with the failure. */
const calls: Record<string, (talk: WarehouseTalk) => unknown> = {
  'a step of a flow': async talk => {
    await talk.start('OrlendReceivingNextHandset.KVR.flow:Receiving');
    talk.expireLogins();
    await talk.answer({ code: 'R1001' });
  },
  'a step that searches': async talk => {
    await talk.start(PUTAWAY);
    talk.expireLogins();
    await talk.answer({ LPN: 'LPN1001' });
  },
  'a list, which searches and counts at once': talk => {
    talk.expireLogins();
    const asked = [
      search().doQuickFind(new FlowMessage(), {}, {}),
      search().doQuickFindCount(new FlowMessage(), {}, {}),
    ];
    // Two refusals arrive for one expiry, and `allSettled` waits for both even when the first
    // rejects.
    return Promise.allSettled(asked);
  },
  'a look after a lost reply': async talk => {
    await talk.start(PUTAWAY);
    await talk.answer({ LPN: 'LPN1001' });
    talk.fail('/wms/vk/putaway/quickPutaway', { cut: 'after' });
    // The text contains 登录超时, the words by which `hasLoginExpired` tells this refusal from others.
    talk.fail('/wms/vk/putaway/getReceiptContainerByLpn', { refuse: '登录超时，请重新登录' });
    await talk.answer({ locationCode: 'B-02-02', quantity: 48, uomName: 'EA' });
  },
  'a read whose failure nobody shows': talk => {
    talk.expireLogins();
    return talk.flowService
      .doInvocation(PREFERENCES, new FlowMessage(), { runInBackground: true })
      .catch(() => 0);
  },
};

it.each(Object.entries(calls))('%s leads to the login, once', async (_, call) => {
  const talk = new WarehouseTalk('W1');
  // Spies still call through, so the context is really emptied while they count.
  const ways = [vi.spyOn(talk.flowService, 'exitFlow'), vi.spyOn(talk.flowService, 'doLogout')];
  await call(talk);
  // `expiredLogin` does not await the check it starts, so the call may end before the logout.
  await talk.settle(2000);
  expect(talk.toasts).toContain('Your login has expired. Please log in again.');
  expect(talk.appState.context).toEqual({});
  expect(ways.map(way => way.mock.calls.length)).toEqual([1, 1]);
});
