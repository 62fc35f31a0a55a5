import { choose, each, type Step, type Work } from '@core/flow/steps';
import { sumBy } from 'es-toolkit';
import type { PreferencePayload } from '../../warehouse/steps/choose-preference';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { page } from '../../warehouse/contracts/page-contracts';
import type { Goods } from '../../warehouse/booking/booking';
import { aboutCheckIn, containersOfLine, labelledCheckIn } from '../../warehouse/booking/inbound';
import { isOpen, lowerLine, takeLine, type ReceiptLinesPayload } from '../../warehouse/steps/receipt-lines';
import { putAway, type PutawayPayload } from '../../warehouse/steps/put-away';
import { eachesIn, roundQuantity } from '../../warehouse/records/quantities';
import type {
  CheckInContainer,
  CheckInReply,
  ReceiptContainer,
  ReceiptContainerDraft,
  ReceiptContainerLotGroup,
  ReceiptDetail,
} from '../../warehouse/records';
import { serialEntries } from '../../warehouse/records/serial-numbers';
import {
  buildReceiptEntity,
  dropDetail,
  takeDetail,
  type ContainerDetail,
} from '../../warehouse/records/receipt-entity';
import type { MeasurePayload } from '../../warehouse/steps/measure-item';
import { groupByLot, putsAwayAtOnce } from './receiving-steps';

export interface ReceivingPayload
  extends PreferencePayload<'receiving'>, ContainerDetail, PutawayPayload, MeasurePayload {
  /** What has arrived on the line; absent until it has been read. */
  receiptContainerList?: ReceiptContainerLotGroup[];

  operation?: 'PRINT';
  receiptContainerListToPrint?: ReceiptContainer[];
  receiptContainerListToReceive?: ReceiptContainerDraft[];
  /** What he has entered last, by the id of its line. */
  lastEntered?: Record<number, ReceiptContainerDraft[]>;

  warehouseCode: string;
  /** The container being checked in or put away. */
  receiptContainer: ReceiptContainerDraft;
  receiptEntity: CheckInContainer;
  /** The rest of the containers is left out, since one of them failed with others already in. */
  isCutShort: boolean;
}

export type ReceivingWork = Work<ReceivingPayload, FlowTools>;

/** The label of a received container, with gaps for what differs. */
export const LABEL_FILE = 'receiving-container.ejs';

/** With the line, since the network may be gone when the last pallet is in. Nobody waits for it. */
export const readLabelFile: ReceivingWork = (_, { lasting: { orlend } }) =>
  void orlend.readReceivingLabelFile({ containerLabelTemplateFile: LABEL_FILE }).catch(() => undefined);

async function printTogether(
  { orlend }: FlowTools,
  receiptDetail: ReceiptDetail,
  containers: (ReceiptContainerDraft | ReceiptContainer)[],
  totalContainers = containers.length,
): Promise<void> {
  const labelContentArray: string[] = [];
  for (const receiptContainer of containers)
    await orlend.generateReceivingZebraLabelContent({
      containerLabelTemplateFile: LABEL_FILE,
      receiptDetail,
      receiptContainer,
      LPN: receiptContainer.containerCode!,
      totalContainers,
      labelContentArray,
    });
  if (containers.length) await orlend.printZebraLabel({ labelContentArray });
}

/** Prints the labels of containers from the history once more. */
export const reprintLabels: ReceivingWork = ({ receiptDetail, receiptContainerListToPrint }, tools) =>
  printTogether(tools, receiptDetail, receiptContainerListToPrint!);

/** Prints together the labels that are missing of what stands at the dock, also when the operator leaves meanwhile. */
const printLabels: ReceivingWork = (p, { lasting: tools }) => {
  const all = p.receiptContainerListToReceive!;
  const missing = all.filter(one => one.id && !one.isLabelled && eachesIn(one));
  for (const container of missing) container.isLabelled = true;
  const printing = printTogether(tools, p.receiptDetail, missing, all.length);
  return tools.tryTo(printing, 'No label was printed: {{reason}}');
};

export const readLine = async (p: ReceiptLinesPayload, tools: FlowTools) =>
  takeLine(p, tools, await tools.orlend.getReceiptDetailById({ id: p.receiptDetail.id }));

/** True when an earlier check-in has come to light in it. */
const takeHistory = (p: ReceivingPayload, tools: FlowTools): Promise<boolean> =>
  tools.afresh(
    async isAgain => {
      if (isAgain) await readLine(p, tools);
      p.receiptContainerList = groupByLot(await containersOfLine(tools));
      return isAgain;
    },
    () => aboutCheckIn(p.receiptDetail.id),
  );

/** What he has entered and may receive stays with him until it is in, also where nothing more was ordered. */
export const isReceivable = (p: ReceivingPayload, line = p.receiptDetail): boolean =>
  isOpen(line) || (!!p.receivingPref.allowOverReceiving && eachesToCome(p, line) > 0);

/** False when nothing is left to come, or the goods on the form are in already: it would bring them in twice. */
export const readAgain = async (p: ReceivingPayload, tools: FlowTools): Promise<boolean> => {
  await readLine(p, tools);
  return !(await takeHistory(p, tools)) && isReceivable(p);
};

/** Reads what has arrived on the line, for the receiving page. */
export const readHistory: ReceivingWork = async (p, tools) => {
  const reading = takeHistory(p, tools);
  // Once the page has handed on it must come up afresh, whatever fails: what still stands on it would come in twice.
  await (p.receiptContainerList ? tools.tryTo(reading) : reading);
};

