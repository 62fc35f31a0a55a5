import type { CheckInPreference, GoodsAttributes, ItemMeasure, ReceiptDetail, UomOption } from '../records';
import type { KnownLabels } from '../records/codes';
import type { NameValueOption } from './option';

export interface TaskReceivingContracts {
  'VelkorNextHandset.KVR.page:ItemQuantityPage': {
    body: {
      receivingPref: Pick<CheckInPreference, 'defaultInventorySts'>;
      receiptDetail: ReceiptDetail;
      uomList: UomOption[];
      inventoryStsList: NameValueOption[];
      /** The eaches of the unit in which he counts this line, once he has entered one. */
      chosenUnit: number | undefined;
    };
    /** `quantity`, always above 0, counts units of `uom` eaches. */
    result: { quantity: number; uom: number; inventoryStatus: string };
  };
  'VelkorNextHandset.KVR.page:ItemAttributePage': {
    body: KnownLabels & { receiptDetail: ReceiptDetail };
    /** Only what the line asks for, and never a date. */
    result: GoodsAttributes;
  };
  'VelkorNextHandset.KVR.page:ItemUnitOfMeasurePage': {
    body: ItemMeasure;
    /** What the operator has emptied is null. */
    result: Omit<ItemMeasure, 'recordItemSizeWeight' | 'collectCsQty'>;
  };
  'VelkorNextHandset.KVR.page:ReceivingParentLPNPage': {
    body: KnownLabels;
    result: { detailContainerCode: string };
  };
  'VelkorNextHandset.KVR.page:ReceivingCartPage': {
    body: KnownLabels & {
      /** The cart of the last box, which is no position. */
      lastCartId?: string;
    };
    result: { detailCartId: string; detailCartPos: string };
  };
}
