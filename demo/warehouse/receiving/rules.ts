/*
 * Books goods in against receipt lines and keeps the containers that result. `checkIn` applies the
 * preference and calls `receive`, which checks goods and serial numbers, stores the container and
 * raises the line's `receivedQty`; then a putaway task is ordered unless the goods go straight on.
 * `cancelCheckIn` undoes this while the container is open. `Putaway` later changes the same
 * container objects, so `containers` also holds those that were put away.
 */
import type {
  CheckInContainer,
  CheckInPreference,
  CheckInReply,
  CheckInRequest,
  ReceiptContainer,
  ReceiptDetail,
  SerialNumberCheck,
} from '@projects/warehouse/records';
import { getConvertedQty, packsFor, roundQuantity } from '@projects/warehouse/records/quantities';
import { compact, pick } from 'es-toolkit';
import { refuse } from '../refusal';
import type { Site } from '../site';
import { COMPLETED, OPEN } from '../status';

export interface Line extends ReceiptDetail {
  /**
   * Kept in step by `receive` and `cancelCheckIn`.
   */
  receivedQty: number;
  /** Where goods of this line are put away; without one the operator chooses. */
  homeLocation?: string;
}

export interface Container extends ReceiptContainer {
  warehouseCode: string;
  /**
   * The `id` of the receipt line; `containersOf` and `cancelCheckIn` find their way by it.
   */
  receiptDetailId: number;
  serialNumbers: string[];
  receivingCartId?: CheckInContainer['receivingCartId'];
  receivingCartPos?: string;
}

/** Whoever takes the containers on from the dock. */
interface PutawayOrders {
  /**
   * Names just what receiving calls, so that these rules need not import those of putaway, which
   * import types from here.
   */
  order(container: Container): void;
  unlocate(containerId: number): void;
}

const DATE = '\\d{4}-\\d{2}-\\d{2}';

/** What a line may demand of its goods: the flag that makes it a must, and the pattern it has to match. */
const demands = [
  { name: 'Batch', value: 'batch', active: 'batchActive', pattern: (line: Line) => line.batchPattern },
  { name: 'Lot', value: 'lot', active: 'lotActive', pattern: (line: Line) => line.lotPattern },
  {
    name: 'Manufacture date',
    value: 'manufactureDate',
    active: 'manufactureDateActive',
    pattern: () => DATE,
  },
  { name: 'Expiration date', value: 'expirationDate', active: 'expirationDateActive', pattern: () => DATE },
  { name: 'Aging date', value: 'agingDate', active: 'agingDateActive', pattern: () => DATE },
] as const;

/** The receipts of a warehouse, and the rules under which their goods come in. */
export class Receiving {
  readonly preferences: CheckInPreference[] = [];
  readonly lines: Line[] = [];
  readonly containers: Container[] = [];

  constructor(private readonly warehouse: Site & { putaway: PutawayOrders }) {}

  line(id: number): Line {
    return this.lines.find(line => line.id === id) ?? refuse('Receipt line not found');
  }

  linesOf(receiptCode: string): Line[] {
    // An unknown receipt gives an empty list, where `line` refuses an unknown id.
    return this.lines.filter(line => line.receiptCode === receiptCode);
  }

  containersOf(lineId: number): Container[] {
    return this.containers.filter(container => container.receiptDetailId === lineId);
  }

  checkIn({ container, prefId, serialNums }: CheckInRequest): CheckInReply {
    const line = this.line(container.receiptDetailId);
    const preference =
      this.preferences.find(({ id }) => id === prefId) ?? refuse('Receiving preference not found');
    // With 5 still to come, 6 are refused unless the preference allows more. `receive` does not
    // look at this.
    if (!preference.allowOverReceiving && container.quantity > line.openQty) {
      refuse(`Only ${line.openQty} of ${line.itemCode} are still to come`);
    }
    const received = this.receive(line, container, serialNums);
    // The company must stand in the comma-separated list exactly, without spaces around it. A
    // preference without a list sends nothing straight on.
    const goesStraightOn =
      preference.useQuickCheckIn && preference.quickPutawayCompanies?.split(',').includes(line.companyCode);
    // The open task keeps quick putaway off the container; goods that go straight on get none, so
    // that it may take them.
    if (!goesStraightOn) this.warehouse.putaway.order(received);
    return {
      containerId: received.id,
      containerCode: received.containerCode,
      recommendedLoc: received.toLocation ? [received.toLocation] : [],
    };
  }

  /** Books goods in on their line, whatever the preference says. */
  receive(line: Line, goods: CheckInContainer, serialNums?: CheckInRequest['serialNums']): Container {
    // Goods and serial numbers are checked before an id is drawn or anything is stored, so refused
    // goods leave no trace.
    this.checkGoods(line, goods);
    const serialNumbers = this.readSerialNumbers(line, goods.quantity, serialNums);
    const id = this.warehouse.nextId();
    const container: Container = {
      id,
      containerCode: goods.containerCode ?? `LPN${id}`,
      status: OPEN,
      warehouseCode: this.warehouse.code,
      receiptDetailId: line.id,
      ...pick(line, ['companyCode', 'itemCode', 'itemName', 'csQty', 'plQty']),
      ...pick(goods, ['batch', 'lot', 'manufactureDate', 'expirationDate', 'agingDate']),
      ...pick(goods, ['attribute1', 'attribute2', 'attribute3', 'attribute4']),
      ...pick(goods, ['receivingCartId', 'receivingCartPos']),
      inventoryStatus: goods.inventorySts,
      quantity: goods.quantity,
      // Worked out at each reading, so the converted quantity follows when `putAwayShort` lowers
      // `quantity`. A copy made by spreading would keep the value of that moment.
      get convertedQty() {
        return getConvertedQty(this, String).convertedQty;
      },
      get convertedQtyUm() {
        return getConvertedQty(this, String).uomName;
      },
      toLocation: line.homeLocation,
      serialNumbers,
    };
    this.containers.push(container);
    // Rounded, since goods by weight come in fractions whose sums would drift.
    line.receivedQty = roundQuantity(line.receivedQty + container.quantity);
    return container;
  }

