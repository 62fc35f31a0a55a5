/*
 * Keeps the Bluetooth screen in step with the device. Two paths lead to the state: the operator's
 * switch, which goes through a throttle and a call to the shell, and the native reports of bond,
 * unbond and finished discovery. Both end in the pure function after, which returns the next
 * state, so the rules about the bonded device and the list live there and not here. The throttle
 * and the listeners are set up with the fields and released in ngOnDestroy.
 */
import {
  Component,
  Input,
  inject,
  viewChild,
  type ElementRef,
  type OnDestroy,
  type OnInit,
} from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { Throttles } from '@core/common/throttles';
import { AppMessageReceiver, type ReceiverEvent } from '@core/events/message-receiver';
import { FlowService } from '@core/flow/flow-service';
import { Cursor } from '@core/input/cursor';
import { PageletBase } from '@core/pages/pagelet-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { NativeAction } from '@core/records/native-action';
import { isSuccess } from '@core/records/reply';
import type { BluetoothDevice, BluetoothSettingsPageBody } from '@projects/warehouse/contracts/settings';
import { after, type BluetoothEvent, type BluetoothState } from './bluetooth-state';

/** The Bluetooth switch, and the devices as the phone shell reports them. Nothing here bonds a device. */
@RuntimeMixin
@Component({
  selector: 'bluetooth-settings',
  imports: [MatIcon, TranslatePipe],
  templateUrl: './bluetooth-settings.html',
  styleUrl: './bluetooth-settings.scss',
})
export class BluetoothSettingsComponent extends PageletBase implements OnInit, OnDestroy {
  /** Not listened to: the body says all that it would. */
  @Input() pageletInit?: unknown;
  state: BluetoothState = { bluetoothEnabled: false, deviceList: [] };
  private readonly flowService = inject(FlowService);
  private readonly receiver = inject(AppMessageReceiver);
  private readonly cursor = inject(Cursor);
  private readonly switches = inject(Throttles).createThrottle(this.toggleBluetooth, this);
  private readonly switch = viewChild<ElementRef<HTMLElement>>('switch');
  /**
   * Field initializers run in order, so this has to stay below receiver. Each entry is the
   * function that removes its listener again.
   */
  private readonly listeners = [
    this.receiver.addListener(NativeAction.BluetoothService_Bond, this.onBindDevice, this),
    this.receiver.addListener(NativeAction.BluetoothService_Unbond, this.onUnbindDevice, this),
    this.receiver.addListener(NativeAction.BluetoothService_DiscoveryFinish, this.onDiscoveryFinish, this),
  ];

  ngOnInit(): void {
    const { bluetoothEnabled, deviceList } = this.body as BluetoothSettingsPageBody;
    // The first list takes the same road as a discovery, so a bonded device in it is moved to
    // activeDevice at once. If the body brings no list, the empty one stays.
    this.state = after(
      { ...this.state, bluetoothEnabled: !!bluetoothEnabled },
      { type: 'discovery', devices: deviceList },
    );
    this.cursor.moveTo(() => this.switch()?.nativeElement);
  }

  ngOnDestroy(): void {
    this.switches.subscription.unsubscribe();
    for (const dispose of this.listeners) dispose();
  }

  onBluetoothToggle({ checked }: { checked: boolean }): void {
    // The array holds the arguments for toggleBluetooth, here the single value for on.
    this.switches.subject.next([checked]);
  }

  /** The switch moves only once the device has obeyed. */
  async toggleBluetooth(on: boolean): Promise<void> {
    const nodePath = `Runtime.pub.crossplatform.bluetooth.service:${on ? 'turnOn' : 'turnOff'}`;
    try {
      await this.flowService.doInvocation(nodePath, this.message, {});
      // The state is read after the await, so a bond or discovery reported while the call was
      // running is not overwritten.
      this.state = after(this.state, { type: 'switched', on });
    } catch (error) {
      // The state has not been touched at this point, so a failed call leaves bluetoothEnabled and
      // the devices as they were.
      void this.flowService.showError(this.message, { error });
    }
  }

  onBindDevice({ response }: ReceiverEvent<BluetoothDevice>): void {
    this.follow(response.code, { type: 'bond', device: response.data });
  }

  onUnbindDevice({ response }: ReceiverEvent<BluetoothDevice>): void {
    this.follow(response.code, { type: 'unbond', device: response.data });
  }

  onDiscoveryFinish({ response }: ReceiverEvent<BluetoothDevice[]>): void {
    this.follow(response.code, { type: 'discovery', devices: response.data });
  }

  private follow(code: unknown, event: BluetoothEvent): void {
    // A report with a failure code changes nothing. A successful one without data is left to
    // after: bond and unbond then return the same state, while a discovery looks through the list
    // it already has.
    if (isSuccess(code)) this.state = after(this.state, event);
  }
}
