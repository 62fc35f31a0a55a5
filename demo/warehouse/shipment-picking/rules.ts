import type {
  PartialPickReply,
  PickingTaskDetail,
  SerialNumberCheck,
  SerialNumberEntry,
} from '@projects/warehouse/records';
import { packsFor, roundQuantity } from '@projects/warehouse/records/quantities';
import { sumBy } from 'es-toolkit';
import { refuse } from '../refusal';
import { COMPLETED } from '../status';

export interface Detail extends PickingTaskDetail {
  companyCode: string;
  referenceCode: string;
  loadId: number;
  shipToName: string;
  waveId: number;
  /** Those that have left with it. */
  serialNumbers: string[];
}

interface Pick {
  qty: number;
  serialNums?: SerialNumberEntry[];
}

/** The shipments of a warehouse, and the rules under which their goods are picked. */
export class ShipmentPicking {
  readonly details: Detail[] = [];
  readonly transitLocations = new Set<string>();
  /** The serial numbers in stock, by item code. */
  readonly serialNumbers = new Map<string, Set<string>>();

  detail(id: number): Detail {
    return this.details.find(detail => detail.id === id) ?? refuse('Task not found');
  }

  /** Goods on a transit location may be taken over by anybody. */
  acquire(id: number, loginName: string): void {
    const detail = this.detail(id);
    this.workable(id, detail.fromTransitLoc ? detail.assignedUser : loginName).assignedUser = loginName;
  }

  putOnTransitLocation(id: number, locationCode: string, loginName: string): void {
    const detail = this.workable(id, loginName);
    if (detail.twoPhaseFlag !== '1') refuse('The task is picked in one phase');
    if (!this.transitLocations.has(locationCode)) refuse(`${locationCode} is no transit location`);
    detail.fromTransitLoc = locationCode;
  }

  /** Spends the quantity over the details in their order; either all of it is booked or nothing. */
  pick(ids: number[], { qty, serialNums = [] }: Pick, loginName: string): PartialPickReply {
    const details = ids.map(id => this.workable(id, loginName));
    // More may have been picked than was planned.
    const open = Math.max(0, roundQuantity(sumBy(details, ({ fromQty }) => fromQty)));
    // Details of which nothing is left are finished so.
    if (!(qty > 0 || qty === open)) refuse('The quantity must be above 0');
    if (qty > open) refuse(`Only ${open} are still to pick`);
    if (details.some(({ twoPhaseFlag, fromTransitLoc }) => twoPhaseFlag === '1' && !fromTransitLoc))
      refuse('The goods must first be put on a transit location');
    const numbers = serialNums.map(({ serialNumber }) => serialNumber);
    this.takeSerialNumbers(details[0], packsFor(qty, 1), numbers);

    for (const detail of details) {
      const share = Math.min(qty, detail.fromQty);
      qty = roundQuantity(qty - share);
      detail.fromQty = roundQuantity(detail.fromQty - share);
      detail.serialNumbers.push(...numbers.splice(0, packsFor(share, 1)));
      if (!detail.fromQty) detail.status = COMPLETED;
    }
    return Object.fromEntries(details.map(({ id, status }) => [id, status]));
  }

  knownSerialNumbers({ itemCode = '', serialNumbers }: SerialNumberCheck): string[] {
    return serialNumbers.filter(number => this.serialNumbers.get(itemCode)?.has(number));
  }

  private takeSerialNumbers({ trackSerialNum, itemCode }: Detail, pieces: number, numbers: string[]): void {
    if (!trackSerialNum) return;
    if (numbers.length !== pieces || new Set(numbers).size !== pieces)
      refuse(`${pieces} pieces need ${pieces} different serial numbers`);
    const inStock = this.serialNumbers.get(itemCode);
    const unknown = numbers.filter(number => !inStock?.has(number));
    if (unknown.length) refuse(`Serial number ${unknown.join(', ')} is not in stock`);
    for (const number of numbers) inStock?.delete(number);
  }

  /** An open detail that is free or this operator's. */
  private workable(id: number, loginName: string | undefined): Detail {
    const detail = this.detail(id);
    if (detail.status === COMPLETED) refuse('Task has already been completed.');
    if (detail.assignedUser && detail.assignedUser !== loginName)
      refuse(`The task belongs to ${detail.assignedUser}`);
    return detail;
  }
}
