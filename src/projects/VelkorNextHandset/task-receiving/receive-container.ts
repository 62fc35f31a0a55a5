/*
 * Takes one container of a receipt line from the quantity to its check-in. The pages gather their
 * answers in detail fields of the payload, checkIn builds the entity from them and clears them,
 * and a last read brings the line up to date. An undefined detailQuantity is the shared sign that
 * nothing is waiting to be booked, so the quantity page has to come first and the clearing after
 * the entity is built. Line and preference decide which pages appear between the two.
 */
import { choose, type Step } from '@core/flow/steps';
import { omit } from 'es-toolkit';
import { aboutCheckIn, countedCheckIn } from '../../warehouse/booking/inbound';
import { page } from '../../warehouse/contracts/page-contracts';
import type { CheckInContainer, CheckInReply, ReceiptDetail, UomOption } from '../../warehouse/records';
import { putawayUnits, unitNames } from '../../warehouse/records/quantities';
import {
  bringsLpn,
  buildReceiptEntity,
  dropDetail,
  eaches,
  type ContainerDetail,
} from '../../warehouse/records/receipt-entity';
import type { ChosenUnits } from '../../warehouse/steps/chosen-units';
import type { PreferencePayload } from '../../warehouse/steps/choose-preference';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import type { MeasurePayload } from '../../warehouse/steps/measure-item';
import { inventoryStatuses, isOpen, lowerLine, takeLine } from '../../warehouse/steps/receipt-lines';

export interface Payload extends PreferencePayload<'receiving'>, MeasurePayload, ContainerDetail {
  receiptEntity: CheckInContainer;
  /** Absent when the reply to the check-in was lost. */
  resultContainer?: CheckInReply;
  /** The cart of the last box. */
  lastCartId?: string;
}

type ContainerStep = Step<Payload, FlowTools>;

/**
 * The condition is judged when the flow reaches the step, not when the list is built, so it sees
 * what earlier pages have put on the payload.
 */
const when = (holds: (p: Payload) => unknown, step: ContainerStep) =>
  choose<Payload, FlowTools>(p => (holds(p) ? [step] : undefined));

/** Back from the read behind a check-in leads to the pages of a container that is in already. */
const isIn = (p: Payload) => p.detailQuantity === undefined;

const askWhen = (holds: (p: Payload) => unknown, ask: ContainerStep) => when(p => !isIn(p) && holds(p), ask);

/**
 * A unit without a size is left out: with csQty 12 and plQty null the list holds EA with 1 and CS
 * with 12. EA has the fixed size 1 and therefore stays.
 */
const unitsOf = ({ unitDesc, csQty, csDesc, plQty, plDesc }: ReceiptDetail): UomOption[] =>
  (
    [
      { value: 1, name: unitDesc || unitNames.EA, stdName: 'EA' },
      { value: csQty ?? 0, name: csDesc || unitNames.CS, stdName: 'CS' },
      { value: plQty ?? 0, name: plDesc || unitNames.PL, stdName: 'PL' },
    ] satisfies UomOption[]
  ).filter(({ value }) => value);

/**
 * One of these flags on the line is enough to bring up the attribute page.
 */
const attributeFlags = [
  ...([
    'batchActive',
    'lotActive',
    'manufactureDateActive',
    'expirationDateActive',
    'agingDateActive',
  ] as const),
  ...(['active1', 'active2', 'active3', 'active4'] as const),
];

const readLine = async (p: Payload, tools: FlowTools) =>
  takeLine(p, tools, await tools.base.getReceiptDetailById({ id: p.receiptDetail.id }));

/** Nothing of a container that was given up half way goes with the next one. */
const startAfresh: ContainerStep = async (p, tools) => {
  dropDetail(p);
  // Serial numbers are deleted apart from the detail fields, since checkIn sends whatever is in
  // serialNums, even for a line that never asks for them.
  delete p.serialNums;
  await tools.afresh(
    async isAgain => isAgain && readLine(p, tools),
    () => aboutCheckIn(p.receiptDetail.id),
  );
};

const askForQuantity = (): ContainerStep => {
  // Remembers the standard name of the unit by line, not its size. If a case changes from 12 to 10
  // pieces between two reads, CS still finds the right option.
  const units: ChosenUnits = {};
  return page('Receiving_4_5_3_2', 'VelkorNextHandset.KVR.page:ItemQuantityPage', {
    body: p => {
      const { receivingPref, receiptDetail } = p;
      const uomList = unitsOf(receiptDetail);
      const chosen = units[receiptDetail.id];
      return {
        receivingPref,
        receiptDetail,
        inventoryStsList: inventoryStatuses(receiptDetail),
        uomList,
        chosenUnit: uomList.find(({ stdName }) => stdName === chosen)?.value,
      };
    },
    take: (p, { quantity, uom, inventoryStatus }) => {
      // The page answers with a size, and the first unit of that size wins: where case and pallet
      // both hold 12, the choice is remembered as CS.
      units[p.receiptDetail.id] = unitsOf(p.receiptDetail).find(({ value }) => value === uom)?.stdName;
      Object.assign(p, { detailQuantity: quantity, detailUom: uom, detailInventoryStatus: inventoryStatus });
    },
    readAgain: async (p, tools) => {
      await readLine(p, tools);
      return isOpen(p.receiptDetail);
    },
  });
};

