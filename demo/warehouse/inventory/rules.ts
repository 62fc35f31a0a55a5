import type { LocationInventory, ReceiptContainer, TransferRequest } from '@projects/warehouse/records';
import { getEachQty, roundQuantity } from '@projects/warehouse/records/quantities';
import { pick } from 'es-toolkit';
import type { Operator } from '../people';
import { refuse } from '../refusal';
import type { Site } from '../site';

export interface Stock extends LocationInventory {
  /** Locked stock is neither found nor moved. */
  lockCode?: string;
}

export type Goods = Omit<Stock, 'id'>;

/** Goods that agree in all of these lie on one heap. */
const heap = ['locationCode', 'companyCode', 'itemCode', 'lot', 'inventorySts', 'lockCode'] as const;

/** What lies in the racks, and the rules under which it changes its place. */
export class Inventory {
  readonly stock: Stock[] = [];

  constructor(private readonly warehouse: Site) {}

  /** Puts eaches to a location, where they join their like. Other fields of `goods` are left behind. */
  add(goods: Goods): Stock {
    let stock = this.stock.find(one => heap.every(field => one[field] === goods[field]));
    if (!stock) {
      const kind = pick(goods, [...heap, 'itemName', 'csQty', 'plQty']);
      stock = { id: this.warehouse.nextId(), ...kind, quantity: 0, allocatedQty: goods.allocatedQty ?? 0 };
      this.stock.push(stock);
    }
    stock.quantity = roundQuantity(stock.quantity + goods.quantity);
    return stock;
  }

  /** Puts eaches out of a received container to a location. */
  shelve(container: ReceiptContainer, locationCode: string, quantity = container.quantity): void {
    this.add({ ...container, inventorySts: container.inventoryStatus, locationCode, quantity });
  }

  /** Takes eaches away; a heap that is used up is gone. */
  take(stock: Stock, quantity: number): void {
    stock.quantity = roundQuantity(stock.quantity - quantity);
    if (stock.quantity <= 0) this.stock.splice(this.stock.indexOf(stock), 1);
  }

  transfer({ id, toLocCode, qty, quantityUm }: TransferRequest, { companies }: Operator): void {
    const stock =
      this.stock.find(one => one.id === id && !one.lockCode && companies.includes(one.companyCode)) ??
      refuse('Inventory not found');
    if (!(Number(qty) > 0)) refuse('The quantity must be a number above 0');
    const quantity = getEachQty({ ...stock, quantity: Number(qty), uomName: quantityUm });
    if (!quantity || !['EA', 'CS', 'PL'].includes(quantityUm))
      refuse(`${stock.itemCode} has no unit ${quantityUm}`);
    if (!this.warehouse.locations.has(toLocCode)) refuse(`Location ${toLocCode} does not exist`);
    if (toLocCode === stock.locationCode) refuse(`The goods are at ${toLocCode} already`);
    const free = roundQuantity(stock.quantity - (stock.allocatedQty ?? 0));
    if (quantity > free) refuse(`Only ${free} of ${stock.itemCode} are free to be moved`);

    this.take(stock, quantity);
    this.add({ ...stock, locationCode: toLocCode, quantity, allocatedQty: 0 });
  }
}
