/*
 * Puts BluetoothSettingsComponent into the shared page frame under a translated title; state and
 * behaviour belong to the component, and the page adds none.
 */
import { Component } from '@angular/core';
import { FlowPage, GeneratedPage, PAGE_FRAME, PageFrame, pageletPage } from '../family';
import { BluetoothSettingsComponent } from './bluetooth-settings';

@FlowPage('VelkorNextHandset', 'BluetoothSettingsPage')
@Component({ selector: 'bluetooth-settings-page', imports: [PageFrame], template: PAGE_FRAME })
export class BluetoothSettingsPage extends GeneratedPage {
  readonly view = pageletPage('Bluetooth settings', { BluetoothSettingsComponent });
}