const checkLimits: ContainerStep = async (p, { stop }) => {
  const { openQty, plQty } = p.receiptDetail;
  // Both limits are compared in eaches, and a quantity equal to the limit passes. With 96 open, 8
  // cases of 12 are accepted and 9 are not.
  if (eaches(p) > openQty) await stop('Quantity is above the upper limit', 'quantity');
  // Applies when the preference does not have pallets built by hand and the line has a pallet
  // size. Null or 0 means no limit here.
  if (!p.receivingPref.manuallyBuildLPN && plQty && eaches(p) > plQty)
    await stop('Quantity is above the load limit of pallet', 'quantity');
};

/** When less is left to come than was entered, the operator begins anew with the quantity. */
const stillFits = async (p: Payload, tools: FlowTools): Promise<boolean> => {
  await readLine(p, tools);
  // Once the container is in, its quantity is gone and there is nothing left to compare, so that
  // case counts as fitting.
  return isIn(p) || eaches(p) <= p.receiptDetail.openQty;
};

const askForAttributes: ContainerStep = page(
  'Receiving_4_5_3_5_1',
  'VelkorNextHandset.KVR.page:ItemAttributePage',
  {
    body: ['receiptDetail', 'receiptDetailList'],
    take: (p, entered) =>
      Object.assign(p, {
        detailBatch: entered.batch,
        detailLot: entered.lot,
        detailManufactureDate: entered.manufactureDate,
        detailExpirationDate: entered.expirationDate,
        detailAgingDate: entered.agingDate,
        detailAttribute1: entered.attribute1,
        detailAttribute2: entered.attribute2,
        detailAttribute3: entered.attribute3,
        detailAttribute4: entered.attribute4,
      }),
    readAgain: stillFits,
  },
);

const askForSerialNumbers: ContainerStep = page(
  'Receiving_4_5_3_6_1',
  'VelkorNextHandset.KVR.page:ItemSerialNumberPage',
  {
    // The total counts the units as entered, not eaches: one case of two pieces gives 1. After the
    // check-in detailQuantity is gone, and the numbers taken earlier supply the count.
    body: p => ({
      receiptDetailList: p.receiptDetailList,
      total: p.detailQuantity ?? p.serialNums!.length,
    }),
    take: (p, numbers) => (p.serialNums = numbers),
    readAgain: stillFits,
  },
);

const askForLpn: ContainerStep = page(
  'Receiving_4_5_3_7_1',
  'VelkorNextHandset.KVR.page:ReceivingParentLPNPage',
  {
    body: ['receiptDetailList'],
    take: ['detailContainerCode'],
    readAgain: stillFits,
  },
);

const askForCart: ContainerStep = page(
  'Receiving_4_5_3_8_1',
  'VelkorNextHandset.KVR.page:ReceivingCartPage',
  {
    body: ['receiptDetailList', 'detailContainerCode', 'lastCartId'],
    take: ['detailCartId', 'detailCartPos'],
    readAgain: stillFits,
  },
);

const checkIn: ContainerStep = async (p, { art, book }) => {
  // Has to come before the early return, otherwise recommends would still find the reply to the
  // container before.
  delete p.resultContainer;
  if (isIn(p)) return void art.showError({ error: 'This container is booked already' });
  p.receiptEntity = omit(buildReceiptEntity(p), ['receiptCode']);
  const request = { container: p.receiptEntity, prefId: p.receivingPref.id, serialNums: p.serialNums };
  // The open quantity goes along as it was before this check-in, so the call must stay ahead of
  // lowerLine.
  const { isAsAsked, booked, reply } = await book(countedCheckIn(request, p.receiptDetail.openQty));
  lowerLine(p, booked?.quantity);
  // From here on isIn holds, and a second run of this step books nothing. The entity keeps its own
  // copy of what later steps show.
  dropDetail(p);
  // If the booking did not go as asked, resultContainer stays absent and lastCartId keeps the cart
  // of the box before.
  if (isAsAsked) Object.assign(p, { resultContainer: reply, lastCartId: p.receiptEntity.receivingCartId });
};

/**
 * The flags are compared with exact numbers, so a preference that leaves groupPutaway or
 * autoAssignLPN undefined gets no recommendation page.
 */
const recommends = ({
  resultContainer,
  receivingPref: { allowQuickPutaway, groupPutaway, autoAssignLPN },
}: Payload) =>
  resultContainer?.containerCode && allowQuickPutaway && groupPutaway === 0 && autoAssignLPN === 1;

const showContainer: ContainerStep = page(
  'Receiving_4_5_3_12_1',
  'VelkorNextHandset.KVR.page:DirectPutawayRecommendPage',
  {
    // Runs behind recommends, which has made sure of resultContainer. Without recommended places
    // the list is empty and locationCode becomes an empty string.
    body: ({ resultContainer, receiptEntity: { itemName, quantity } }) => {
      const recommendedLocationList = resultContainer!.recommendedLoc ?? [];
      return {
        LPN: resultContainer!.containerCode,
        locationCode: recommendedLocationList.join(', '),
        recommendedLocationList,
        itemName,
        quantity,
        uomName: 'EA' as const,
        uomList: putawayUnits({}),
      };
    },
  },
);

/** From the quantity to the check-in of one container. */
export const receiveContainer = (): ContainerStep[] => [
  startAfresh,
  askForQuantity(),
  checkLimits,
  askWhen(p => attributeFlags.some(flag => p.receiptDetail[flag]), askForAttributes),
  askWhen(p => p.receiptDetail.trackSerialNum, askForSerialNumbers),
  // A preference that says nothing has not switched it off.
  askWhen(p => p.receivingPref.autoAssignLPN === 0 || bringsLpn(p.receiptDetail), askForLpn),
  askWhen(p => p.receivingPref.groupPutaway === 1, askForCart),
  checkIn,
  when(recommends, showContainer),
  (p, tools) => tools.tryTo(readLine(p, tools)),
];
