/*
 * Collects the settings pages in one array.
 */
import { AboutPage } from './about-page';
import { BluetoothSettingsPage } from './bluetooth-settings-page';

export const settingsPages = [AboutPage, BluetoothSettingsPage];
