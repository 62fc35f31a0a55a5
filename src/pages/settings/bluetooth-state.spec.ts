/*
 * Checks the state transitions of the Bluetooth screen as a table of single events. Each case
 * starts from the same state, with A bonded and b and c available, and the outcome is written as
 * one short string.
 */
import { BondState, type BluetoothDevice } from '@projects/warehouse/contracts/settings';
import { after, type BluetoothEvent } from './bluetooth-state';

/** A capital letter is a bonded device, and the same device as its small letter. */
const device = (name: string): BluetoothDevice => ({
  name,
  address: name.toLowerCase(),
  state: name < 'a' ? BondState.BOND_BONDED : BondState.BOND_NONE,
});
const devices = (names: string) => [...names].map(device);

// In the case 'dEFe' the first capital is E, so it becomes the bonded device. Its address is 'e',
// which drops both E and e from the list; F is bonded too but stays listed, which leaves 'dF'.
it.each<[string, BluetoothEvent, string]>([
  ['a bond drops the old device', { type: 'bond', device: device('b') }, 'on b / c'],
  ['a bond without a device', { type: 'bond' }, 'on A / bc'],
  ['the bonded device is let go', { type: 'unbond', device: device('a') }, 'on  / bca'],
  ['a stranger is let go', { type: 'unbond', device: device('d') }, 'on A / bcd'],
  ['a listed device is let go', { type: 'unbond', device: device('b') }, 'on A / bc'],
  ['an unbond without a device', { type: 'unbond' }, 'on A / bc'],
  ['of two bonded devices the first counts', { type: 'discovery', devices: devices('dEFe') }, 'on E / dF'],
  ['a discovery finds nothing', { type: 'discovery', devices: [] }, 'on  / '],
  ['a discovery without a list', { type: 'discovery' }, 'on  / bc'],
  ['switched on', { type: 'switched', on: true }, 'on A / bc'],
  ['switched off', { type: 'switched', on: false }, 'off  / '],
])('%s', (_, event, shown) => {
  const before = { bluetoothEnabled: true, activeDevice: device('A'), deviceList: devices('bc') };
  const { bluetoothEnabled, activeDevice, deviceList } = after(before, event);
  const available = deviceList.map(({ name }) => name).join('');
  // Without a bonded device the name is empty, which is why some expected strings have two spaces
  // before the slash.
  expect(`${bluetoothEnabled ? 'on' : 'off'} ${activeDevice?.name ?? ''} / ${available}`).toBe(shown);
});
