import { ItemSerialNumberPage } from './item-serial-number-page';

export const serialNumberPages = [ItemSerialNumberPage];
