/*
 * Gathers the pages for arriving and leaving goods in one array.
 */
import { ItemSerialNumberPage } from './item-serial-number-page';
import { OutboundItemSerialNumberPage } from './outbound-item-serial-number-page';

export const serialNumberPages = [ItemSerialNumberPage, OutboundItemSerialNumberPage];
