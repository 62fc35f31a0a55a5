import type { ReceiptContainer, ReceiptDetail } from '../records';

export interface ReceivedContainerContracts {
  'OrlendReceivingNextHandset.KVR.page:OrlendReceiptContainerPrintListPage': {
    body: {
      containerLabelTemplateFile: string;
      receiptContainerList: ReceiptContainer[];
      receiptDetail: ReceiptDetail;
    };
    result: void;
  };
  'OrlendReceivingNextHandset.KVR.page:OrlendReceiptContainerListPage': {
    body: { listData: ReceiptContainer[] };
    result: ReceiptContainer[];
  };
}
