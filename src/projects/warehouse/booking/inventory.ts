import { sumBy } from 'es-toolkit';
import { ifTurnedDown } from '../client/failures';
import type { InventoryTransferPageResult } from '../contracts/inventory';
import type { LocationInventory, TransferRequest } from '../records';
import { getEachQty, isBookable, roundQuantity, unitNames } from '../records/quantities';
import type { Services } from '../steps/service-clients';
import { byQuantityLeft, naming, recordOf, type Booking } from './booking';

export const aboutStock = (id: number): string => `stock ${id}`;

/** The row as it stands now. What is used up is listed no more, and has the quantity 0 here. */
export async function readStock({ base }: Services, stock: LocationInventory): Promise<LocationInventory> {
  const { id, locationCode, itemCode } = stock;
  return (
    recordOf(id, await base.queryLocationInventory({ locationCode, itemCode })) ?? { ...stock, quantity: 0 }
  );
}

/** What lies at both ends of a transfer. */
async function countEnds(server: Services, stock: LocationInventory, toLoc: string) {
  const [source, target] = await Promise.all([
    readStock(server, stock),
    server.base.queryLocationInventory({ locationCode: toLoc, itemCode: stock.itemCode }),
  ]);
  return {
    source: source.quantity,
    free: roundQuantity(source.quantity - (source.allocatedQty ?? 0)),
    target: sumBy(target, ({ quantity }) => Number(quantity ?? NaN)),
  };
}

/**
 * Moves stock to another location. Stock is nobody's own and changes at any time, so both ends are counted just
 * before the post. Where the server turns that down it is posted all the same, and a lost reply stays unclear.
 */
export function stockTransfer(
  stock: LocationInventory,
  { quantity, quantityUm, toLoc }: InventoryTransferPageResult,
): Booking<TransferRequest> {
  const { id, csQty, plQty, itemName, locationCode } = stock;
  // Nothing, where the item lacks the unit.
  const eaches = getEachQty({ quantity: Number(quantity), uomName: quantityUm, csQty, plQty });
  let before: Awaited<ReturnType<typeof countEnds>> | undefined;
  return {
    about: aboutStock(id),
    request: { id, toLocCode: toLoc, qty: quantity, quantityUm },
    goods: { quantity, unit: unitNames[quantityUm], item: itemName, from: locationCode, to: toLoc },
    async prepare(server) {
      before = await countEnds(server, stock, toLoc).catch(failure => ifTurnedDown(failure, undefined));
      return undefined;
    },
    post: ({ base }, request) =>
      naming(base.transfer(request), () =>
        before && !isBookable(eaches, before.free) ? 'quantity' : undefined,
      ),
    async look(server) {
      // A row that was not listed before proves nothing by staying away.
      if (!before?.source) return 'unclear';
      const now = await countEnds(server, stock, toLoc);
      const taken = byQuantityLeft(before.source, eaches, now.source);
      return taken === byQuantityLeft(now.target, eaches, before.target) ? taken : 'unclear';
    },
  };
}
