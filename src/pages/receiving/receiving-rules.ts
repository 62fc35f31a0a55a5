import { daysAfter, hyphenated, readEightDigits } from '@core/records/eight-digit-date';
import { complaintOf, isShown, type Complaint, type Entry } from '@pagelets/entry/entry';
import type {
  CheckInPreference,
  ReceiptContainerDraft,
  ReceiptDetail,
  UomOption,
} from '@projects/warehouse/records';
import { isKnown, type KnownLabels } from '@projects/warehouse/records/codes';
import {
  divide,
  eachesIn,
  LEAST_QUANTITY,
  roundQuantity,
  sizeOf,
  Translate,
  wholePacks,
  type UnitCode,
} from '@projects/warehouse/records/quantities';
import { bringsLpn } from '@projects/warehouse/records/receipt-entity';
import { isNil, omitBy, pick } from 'es-toolkit';

/** What the operator enters for goods that arrive. Dates are eight digits, as typed and shown. */
export interface ReceivingForm {
  quantity: number | null;
  uom: UnitCode | null;
  batch: string | null;
  lot: string | null;
  manufactureDate: string | null;
  expirationDate: string | null;
  inventoryStatus: string | null;
  containerCode: string | null;
}

/** The line being received, as far as it is known. */
export type ReceivingLine = Partial<ReceiptDetail>;

/** What the receiving page is given besides the line's history. */
export interface ReceivingSetting extends KnownLabels {
  receiptDetail: ReceivingLine;
  receivingPref?: Pick<CheckInPreference, 'defaultInventorySts' | 'allowQuickPutaway'>;
  uomList: UomOption[];
  inventoryStsList: { value: string; name: string }[];
  /** In which he counts this line, once he has entered one. */
  chosenUnit?: UnitCode;
}

// ---- The line's quantities ----

function openQuantity(line: ReceivingLine | undefined, translate: Translate): string {
  if (!line) return '0';
  const { openQty = 0, csQty } = line;
  const cases = wholePacks(openQty, csQty);
  return cases === undefined ? openQty + translate('Each') : cases + translate('Case');
}

/** The eaches of the unit in which the open quantity is shown. */
export const openUnit = ({ openQty = 0, csQty }: ReceivingLine = {}) =>
  wholePacks(openQty, csQty) === undefined ? 1 : csQty;

function totalQuantity(line: ReceivingLine | undefined, translate: Translate): string {
  const { totalQty = 0, csQty } = line ?? {};
  if (!sizeOf(csQty)) return `${totalQty}${translate('Each')}`;
  const [cases, rest] = divide(totalQty, csQty);
  return cases + translate('Case') + (rest ? rest + translate('Each') : '');
}

/** Open and total quantity, "2Case / 2Case5Each". */
export const receivingQuantity = (line: ReceivingLine | undefined, translate: Translate) =>
  `${openQuantity(line, translate)} / ${totalQuantity(line, translate)}`;

// ---- The form ----

/** The goods get it only now. */
const newLabel = { refuses: isKnown, required: true } as const;

/** The entries in the order in which Enter goes through them. */
export const receivingEntries: Entry<ReceivingSetting, ReceivingForm>[] = [
  { field: 'quantity', label: 'Quantity', kind: 'number', required: true, minimum: LEAST_QUANTITY },
  {
    field: 'uom',
    label: 'Unit',
    options: ({ uomList }) => uomList.map(({ name, stdName }) => ({ name, value: stdName })),
    marked: setting => freshForm(setting).uom,
    required: true,
  },
  { field: 'batch', label: 'Batch', ...newLabel, shown: ({ receiptDetail }) => receiptDetail.batchActive },
  { field: 'lot', label: 'Lot', ...newLabel },
  {
    field: 'manufactureDate',
    label: 'Manufacture date',
    kind: 'date',
    required: ({ receiptDetail }) => receiptDetail.manufactureDateActive,
  },
  {
    field: 'expirationDate',
    label: 'Expiration date',
    kind: 'date',
    required: ({ receiptDetail }) => receiptDetail.expirationDateActive,
  },
  {
    field: 'inventoryStatus',
    label: 'Inventory status',
    options: 'inventoryStsList',
    marked: setting => usualStatus(setting),
    required: true,
    // Their names are the server's.
    translated: false,
  },
  {
    field: 'containerCode',
    label: 'Container Code/LPN',
    names: 'pallet',
    span: 12,
    ...newLabel,
    shown: ({ receiptDetail }) => bringsLpn(receiptDetail),
  },
];

/** Only the first fault is shown: this is the order in which faults count, not the order on the screen. */
const complaintOrder: (keyof ReceivingForm)[] = [
  'expirationDate',
  'manufactureDate',
  'quantity',
  'uom',
  'lot',
  'inventoryStatus',
  'batch',
  'containerCode',
];

export const emptyForm = (): ReceivingForm => ({
  quantity: null,
  uom: null,
  batch: null,
  lot: null,
  manufactureDate: null,
  expirationDate: null,
  inventoryStatus: null,
  containerCode: null,
});