  cancelCheckIn(containerId: number): void {
    const container = this.openContainer(containerId);
    // Looked up before anything is removed, so that a missing line leaves the container as it was.
    const line = this.line(container.receiptDetailId);
    this.containers.splice(this.containers.indexOf(container), 1);
    this.warehouse.putaway.unlocate(containerId);
    // Takes back what the container still holds. If 4 of 10 were put away before, the line loses
    // 6, and the 4 in the racks stay received.
    line.receivedQty = roundQuantity(line.receivedQty - container.quantity);
  }

  /** The numbers that may not come in, since they are here already. */
  knownSerialNumbers({ companyCode, itemCode, serialNumbers }: SerialNumberCheck): string[] {
    // Containers already put away count too; the same number under another company or item does
    // not.
    const known = this.containers
      .filter(container => container.companyCode === companyCode && container.itemCode === itemCode)
      .flatMap(container => container.serialNumbers);
    return serialNumbers.filter(number => known.includes(number));
  }

  openContainer(id: number): Container {
    const container = this.containers.find(one => one.id === id) ?? refuse('Container not found');
    // Cancelling and quick putaway both come through here, so neither can touch a container twice
    // once it is put away.
    return container.status === COMPLETED ? refuse('The container has already been put away') : container;
  }

  private checkGoods(line: Line, goods: CheckInContainer): void {
    for (const field of ['receiptId', 'receiptCode', 'warehouseCode', 'companyCode', 'itemCode'] as const) {
      // Receiving by task names the receipt by its id alone.
      if (field === 'receiptCode' && !goods[field]) continue;
      // The line is the measure: goods that name another receipt, warehouse, company or item are
      // not booked on it.
      if (goods[field] !== line[field]) refuse(`The goods are not those of the receipt line (${field})`);
    }
    // Written as a negation so that a missing quantity or NaN is refused as well.
    if (!(goods.quantity > 0)) refuse('The quantity must be above 0');
    // A line without a list of statuses accepts no goods.
    if (!line.inventoryStsList?.some(({ identifier }) => identifier === goods.inventorySts)) {
      refuse(`Goods cannot come in with the status ${goods.inventorySts}`);
    }
    for (const { name, value, active, pattern } of demands) {
      const text = goods[value];
      const form = pattern(line);
      // An empty field fails only where the line's flag demands it, but a filled one must match
      // its pattern even without the flag.
      if (!text && line[active]) refuse(`${name} is required`);
      // The group keeps both anchors around the whole pattern: with "A|B", "AX" would otherwise
      // pass.
      if (text && form && !new RegExp(`^(?:${form})$`).test(text))
        refuse(`${name} ${text} is not of the form ${form}`);
    }
    // Other lines may come without an LPN; `receive` then makes one from the id, such as LPN700
    // for 700.
    if (line.trackQrCode && !goods.containerCode) refuse('LPN must be provided.');
    // An LPN stays taken after putaway and is free again after a cancelled check-in.
    if (this.containers.some(({ containerCode }) => containerCode === goods.containerCode)) {
      refuse(`LPN ${goods.containerCode} is already in use`);
    }
  }

  /** Receiving by task sends bare numbers, one for each unit in which the goods were counted: it may be a case. */
  private readSerialNumbers(
    { trackSerialNum, companyCode, itemCode, csQty, plQty }: Line,
    pieces: number,
    sent: CheckInRequest['serialNums'] = [],
  ): string[] {
    const numbers = sent.map(entry => (typeof entry === 'string' ? entry : entry.serialNumber));
    // Where the line does not track them, the numbers are kept unchecked.
    if (!trackSerialNum) return numbers;
    // The first entry decides for the whole list: bare numbers may count eaches, cases or pallets,
    // entries with a `serialNumber` just eaches. `compact` drops pack sizes that are missing or 0.
    const units = typeof sent[0] === 'string' ? compact([1, csQty, plQty]) : [1];
    const counts = units.map(eaches => packsFor(pieces, eaches));
    // For 12 pieces in cases of 6 without a pallet size, 12 or 2 bare numbers fit. The set counts
    // a repeated number once.
    if (!counts.includes(new Set(numbers).size))
      refuse(`${pieces} pieces need ${counts.join(' or ')} different serial numbers`);
    // Runs before the new container is stored, so its own numbers cannot be found as known.
    const known = this.knownSerialNumbers({ companyCode, itemCode, serialNumbers: numbers });
    if (known.length) refuse(`Serial number ${known.join(', ')} is already here`);
    return numbers;
  }
}
