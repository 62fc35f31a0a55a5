/*
 * Checks the tools of a flow's step against a faked flow service: calls of a run that was left
 * behind, failures that work may go on after, and the gate against double confirmations. The fake
 * records each node path called and each failure told.
 */
import type { FlowService } from '@core/flow/flow-service';
import { FlowMessage } from '@core/records/flow-message';
import type { OpenValue } from '@core/records/open';
import type { AppState } from '@core/state/app-state';
import type { Bookings } from '../booking/bookings';
import { oncePer } from './dropped-pass';
import { flowTools } from './flow-tools';

/** Tools of a run that is left behind once `live` turns false. */
function toolsFor(
  doInvocation: (nodePath: string, message: FlowMessage, body: OpenValue) => Promise<unknown>,
) {
  const run = { live: true, calls: [] as string[], told: [] as unknown[] };
  const flowService = {
    doInvocation: (nodePath: string, message: FlowMessage, body: unknown) => {
      run.calls.push(nodePath);
      return doInvocation(nodePath, message, body);
    },
  } as unknown as FlowService;
  const message = new FlowMessage();
  const news = { failed: (...told: unknown[]) => run.told.push(told) };
  const bookings = { unseen: { tell: () => undefined }, news } as unknown as Bookings;
  const ground = { flowService, appState: {} as AppState, bookings };
  return { run, tools: flowTools(ground, message, () => run.live) };
}

it.each(['answers', 'fails'])(
  'goes no further in work that was left behind, whether the server %s',
  async end => {
    // The run is left while the server works, so the `finally` in `call` waits forever and neither
    // the answer nor the error comes out.
    const { run, tools } = toolsFor(async () => {
      run.live = false;
      if (end === 'fails') throw new Error('Too late');
    });
    // Stands for both outcomes, so that a late success and a late failure would each be noticed.
    const next = vi.fn();
    void tools.base.confirmDirectPutaway({ containerId: 1, locationCode: 'A', qty: 1 }).then(next, next);
    // By now the run is no longer live, so this call stops before it reaches the service.
    void tools.base.ping().then(next, next);
    // Those two promises never settle and cannot be awaited; a timer lets all pending callbacks
    // run first.
    await new Promise(resolve => setTimeout(resolve));
    expect(next).not.toHaveBeenCalled();
    expect(run.calls).toEqual(['VelkorNextBase.KVR.service:confirmDirectPutaway']);
  },
);

it('goes on without what has failed, and gives the reason', async () => {
  const { run, tools } = toolsFor(() => Promise.reject('Switched off'));
  expect(await tools.tryTo(tools.bluetooth.turnOn({}), 'No Bluetooth: {{reason}}')).toBeUndefined();
  expect(run.told).toEqual([['No Bluetooth: {{reason}}', { reason: 'Switched off' }]]);
});

it('lets the first of two hasty confirmations through and drops the pass of the second', () => {
  vi.useFakeTimers();
  const confirm = oncePer(1500);
  const book = vi.fn(async () => undefined);
  confirm(book, 'LPN1');
  vi.advanceTimersByTime(1499);
  // The gate throws at once instead of returning a rejected promise. 1499 is still below 1500, and
  // the dropped call does not restart the pause, so one more millisecond is enough.
  expect(() => confirm(book, 'LPN1')).toThrow();
  vi.advanceTimersByTime(1);
  confirm(book, 'LPN1');
  // The next pallet may be at hand already.
  confirm(book, 'LPN2');
  // Twice for LPN1, at 0 and at 1500, and once for LPN2, which need not wait.
  expect(book).toHaveBeenCalledTimes(3);
});
