import { Component } from '@angular/core';
import { isExactCode } from '@projects/warehouse/records/codes';
import { CAPTURE_IMPORTS } from './capture-imports';
import { SerialNumberCapture } from './serial-number-capture';

type KnownNumbers = { serialNumber: string }[] | null | undefined;

/** The tracking mode of items whose numbers are compared with those that came in. */
const VERIFIED = 3;

/** The serial numbers of goods that leave: the server names those that it knows. */
@Component({
  selector: 'outbound-item-serial-number',
  imports: CAPTURE_IMPORTS,
  templateUrl: './serial-number-capture.html',
  styleUrl: './serial-number-capture.scss',
})
export class OutboundItemSerialNumberComponent extends SerialNumberCapture {
  protected readonly checkNodePath = 'VelkorNextBase.KVR.service:checkInboundSerialNumberWhenShip';

  protected override checksOnEntry(): boolean {
    return Number(this.body['trackSerialNum']) === VERIFIED;
  }

  protected refused(numbers: string[], reply: KnownNumbers): string[] {
    return numbers.filter(number => !reply?.some(({ serialNumber }) => isExactCode(serialNumber, number)));
  }

  protected takes(reply: KnownNumbers): boolean {
    return !!reply?.length;
  }
}
