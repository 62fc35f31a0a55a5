import { sumBy } from 'es-toolkit';
import type {
  CheckInPreference,
  ReceiptContainer,
  ReceiptContainerLotGroup,
  ReceiptDetail,
  UomOption,
} from '../../warehouse/records';
import { roundQuantity, sizeOf, unitNames } from '../../warehouse/records/quantities';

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

/** The units in which a line can be received, the largest last; eaches where its record names none. */
export function receivingUnits(
  line: Pick<ReceiptDetail, 'showEach' | 'unitDesc' | 'csQty' | 'plQty' | 'packingList'>,
): UomOption[] {
  const pallet = line.packingList?.[0]?.unitList?.find(({ unitCode }) => unitCode === 'PL');
  const [perCase, perPallet] = [sizeOf(line.csQty), sizeOf(line.plQty)];
  const inEaches = Number(line.showEach) === 1 || !(perCase || perPallet);
  const units: UomOption[] = [
    { value: Number(inEaches), name: line.unitDesc || unitNames.EA, stdName: 'EA' },
    { value: perCase, name: unitNames.CS, stdName: 'CS' },
    { value: perPallet, name: unitNames.PL, stdName: 'PL', ...(pallet && { split: !!pallet.split }) },
  ];
  return units.filter(({ value }) => value);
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
