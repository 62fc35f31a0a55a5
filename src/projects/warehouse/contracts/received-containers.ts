/*
 * Types what two container pages are given and report: printing reports nothing, while the list
 * reports the row chosen from its `listData`.
 */
import type { ReceiptContainer, ReceiptDetail } from '../records';
import type { Choice } from './choice';

export interface ReceivedContainerContracts {
  'OrlendReceivingNextHandset.KVR.page:OrlendReceiptContainerPrintListPage': {
    body: {
      containerLabelTemplateFile: string;
      receiptContainerList: ReceiptContainer[];
      receiptDetail: ReceiptDetail;
    };
    result: void;
  };
  'OrlendReceivingNextHandset.KVR.page:OrlendReceiptContainerListPage': Choice<ReceiptContainer>;
}
