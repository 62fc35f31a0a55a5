/*
 * Shows a receipt line's item code, item name and quantities as a small list of facts. The line
 * comes in as a signal input and may be absent: the two item cells are then empty, while the
 * quantity text still shows zeros.
 */
import { Component, inject, input } from '@angular/core';
import { ShownCode } from '@core/widgets/marks';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { receivingQuantity, type ReceivingLine } from './receiving-rules';

/** Which goods are being received, and how many are still to come. */
@Component({
  selector: 'receipt-line-facts',
  imports: [ShownCode, TranslatePipe],
  template: `
    <dl class="facts">
      <div>
        <dt>{{ 'Item code' | translate }}</dt>
        <dd data-names="item" [shownCode]="line()?.itemCode">{{ line()?.itemCode }}</dd>
      </div>
      <div>
        <dt>{{ 'Item name' | translate }}</dt>
        <dd>{{ line()?.itemName }}</dd>
      </div>
      <div class="figures">
        <dt>{{ 'Open quantity' | translate }} / {{ 'Total quantity' | translate }}</dt>
        <dd>{{ quantity }}</dd>
      </div>
    </dl>
  `,
})
export class ReceiptLineFacts {
  readonly line = input<ReceivingLine>();
  private readonly translator = inject(TranslateService);

  protected get quantity(): string {
    // With 20 of 25 pieces open and cases of 10 this reads "2Case / 2Case5Each", each unit word
    // translated.
    return receivingQuantity(this.line(), key => this.translator.instant(key));
  }
}
