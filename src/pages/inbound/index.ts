import { DirectPutawayRecommendPage } from './direct-putaway-recommend-page';
import { ItemListPage, ReceivingItemListPage } from './item-list-pages';
import { LPNPage } from './lpn-page';
import { OrlendReceiptContainerListPage } from './receipt-container-list-page';
import { OrlendReceiptContainerPrintListPage } from './receipt-container-print-list-page';
import { ReceiptIdPage } from './receipt-id-page';
import { ReceivingPreferencePage } from './receiving-preference-page';

/** The pages of the inbound functions; their routes follow from them. */
export const inboundPages = [
  DirectPutawayRecommendPage,
  ItemListPage,
  LPNPage,
  OrlendReceiptContainerListPage,
  OrlendReceiptContainerPrintListPage,
  ReceiptIdPage,
  ReceivingItemListPage,
  ReceivingPreferencePage,
];
