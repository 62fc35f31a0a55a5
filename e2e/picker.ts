import { expect } from '@playwright/test';
import { Operator } from './operator';

export const [BY_PICK, BY_ORDER, BY_LOAD] = ['拣货别', '订单别', '车辆别'];

/** An operator at shipment picking, who works its lists with the arrow keys. */
export class Picker extends Operator {
  /** Opens Picking and takes a row of each list. */
  async begin(...rows: string[]): Promise<void> {
    await this.signIn();
    await this.open('Picking', 'Outbound');
    await this.take(...rows);
  }

  /** Scans the location and confirms the quantity that is offered. */
  async pickAt(location: string): Promise<void> {
    await this.isAt('locationCode');
    // Where, what and how many are in sight together with the entries.
    for (const tile of await this.page.locator('scan-screen :is(dd, input)').all())
      if (await tile.isVisible()) await expect(tile).toBeInViewport({ ratio: 0.99 });
    await this.scan('locationCode', location);
    await this.isAt('quantity');
    await this.press('Enter');
  }

  /** Answers the question which part is picked now. */
  async pickPart(arrowsDown: number): Promise<void> {
    await expect(this.page.getByRole('radio').first()).toBeFocused();
    await this.press(...Array<string>(arrowsDown).fill('ArrowDown'), 'Enter');
  }
}
