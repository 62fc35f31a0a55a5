import type { Step } from '@core/flow/steps';
import { oncePer } from './dropped-pass';
import type { FlowTools } from './flow-tools';
import { page, type PageContracts } from '../contracts/page-contracts';
import { containerPutaway, heldAtDock } from '../booking/inbound';
import { eachesIn, putawayUnits, type ConvertedQuantity } from '../records/quantities';
import type { ReceiptContainer } from '../records';

/** A container at the dock; one that was just checked in counts in units of `uom` eaches. */
export type PutawayContainer = Pick<ReceiptContainer, 'quantity'> &
  Partial<ReceiptContainer> & { uom?: number };

export interface PutawayPayload {
  /** What the container holds, in eaches. */
  held: number;
  /** The whole container, in the largest unit that fits. */
  offered: ConvertedQuantity;
  /** What the operator has made of it. */
  entered: PageContracts['VelkorNextHandset.KVR.page:DirectPutawayRecommendPage']['result'];
}

/** A hand that presses twice must not book twice. */
const CONFIRMATION_MS = 1500;

/** Asks where a container goes and how much of it, and books that. */
export function putAway<P extends PutawayPayload>(
  step: string,
  containerOf: (payload: P) => PutawayContainer,
): Step<P, FlowTools>[] {
  const confirm = oncePer(CONFIRMATION_MS);
  const offer = async (p: P, { base }: FlowTools, held: number) => {
    const { csQty, plQty } = containerOf(p);
    p.held = held;
    p.offered = await base.getConvertedQty({ quantity: held, csQty, plQty });
  };
  return [
    (p, tools) => offer(p, tools, eachesIn(containerOf(p))),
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
          p.entered = result;
        },
        readAgain: async (p, tools) => {
          await offer(p, tools, await heldAtDock(tools, containerOf(p)));
          return p.held > 0;
        },
      },
    ),
    async (p, { base, art, book, stop }) => {
      const { id, containerCode, itemName: item, csQty, plQty } = containerOf(p);
      const { held, entered } = p;
      const { locationCode, quantity, uomName } = entered;
      const qty = await base.getEachQty({ quantity, uomName, csQty, plQty });
      if (!(qty > 0)) await stop('Value is under the lower limit', 'quantity');
      if (qty > held) await stop('The input quantity is above that of receipt container.', 'quantity');
      if (qty < held && !(await art.showBasicConfirm(shortQuestion)))
        await stop('The input quantity is less than that of receipt container.', 'quantity');

      const request = { containerId: id!, locationCode, qty };
      await confirm(() => book(containerPutaway(request, { lpn: containerCode!, item, held })));
    },
  ];
}

const shortQuestion = {
  title: 'Whether to confirm',
  text: 'Do you want to put away quantity less than that of the receipt container?',
  data: { OKText: 'Yes', CancelText: 'No' },
};
