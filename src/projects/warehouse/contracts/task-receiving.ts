import type { GoodsAttributes, ItemMeasure, ReceiptDetail, UomOption } from '../records';
import type { NameValueOption } from './option';

export interface TaskReceivingContracts {
  'VelkorNextHandset.KVR.page:ItemQuantityPage': {
    body: { receiptDetail: ReceiptDetail; uomList: UomOption[]; inventoryStsList: NameValueOption[] };
    /** `quantity`, always above 0, counts units of `uom` eaches. */
    result: { quantity: number; uom: number; inventoryStatus: string };
  };
  'VelkorNextHandset.KVR.page:ItemAttributePage': {
    body: { receiptDetail: ReceiptDetail };
    /** Only what the line asks for, and never a date. */
    result: GoodsAttributes;
  };
  'VelkorNextHandset.KVR.page:ItemUnitOfMeasurePage': {
    body: ItemMeasure;
    /** What the operator has emptied is null. */
    result: Omit<ItemMeasure, 'recordItemSizeWeight' | 'collectCsQty'>;
  };
  'VelkorNextHandset.KVR.page:ReceivingParentLPNPage': {
    body: object;
    result: { detailContainerCode: string };
  };
  'VelkorNextHandset.KVR.page:ReceivingCartPage': {
    /** `isOther` says whether a code is the label of something else that is at hand. */
    body: { isOther?(code: string): boolean };
    result: { detailCartId: string; detailCartPos: string };
  };
}
