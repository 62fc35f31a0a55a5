/*
 * Builds the form that puts one task detail on a scanned transit location and reports the first
 * phase as done. formFor chooses between two forms: the real one, or a constant one for a body
 * without a task. Both ask for the same entry, so the screen looks alike and differs in its facts
 * and in what a submit does.
 */
import { Component } from '@angular/core';
import { putOnTransit } from '@projects/warehouse/booking/shipment-picking';
import type { PageContracts } from '@projects/warehouse/contracts/page-contracts';
import { SCAN_SCREEN, type ScanForm, ScanPagelet, ScanScreen } from '../../family/scan-form';
import { displayUnit } from './display-unit';
import { transitEntries, type TransitValues } from './picking-entries';
import { factsOf, openFact, shipmentFacts, totalFact } from './picking-facts';

type Contract = PageContracts['OrlendReceivingNextHandset.KVR.page:OrlendTransitiveLocationPutawayPage'];
type Body = Contract['body'];
type Result = Contract['result'];

/** Opened without a task it shows that one is missing, and submits nothing. */
const noTask: ScanForm<TransitValues, Result> = {
  facts: factsOf({}, 'id').map(fact => ({ ...fact, required: true })),
  entries: transitEntries,
  // Undefined means no result, so the flow gets no answer from this form.
  carryOut: async () => undefined,
};

/** The first of two phases for one task detail: puts it on the location that is scanned. */
@Component({ selector: 'orlend-transitive-location-putaway', imports: [ScanScreen], template: SCAN_SCREEN })
export class OrlendTransitiveLocationPutawayComponent extends ScanPagelet<Body, TransitValues, Result> {
  protected formFor({ taskDetail }: Body): ScanForm<TransitValues, Result> {
    if (!taskDetail) return noTask;
    // Without mpQty no middle packs are tried: 30 of 48 eaches at 12 to a case and 6 to a pack
    // show as 30 Each, not as 5 MP.
    const unit = displayUnit({ ...taskDetail, mpQty: undefined });
    return {
      facts: [
        ...shipmentFacts(taskDetail),
        ...factsOf(taskDetail, 'itemCode', 'lot'),
        { label: 'Item name', value: taskDetail.itemName, look: 'item' },
        totalFact(unit),
        openFact(unit),
      ],
      entries: transitEntries,
      // The phase is reported after the put has been awaited, so a refusal does not pass for a
      // finished phase.
      carryOut: async ({ fromTransitLoc }, tools) => {
        await putOnTransit(tools, [taskDetail], fromTransitLoc);
        return { phaseOneExecuted: true };
      },
    };
  }
}
