import type { Step } from '@core/flow/steps';
import type { ChosenUnits } from './chosen-units';
import { oncePer } from './dropped-pass';
import type { FlowTools } from './flow-tools';
import { page, type PageContracts } from '../contracts/page-contracts';
import { containerPutaway, heldAtDock } from '../booking/inbound';
import {
  eachesIn,
  packsUpTo,
  putawayUnits,
  roundQuantity,
  type ConvertedQuantity,
} from '../records/quantities';
import type { ReceiptContainer } from '../records';

/**
 * A container at the dock; one that was just checked in counts in units of `uom` eaches. What is put away is taken out of
 * it, so that it always tells what is still there.
 */
export type PutawayContainer = Pick<ReceiptContainer, 'quantity'> &
  Partial<ReceiptContainer> & { uom?: number };

export interface PutawayPayload {
  /** The whole container, in his unit, or else in the largest that fits. */
  offered: ConvertedQuantity;
  /** What the operator has made of it. */
  entered: PageContracts['VelkorNextHandset.KVR.page:DirectPutawayRecommendPage']['result'];
}

/** A hand that presses twice must not book twice. */
const CONFIRMATION_MS = 1500;

const leave = (container: PutawayContainer, eaches: number) =>
  Object.assign(container, { quantity: eaches, uom: 1 });

/** Asks where a container goes and how much of it, and books that. */
export function putAway<P extends PutawayPayload>(
  step: string,
  containerOf: (payload: P) => PutawayContainer,
): Step<P, FlowTools>[] {
  const confirm = oncePer(CONFIRMATION_MS);
  const units: ChosenUnits = {};
  const offer = async (p: P, { base }: FlowTools, unit = units[containerOf(p).id!]) => {
    const container = containerOf(p);
    const packs = packsUpTo(unit, container);
    p.offered = await base.getConvertedQty({ quantity: eachesIn(container), ...packs });
  };
  return [
    offer,
    page<P, 'VelkorNextHandset.KVR.page:DirectPutawayRecommendPage'>(
      step,
      'VelkorNextHandset.KVR.page:DirectPutawayRecommendPage',
      {
        body: p => {
          const { toLocation, containerCode, companyCode, itemName, lot, attribute1, ...sizes } =
            containerOf(p);
          return {
            locationCode: toLocation,
            LPN: containerCode,
            companyCode,
            itemName,
            lot,
            attribute1,
            quantity: p.offered.convertedQty,
            uomName: p.offered.uomName,
            uomList: putawayUnits(sizes),
          };
        },
        take: (p, result) => {
          units[containerOf(p).id!] = result.uomName;
          p.entered = result;
        },
        readAgain: async (p, tools) => {
          const container = containerOf(p);
          leave(container, await heldAtDock(tools, container));
          // In his unit what he has typed could look as if it had been offered, and would not stay.
          await offer(p, tools, p.offered.uomName);
          return container.quantity > 0;
        },
      },
    ),
    async (p, tools) => {
      const { base, art, book, stop } = tools;
      const container = containerOf(p);
      const { id, containerCode, itemName: item, csQty, plQty } = container;
      const held = eachesIn(container);
      const { locationCode, quantity, uomName } = p.entered;
      const qty = await base.getEachQty({ quantity, uomName, csQty, plQty });
      if (!(qty > 0)) await stop('Value is under the lower limit', 'quantity');
      if (qty > held) await stop('The input quantity is above that of receipt container.', 'quantity');
      if (qty < held && !(await art.showBasicConfirm(shortQuestion)))
        await stop('The input quantity is less than that of receipt container.', 'quantity');

      const request = { containerId: id!, locationCode, qty };
      const { isAsAsked } = await confirm(
        () => book(containerPutaway(request, { lpn: containerCode!, item, held })),
        id,
      );
      // Of an earlier try only the server knows how much it has taken.
      const rest = isAsAsked ? held - qty : await heldAtDock(tools, container).catch(() => held);
      leave(container, roundQuantity(rest));
    },
  ];
}

const shortQuestion = {
  title: 'Whether to confirm',
  text: 'Do you want to put away quantity less than that of the receipt container?',
  data: { OKText: 'Yes', CancelText: 'No' },
};
