/**
 * Turns serial numbers into entries of one "EA" each, in the same order; null or undefined gives
 * an empty list.
 */
export interface SerialNumberEntry {
  serialNumber: string;
  unitCode: 'EA';
  unitQty: '1';
}

export const serialEntries = (serialNums: string[] | null | undefined): SerialNumberEntry[] =>
  (serialNums ?? []).map(serialNumber => ({ serialNumber, unitCode: 'EA', unitQty: '1' }));

export interface SerialNumberCheck {
  warehouseCode?: string;
  companyCode?: string;
  itemCode?: string;
  serialNumbers: string[];
}
