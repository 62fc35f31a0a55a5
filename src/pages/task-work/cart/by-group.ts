/*
 * Supplies what differs between picking and putting away by cart: the side whose place is shown,
 * whether a cart code is required, and the booking that is sent. CartPagelet does the rest, and
 * calls bookingOf only after it has found an open line and settled its quantity.
 */
import { Component } from '@angular/core';
import { taskPick, taskPutaway } from '@projects/warehouse/booking/task-lines';
import type { PickByCartPageBody, PutawayByCartPageBody } from '@projects/warehouse/contracts/task-work';
import type { TaskDetail } from '@projects/warehouse/records';
import { ScanScreen } from '../../family/scan-form';
import { CartLines, cartSides } from './cart-lines';
import { CART_SCREEN, CartPagelet } from './cart-pagelet';

@Component({ selector: 'pick-by-group', imports: [CartLines, ScanScreen], template: CART_SCREEN })
export class PickByGroupComponent extends CartPagelet<PickByCartPageBody> {
  protected readonly side = cartSides.from;
  /** A task that is distributed has no cart of its own. */
  protected readonly needsCartCode = false;

  /**
   * The pick method comes from the preferences in the body, not from the line, so it is the same
   * for the whole cart.
   */
  protected bookingOf(line: TaskDetail, qty: number, { pickingPref }: PickByCartPageBody) {
    return taskPick(line, { pickMethod: pickingPref.pickMethod, qty, taskDetailId: line.id });
  }
}

@Component({ selector: 'putaway-by-group', imports: [CartLines, ScanScreen], template: CART_SCREEN })
export class PutawayByGroupComponent extends CartPagelet<PutawayByCartPageBody> {
  protected readonly side = cartSides.to;
  protected readonly needsCartCode = true;

  protected bookingOf(line: TaskDetail, qty: number) {
    return taskPutaway(line, { qty, taskDetailId: line.id });
  }
}
