import { always, choose, loop } from '@core/flow/steps';
import { pick } from 'es-toolkit';
import type { ChosenUnits } from '../../warehouse/steps/chosen-units';
import { choosePreference } from '../../warehouse/steps/choose-preference';
import { page } from '../../warehouse/contracts/page-contracts';
import { measureItem } from '../../warehouse/steps/measure-item';
import { flow } from '../../warehouse/steps/project-flow';
import {
  askForReceipt,
  chooseLine,
  closeLine,
  inventoryStatuses,
  whileOpen,
} from '../../warehouse/steps/receipt-lines';
import {
  checkIn,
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
  p.receiptDetailList = await orlend.getReceipt({ receiptCode: p.receiptId, showReceiptDetail: 1 });
  if (!p.receiptDetailList?.length) await stop('No matching record found');
};

const openFirst: ReceivingWork = async (p, { handset }) => {
  p.receiptDetailList = await handset.sortReceiptDetail({ receiptDetailList: p.receiptDetailList });
};

export const Receiving = flow<ReceivingPayload>(() => {
  const units: ChosenUnits = {};
  const checkInContainers = checkIn();
  return [
    choosePreference('receiving', 'Receiving_2_2'),
    loop('Receiving_3', always, [
      askForReceipt('Receiving_3_1'),
      readLines,
      whileOpen('Receiving_3_4', p => p.receiptDetailList, [
        openFirst,
        chooseLine('Receiving_3_4_2', async (p, tools) => {
          await readLines(p, tools);
          await openFirst(p, tools);
        }),
        p => (p.receiptContainerListToReceive = undefined),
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
        whileOpen('Receiving_3_4_4', p => [p.receiptDetail], [
          readLabelFile,
          readHistory,
          page('Receiving_3_4_4_4', 'OrlendReceivingNextHandset.KVR.page:OrlendReceiptDetailOperationPage', {
            body: p => ({
              ...pick(p, ['receivingPref', 'receiptDetail', 'receiptDetailList', 'receiptContainerList']),
              inventoryStsList: inventoryStatuses(p.receiptDetail),
              uomList: receivingUnits(p.receiptDetail),
              chosenUnit: units[p.receiptDetail.id],
            }),
            take: (
              p,
              { chosenUnit, operation, receiptContainerListToPrint, receiptContainerListToReceive },
            ) => {
              if (chosenUnit) units[p.receiptDetail.id] = chosenUnit;
              Object.assign(p, { operation, receiptContainerListToPrint, receiptContainerListToReceive });
            },
            readAgain,
          }),
          choose(p => (p.operation === 'PRINT' ? [reprintLabels] : checkInContainers)),
        ]),
        closeLine,
        settleLine,
      ]),
    ]),
  ];
});
