/*
 * Describes the pick of one task line as a ScanForm, which ScanPagelet then runs. The figures
 * counted from the line go into a LineForm, and that supplies the facts, the entries and the
 * comparison with what was typed. What comes out is a bare quantity in eaches.
 */
import { Component } from '@angular/core';
import type {
  PickingVerificationPageBody as Body,
  PickingVerificationPageResult as Result,
} from '@projects/warehouse/contracts/task-work';
import { SCAN_SCREEN, type ScanForm, ScanPagelet, ScanScreen } from '../../family/scan-form';
import { LineForm } from './line-form';
import { countedForPick, type LineValues } from './line-rules';

/** Verifies the pick of one task line. It is the flow that books. */
@Component({ selector: 'pick-task-execution', imports: [ScanScreen], template: SCAN_SCREEN })
export class PickTaskExecutionComponent extends ScanPagelet<Body, LineValues, Result> {
  protected formFor({ taskDetail: line }: Body): ScanForm<LineValues, Result> {
    const counted = countedForPick(line);
    const form = new LineForm(line, counted, [
      'itemCode',
      'fromLoc',
      'quantity',
      'fromLPN',
      'pickingCartPos',
    ]);
    return {
      facts: form.facts('fromLoc'),
      entries: form.entries(key => this.translate(key)),
      preset: { quantity: counted.convertedQty },
      afterReset: form.expectedWhere((flag, field) => (field === 'pickingCartPos' ? !flag : flag === 0)),
      // The LPN comes before the quantity here, unlike in the list of entries above: with both
      // wrong, the operator is sent to the LPN first.
      verify: (values, tools) =>
        form.firstMismatch(['itemCode', 'fromLoc', 'fromLPN', 'quantity', 'pickingCartPos'], values, tools),
      // Converted back from the unit on the screen: 2 cases of 10 are handed on as 20.
      carryOut: ({ quantity }) => ({ quantity: counted.inEaches(quantity) }),
    };
  }
}
