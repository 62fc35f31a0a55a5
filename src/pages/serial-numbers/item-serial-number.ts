/*
 * Reads the reply to a check as a list of refused numbers; collecting, asking and handing back are
 * inherited from SerialNumberCapture.
 */
import { Component } from '@angular/core';
import { isSameCode } from '@projects/warehouse/records/codes';
import { CAPTURE_IMPORTS } from './capture-imports';
import { SerialNumberCapture } from './serial-number-capture';

/** The serial numbers of goods that arrive: the server names those that it refuses. */
@Component({
  selector: 'item-serial-number',
  imports: CAPTURE_IMPORTS,
  templateUrl: './serial-number-capture.html',
  styleUrl: './serial-number-capture.scss',
})
export class ItemSerialNumberComponent extends SerialNumberCapture {
  protected readonly checkNodePath = 'VelkorNextBase.KVR.service:checkSerialNumberWhenRec';

  /**
   * Filters the numbers asked, not the reply, so the result keeps their spelling and pull finds
   * them in the list. No reply refuses none.
   */
  protected refused(numbers: string[], reply: string[] | null | undefined): string[] {
    return numbers.filter(number => reply?.some(refused => isSameCode(refused, number)));
  }

  protected takes(reply: string[] | null | undefined): boolean {
    return !reply?.length;
  }
}
