import { isSameId } from '@core/records/ids';
import { loop, type Shape, type Step, type Work } from '@core/flow/steps';
import { pick } from 'es-toolkit';
import { aboutCheckIn } from '../booking/inbound';
import { page } from '../contracts/page-contracts';
import type { ItemMeasure, ReceiptDetail } from '../records';
import { roundQuantity } from '../records/quantities';
import { atLeastNothing } from '../records/work-rows';
import type { FlowTools } from './flow-tools';

export interface ReceiptLinesPayload {
  /** The receipt's code, as the operator has entered it. */
  receiptId: string;
  receiptDetailList: ReceiptDetail[];
  /** The line being received. */
  receiptDetail: ReceiptDetail;
  /** What is still to be measured of the line's item. */
  validationResult?: ItemMeasure[] | null;
}

export const askForReceipt = <P extends ReceiptLinesPayload>(step: string) =>
  page<P, 'VelkorNextHandset.KVR.page:ReceiptIdPage'>(step, 'VelkorNextHandset.KVR.page:ReceiptIdPage', {
    take: (p, { code }) => (p.receiptId = code),
  });

export const isOpen = ({ openQty }: ReceiptDetail): boolean => openQty > 0;

/** `read` brings the lines up to what the server holds. Without one that `isOffered` the receipt is done with. */
export const chooseLine = <P extends ReceiptLinesPayload>(
  step: string,
  read: Work<P, FlowTools>,
  isOffered = (_: P, line: ReceiptDetail): boolean => isOpen(line),
) =>
  page<P, 'VelkorNextHandset.KVR.page:ReceivingItemListPage'>(
    step,
    'VelkorNextHandset.KVR.page:ReceivingItemListPage',
    {
      body: p => ({
        ...pick(p, ['receiptId', 'receiptDetailList']),
        isOffered: line => isOffered(p, line),
      }),
      take: (p, { receiptDetail, validationResult }) =>
        Object.assign(p, { receiptDetail: atLeastNothing(receiptDetail), validationResult }),
      isList: true,
      readAgain: async (p, tools) => {
        // What comes to light gets its label at once: nobody may choose its line again.
        const about = () => p.receiptDetailList.map(({ id }) => aboutCheckIn(id));
        await tools.afresh(async () => read(p, tools), about);
        return p.receiptDetailList.some(line => isOffered(p, line));
      },
    },
  );

/**
 * Repeats its steps while there is something to do. Where there was nothing from the start, the operator is told: the
 * same page again would look as if it had not taken his scan.
 */
export const whileAny = <P extends object>(
  name: string,
  isAny: (payload: P) => unknown,
  otherwise: string,
  steps: Step<P, FlowTools>[],
): Shape<P, FlowTools> => {
  const tell: Work<P, FlowTools> = (p, { art }) => void (isAny(p) || art.showError({ error: otherwise }));
  return { build: run => run.chain([tell, loop(name, isAny, steps)]) };
};

export const ALL_RECEIVED = 'All of this is received';

/** Receives on these lines for as long as one of them is open. */
export const whileOpen = <P extends object>(
  name: string,
  linesOf: (payload: P) => ReceiptDetail[],
  steps: Step<P, FlowTools>[],
) => whileAny<P>(name, p => linesOf(p).some(isOpen), ALL_RECEIVED, steps);

/** Brings the line, and its entry in the list, up to what the server has answered. */
export async function takeLine(
  p: ReceiptLinesPayload,
  { base }: FlowTools,
  responseBody: ReceiptDetail,
): Promise<void> {
  const { receiptDetail, receiptDetailList } = p;
  Object.assign(p, await base.updateReceiptDetail({ responseBody, receiptDetail, receiptDetailList }));
}

/** What has come in is no longer open, whether the server can be asked afterwards or not. */
export function lowerLine(p: ReceiptLinesPayload, received: number | string = 0): void {
  const openQty = Math.max(0, roundQuantity(p.receiptDetail.openQty - Number(received)));
  p.receiptDetail = { ...p.receiptDetail, openQty };
  setListed(p, openQty);
}

export const closeLine = (p: ReceiptLinesPayload): void => setListed(p, 0);

function setListed({ receiptDetailList, receiptDetail }: ReceiptLinesPayload, openQty: number): void {
  const listed = receiptDetailList.find(({ id }) => isSameId(id, receiptDetail.id));
  if (listed) listed.openQty = openQty;
}

/** The inventory statuses that the goods of a line can be received in. */
export function inventoryStatuses({ inventoryStsList }: Pick<ReceiptDetail, 'inventoryStsList'>) {
  return (inventoryStsList ?? []).map(({ identifier, description }) => ({
    value: identifier,
    name: description,
  }));
}
