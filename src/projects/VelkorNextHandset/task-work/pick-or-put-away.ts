/*
 * Puts the choice between picking on and putting away to the operator, and returns the chosen
 * option or undefined.
 */
import { unbroken } from '@core/texts/unbroken';
import type { Call } from '../../warehouse/client/operation';
import type { TaskDetail } from '../../warehouse/records';
import { quantityText } from '../../warehouse/records/quantities';
import { servicesOf } from '../../warehouse/steps/service-clients';

/** Asks whether to go on picking. Where no page follows, nothing else says what a putaway books, and where. */
export function choosePickOrPutaway(
  { line, quantity, hasPage }: { line: TaskDetail; quantity: number; hasPage: boolean },
  call: Call,
): Promise<{ value: string } | undefined> {
  const { translate } = call.service;
  // No-break spaces hold the arrow to the quantity and the place, so the text does not wrap there.
  const goods = `${quantityText(quantity, line.csQty, translate)}\u00a0→\u00a0${unbroken(line.toLoc)}`;
  // With goods behind it the text is no longer a fixed phrase, so that variant translates this
  // part itself before joining them.
  const putaway = 'Switch to putaway';
  return servicesOf(call).art.showSelectionConfirm({
    title: 'Choose to pick or put away',
    options: [
      { value: 'PICK', description: 'Continue picking' },
      { value: 'PUTAWAY', description: hasPage ? putaway : `${translate(putaway)}: ${goods}` },
    ],
  });
}
