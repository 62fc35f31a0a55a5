import { sumBy } from 'es-toolkit';
import type {
  CheckInPreference,
  ConvertedAmount,
  ReceiptContainer,
  ReceiptContainerLotGroup,
  ReceiptDetail,
  UomOption,
} from '../../warehouse/records';
import { divide, roundQuantity, sizeOf, unitNames, type PackSizes } from '../../warehouse/records/quantities';

/** Eaches in the largest unit that fits, and the rest in those below it. */
function inUnits(eaches: number, { csQty, plQty }: PackSizes): ConvertedAmount[] {
  const [pallets, offPallets] = divide(eaches, plQty);
  const [cases, loose] = divide(offPallets, csQty);
  return [
    { convertedQty: pallets, convertedQtyUm: 'PL' },
    { convertedQty: cases, convertedQtyUm: 'CS' },
    { convertedQty: loose, convertedQtyUm: 'EA' },
  ].filter(({ convertedQty }) => convertedQty);
}

/** A sum has a meaning only in one unit. */
function amountsOf(containers: ReceiptContainer[], eaches: number): ConvertedAmount[] {
  const [{ convertedQtyUm }] = containers;
  return containers.every(one => one.convertedQtyUm === convertedQtyUm)
    ? [{ convertedQty: roundQuantity(sumBy(containers, one => one.convertedQty ?? 0)), convertedQtyUm }]
    : inUnits(eaches, containers[0]);
}

/** The receiving history: lots that are plain numbers first, by number, the others as they arrived. */
export function groupByLot(containers: ReceiptContainer[] | null | undefined): ReceiptContainerLotGroup[] {
  // A record lists its whole-number keys first, in rising order: the very order wanted here.
  const lots: Record<string, ReceiptContainer[]> = Object.create(null);
  for (const container of containers ?? []) (lots[container.lot ?? ''] ??= []).push(container);
  return Object.values(lots).map(containers => {
    const quantity = roundQuantity(sumBy(containers, one => one.quantity));
    const [largest, ...rest] = amountsOf(containers, quantity);
    return { lot: containers[0].lot, quantity, ...largest, rest, containers };
  });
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
