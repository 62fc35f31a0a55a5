import { choose, each, type Step, type Work } from '@core/flow/steps';
import type { ReceivingPreferencePayload } from '../../warehouse/steps/choose-preference';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { page } from '../../warehouse/contracts/page-contracts';
import type { NameValueOption } from '../../warehouse/contracts/option';
import { post } from '../../warehouse/steps/post';
import { putAway, type PutawayPayload } from '../../warehouse/steps/put-away';
import { eachesIn } from '../../warehouse/records/quantities';
import type {
  CheckInContainer,
  ReceiptContainer,
  ReceiptContainerDraft,
  ReceiptContainerLotGroup,
  ReceiptDetail,
  UomOption,
} from '../../warehouse/records';
import {
  buildReceiptEntity,
  dropDetail,
  eaches,
  groupByLot,
  putsAwayAtOnce,
  serialEntries,
  takeDetail,
  type ContainerDetail,
} from './receiving-steps';

export interface ReceivingPayload extends ReceivingPreferencePayload, ContainerDetail, PutawayPayload {
  /** The receipt's code, as the operator has entered it. */
  receiptId: string;
  receiptDetailList: ReceiptDetail[];
  /** The line being received. */
  receiptDetail: ReceiptDetail;
  /** What has arrived on the line. */
  receiptContainerList: ReceiptContainerLotGroup[];
  uomList: UomOption[];
  inventoryStsList: NameValueOption[];

  operation?: 'PRINT';
  receiptContainerListToPrint?: ReceiptContainer[];
  receiptContainerListToReceive?: ReceiptContainerDraft[];

  warehouseCode: string;
  /** The container being checked in or put away. */
  receiptContainer: ReceiptContainerDraft;
  receiptEntity: CheckInContainer;
  labelContentArray: string[];
  /** The rest of the containers is left out, since one of them failed with others already in. */
  isCutShort: boolean;
}

type ReceivingWork = Work<ReceivingPayload, FlowTools>;

/** The label of a received container, with gaps for what differs. */
export const LABEL_FILE = 'receiving-container.ejs';

const label = (
  { receiptDetail, labelContentArray }: ReceivingPayload,
  receiptContainer: ReceiptContainerDraft | ReceiptContainer,
  totalContainers: number,
) => ({
  containerLabelTemplateFile: LABEL_FILE,
  receiptDetail,
  receiptContainer,
  LPN: receiptContainer.containerCode!,
  totalContainers,
  labelContentArray,
});

/** Prints the labels of containers from the history once more. */
export const reprintLabels: ReceivingWork = async (p, { orlend }) => {
  const containers = p.receiptContainerListToPrint!;
  p.labelContentArray = [];
  for (const container of containers)
    await orlend.generateReceivingZebraLabelContent(label(p, container, containers.length));
  await orlend.printZebraLabel({ labelContentArray: p.labelContentArray });
};

const printLabels: ReceivingWork = ({ labelContentArray }, { orlend, tryTo }) =>
  tryTo(orlend.printZebraLabel({ labelContentArray }));

/** Reads what has arrived on the line, for the receiving page. */
export const readHistory: ReceivingWork = async (p, { orlend, tryTo }) => {
  const reading = orlend.getReceiptContainersByDetailId({});
  // After a check-in the page must come up afresh whatever fails: what still stands on it would come in twice.
  const containers = await (p.receiptContainerListToReceive ? tryTo(reading) : reading);
  if (!containers) return;
  p.receiptContainerList = groupByLot(containers);
  p.unanswered = undefined;
};

const isAnyIn = ({ receiptContainerListToReceive }: ReceivingPayload) =>
  receiptContainerListToReceive!.some(({ id }) => id);

/**
 * Whether a container has come in that the terminal knows nothing of. After a check-in without an answer it may be
 * the one, or a colleague's: only the operator can tell, so it has to be shown.
 */
async function hasStranger(p: ReceivingPayload, { orlend }: FlowTools): Promise<boolean> {
  const known = [
    ...p.receiptContainerList.flatMap(({ containers }) => containers),
    ...p.receiptContainerListToReceive!,
  ].map(({ id }) => id);
  return (await orlend.getReceiptContainersByDetailId({})).some(({ id }) => !known.includes(id));
}

