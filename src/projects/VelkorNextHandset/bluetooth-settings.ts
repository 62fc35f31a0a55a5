/*
 * Asks for the Bluetooth state once, keeps it in the payload and then opens the settings page with
 * it.
 */
import { page } from '../warehouse/contracts/page-contracts';
import type { BluetoothSettingsPageBody } from '../warehouse/contracts/settings';
import { flow } from '../warehouse/steps/project-flow';

export const BluetoothSettings = flow<BluetoothSettingsPageBody>(() => [
  async (p, { bluetooth, tryTo }) => {
    // Without a status both fields become undefined, and the page still opens.
    const status = await tryTo(bluetooth.queryStatus({}));
    p.bluetoothEnabled = status?.enabled;
    p.deviceList = status?.deviceList;
  },
  page('BluetoothSettings_3', 'VelkorNextHandset.KVR.page:BluetoothSettingsPage', {
    body: ['bluetoothEnabled', 'deviceList'],
  }),
]);
