/*
 * Holds a warehouse's task lines and books what operators confirm on them. A confirmation goes
 * through openLine, which finds the line and turns away whoever may not work on it, then through
 * lower, which takes the quantity off and derives the status anew. Goods that reach their place go
 * on to the inventory through shelve. A refusal ends the call, and a quantity is checked before
 * the line changes, so a refused one leaves no trace.
 */
import type { CartTaskDetail, TaskDetail, TaskPreference } from '@projects/warehouse/records';
import { roundQuantity } from '@projects/warehouse/records/quantities';
import { groupBy, pick, sumBy } from 'es-toolkit';
import type { Inventory } from '../inventory/rules';
import type { Operator } from '../people';
import { refuse } from '../refusal';
import type { Site } from '../site';
import { COMPLETED, OPEN } from '../status';

/** A replenishment line whose goods have all left their location and are not yet put away. */
export const PICKED = 300;

/** A task's kind, as its `internalTaskType` names it. */
export type Kind = 'SHIPMENT' | 'RECEIPT' | 'REPLENISHMENT';

/** A line of a task, with what its header says. */
export interface TaskLine extends TaskDetail {
  warehouseCode: string;
  companyCode: string;
  taskId: number;
  taskCode: string;
  taskType: string;
  internalTaskType: Kind;
  pickingCartCode?: string;
  itemCode: string;
  itemName: string;
  fromQty: number;
  toQty: number;
}

export interface Confirmation {
  taskDetailId: number | string;
  qty: number;
}

export interface ReplenishmentConfirmation {
  prefId: number;
  id: string;
  qty: number;
  lpn?: string;
}

/** Work that comes as tasks, and the rules under which their lines are confirmed. */
export class TaskWork {
  readonly preferences: TaskPreference[] = [];
  readonly lines: TaskLine[] = [];
  /** Every confirmation in order, such as "pick 24 A-10442" or "put 24 A-10442 A-01-01". */
  readonly journal: string[] = [];

  constructor(private readonly warehouse: Site & { inventory: Inventory }) {}

  preferencesFor(kind: Kind): TaskPreference[] {
    return this.preferences.filter(({ internalTaskType }) => internalTaskType === kind);
  }

  /**
   * Replenishment confirmations carry the id as a string, hence the conversion. Text that is no
   * number becomes NaN, which equals no id.
   */
  find(id: number | string): TaskLine | undefined {
    return this.lines.find(line => line.id === Number(id));
  }

  linesOfTask({ taskCode, taskType }: { taskCode: string; taskType?: string }): TaskLine[] {
    return this.lines.filter(
      line => line.taskCode === taskCode && line.taskType === taskType && line.fromQty > 0,
    );
  }

  /** The open lines of a cart, gathered by item and by the location that the operator goes to. */
  groupsOnCart({ cartCode, taskType }: { cartCode: string; taskType?: string }): CartTaskDetail[] {
    const lines = this.lines.filter(
      line => line.pickingCartCode === cartCode && line.taskType === taskType && line.fromQty > 0,
    );
    // Lines of several tasks may fall into one group: in the seeds CART01 has 5 peas in PK3001 and
    // 7 in PK3002, both from A-02-01 to SHIP-01, which makes one group with a fromQty of 12.
    const groups = groupBy(lines, line => `${line.itemCode} ${line.fromLoc} ${line.toLoc}`);
    return Object.values(groups).map(detailList => ({
      ...pick(detailList[0], ['itemCode', 'itemName', 'barcodes', 'fromLoc', 'fromZone', 'toLoc', 'toZone']),
      fromQty: sumBy(detailList, ({ fromQty }) => fromQty),
      detailList,
    }));
  }

  /** The replenishment lines that a task code or an LPN names. */
  replenishmentsBy(
    code: 'taskCode' | 'currentLPN',
    { initCode, prefId }: { initCode: string; prefId: number },
  ) {
    const { taskType } = this.preference(prefId);
    // Lines with a fromQty of 0 stay in, unlike in linesOfTask, because goods that are picked but
    // not put away must still be found.
    const lines = this.lines.filter(line => line[code] === initCode && line.taskType === taskType);
    return lines.length ? lines : refuse(`No replenishment task for ${initCode}`);
  }

