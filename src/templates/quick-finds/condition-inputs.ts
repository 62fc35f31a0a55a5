import {
  Component,
  afterNextRender,
  booleanAttribute,
  computed,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { readKey, type ConditionHolder } from '@core/holders/condition-holder';
import { Cursor } from '@core/input/cursor';
import { Scans, type Code } from '@core/input/scans';
import { OperatorLabelPipe } from '@core/texts/operator-label';
import { EntryField } from '@pagelets/entry/entry-field';
import { FieldGrid } from '@pagelets/entry/field-grid';
import type { PointCut } from '@pagelets/quick-find/quick-find-options';
import { WorkQuickFindComponent } from '@pagelets/quick-find/work-quick-find';
import { conditionLabels } from './quick-finds';

/** Whoever shows conditions: a quick find, or the query picker, in which Enter does nothing. */
export interface ConditionHost {
  holder: ConditionHolder;
  onEntryComplete?(event: Event): void;
}

/** The operator has gone to the field himself: after a search its keyboard stays hidden until then. */
const isChosen = ({ field, origin }: Code): boolean => origin === field && field?.inputMode !== 'none';

/** One input for each field of a point cut. */
@Component({
  selector: 'condition-inputs',
  imports: [EntryField, FieldGrid, OperatorLabelPipe],
  template: `
    <div class="field-grid over-list">
      @for (condition of conditions(); track condition.key) {
        <entry-field
          [entry]="{ field: condition.key, label: condition.label | operatorLabel: condition.op }"
          [values]="holder"
          [readonly]="!!pointCut().readonly"
          (keydown.enter)="complete($event, condition.key, condition.op)"
        />
      }
    </div>
  `,
  styles: `
    // Three abreast would clip their captions on a hand-held.
    .field-grid {
      grid-template-columns: repeat(auto-fit, minmax(min(100%, 220px), 1fr));
    }
  `,
})
export class ConditionInputs {
  readonly pointCut = input.required<PointCut>();
  readonly host = input.required<ConditionHost>();
  /** The page begins here. */
  readonly autoFocus = input(false, { transform: booleanAttribute });
  private readonly cursor = inject(Cursor);
  private readonly scans = inject(Scans);
  private readonly find = inject(WorkQuickFindComponent);
  private readonly first = viewChild(EntryField);
  private readonly preset = computed(() => this.find.presetHolder(this.pointCut()));
  protected readonly conditions = computed(() =>
    (this.pointCut().fields ?? []).map(key => {
      const { op, field } = readKey(key).at(-1)!;
      return { key, op, label: conditionLabels[field] ?? field };
    }),
  );

  constructor() {
    afterNextRender(() => this.autoFocus() && !this.pointCut().readonly && this.start());
  }

  /** A preset shows what the next search sends for it; the picked one is in the holder already. */
  protected get holder(): ConditionHolder {
    const pointCut = this.pointCut();
    const isPreset = pointCut.readonly && pointCut !== this.find.pickedPointcut;
    return isPreset ? this.preset() : this.host().holder;
  }

  /** The first input waits for a scan. The keyboard of the screen would hide the list. */
  start(): void {
    this.cursor.moveTo(this.first());
    this.cursor.hideKeyboard();
  }

  /**
   * Nobody scans a part of a name. A scan that comes where the cursor has only stayed after a search by name begins
   * the next search, as after "Reset".
   */
  protected complete(event: Event, key: string, op: string): void {
    const host = this.host();
    const { code } = this.scans;
    if (op === 'LIKE' && code?.isScan && !isChosen(code)) {
      const text = host.holder[key];
      host.holder.reset();
      host.holder[this.conditions()[0].key] = text;
      this.start();
    }
    host.onEntryComplete?.(event);
  }
}
