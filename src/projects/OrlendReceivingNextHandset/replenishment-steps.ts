import { recordOf } from '../warehouse/booking/booking';
import { Bookings } from '../warehouse/booking/bookings';
import { replenishmentExecution } from '../warehouse/booking/task-lines';
import type { Call } from '../warehouse/client/operation';
import type { TaskDetail } from '../warehouse/records';
import { flowTools } from '../warehouse/steps/flow-tools';

/** Takes a line, executes it and tells how it stands then. It fails only where nothing is known to be booked. */
export async function confirmReplenishmentTaskDetail(
  { prefId, qty, id }: { prefId: number; qty: number; id: number },
  call: Call,
): Promise<TaskDetail | undefined> {
  const { flowService, appState, injector } = call.service;
  const bookings = injector.get(Bookings);
  const tools = flowTools({ flowService, appState, bookings }, call.message, () => true);
  const read = async () => recordOf(id, await tools.base.queryTaskDetail({ id }));
  await tools.orlend.acquireTask({ taskDetailId: id, userCode: tools.user.loginName });
  // Should the reply get lost, it is told by what was open before.
  const line = (await read()) ?? (await tools.stop('No matching record found'));
  await tools.book(replenishmentExecution(line, { prefId, qty, id }));
  return tools.tryTo(read()).finally(() => bookings.unseen.finish());
}
