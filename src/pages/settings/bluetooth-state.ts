import { BondState, type BluetoothDevice } from '@projects/warehouse/contracts/settings';

export interface BluetoothState {
  bluetoothEnabled: boolean;
  /** The bonded device. */
  activeDevice?: BluetoothDevice;
  /** The available devices; the bonded one is never among them. */
  deviceList: readonly BluetoothDevice[];
}

export type BluetoothEvent =
  | { type: 'switched'; on: boolean }
  | { type: 'bond' | 'unbond'; device?: BluetoothDevice }
  | { type: 'discovery'; devices?: readonly BluetoothDevice[] };

/** The device that was bonded before is dropped: only the next discovery tells whether it is still near. */
const bond = (state: BluetoothState, activeDevice?: BluetoothDevice): BluetoothState => ({
  ...state,
  activeDevice,
  deviceList: state.deviceList.filter(({ address }) => !activeDevice || address !== activeDevice.address),
});

function unbond(state: BluetoothState, device: BluetoothDevice): BluetoothState {
  const { activeDevice, deviceList } = state;
  const isListed = deviceList.some(({ address }) => address === device.address);
  return {
    ...state,
    activeDevice: activeDevice?.address === device.address ? undefined : activeDevice,
    deviceList: isListed ? deviceList : [...deviceList, device],
  };
}

/** What the screen shows after an event. */
export function after(state: BluetoothState, event: BluetoothEvent): BluetoothState {
  switch (event.type) {
    case 'switched':
      return event.on ? { ...state, bluetoothEnabled: true } : { bluetoothEnabled: false, deviceList: [] };
    case 'bond':
      return event.device ? bond(state, event.device) : state;
    case 'unbond':
      return event.device ? unbond(state, event.device) : state;
    case 'discovery': {
      const deviceList = event.devices ?? state.deviceList;
      const bonded = deviceList.find(device => device.state === BondState.BOND_BONDED);
      return bond({ ...state, deviceList }, bonded);
    }
  }
}
