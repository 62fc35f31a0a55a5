/*
 * Lists the point cuts of a query as folding panels and remembers which one is open. Inside each,
 * a second panel headed by the operator, 'AND' if none is given, holds the inputs; it starts
 * folded and keeps its own state.
 */
import { Component, input } from '@angular/core';
import type { PointCut, QuickFindQuery } from '@pagelets/quick-find/quick-find-options';
import { ConditionInputs, type ConditionHost } from './condition-inputs';
import { ConditionPanel } from './condition-panel';

/** Every point cut of a query under its caption, one of them open at a time. */
@Component({
  selector: 'all-conditions',
  imports: [ConditionInputs, ConditionPanel],
  template: `
    @for (pointCut of query().pointCut; track pointCut) {
      <condition-panel
        [heading]="pointCut.desc ?? ''"
        [isOpen]="pointCut === open"
        (isOpenChange)="open = $event ? pointCut : undefined"
      >
        <condition-panel class="andBlock" [heading]="pointCut.op ?? 'AND'">
          <condition-inputs [pointCut]="pointCut" [host]="host()" />
        </condition-panel>
      </condition-panel>
    }
  `,
  host: { class: 'andBlock' },
})
export class AllConditions {
  readonly query = input.required<QuickFindQuery>();
  readonly host = input.required<ConditionHost>();
  /**
   * Compared by identity. Opening another panel replaces it, which folds the former one; a query
   * with new point cut objects leaves none open.
   */
  protected open?: PointCut;
}