/** A line that was completed unseen shows no receiving page any more, whose history would tell of it. */
export const settleLine = (p: ReceiptLinesPayload, { afresh, tryTo }: FlowTools) =>
  tryTo(afresh(async () => p.receiptDetail.id, aboutCheckIn));

const eachesToCome = ({ lastEntered, receiptDetail }: ReceivingPayload, { id } = receiptDetail) =>
  roundQuantity(sumBy(lastEntered?.[id] ?? [], container => (container.id ? 0 : eachesIn(container))));

/** Refused as a whole: no part of it gets booked and labelled before the rest proves too much. */
const isTooMuch = (p: ReceivingPayload) =>
  !p.receivingPref.allowOverReceiving && eachesToCome(p) > p.receiptDetail.openQty;

const isAnyIn = ({ receiptContainerListToReceive }: ReceivingPayload) =>
  receiptContainerListToReceive!.some(({ id }) => id);

/** What is certainly not in. Of the container that has failed nobody may know yet: it is named by itself. */
function leftOut(p: ReceivingPayload, { tellDoubts }: FlowTools): Goods | undefined {
  const { id, itemName: item } = p.receiptDetail;
  const inDoubt = tellDoubts(aboutCheckIn(id)) ? eachesIn(p.receiptContainer) : 0;
  const quantity = roundQuantity(eachesToCome(p) - inDoubt);
  return quantity ? { quantity, item } : undefined;
}

/**
 * A failed step keeps its page, whose entries are then submitted again. Once a container is in, that would receive
 * it twice: then the failure is shown, and leaves out the containers that were still to come. Only a page that
 * asks about this container alone may stay.
 */
const onceOnly =
  (work: ReceivingWork, hasOwnPage?: (p: ReceivingPayload) => boolean): ReceivingWork =>
  async (p, tools) => {
    if (p.isCutShort || p.receiptContainer.id) return;
    try {
      await work(p, tools);
    } catch (error) {
      if (!isAnyIn(p) || hasOwnPage?.(p)) throw error;
      p.isCutShort = true;
      tools.tellFailure(error, leftOut(p, tools));
    }
  };

const tracksSerialNumbers = ({ receiptDetail }: ReceivingPayload) => !!receiptDetail.trackSerialNum;

const prepareContainer = onceOnly(async (p, tools) => {
  takeDetail(p);
  if (isTooMuch(p)) await tools.stop('Quantity is above the upper limit', 'quantity');
  p.receiptEntity = buildReceiptEntity(p);
  p.warehouseCode = tools.user.warehouse!.value;
  dropDetail(p);
});

const checkInContainer = onceOnly(async (p, tools) => {
  const request = {
    container: p.receiptEntity,
    prefId: p.receivingPref.id,
    serialNums: serialEntries(p.serialNums),
  };
  // When it comes to light late, the payload has gone on to other goods.
  const asked = { ...p };
  const take = ({ containerId: id, containerCode }: CheckInReply) =>
    Object.assign(asked.receiptContainer, { id, containerCode });
  const { isAsAsked, isInstead, booked, reply } = await tools.book({
    ...labelledCheckIn(request, p.receivingPref.allowOverReceiving ? -Infinity : eachesToCome(p)),
    unbooked: () => ({ quantity: eachesToCome(asked), item: asked.receiptDetail.itemName }),
    makeUp(tools: FlowTools, reply) {
      take(reply);
      return printLabels(asked, tools);
    },
  });
  lowerLine(p, booked?.quantity);
  p.isCutShort = !isAsAsked;
  if (reply && isAsAsked) take(reply);
  if (isInstead) p.receiptContainer.quantity = 0;
  await tools.tryTo(readLine(p, tools));
}, tracksSerialNumbers);

const serialNumbers = page<ReceivingPayload, 'VelkorNextHandset.KVR.page:ItemSerialNumberPage'>(
  'Receiving_3_4_4_5_2_4_1',
  'VelkorNextHandset.KVR.page:ItemSerialNumberPage',
  {
    body: ({ warehouseCode, receiptDetail: { companyCode, itemCode }, receiptContainer }) => ({
      warehouseCode,
      companyCode,
      itemCode,
      total: eachesIn(receiptContainer),
    }),
    take: (p, numbers) => {
      p.serialNums = numbers;
    },
    // When less is left to come than was entered, the operator begins anew with the quantity.
    readAgain: async (p, tools) => {
      p.isCutShort = !(await readAgain(p, tools)) || isTooMuch(p);
      return !p.isCutShort;
    },
  },
);

/** Checks in the containers of one submission. Some go straight to their place; what does not gets its label. */
export function checkIn(): Step<ReceivingPayload, FlowTools>[] {
  const putAwayAtOnce = [
    readHistory,
    each<ReceivingPayload, FlowTools>(
      'receiptContainer',
      p => p.receiptContainerListToReceive!.filter(eachesIn),
      putAway('Receiving_3_4_4_5_3_1_3', p => p.receiptContainer),
    ),
  ];
  return [
    p => {
      p.isCutShort = false;
    },
    each('receiptContainer', p => p.receiptContainerListToReceive!, [
      prepareContainer,
      choose(p => {
        if (!tracksSerialNumbers(p) || p.isCutShort) return undefined;
        // Back leads from here to the receiving page, which must know what is in.
        return isAnyIn(p) ? [readHistory, serialNumbers] : [serialNumbers];
      }),
      checkInContainer,
    ]),
    choose(p => (putsAwayAtOnce(p) && !p.isCutShort ? putAwayAtOnce : undefined)),
    printLabels,
  ];
}
