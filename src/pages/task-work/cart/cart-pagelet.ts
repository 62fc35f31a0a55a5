import { Directive, inject } from '@angular/core';
import { PageService } from '@core/pages/page-service';
import { confirmOnCart, type LineBooking } from '@projects/warehouse/booking/task-lines';
import type {
  CartPageBody,
  TaskDetailVerificationPageBody,
  TaskDetailVerificationPageResult,
} from '@projects/warehouse/contracts/task-work';
import type { TaskDetail } from '@projects/warehouse/records';
import { type ScanForm, ScanPagelet } from '../../family/scan-form';
import type { CartSide } from './cart-lines';
import { hasQuantityLeft, openLineAt } from './cart-rules';

interface CartValues {
  pickingCartPos: string;
}

/** The template of every `CartPagelet`. */
export const CART_SCREEN = `
  <scan-screen [pagelet]="this"><cart-lines [lines]="dataSource" [side]="side" /></scan-screen>
`;

/** Works off the lines of one item on a cart, position by position, and books each by itself. */
@Directive()
export abstract class CartPagelet<Body extends CartPageBody> extends ScanPagelet<Body, CartValues, object> {
  /** The flow's own records: it reads from them what is left. */
  protected dataSource: TaskDetail[] = [];
  protected abstract readonly side: CartSide;
  protected abstract readonly needsCartCode: boolean;
  private readonly pageService = inject(PageService);

  protected abstract bookingOf(line: TaskDetail, qty: number, body: Body): LineBooking;

  protected formFor(body: Body): ScanForm<CartValues, object> {
    const { cartCode, cartTaskDetail, positions } = body;
    const { place, placeLabel } = this.side;
    const lines = (this.dataSource = cartTaskDetail.detailList);
    return {
      facts: [
        { label: 'Cart code', value: cartCode, required: this.needsCartCode },
        { label: placeLabel, value: cartTaskDetail[place], look: 'place', required: true },
      ],
      entries: [{ field: 'pickingCartPos', label: 'Position', required: true }],
      byButtons: true,
      carryOut: async ({ pickingCartPos }, tools) => {
        // A colleague may have done the rest, as a refusal then shows.
        if (!lines.some(hasQuantityLeft)) return {};
        const placed = lines.filter(line => line[place]);
        const line = openLineAt([...placed, ...lines], pickingCartPos);
        if (!line) throw new Error('Cannot find task on the position');
        // Under the place of the others it would be booked to none.
        if (!line[place] && placed.length) throw new Error('No location is planned for this position.');
        const qty =
          line.verifyItem || line.verifyQuantity
            ? await this.askQuantity({ taskDetail: line, positions })
            : line.fromQty;
        if (qty === undefined) return undefined;
        await confirmOnCart(tools, this.bookingOf(line, qty, body));
        if (!lines.some(hasQuantityLeft)) return {};
        await this.resetForm();
        return undefined;
      },
    };
  }

  /** Nothing when the operator leaves the dialog. */
  private async askQuantity(body: TaskDetailVerificationPageBody): Promise<number | undefined> {
    const page = this.pageService.findPage('VelkorNextHandset.KVR.page:TaskDetailVerificationPage')!;
    const value: TaskDetailVerificationPageResult | undefined = await this.showModal(
      page,
      'Task Execution Verification',
      body,
    );
    return value?.fromQty;
  }
}
