/*
 * Runs the receiving flow: a preference is chosen once, then receipt after receipt is worked
 * through. Within a receipt the operator picks a line, has its item measured if needed, and checks
 * in containers for as long as that line is open. receiptDetailList decides whether the receipt
 * goes on, receiptDetail whether the line does.
 */
import { always, loop, type Work } from '@core/flow/steps';
import { workRows } from '../../warehouse/records/work-rows';
import { choosePreference } from '../../warehouse/steps/choose-preference';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { measureItem } from '../../warehouse/steps/measure-item';
import { flow } from '../../warehouse/steps/project-flow';
import { askForReceipt, chooseLine, closeLine, whileOpen } from '../../warehouse/steps/receipt-lines';
import { receiveContainer, type Payload } from './receive-container';

/**
 * Serves both as the first read of a receipt and as the reader handed to chooseLine. The list is
 * sorted before it is stored, and an empty one stops the flow, so no page gets a list without
 * lines.
 */
const readLines: Work<Payload, FlowTools> = async (p, { base, handset, stop }) => {
  const receiptDetailList = workRows(
    await base.getReceipt({ receiptCode: p.receiptId, showReceiptDetail: 1 }),
  );
  p.receiptDetailList = await handset.sortReceiptDetail({ receiptDetailList });
  if (!p.receiptDetailList.length) await stop('No matching record found');
};

/** Receives one container at a time, and asks for everything on a page of its own. */
export const Receiving = flow<Payload>(() => [
  choosePreference('receiving', 'Receiving_3_2'),
  loop('Receiving_4', always, [
    askForReceipt('Receiving_4_1'),
    readLines,
    whileOpen('Receiving_4_5', p => p.receiptDetailList, [
      chooseLine('Receiving_4_5_1', readLines),
      measureItem('Receiving_4_5_2', { update: item => ({ itemList: [item] }) }),
      whileOpen('Receiving_4_5_3', p => [p.receiptDetail], receiveContainer()),
      closeLine,
    ]),
  ]),
]);
