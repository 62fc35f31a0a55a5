/*
 * Builds two endless transfer flows that differ in their step names and in the page that finds the
 * stock. In a round the chosen row lands in currentLocationInventory, offer adds its converted
 * quantity, the transfer page takes target, quantity and unit, and the last step books them. The
 * steps talk to each other through the payload alone, so offer has to run before the page builds
 * its body.
 */
import { always, loop } from '@core/flow/steps';
import { aboutStock, readStock, stockTransfer } from '../warehouse/booking/inventory';
import { ifTurnedDown } from '../warehouse/client/failures';
import type { InventoryTransferPageResult } from '../warehouse/contracts/inventory';
import { page } from '../warehouse/contracts/page-contracts';
import type { LocationInventory } from '../warehouse/records';
import { unitNames, type ConvertedQuantity } from '../warehouse/records/quantities';
import type { ChosenUnits } from '../warehouse/steps/chosen-units';
import type { FlowTools } from '../warehouse/steps/flow-tools';
import { flow } from '../warehouse/steps/project-flow';

/**
 * The answers of the transfer page lie next to the row they apply to, which is why the booking
 * step can hand over the payload itself as the second argument of stockTransfer.
 */
interface TransferPayload
  extends InventoryTransferPageResult, Pick<ConvertedQuantity, 'convertedQty' | 'uomName'> {
  currentLocationInventory: LocationInventory;
}

/** All three, also where the item lacks one: the server knows. */
const uomList = (['EA', 'CS', 'PL'] as const).map(value => ({ value, name: unitNames[value] }));

/**
 * Row and converted quantity are replaced together, because the page body shows both. Whoever
 * reads the stock anew has to come through here, or the page would show a new row with the
 * conversion of the old one.
 */
async function offer(p: TransferPayload, { base }: FlowTools, stock: LocationInventory): Promise<void> {
  const { quantity, csQty, plQty } = (p.currentLocationInventory = stock);
  const { convertedQty, uomName } = await base.getConvertedQty({ quantity, csQty, plQty });
  Object.assign(p, { convertedQty, uomName });
}

/** How much of it goes where. */
const askHowMuch = (step: string) => {
  // Shared by body and take, and keyed by the id of the row: once CS was taken for a row, the next
  // body for that id has CS as chosenUnit. A row without an earlier choice gets undefined.
  const units: ChosenUnits = {};
  return page<TransferPayload, 'VelkorNextHandset.KVR.page:InventoryTransferPage'>(
    step,
    'VelkorNextHandset.KVR.page:InventoryTransferPage',
    {
      body: p => {
        const { locationCode, itemName, itemCode, lot, inventorySts } = p.currentLocationInventory;
        return {
          locationCode,
          itemName,
          itemCode,
          lot,
          inventorySts,
          uomList,
          convertedQty: p.convertedQty,
          uomName: p.uomName,
          chosenUnit: units[p.currentLocationInventory.id],
        };
      },
      take: (p, { toLoc, quantity, quantityUm }) => {
        units[p.currentLocationInventory.id] = quantityUm;
        Object.assign(p, { toLoc, quantity, quantityUm });
      },
      readAgain: async (p, tools) => {
        // The fresh row is on the payload before the next line judges it, so the result speaks of
        // the new quantity and not of the one shown before.
        await offer(p, tools, await readStock(tools, p.currentLocationInventory));
        return p.currentLocationInventory.quantity > 0;
      },
    },
  );
};

/** Stock is found, and some of it moved to another location, over and over. */
const transfers = (name: string, searchPage: 'LocationInventoryPage' | 'LocationInventoryOverviewPage') =>
  flow<TransferPayload>(() => [
    loop(`${name}_1`, always, [
      page(`${name}_1_1`, `VelkorNextHandset.KVR.page:${searchPage}`, {
        take: (p, [row]) => {
          p.currentLocationInventory = row;
        },
      }),
      async (p, tools) => {
        const row = p.currentLocationInventory;
        // The search has just read the row; only an open transfer of it calls for another look.
        const stock = await tools.afresh(
          async isAgain =>
            isAgain ? readStock(tools, row).catch(failure => ifTurnedDown(failure, row)) : row,
          () => aboutStock(row.id),
        );
        // A row that comes back as the same object is let through whatever its quantity. Only
        // another object, from a second read, ends here when it has nothing left.
        if (stock !== row && !stock.quantity) {
          // offer has not run yet, so the payload still holds this very object and sees the zero
          // too.
          row.quantity = 0;
          await tools.stop('No matching record found');
        }
        await offer(p, tools, stock);
      },
      askHowMuch(`${name}_1_4`),
      (p, { book }) => book(stockTransfer(p.currentLocationInventory, p)),
    ]),
  ]);

export const InventoryTransfer = transfers('InventoryTransfer', 'LocationInventoryPage');
export const InventoryOverview = transfers('InventoryOverview', 'LocationInventoryOverviewPage');
