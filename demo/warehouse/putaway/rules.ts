/*
 * Keeps the putaway tasks of a warehouse and moves received containers from the dock into its
 * inventory. Receiving calls `order` for a new container and `unlocate` when a check-in is
 * cancelled. `putAway` and `putAwayShort` both go through `readyForPutaway`, then change the
 * container in place, which `Receiving` holds, and pass the goods to `inventory.shelve`.
 */
import type { ContainerLookup, PutawayRequest, TaskDetail } from '@projects/warehouse/records';
import { roundQuantity } from '@projects/warehouse/records/quantities';
import { pick } from 'es-toolkit';
import type { Inventory } from '../inventory/rules';
import type { Container, Receiving } from '../receiving/rules';
import { refuse } from '../refusal';
import type { Site } from '../site';
import { COMPLETED, OPEN } from '../status';

/** The work order that brings a received container from the dock to its place. */
export interface PutawayTask extends TaskDetail {
  warehouseCode: string;
  internalTaskType: 'RECEIPT';
  /**
   * The `id` of the container, not its LPN.
   */
  referenceContId: number;
}

/** The rules under which received containers leave the dock. */
export class Putaway {
  readonly tasks: PutawayTask[] = [];

  /**
   * Inventory and receiving are read from the warehouse at each call, not here, so the order in
   * which it builds its parts does not matter.
   */
  constructor(private readonly warehouse: Site & { inventory: Inventory; receiving: Receiving }) {}

  /** The open container with this LPN. */
  lookUp(lpn: string): ContainerLookup {
    const container = this.warehouse.receiving.containers.find(
      ({ containerCode, status }) => containerCode === lpn && status !== COMPLETED,
    );
    // An unknown LPN is no error: the reply then has no container and an empty list of places.
    return { container, recommendedLoc: container?.toLocation ? [container.toLocation] : [] };
  }

  task(id: number): PutawayTask {
    return this.tasks.find(task => task.id === id) ?? refuse('Task not found');
  }

  order(container: Container): PutawayTask {
    // Two numbers are drawn: if they are 501 and 502, the task has `taskId` 501, code PA501 and
    // `id` 502. `task` searches by `id`.
    const taskId = this.warehouse.nextId();
    const task: PutawayTask = {
      id: this.warehouse.nextId(),
      taskId,
      taskCode: `PA${taskId}`,
      status: OPEN,
      warehouseCode: this.warehouse.code,
      internalTaskType: 'RECEIPT',
      referenceContId: container.id,
      ...pick(container, ['itemCode', 'itemName', 'lot']),
      totalQty: container.quantity,
      toQty: container.quantity,
      fromLoc: 'RECV-01',
      currentLoc: 'RECV-01',
      currentLPN: container.containerCode,
      toLoc: container.toLocation,
    };
    this.tasks.push(task);
    return task;
  }

  /** Gives up the place that is kept for a container, and the task to bring it there. */
  unlocate(containerId: number): void {
    const at = this.tasks.findIndex(
      task => task.referenceContId === containerId && task.status !== COMPLETED,
    );
    // Containers that went straight on have no task, so finding none is fine.
    if (at >= 0) this.tasks.splice(at, 1);
  }

  putAway({ containerId, locationCode, qty }: PutawayRequest): void {
    const container = this.readyForPutaway(containerId, locationCode);
    // The whole container or nothing; a part goes through `putAwayShort`.
    if (qty !== container.quantity) refuse(`The container holds ${container.quantity}, not ${qty}`);
    container.status = COMPLETED;
    container.toLocation = locationCode;
    this.warehouse.inventory.shelve(container, locationCode);
  }

  /** Puts a part away; the rest stays in the container, at the dock. */
  putAwayShort({ containerId, locationCode, qty }: PutawayRequest): void {
    const container = this.readyForPutaway(containerId, locationCode);
    // Of 10 pieces, 4 may go and leave 6; 0 and 10 are both refused.
    if (!(qty > 0 && qty < container.quantity))
      refuse(`The container holds ${container.quantity}, not more than ${qty}`);
    container.quantity = roundQuantity(container.quantity - qty);
    // The quantity is passed on its own, since the container by now holds just the rest.
    this.warehouse.inventory.shelve(container, locationCode, qty);
  }

  private readyForPutaway(containerId: number, locationCode: string): Container {
    const container = this.warehouse.receiving.openContainer(containerId);
    const task = this.tasks.find(
      ({ referenceContId, status }) => referenceContId === containerId && status === OPEN,
    );
    // While a task is open, the container cannot be put away past it.
    if (task) refuse(`The container belongs to putaway task ${task.taskCode}`);
    if (!this.warehouse.locations.has(locationCode)) refuse(`Location ${locationCode} does not exist`);
    return container;
  }
}
