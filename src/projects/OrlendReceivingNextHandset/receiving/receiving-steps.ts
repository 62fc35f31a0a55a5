import { isNil, omitBy, sumBy } from 'es-toolkit';
import {
  CheckInContainer,
  CheckInPreference,
  ReceiptContainerDraft,
  ReceiptContainerLotGroup,
  UomOption,
  ReceiptContainer,
  ReceiptDetail,
} from '../../warehouse/records';
import { eachesIn, roundQuantity, unitNames } from '../../warehouse/records/quantities';

/** The receiving history: lots that are plain numbers first, by number, the others as they arrived. */
export function groupByLot(containers: ReceiptContainer[] | null | undefined): ReceiptContainerLotGroup[] {
  // A record lists its whole-number keys first, in rising order: the very order wanted here.
  const lots: Record<string, ReceiptContainer[]> = Object.create(null);
  for (const container of containers ?? []) (lots[container.lot ?? ''] ??= []).push(container);
  return Object.values(lots).map(group => ({
    lot: group[0].lot,
    quantity: roundQuantity(sumBy(group, ({ quantity }) => quantity)),
    convertedQty: roundQuantity(sumBy(group, ({ convertedQty }) => convertedQty ?? 0)),
    convertedQtyUm: group[0].convertedQtyUm,
    containers: group,
  }));
}

/** The units in which a line can be received, the largest last. */
export function receivingUnits(
  line: Pick<ReceiptDetail, 'showEach' | 'unitDesc' | 'csQty' | 'plQty' | 'packingList'>,
): UomOption[] {
  const pallet = line.packingList?.[0]?.unitList?.find(({ unitCode }) => unitCode === 'PL');
  const units: UomOption[] = [
    { value: Number(line.showEach) === 1 ? 1 : 0, name: line.unitDesc || unitNames.EA, stdName: 'EA' },
    { value: line.csQty ?? 0, name: unitNames.CS, stdName: 'CS' },
    { value: line.plQty ?? 0, name: unitNames.PL, stdName: 'PL', ...(pallet && { split: !!pallet.split }) },
  ];
  return units.filter(({ value }) => value);
}

/** The inventory statuses that the goods of a line can be received in. */
export function inventoryStatuses({ inventoryStsList }: Pick<ReceiptDetail, 'inventoryStsList'>) {
  return (inventoryStsList ?? []).map(({ identifier, description }) => ({
    value: identifier,
    name: description,
  }));
}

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
} & { detailCartId?: number; detailCartPos?: string; serialNums?: string[] };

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

/** Some companies want their goods put away right after check-in, without labels. */
export const putsAwayAtOnce = ({
  receivingPref,
  receiptDetail,
}: {
  receivingPref: Pick<CheckInPreference, 'useQuickCheckIn'> & { quickPutawayCompanies?: string[] };
  receiptDetail: Partial<Pick<ReceiptDetail, 'companyCode'>>;
}): boolean =>
  !!receivingPref.useQuickCheckIn &&
  !!receivingPref.quickPutawayCompanies?.some(code => code === receiptDetail.companyCode);
