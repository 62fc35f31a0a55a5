import { Component, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { TaskDetail } from '@projects/warehouse/records';
import { quantityText } from '@projects/warehouse/records/quantities';
import { goodsText } from '@projects/warehouse/records/task-work';
import { hasQuantityLeft } from './cart-rules';

/** A pick shows where the goods come from, a putaway where they go. */
export const cartSides = {
  from: { place: 'fromLoc', placeLabel: 'From location', zone: 'fromZone', zoneLabel: 'From zone' },
  to: { place: 'toLoc', placeLabel: 'To location', zone: 'toZone', zoneLabel: 'To zone' },
} as const;

export type CartSide = (typeof cartSides)[keyof typeof cartSides];

/** The lines on a cart with what is left of each; those that are done stay in the table. */
@Component({
  selector: 'cart-lines',
  imports: [TranslatePipe],
  host: { class: 'tableContainer' },
  templateUrl: './cart-lines.html',
  styleUrl: './cart-lines.scss',
})
export class CartLines {
  readonly lines = input.required<readonly TaskDetail[]>();
  readonly side = input.required<CartSide>();
  protected readonly goodsText = goodsText;
  protected readonly hasQuantityLeft = hasQuantityLeft;
  private readonly translator = inject(TranslateService);

  /** As its verification counts them. */
  protected eaches({ fromQty }: TaskDetail): string {
    return quantityText(fromQty, 0, key => this.translator.instant(key));
  }
}
