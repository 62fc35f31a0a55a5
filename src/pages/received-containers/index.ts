/*
 * Gathers the two container pages, one for picking and one for printing, in an array.
 */
import { OrlendReceiptContainerListPage } from './receipt-container-list-page';
import { OrlendReceiptContainerPrintListPage } from './receipt-container-print-list-page';

export const receivedContainerPages = [OrlendReceiptContainerListPage, OrlendReceiptContainerPrintListPage];
