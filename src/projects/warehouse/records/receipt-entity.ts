import { isNil, omitBy } from 'es-toolkit';
import { eachesIn } from './quantities';
import type { CheckInContainer, ReceiptContainerDraft, ReceiptDetail } from './receiving';

/** The payload's name for each entry of the container being checked in, and where the draft keeps it. */
const details = {
  detailQuantity: 'quantity',
  detailUom: 'uom',
  detailInventoryStatus: 'inventoryStatus',
  detailBatch: 'batch',
  detailLot: 'lot',
  detailManufactureDate: 'manufactureDate',
  detailExpirationDate: 'expirationDate',
  detailAgingDate: 'agingDate',
  detailAttribute1: 'attribute1',
  detailAttribute2: 'attribute2',
  detailAttribute3: 'attribute3',
  detailAttribute4: 'attribute4',
  detailContainerCode: 'code',
} as const satisfies Record<string, keyof ReceiptContainerDraft>;

/** What the payload holds of the container being checked in, between `takeDetail` and `dropDetail`. */
export type ContainerDetail = {
  -readonly [Key in keyof typeof details]?: ReceiptContainerDraft[(typeof details)[Key]];
} & { detailCartId?: string; detailCartPos?: string; serialNums?: string[] };

/** Lays the draft's entries out in the payload; serial numbers of an earlier container never stay. */
export function takeDetail(payload: ContainerDetail & { receiptContainer: ReceiptContainerDraft }): void {
  for (const [key, field] of Object.entries(details))
    (payload as Record<string, unknown>)[key] = payload.receiptContainer[field];
  payload.serialNums = [];
}

export function dropDetail(payload: ContainerDetail): void {
  for (const key of [...Object.keys(details), 'detailCartId', 'detailCartPos'])
    delete (payload as Record<string, unknown>)[key];
}

/** The goods come with the LPN of their supplier, which the operator enters. */
export const bringsLpn = ({ trackQrCode }: Pick<ReceiptDetail, 'trackQrCode'>): boolean =>
  Number(trackQrCode) > 0;

/** The eaches in the container being checked in. */
export const eaches = ({ detailQuantity, detailUom }: ContainerDetail) =>
  eachesIn({ quantity: detailQuantity, uom: detailUom });

/** The container as the server wants it at check-in; what is not known is left out. */
export function buildReceiptEntity(
  payload: ContainerDetail & { receiptDetail: ReceiptDetail },
): CheckInContainer {
  const line = payload.receiptDetail;
  const entity: CheckInContainer = {
    receiptId: line.receiptId,
    receiptCode: line.receiptCode,
    warehouseCode: line.warehouseCode,
    companyCode: line.companyCode,
    itemCode: line.itemCode,
    itemName: line.itemName,
    fromLocation: 'RECV-01',
    receiptDetailId: line.id,
    quantity: eaches(payload),
    inventorySts: payload.detailInventoryStatus,
    batch: payload.detailBatch,
    lot: payload.detailLot,
    manufactureDate: payload.detailManufactureDate,
    expirationDate: payload.detailExpirationDate,
    agingDate: payload.detailAgingDate,
    attribute1: payload.detailAttribute1,
    attribute2: payload.detailAttribute2,
    attribute3: payload.detailAttribute3,
    attribute4: payload.detailAttribute4,
    containerCode: payload.detailContainerCode,
    receivingCartId: payload.detailCartId,
    receivingCartPos: payload.detailCartPos,
  };
  return omitBy(entity, isNil) as CheckInContainer;
}