/** Brings the line up to date. When the server cannot tell, what has just come in is no longer open all the same. */
async function refreshLine(p: ReceivingPayload, { base, orlend, tryTo }: FlowTools, received = 0) {
  const { receiptDetail, receiptDetailList } = p;
  const responseBody = (await tryTo(orlend.getReceiptDetailById({ id: receiptDetail.id }))) ?? {
    ...receiptDetail,
    openQty: receiptDetail.openQty - received,
  };
  Object.assign(p, await base.updateReceiptDetail({ responseBody, receiptDetail, receiptDetailList }));
}

/** Leaves out the containers that are still to come in, tells why, and brings up the receiving page afresh. */
async function cutShort(p: ReceivingPayload, tools: FlowTools, failure: unknown): Promise<void> {
  p.isCutShort = true;
  void tools.art.showError({ error: failure });
  await refreshLine(p, tools);
}

/**
 * A failed step keeps its page, whose entries are then submitted again. Once a container is in, that would receive
 * it twice: then the failure cuts the operation short instead.
 */
const onceOnly =
  (work: ReceivingWork): ReceivingWork =>
  async (p, tools) => {
    if (p.isCutShort || p.receiptContainer.id) return;
    if (p.unanswered && (await hasStranger(p, tools))) return cutShort(p, tools, p.unanswered);
    try {
      await work(p, tools);
    } catch (failure) {
      const isIn = isAnyIn(p) || (p.unanswered && (await hasStranger(p, tools).catch(() => false)));
      if (!isIn) throw failure;
      await cutShort(p, tools, failure);
    }
  };

const prepareContainer = onceOnly(async (p, { stop, user }) => {
  takeDetail(p);
  if (!p.receivingPref.allowOverReceiving && p.receiptDetail.openQty < eaches(p))
    await stop('Quantity is above the upper limit');
  p.receiptEntity = buildReceiptEntity(p);
  p.warehouseCode = user.warehouse!.value;
  dropDetail(p);
});

const checkInContainer = onceOnly(async (p, tools) => {
  const { base, orlend, tryTo } = tools;
  const { receiptContainer, receiptContainerListToReceive } = p;
  await post(p, async () => {
    const { containerId, containerCode } = await base.confirmCheckIn({
      container: p.receiptEntity,
      prefId: p.receivingPref.id,
      serialNums: serialEntries(p.serialNums),
    });
    Object.assign(receiptContainer, { id: containerId, containerCode });
  });
  // The goods are in: nothing that fails from here on may bring back the page with their entries.
  await refreshLine(p, tools, eachesIn(receiptContainer));
  await tryTo(
    orlend.generateReceivingZebraLabelContent(
      label(p, receiptContainer, receiptContainerListToReceive!.length),
    ),
  );
});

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
  },
);

/** Checks in the containers of one submission, then prints their labels or puts them away at once. */
export function checkIn(): Step<ReceivingPayload, FlowTools>[] {
  const putAwayAtOnce = [
    readHistory,
    each<ReceivingPayload>(
      'receiptContainer',
      p => p.receiptContainerListToReceive!.filter(({ isPutAway }) => !isPutAway),
      [
        ...putAway<ReceivingPayload>('Receiving_3_4_4_5_3_1_3', p => p.receiptContainer),
        p => {
          p.receiptContainer.isPutAway = true;
        },
      ],
    ),
  ];
  return [
    p => {
      p.labelContentArray = [];
      p.isCutShort = false;
    },
    each('receiptContainer', p => p.receiptContainerListToReceive!, [
      prepareContainer,
      choose(p => {
        if (!p.receiptDetail.trackSerialNum || p.isCutShort) return undefined;
        // Back leads from here to the receiving page, which must know what is in.
        return isAnyIn(p) ? [readHistory, serialNumbers] : [serialNumbers];
      }),
      checkInContainer,
    ]),
    choose(p => {
      // What is in gets its label also when the rest was left out.
      if (!putsAwayAtOnce(p)) return [printLabels];
      return p.isCutShort ? undefined : putAwayAtOnce;
    }),
  ];
}
