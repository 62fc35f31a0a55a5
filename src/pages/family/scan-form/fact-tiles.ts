import { Component, input } from '@angular/core';
import { ShownCode } from '@core/widgets/marks';
import { TranslatePipe } from '@ngx-translate/core';

/** Something that is only read. */
export interface Fact {
  /** Translation key of the caption. */
  label: string;
  /** A function for what changes while it is shown. */
  value: string | number | undefined | (() => string | undefined);
  /** Translation key of the word that follows the value. */
  unit?: string;
  /** Where to go and how many are the largest values on the screen. With the item they never scroll out of view. */
  look?: 'place' | 'amount' | 'item';
  /** Takes a row of its own. */
  wide?: true;
  /** Without it nothing can be submitted. */
  required?: boolean;
}

export const textOf = ({ value }: Fact): string => `${(typeof value === 'function' ? value() : value) ?? ''}`;

export const isMissing = (fact: Fact): boolean => !!fact.required && !textOf(fact);

/** Facts as captions over values, two to a row and as low as their text allows. */
@Component({
  selector: 'fact-tiles',
  imports: [ShownCode, TranslatePipe],
  template: `
    <dl class="facts">
      @for (fact of facts(); track $index) {
        <div [class]="fact.look" [class.wide]="fact.wide">
          <dt>{{ fact.label | translate }}</dt>
          <dd
            [attr.data-names]="fact.look === 'place' ? 'place' : null"
            [shownCode]="fact.unit ? undefined : textOf(fact)"
          >
            {{ textOf(fact) }}<wbr />{{ fact.unit && (fact.unit | translate) }}
          </dd>
        </div>
      }
    </dl>
  `,
  styleUrl: './fact-tiles.scss',
  host: { '[class.many]': 'facts().length > 3' },
})
export class FactTiles {
  readonly facts = input.required<readonly Fact[]>();
  protected readonly textOf = textOf;
}
