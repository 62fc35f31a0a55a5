import { page } from '../warehouse/contracts/page-contracts';
import type { BluetoothSettingsPageBody } from '../warehouse/contracts/settings';
import { flow } from '../warehouse/steps/project-flow';

export const BluetoothSettings = flow<BluetoothSettingsPageBody>(() => [
  async (p, { bluetooth, optional }) => {
    const status = await optional(bluetooth.queryStatus({}));
    p.bluetoothEnabled = status?.enabled;
    p.deviceList = status?.deviceList;
  },
  page('BluetoothSettings_3', 'VelkorNextHandset.KVR.page:BluetoothSettingsPage', {
    body: ['bluetoothEnabled', 'deviceList'],
  }),
]);
