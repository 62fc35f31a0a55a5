/*
 * Builds a form with a single entry, the transit location, and puts the open details of a group on
 * it. It has no verify, so the scanned code is not compared with anything here. The quantities are
 * taken from the group with the units it carries, without displayUnit.
 */
import { Component } from '@angular/core';
import { putOnTransit } from '@projects/warehouse/booking/shipment-picking';
import type { PageContracts } from '@projects/warehouse/contracts/page-contracts';
import { isOpen } from '@projects/warehouse/records/status';
import { SCAN_SCREEN, type ScanForm, ScanPagelet, ScanScreen } from '../../family/scan-form';
import { transitEntries, type TransitValues } from './picking-entries';
import { factsOf } from './picking-facts';

type Body =
  PageContracts['OrlendReceivingNextHandset.KVR.page:OrlendTransitiveLocationGroupPutawayPage']['body'];

/** The first of two phases for a group: puts all that is open of it on the location that is scanned. */
@Component({
  selector: 'orlend-transitive-location-group-putaway',
  imports: [ScanScreen],
  template: SCAN_SCREEN,
})
export class OrlendTransitiveLocationGroupPutawayComponent extends ScanPagelet<Body, TransitValues, object> {
  protected formFor({ groupedTaskDetail: group }: Body): ScanForm<TransitValues, object> {
    return {
      facts: [
        ...factsOf(group, 'trailerPlate', 'dock'),
        { label: 'Load id', value: group.loadId, wide: true },
        ...factsOf(group, 'itemCode', 'lot', 'itemName'),
        ...factsOf(group, 'convertedTotalQty', 'convertedTotalUnit', 'convertedFromQty', 'convertedUnit'),
      ],
      entries: transitEntries,
      // The list is filtered at each submit. A detail that is already on a transit location but
      // still open is sent again, so a second scan after a refusal moves the whole group to the
      // new place.
      carryOut: async ({ fromTransitLoc }, tools) => {
        await putOnTransit(tools, group.detailList.filter(isOpen), fromTransitLoc);
        return {};
      },
    };
  }
}
