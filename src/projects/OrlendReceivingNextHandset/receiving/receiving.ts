/*
 * Runs the receiving of goods against a receipt. The operator chooses a preference, then asks for
 * receipts in an endless round. Within a receipt the outer loop goes on while some line is
 * receivable, and the inner one stays on the chosen line until it is no longer so. All steps hand
 * data on through the shared payload p: readLines fills receiptDetailList, later steps work on
 * receiptDetail, and the page's answer decides between check-in and reprinting.
 */
import { always, choose, loop, type Step } from '@core/flow/steps';
import { pick } from 'es-toolkit';
import { workRows } from '../../warehouse/records/work-rows';
import type { ChosenUnits } from '../../warehouse/steps/chosen-units';
import { choosePreference } from '../../warehouse/steps/choose-preference';
import { page } from '../../warehouse/contracts/page-contracts';
import { measureItem } from '../../warehouse/steps/measure-item';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { flow } from '../../warehouse/steps/project-flow';
import {
  ALL_RECEIVED,
  askForReceipt,
  chooseLine,
  closeLine,
  inventoryStatuses,
  whileAny,
} from '../../warehouse/steps/receipt-lines';
import {
  checkIn,
  isReceivable,
  readAgain,
  readHistory,
  readLabelFile,
  reprintLabels,
  settleLine,
  type ReceivingPayload,
  type ReceivingWork,
} from './check-in';
import { receivingUnits } from './receiving-steps';

const readLines: ReceivingWork = async (p, { orlend, stop }) => {
  p.receiptDetailList = workRows(await orlend.getReceipt({ receiptCode: p.receiptId, showReceiptDetail: 1 }));
  // Without this stop an empty receipt would reach the loop below, where some() on no rows gives
  // false, just as it does when everything has been received.
  if (!p.receiptDetailList.length) await stop('No matching record found');
};

const openFirst: ReceivingWork = async (p, { handset }) => {
  p.receiptDetailList = await handset.sortReceiptDetail({ receiptDetailList: p.receiptDetailList });
};

export const Receiving = flow<ReceivingPayload>(() => {
  // Keeps the unit chosen for each line by its id, outside the payload, so that the page offers it
  // again the next time it opens for that line.
  const units: ChosenUnits = {};
  const checkInContainers = checkIn();
  const receive: Step<ReceivingPayload, FlowTools>[] = [
    page('Receiving_3_4_4_4', 'OrlendReceivingNextHandset.KVR.page:OrlendReceiptDetailOperationPage', {
      body: p => ({
        ...pick(p, ['receivingPref', 'receiptDetail', 'receiptDetailList']),
        receiptContainerList: p.receiptContainerList!,
        inventoryStsList: inventoryStatuses(p.receiptDetail),
        uomList: receivingUnits(p.receiptDetail),
        chosenUnit: units[p.receiptDetail.id],
      }),
      take: (p, { chosenUnit, operation, receiptContainerListToPrint, receiptContainerListToReceive }) => {
        if (chosenUnit) units[p.receiptDetail.id] = chosenUnit;
        // The operation must be stored here because the choose step after the page reads it:
        // 'PRINT' leads to reprintLabels, any other value to check-in.
        Object.assign(p, { operation, receiptContainerListToPrint, receiptContainerListToReceive });
        // Entries are kept per line id and the object is copied, so other lines keep theirs. An
        // answer with nothing to receive leaves the earlier entry in place.
        if (receiptContainerListToReceive)
          p.lastEntered = { ...p.lastEntered, [p.receiptDetail.id]: receiptContainerListToReceive };
      },
      readAgain,
    }),
    choose(p => (p.operation === 'PRINT' ? [reprintLabels] : checkInContainers)),
  ];
  return [
    choosePreference('receiving', 'Receiving_2_2'),
    loop('Receiving_3', always, [
      askForReceipt('Receiving_3_1'),
      readLines,
      whileAny('Receiving_3_4', p => p.receiptDetailList.some(line => isReceivable(p, line)), ALL_RECEIVED, [
        openFirst,
        chooseLine(
          'Receiving_3_4_2',
          async (p, tools) => {
            // The order matters: readLines replaces the whole list, so sorting first would be
            // lost.
            await readLines(p, tools);
            await openFirst(p, tools);
          },
          isReceivable,
        ),
        p => (p.receiptContainerList = undefined),
        measureItem<ReceivingPayload>('Receiving_3_4_3_1', {
          update: item => item,
          afterwards: (
            {
              receiptDetail: { itemCode, companyCode, warehouseCode },
              receiptDetailList: list,
              itemUnitOfMeasure,
            },
            { base },
          ) => base.updateItemMeasure({ itemCode, companyCode, warehouseCode, list, itemUnitOfMeasure }),
        }),
        whileAny('Receiving_3_4_4', isReceivable, ALL_RECEIVED, [
          readLabelFile,
          readHistory,
          // What has come to light in the history may have completed the line.
          choose(p => (isReceivable(p) ? receive : undefined)),
        ]),
        closeLine,
        settleLine,
      ]),
    ]),
  ];
});
