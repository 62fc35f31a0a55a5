import type { LocationInventory } from '../records';
import type { UnitCode } from '../records/quantities';
import type { NameValueOption } from './option';

interface LocationInventoryPage {
  body: object;
  result: LocationInventory[];
}

export interface InventoryTransferPageBody {
  locationCode: string;
  itemName: string;
  itemCode: string;
  lot: string | undefined;
  inventorySts: string | undefined;
  /** What is on hand, counted in `uomName`. */
  convertedQty: number;
  uomName: UnitCode;
  uomList: NameValueOption<UnitCode>[];
  /** In which he counts this very heap, once he has entered one. */
  chosenUnit: UnitCode | undefined;
}

export interface InventoryTransferPageResult {
  toLoc: string;
  /** The text as it was typed, counted in `quantityUm`. */
  quantity: string;
  quantityUm: UnitCode;
}

export interface InventoryContracts {
  'VelkorNextHandset.KVR.page:LocationInventoryPage': LocationInventoryPage;
  'VelkorNextHandset.KVR.page:LocationInventoryOverviewPage': LocationInventoryPage;
  'VelkorNextHandset.KVR.page:InventoryTransferPage': {
    body: InventoryTransferPageBody;
    result: InventoryTransferPageResult;
  };
}
