export interface SerialNumberEntry {
  serialNumber: string;
  unitCode: 'EA';
  unitQty: '1';
}

export interface SerialNumberCheck {
  warehouseCode?: string;
  companyCode?: string;
  itemCode?: string;
  serialNumbers: string[];
}
