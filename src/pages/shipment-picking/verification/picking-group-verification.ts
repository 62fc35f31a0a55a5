/*
 * Builds the scan form for the pick of a group, as a whole or for a chosen part of it. Location
 * and unit are worked out once from the body, and the facts, the preset and the checks share them,
 * so what is shown is what is compared. Once the entries pass, carryOut posts nothing: it hands a
 * result back to the flow, or undefined to give none.
 */
import { Component } from '@angular/core';
import type { PageContracts } from '@projects/warehouse/contracts/page-contracts';
import { isExactCode } from '@projects/warehouse/records/codes';
import { holder, locationToPickFrom } from '@projects/warehouse/records/picking-details';
import { isBookable } from '@projects/warehouse/records/quantities';
import { firstFailed, SCAN_SCREEN, type ScanForm, ScanPagelet, ScanScreen } from '../../family/scan-form';
import { displayUnit } from './display-unit';
import { pickEntries, type PickValues } from './picking-entries';
import { factsOf, locationFact, openFact, totalFact } from './picking-facts';

type Contract = PageContracts['OrlendReceivingNextHandset.KVR.page:OrlendPickingGroupVerificationPage'];
type Body = Contract['body'];
type Result = Contract['result'];

/** Verifies the pick of a whole group, or of a part of it. It is the flow that books. */
@Component({ selector: 'orlend-picking-group-verification', imports: [ScanScreen], template: SCAN_SCREEN })
export class OrlendPickingGroupVerificationComponent extends ScanPagelet<Body, PickValues, Result> {
  protected formFor({
    groupedTaskDetail: group,
    partialFlag,
    partialQuantity,
  }: Body): ScanForm<PickValues, Result> {
    // A flag with a quantity of 0 counts as a whole pick.
    const isPartial = !!partialFlag && partialQuantity > 0;
    const actualLocationCode = locationToPickFrom(group);
    // For a part, the chosen quantity stands in for the open one: 100 of 120 at 10 to a case shows
    // 10 of 12 Case.
    const unit = displayUnit({ ...group, fromQty: isPartial ? partialQuantity : group.fromQty });
    return {
      facts: [
        ...factsOf(group, 'trailerPlate', 'loadId'),
        { ...locationFact(actualLocationCode), wide: true },
        ...factsOf(group, 'itemCode', 'lot', 'itemName', 'attribute1'),
        openFact(unit),
        totalFact(unit),
      ],
      entries: pickEntries(actualLocationCode),
      preset: { quantity: unit.convertedQty },
      // A part is checked against what is open of the group, not against what was chosen: with 10
      // Case shown, 11 are 110 of 120 eaches. A whole pick has to equal the shown quantity.
      verify: ({ locationCode, quantity }) =>
        firstFailed({
          locationCode: isExactCode(actualLocationCode, locationCode),
          quantity: isPartial
            ? isBookable(unit.inEaches(quantity), group.fromQty)
            : quantity === unit.convertedQty,
        }),
      // The holder is looked for on a whole pick alone, since the branch for a part returns first.
      carryOut: async ({ quantity }, { user }) => {
        if (isPartial) return { partialConfirmedQty: unit.inEaches(quantity) };
        if (!holder(group, user.loginName)) return {};
        const text = 'The task has already been assigned to another user, do you want to quit?';
        await this.showAlert('Whether to confirm', text);
        return undefined;
      },
    };
  }
}
