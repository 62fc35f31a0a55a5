/** The bond states as the phone's system numbers them. */
export enum BondState {
  BOND_NONE = 10,
  BOND_BONDING = 11,
  BOND_BONDED = 12,
}

export interface BluetoothDevice {
  name: string;
  /** Two records with one address are the same device. */
  address: string;
  state: BondState;
}

/** Both are missing when the device could not be asked. */
export interface BluetoothSettingsPageBody {
  bluetoothEnabled?: boolean;
  deviceList?: BluetoothDevice[];
}

export interface SettingsContracts {
  'VelkorNextHandset.KVR.page:BluetoothSettingsPage': { body: BluetoothSettingsPageBody; result: void };
  'Runtime.pub.page:AboutPage': { body: object; result: void };
}
