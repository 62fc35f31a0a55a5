import { Component } from '@angular/core';
import type {
  PutawayVerificationPageBody as Body,
  PickingVerificationPageResult as Result,
} from '@projects/warehouse/contracts/task-work';
import { isExactCode } from '@projects/warehouse/records/codes';
import { isBookable } from '@projects/warehouse/records/quantities';
import { SCAN_SCREEN, type ScanForm, ScanPagelet, ScanScreen } from '../../family/scan-form';
import { LineForm } from './line-form';
import { countedForPutaway, type LineValues } from './line-rules';
import { overrideLocation, settleLocation } from './location-override';

/** Verifies the putaway of one task line, which the operator may send to another location. It is the flow that books. */
@Component({ selector: 'putaway-task-execution', imports: [ScanScreen], template: SCAN_SCREEN })
export class PutawayTaskExecutionComponent extends ScanPagelet<Body, LineValues, Result> {
  /** Where he has sent the goods himself: he may leave some of them there. The planned shelf wants them all. */
  private ownPlace?: string;

  protected formFor({ taskDetail: line, expectedQty }: Body): ScanForm<LineValues, Result> {
    const counted = countedForPutaway(line, expectedQty ?? line.fromQty ?? 0);
    const form = new LineForm(line, counted, ['itemCode', 'toLoc', 'quantity', 'fromLPN']);
    return {
      facts: form.facts('toLoc'),
      entries: form.entries(key => this.translate(key)),
      preset: form.expectedWhere(flag => flag !== 1),
      afterReset: form.expectedWhere(flag => flag === 0),
      verify: async (values, tools) => {
        const seen = line.toLoc;
        await settleLocation(tools, line);
        // Without an entry the goods go to the place on his screen, and that has only changed now.
        if (!values.toLoc && line.toLoc !== seen) return 'toLoc';
        // Whoever picked the goods may have put them on another pallet, and its label is the one in sight.
        const fromLPN = isExactCode(values.fromLPN, line.currentLPN) ? line.fromLPN : values.fromLPN;
        const failed = await form.firstMismatch(
          ['itemCode', 'fromLPN', 'toLoc', 'quantity'],
          { ...values, fromLPN },
          tools,
        );
        const place = values.toLoc ?? '';
        const isOwnPlace = line.isUnplanned || place === this.ownPlace;
        const isHisChoice = failed === 'toLoc' || (failed === 'quantity' && isOwnPlace);
        if (!isHisChoice) return failed;
        const eaches = counted.inEaches(values.quantity);
        if (!isBookable(eaches, counted.open)) return 'quantity';
        if (failed === 'quantity') return undefined;
        this.ownPlace = place;
        return (await overrideLocation(tools, line, place, eaches)) ? undefined : failed;
      },
      carryOut: ({ quantity }) => ({ quantity: counted.inEaches(quantity) }),
    };
  }
}
