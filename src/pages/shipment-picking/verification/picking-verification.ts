/*
 * Builds the scan form for the pick of one task detail and books it on submit. The operator counts
 * in the unit that displayUnit finds, and inEaches leads back to eaches both in the check and in
 * the booking, so the two work on the same figure. Facts and preset are fixed when the form is
 * built, while verify reads the detail again at the moment it runs.
 */
import { Component } from '@angular/core';
import { pickDetail } from '@projects/warehouse/booking/shipment-picking';
import type { PageContracts } from '@projects/warehouse/contracts/page-contracts';
import { isExactCode } from '@projects/warehouse/records/codes';
import { locationToPickFrom } from '@projects/warehouse/records/picking-details';
import { isOpen } from '@projects/warehouse/records/status';
import { firstFailed, SCAN_SCREEN, type ScanForm, ScanPagelet, ScanScreen } from '../../family/scan-form';
import { displayUnit } from './display-unit';
import { pickEntries, type PickValues } from './picking-entries';
import { factsOf, locationFact, openFact, shipmentFacts, totalFact } from './picking-facts';

type Body = PageContracts['OrlendReceivingNextHandset.KVR.page:OrlendPickingVerificationPage']['body'];

/** Picks all that is open of one task detail. */
@Component({ selector: 'orlend-picking-verification', imports: [ScanScreen], template: SCAN_SCREEN })
export class OrlendPickingVerificationComponent extends ScanPagelet<Body, PickValues, object> {
  protected formFor({ taskDetail, pickedTaskListingPref }: Body): ScanForm<PickValues, object> {
    const actualLocationCode = locationToPickFrom(taskDetail);
    const unit = displayUnit(taskDetail);
    return {
      facts: [
        ...shipmentFacts(taskDetail),
        locationFact(actualLocationCode),
        ...factsOf(taskDetail, 'itemCode', 'lot', 'itemName', 'attribute1'),
        totalFact(unit),
        openFact(unit),
      ],
      entries: pickEntries(actualLocationCode),
      preset: { quantity: unit.convertedQty },
      // Less than the open quantity does not pass either. With 24 open at 12 to a case, 2 makes 24
      // and passes, but 24 typed as eaches makes 288 and fails. The lower bound matters for a
      // record with -4 open, which an entry of -4 would otherwise equal.
      verify: ({ locationCode, quantity }) =>
        firstFailed({
          locationCode: isExactCode(actualLocationCode, locationCode),
          // As it is now: what has been picked does not pass a second time. Where nothing is left, 0 finishes it.
          quantity: isOpen(taskDetail) && quantity >= 0 && unit.inEaches(quantity) === taskDetail.fromQty,
        }),
      // The booking is awaited before the result is given, so one that throws leaves no result.
      carryOut: async ({ quantity }, tools) => {
        await pickDetail(tools, taskDetail, { qty: unit.inEaches(quantity), pickedTaskListingPref });
        return {};
      },
    };
  }
}
