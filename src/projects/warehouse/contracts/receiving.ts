import type {
  CheckInPreference,
  ItemMeasure,
  ReceiptContainer,
  ReceiptContainerDraft,
  ReceiptContainerLotGroup,
  ReceiptDetail,
  UomOption,
} from '../records';
import type { KnownLabels } from '../records/codes';
import type { UnitCode } from '../records/quantities';
import type { NameValueOption } from './option';

export interface ReceivingContracts {
  'VelkorNextHandset.KVR.page:ReceivingPreferencePage': {
    body: { receivingPrefOptions: NameValueOption<number>[] };
    result: { receivingPrefId: number };
  };
  'VelkorNextHandset.KVR.page:ReceiptIdPage': { body: object; result: { code: string } };
  'VelkorNextHandset.KVR.page:ReceivingItemListPage': {
    body: {
      receiptId: string;
      receiptDetailList: ReceiptDetail[];
      /** Whether there is anything to do on a line. Without it those count that are open. */
      isOffered?(line: ReceiptDetail): boolean;
    };
    result: { receiptDetail: ReceiptDetail; validationResult?: ItemMeasure[] };
  };
  'OrlendReceivingNextHandset.KVR.page:OrlendReceiptDetailOperationPage': {
    body: KnownLabels & {
      receivingPref: Pick<CheckInPreference, 'defaultInventorySts' | 'allowQuickPutaway'>;
      receiptDetail: ReceiptDetail;
      inventoryStsList: NameValueOption[];
      uomList: UomOption[];
      receiptContainerList: ReceiptContainerLotGroup[];
      /** In which he counts this line, once he has entered one. */
      chosenUnit: UnitCode | undefined;
    };
    /** Either containers to check in, or "PRINT" with containers whose labels are wanted again. */
    result: {
      operation?: 'PRINT';
      receiptContainerListToPrint?: ReceiptContainer[];
      receiptContainerListToReceive?: ReceiptContainerDraft[];
      chosenUnit?: UnitCode;
    };
  };
}
