import { NativeAction } from '@core/records/native-action';
import { optional, required } from '@core/registry/markers';
import { v1 as timeBasedId } from 'uuid';
import { deviceService, native } from './device-service';

export const BLUETOOTH_SERVICE = deviceService('pub.crossplatform.bluetooth.service', {
  turnOn: { desc: '打开蓝牙', shell: native(NativeAction.BluetoothService_TurnOn) },
  turnOff: { desc: '关闭蓝牙', shell: native(NativeAction.BluetoothService_TurnOff) },
  /** Answers `enabled` and the `deviceList`, each device with its `address` and bond `state`. */
  queryStatus: { desc: '查询蓝牙状态', shell: native(NativeAction.BluetoothService_Status) },
});

export const KEYBOARD_SERVICE = deviceService(
  'pub.crossplatform.keyboard.service',
  {
    showKeyboard: { desc: '显示键盘', shell: native(NativeAction.Show_Keyboard) },
    hideKeyboard: { desc: '隐藏键盘', shell: native(NativeAction.Hide_Keyboard) },
  },
  { platform: ['browser', 'desktop-shell'] },
);

export const PHONE_SERVICE = deviceService(
  'pub.crossplatform.phone.service',
  {
    dial: {
      desc: '拨号',
      args: [optional('correlationId', 'string'), required('value', 'string')],
      shell: native(NativeAction.PhoneService_Dial, (call: { correlationId?: string; value: string }) => [
        call.correlationId || timeBasedId(),
        {},
        call.value,
      ]),
    },
  },
  { platform: ['browser', 'desktop-shell'] },
);

export const SCAN_SERVICE = deviceService('pub.crossplatform.scan.service', {}, { platform: 'all' });

export const VIBRATION_SERVICE = deviceService(
  'pub.crossplatform.vibration.service',
  {},
  { platform: ['browser', 'desktop-shell'], effective: false },
);
