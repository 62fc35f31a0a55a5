import type { GroupedPickingTaskDetail, TaskListingPref } from '@projects/warehouse/records';
import { isDone } from '@projects/warehouse/records/status';
import type { Answers } from './flow-talk';
import { WarehouseTalk } from './warehouse-talk';

/** A conversation with the shipment picking of the demo warehouse. */
export class PickingTalk extends WarehouseTalk {
  constructor(answers: Answers = {}, warehouseCode = 'W1') {
    super(warehouseCode, answers);
  }

  /** The page on screen, without "Orlend" and "Page". */
  get pageName(): string | undefined {
    return this.screen?.path
      .split('/')
      .pop()!
      .replace(/^Orlend|Page$/g, '');
  }

  /** The grouped task list, a row in a line. */
  get groups(): string[] {
    const rows: GroupedPickingTaskDetail[] = this.screen!.body['listData'];
    return rows.map(row => `${row.itemName}: ${isDone(row.taskStatus) ? 'done' : row.convertedFromQty}`);
  }

  /** The server's details of a shipment. */
  detailsOf(shipmentCode: string) {
    return this.warehouse.shipmentPicking.details.filter(
      ({ referenceCode }) => referenceCode === shipmentCode,
    );
  }

  leftOf(shipmentCode: string): number[] {
    return this.detailsOf(shipmentCode).map(({ fromQty }) => fromQty);
  }

  async begin(listing?: TaskListingPref, ...rows: (string | number)[]): Promise<void> {
    await this.start('OrlendReceivingNextHandset.KVR.flow:RZNPicking');
    if (listing) await this.choose(rows[0] === 5003 ? 'GREEN' : 'FJORD', listing, ...rows);
    this.takeRequests();
  }

  /** Chooses, list after list, the first row that holds the value. */
  async choose(...values: (string | number)[]): Promise<void> {
    for (const value of values) {
      const rows: object[] = this.screen!.body['listData'];
      await this.answer([
        rows.find(row => Object.values(row).some(field => String(field) === String(value))),
      ]);
    }
  }
}
