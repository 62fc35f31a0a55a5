import { OrlendReceiptDetailOperationPage } from './receipt-detail-operation-page';

export const receivingPages = [OrlendReceiptDetailOperationPage];
