import { Component } from '@angular/core';
import { FlowPage } from '../family/flow-page';
import { GeneratedPage } from '../family/generated-page';
import { PAGE_FRAME, PageFrame } from '../family/page-frame';
import { pageletPage } from '../family/page-view';
import { BluetoothSettingsComponent } from './bluetooth-settings';

@FlowPage('VelkorNextHandset', 'BluetoothSettingsPage')
@Component({ selector: 'bluetooth-settings-page', imports: [PageFrame], template: PAGE_FRAME })
export class BluetoothSettingsPage extends GeneratedPage {
  readonly view = pageletPage('Bluetooth settings', { BluetoothSettingsComponent });
}
