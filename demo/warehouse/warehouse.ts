import { Inventory } from './inventory/rules';
import { Putaway } from './putaway/rules';
import { Receiving } from './receiving/rules';
import { ShipmentPicking } from './shipment-picking/rules';
import { TaskWork } from './task-work/rules';

/**
 * The goods of one warehouse and, for each task on the floor, the rules under which they move.
 *
 * It holds nothing of any other warehouse, so a request that has come this far cannot touch another one's goods.
 */
export class Warehouse {
  readonly inventory = new Inventory(this);
  readonly receiving: Receiving = new Receiving(this);
  readonly putaway: Putaway = new Putaway(this);
  readonly shipmentPicking = new ShipmentPicking();
  readonly taskWork = new TaskWork(this);

  constructor(
    readonly code: string,
    readonly name: string,
    readonly locations: Set<string>,
    /** Every record gets the next number; warehouses start far apart, so no two records share one. */
    private lastId: number,
  ) {}

  nextId(): number {
    return ++this.lastId;
  }
}
