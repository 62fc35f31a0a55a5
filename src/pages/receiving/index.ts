/*
 * Gathers the receiving pages in one array. The item list appears twice because each of its two
 * names has a page class.
 */
import { ItemListPage, ReceivingItemListPage } from './item-list-pages';
import { OrlendReceiptDetailOperationPage } from './receipt-detail-operation-page';
import { ReceiptIdPage } from './receipt-id-page';
import { ReceivingPreferencePage } from './receiving-preference-page';

export const receivingPages = [
  ItemListPage,
  ReceivingItemListPage,
  OrlendReceiptDetailOperationPage,
  ReceiptIdPage,
  ReceivingPreferencePage,
];
