import type { ReceiptDetail } from '../records';
import { roundQuantity } from '../records/quantities';
import type { FlowTools } from './flow-tools';

export interface ReceiptLinesPayload {
  /** The receipt's code, as the operator has entered it. */
  receiptId: string;
  receiptDetailList: ReceiptDetail[];
  /** The line being received. */
  receiptDetail: ReceiptDetail;
}

export const isOpen = ({ openQty }: ReceiptDetail): boolean => openQty > 0;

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
  const openQty = roundQuantity(p.receiptDetail.openQty - Number(received));
  p.receiptDetail = { ...p.receiptDetail, openQty };
  setListed(p, openQty);
}

export const closeLine = (p: ReceiptLinesPayload): void => setListed(p, 0);

function setListed({ receiptDetailList, receiptDetail }: ReceiptLinesPayload, openQty: number): void {
  const listed = receiptDetailList.find(({ id }) => id === receiptDetail.id);
  if (listed) listed.openQty = openQty;
}