  pick({ taskDetailId, qty }: Confirmation, operator: Operator): void {
    const line = this.openLine(taskDetailId, 'SHIPMENT', operator);
    this.lower(line, 'fromQty', qty);
    this.journal.push(`pick ${qty} ${line.itemCode}`);
  }

  putAway({ taskDetailId, qty }: Confirmation, operator: Operator): void {
    const line = this.openLine(taskDetailId, 'RECEIPT', operator);
    this.lower(line, 'fromQty', qty);
    this.shelve(line, qty);
  }

  override(
    { taskDetailId, locationCode }: Confirmation & { locationCode: string },
    operator: Operator,
  ): void {
    const line = this.openLine(taskDetailId, undefined, operator);
    if (!this.warehouse.locations.has(locationCode)) refuse(`Location ${locationCode} does not exist`);
    line.toLoc = locationCode;
    line.toZone = zoneOf(locationCode);
  }

  pickToReplenish({ prefId, id, qty, lpn }: ReplenishmentConfirmation, operator: Operator): void {
    const line = this.openLine(id, 'REPLENISHMENT', operator);
    if (this.preference(prefId).allowBuildLPN && !lpn) refuse('An LPN is needed');
    // A line knows one pallet, and this is found by it.
    if (line.toQty && line.currentLPN !== lpn) refuse(`The rest of this line belongs to ${line.currentLPN}`);
    // Of a line of 20, picking 12 leaves 8 in fromQty and puts 12 in toQty; the line stays open
    // until fromQty is 0.
    this.lower(line, 'fromQty', qty, 'toQty');
    // Set only once the quantity is accepted, so that a refused pick does not tie the line to an
    // LPN.
    line.currentLPN = lpn;
    this.journal.push(`pick ${qty} ${line.itemCode}`);
  }

  replenish({ id, qty }: ReplenishmentConfirmation, operator: Operator): void {
    const line = this.openLine(id, 'REPLENISHMENT', operator);
    // Only what has been picked can be put away: with 8 in fromQty and 12 in toQty, 13 is refused,
    // and 12 leaves the line open for the other 8.
    this.lower(line, 'toQty', qty);
    this.shelve(line, qty);
  }

  private preference(id: number): TaskPreference {
    return this.preferences.find(preference => preference.id === id) ?? refuse('Preference not found');
  }

  private openLine(id: number | string, kind: Kind | undefined, { loginName }: Operator): TaskLine {
    const line = this.find(id);
    if (!line || (kind && line.internalTaskType !== kind)) return refuse('Task not found');
    if (line.status === COMPLETED) refuse('Task has already been completed.');
    if (line.assignedUser && line.assignedUser !== loginName)
      refuse(`The task belongs to ${line.assignedUser}`);
    return line;
  }

  private lower(line: TaskLine, open: 'fromQty' | 'toQty', qty: number, next?: 'toQty'): void {
    // Written as a negation so that NaN is refused too; it would slip through both qty <= 0 and
    // the next check.
    if (!(qty > 0)) refuse('The quantity must be a number above 0');
    if (qty > line[open]) refuse(`Only ${line[open]} are left, not ${qty}`);
    line[open] = roundQuantity(line[open] - qty);
    if (next) line[next] = roundQuantity(line[next] + qty);
    line.status = statusOf(line);
  }

  /**
   * Callers lower the line first, so goods beyond the open quantity never reach the inventory. The
   * line needs a toLoc by now.
   */
  private shelve(line: TaskLine, quantity: number): void {
    this.warehouse.inventory.add({ ...line, locationCode: line.toLoc!, inventorySts: 'GOOD', quantity });
    this.journal.push(`put ${quantity} ${line.itemCode} ${line.toLoc}`);
  }
}

/**
 * The order of the tests matters: 8 and 12 is still open, 0 and 12 is picked, 0 and 0 is
 * completed. A line whose toQty stays 0 goes straight from open to completed.
 */
export const statusOf = ({ fromQty, toQty }: Pick<TaskLine, 'fromQty' | 'toQty'>): number =>
  fromQty ? OPEN : toQty ? PICKED : COMPLETED;

/** An aisle is a zone, and so is each dock. */
export const zoneOf = (locationCode: string): string => locationCode.split('-')[0];
