import { sumBy } from 'es-toolkit';
import type { InventoryTransferPageResult } from '../contracts/inventory';
import type { LocationInventory, TransferRequest } from '../records';
import { getEachQty, roundQuantity } from '../records/quantities';
import { byQuantityLeft, type Booking } from './booking';

export const aboutStock = (id: number): string => `transfer ${id}`;

/** Moves stock to another location. Stock that is used up is found no more. */
export function stockTransfer(
  { id, quantity: before, csQty, plQty, itemCode, itemName, locationCode }: LocationInventory,
  { quantity, quantityUm, toLoc }: InventoryTransferPageResult,
): Booking<TransferRequest> {
  // What is no quantity, or one in a unit that the item lacks, explains no figure: not even one that has stayed.
  const eaches = getEachQty({ quantity: Number(quantity), uomName: quantityUm, csQty, plQty }) || NaN;
  return {
    about: aboutStock(id),
    request: { id, toLocCode: toLoc, qty: quantity, quantityUm },
    goods: { quantity, unit: quantityUm, item: itemName, from: locationCode, to: toLoc },
    post: ({ base }, request) => base.transfer(request),
    look: async ({ base }) => {
      const [now] = await base.queryLocationInventory({ id });
      const finding = byQuantityLeft(before, eaches, now?.quantity ?? 0);
      if (finding !== 'in') return finding;
      // Stock is nobody's own: a colleague may have taken as much, or locked the row.
      const arrived = await base.queryLocationInventory({ locationCode: toLoc, itemCode });
      return roundQuantity(sumBy(arrived, stock => Number(stock.quantity))) >= eaches ? 'in' : 'unclear';
    },
  };
}
