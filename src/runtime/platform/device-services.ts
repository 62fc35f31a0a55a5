import { NativeAction } from '@core/records/native-action';
import { optional, required } from '@core/registry/markers';
import { v1 as timeBasedId } from 'uuid';
import { deviceService, native } from './device-service';
import { fileMethods } from './file-methods';
import { mediaMethods } from './media-methods';
import { networkMethods } from './network-methods';
import { printMethods } from './print-methods';

export const BLUETOOTH_SERVICE = deviceService('pub.crossplatform.bluetooth.service', {
  turnOn: { desc: '打开蓝牙', shell: native(NativeAction.BluetoothService_TurnOn) },
  turnOff: { desc: '关闭蓝牙', shell: native(NativeAction.BluetoothService_TurnOff) },
  /** Answers `enabled` and the `deviceList`, each device with its `address` and bond `state`. */
  queryStatus: { desc: '查询蓝牙状态', shell: native(NativeAction.BluetoothService_Status) },
});

const IDLE_IN_BROWSER = { platform: 'browser', effective: false } as const;

deviceService('pub.crossplatform.file.service', fileMethods, IDLE_IN_BROWSER);

deviceService('pub.crossplatform.network.service', networkMethods, IDLE_IN_BROWSER);

deviceService('pub.crossplatform.media.service', mediaMethods, {
  platform: ['browser', 'desktop-shell'],
});

deviceService(
  'pub.crossplatform.keyboard.service',
  {
    showKeyboard: { desc: '显示键盘', shell: native(NativeAction.Show_Keyboard) },
    hideKeyboard: { desc: '隐藏键盘', shell: native(NativeAction.Hide_Keyboard) },
  },
  { platform: ['browser', 'desktop-shell'] },
);

deviceService('pub.crossplatform.print.service', printMethods, {
  platform: 'all',
});

deviceService(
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

deviceService('pub.crossplatform.scan.service', {}, { platform: 'all' });

deviceService(
  'pub.crossplatform.vibration.service',
  {},
  { platform: ['browser', 'desktop-shell'], effective: false },
);