/** The status that the goods usually get: some of them wait for a check, and must not be picked before. */
export const usualStatus = ({
  receiptDetail,
  receivingPref,
  inventoryStsList,
}: Partial<Pick<ReceivingSetting, 'receiptDetail' | 'receivingPref' | 'inventoryStsList'>>): string | null =>
  receiptDetail?.inventorySts || receivingPref?.defaultInventorySts || inventoryStsList?.[0]?.value || null;

/** The form as it stands when a line is shown: his unit or else the largest, and the usual status. */
export const freshForm = ({ uomList, chosenUnit, ...setting }: ReceivingSetting): ReceivingForm => ({
  ...emptyForm(),
  uom: (uomList.find(({ stdName }) => stdName === chosenUnit) ?? uomList.at(-1))?.stdName ?? null,
  inventoryStatus: usualStatus(setting),
});

/** Many lots are the day on which the goods were made. */
export const manufactureDateOf = (lot: string | null): string | null => (readEightDigits(lot) ? lot : null);

/** It follows from the day of manufacture when the line has a shelf life. */
export const expirationDateOf = (
  manufactureDate: string | null,
  { daysToExpire }: ReceivingLine,
): string | null => {
  const days = sizeOf(daysToExpire);
  return (days && daysAfter(manufactureDate, days)) || null;
};

/** The fault to show first; none when the form can be submitted. */
export const firstComplaint = (form: ReceivingForm, receiptDetail: ReceivingLine): Complaint | undefined =>
  complaintOf(receivingEntries, form, { receiptDetail }, complaintOrder);

// ---- The containers ----

const MORE_THAN_A_PALLET =
  'LPN has already been provided on stuff. Quantity must be less than one pallet, or else the receiving quantity cannot be linked with LPN.';

type Share = Pick<ReceiptContainerDraft, 'quantity' | 'uom'>;

/** The eaches on a pallet where each pallet becomes a container of its own, else 0. */
function palletSize({ receiptDetail, receivingPref, uomList }: ReceivingSetting): number {
  const pallet = uomList.find(({ stdName }) => stdName === 'PL');
  const keptWhole = receivingPref?.allowQuickPutaway || (pallet && !pallet.split);
  return keptWhole ? 0 : sizeOf(receiptDetail.plQty);
}

/**
 * Full pallets, then what is left over in the unit the goods were counted in. Where a pallet holds no whole
 * number of cases, a case had to be opened: what is left over then counts in eaches, unless it is whole cases.
 */
function sharesByPallet(quantity: number, uom: number, plQty: number): Share[] {
  const [pallets, rest] = divide(eachesIn({ quantity, uom }), plQty);
  const restUom = wholePacks(plQty, uom) || wholePacks(rest, uom) ? uom : 1;
  return [
    ...Array.from({ length: pallets }, () => ({ quantity: 1, uom: plQty })),
    ...(rest ? [{ quantity: roundQuantity(rest / restUom), uom: restUom }] : []),
  ];
}

/** What all containers of one submission share: the shown entries, and what label and putaway need. */
function sharedFields(form: ReceivingForm, line: ReceivingLine): Partial<ReceiptContainerDraft> {
  const shown = receivingEntries
    .filter(entry => isShown(entry, { receiptDetail: line }))
    .map(({ field }) => field as keyof ReceivingForm);
  const { quantity: _quantity, uom: _uom, manufactureDate, expirationDate, ...entered } = pick(form, shown);
  return {
    ...(omitBy(entered, isNil) as Partial<ReceiptContainerDraft>),
    referenceCode: line.receiptCode,
    ...pick(line, ['csQty', 'plQty', 'itemName', 'companyCode', 'attribute1']),
    ...(manufactureDate && { manufactureDate: hyphenated(manufactureDate) }),
    ...(expirationDate && { expirationDate: hyphenated(expirationDate) }),
  };
}

/** A code was scanned into the quantity: the shortest that articles bear has eight digits, and no quantity has. */
const TOO_MANY = 10_000_000;

/** So was one that makes more containers than any delivery has. */
const TOO_MANY_CONTAINERS = 1000;

/**
 * Turns a form without faults into the containers to check in. Goods that come with the supplier's LPN fill
 * one container at most; `refusal` says why they cannot be received as entered.
 */
export function containersToReceive(
  form: ReceivingForm,
  setting: ReceivingSetting,
): { receiptContainerListToReceive: ReceiptContainerDraft[] } | { refusal: string } {
  const { receiptDetail, uomList } = setting;
  const quantity = form.quantity ?? 0;
  const uom = uomList.find(({ stdName }) => stdName === form.uom)?.value ?? 1;
  const plQty = palletSize(setting);
  if (quantity >= TOO_MANY || (plQty && (quantity * uom) / plQty >= TOO_MANY_CONTAINERS))
    return { refusal: 'Value is above the upper limit' };

  const shares = plQty ? sharesByPallet(quantity, uom, plQty) : [{ quantity, uom }];
  const shared = sharedFields(form, receiptDetail);
  if (bringsLpn(receiptDetail)) {
    if (shares.length > 1) return { refusal: MORE_THAN_A_PALLET };
    shared.code = shared.containerCode;
  }
  return {
    receiptContainerListToReceive: shares.map((share, index) => ({ ...shared, order: index + 1, ...share })),
  };
}
