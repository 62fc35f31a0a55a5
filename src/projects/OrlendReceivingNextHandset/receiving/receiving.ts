import { always, choose, loop } from '@core/flow/steps';
import { choosePreference } from '../../warehouse/steps/choose-preference';
import { page } from '../../warehouse/contracts/page-contracts';
import { flow } from '../../warehouse/steps/project-flow';
import { closeLine, isOpen } from '../../warehouse/steps/receipt-lines';
import { checkIn, readHistory, reprintLabels, type ReceivingPayload } from './check-in';
import { inventoryStatuses, receivingUnits } from './receiving-steps';

export const Receiving = flow<ReceivingPayload>(() => {
  const checkInContainers = checkIn();
  return [
    choosePreference('receiving', 'Receiving_2_2'),
    loop('Receiving_3', always, [
      page('Receiving_3_1', 'VelkorNextHandset.KVR.page:ReceiptIdPage', {
        take: (p, { code }) => {
          p.receiptId = code;
        },
      }),
      async (p, { orlend, stop }) => {
        p.receiptDetailList = await orlend.getReceipt({ receiptCode: p.receiptId, showReceiptDetail: 1 });
        if (!p.receiptDetailList?.length) await stop('No matching record found');
      },
      loop('Receiving_3_4', p => p.receiptDetailList.some(isOpen), [
        async (p, { handset }) => {
          p.receiptDetailList = await handset.sortReceiptDetail({ receiptDetailList: p.receiptDetailList });
        },
        page('Receiving_3_4_2', 'VelkorNextHandset.KVR.page:ReceivingItemListPage', {
          body: ['receiptId', 'receiptDetailList'],
          take: (p, { receiptDetail }) => {
            p.receiptDetail = receiptDetail;
            p.receiptContainerListToReceive = undefined;
          },
        }),
        loop('Receiving_3_4_4', p => isOpen(p.receiptDetail), [
          readHistory,
          p => {
            p.uomList = receivingUnits(p.receiptDetail);
            p.inventoryStsList = inventoryStatuses(p.receiptDetail);
          },
          page('Receiving_3_4_4_4', 'OrlendReceivingNextHandset.KVR.page:OrlendReceiptDetailOperationPage', {
            body: ['receivingPref', 'receiptDetail', 'inventoryStsList', 'uomList', 'receiptContainerList'],
            take: ['operation', 'receiptContainerListToPrint', 'receiptContainerListToReceive'],
          }),
          choose(p => (p.operation === 'PRINT' ? [reprintLabels] : checkInContainers)),
        ]),
        closeLine,
      ]),
    ]),
  ];
});
