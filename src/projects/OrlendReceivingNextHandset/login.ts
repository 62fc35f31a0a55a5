/*
 * Signs the operator in, has him choose a warehouse and then enters it, starts the devices and
 * shows the last page.
 */
import { choose } from '@core/flow/steps';
import type { FlowTools } from '../warehouse/steps/flow-tools';
import { page } from '../warehouse/contracts/page-contracts';
import { flow } from '../warehouse/steps/project-flow';
import { enterWarehouse, signIn, type LoginPayload } from '../warehouse/steps/sign-in';

export const Login = flow<LoginPayload>(() => [
  async (p, tools) => {
    const options = await signIn(p, tools);
    // Without a choice the steps below are left out.
    p.currentWarehouse = await tools.art.showSelectionConfirm({ title: 'Warehouse', options });
  },
  choose(p => p.currentWarehouse && [enterWarehouse, startDevices, page('Login_9_8', '')]),
]);

/** Work begins without them, and the operator reads what did not start while he is in. */
async function startDevices(_: LoginPayload, { bluetooth, orlend, tryTo }: FlowTools): Promise<void> {
  // Each start has a tryTo of its own, so failing Bluetooth does not keep the label printer from
  // starting.
  await tryTo(bluetooth.turnOn({}), 'No Bluetooth: {{reason}}');
  await tryTo(orlend.startZebraLabelPlugin(), 'No label printer: {{reason}}');
}
