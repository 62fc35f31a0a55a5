/*
 * Loops over a page, an update and a new validation until the server reports no item with missing
 * measures. Each round replaces `validationResult`, which both decides on the next round and fills
 * the page.
 */
import { loop, type Work } from '@core/flow/steps';
import { pick } from 'es-toolkit';
import { page } from '../contracts/page-contracts';
import type { ItemMeasure, ItemUpdate } from '../records';
import type { FlowTools } from './flow-tools';
import type { ReceiptLinesPayload } from './receipt-lines';

export interface MeasurePayload extends ReceiptLinesPayload {
  itemUnitOfMeasure: ItemMeasure;
}

const PAGE = 'VelkorNextHandset.KVR.page:ItemUnitOfMeasurePage';
const MEASURES = [
  ...(['unitLength', 'unitWidth', 'unitHeight', 'unitWeight', 'daysToExpire', 'csQty', 'plQty'] as const),
  ...(['recordItemSizeWeight', 'collectCsQty'] as const),
];

/** Asks for the measures of the line's item for as long as the server misses any. */
export const measureItem = <P extends MeasurePayload>(
  step: string,
  {
    update,
    afterwards = () => undefined,
  }: { update(item: ItemUpdate): ItemUpdate | { itemList: [ItemUpdate] }; afterwards?: Work<P, FlowTools> },
) =>
  loop<P, FlowTools>(step, p => p.validationResult?.length, [
    page<P, typeof PAGE>(`${step}_1`, PAGE, {
      // The loop runs only while the list has entries, so the first one exists here.
      body: p => pick(p.validationResult![0], MEASURES),
      take: (p, measures) => (p.itemUnitOfMeasure = measures),
    }),
    async (p, tools) => {
      const { itemCode, itemName, companyCode, warehouseCode } = p.receiptDetail;
      await tools.base.updateByCode(
        update({ itemCode, companyCode, warehouseCode, packingCode: 'STD', values: p.itemUnitOfMeasure }),
      );
      // Must follow the update, since it asks about what was just stored; a stale result would
      // bring the same page again.
      p.validationResult = await tools.base.validateItemMeasure({
        itemList: [{ code: itemCode, name: itemName, companyCode, warehouseCode }],
      });
      // Runs in every round, even when measures are still missing.
      await afterwards(p, tools);
    },
  ]);
