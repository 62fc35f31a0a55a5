/** The goods of one item and lot at one location. */
export interface LocationInventory {
  id: number;
  companyCode: string;
  locationCode: string;
  itemCode: string;
  itemName: string;
  lot?: string;
  inventorySts?: string;
  allocatedQty?: number;
  /** On hand. */
  quantity: number;
  csQty?: number;
  plQty?: number;
}

export interface TransferRequest {
  /** Of the `LocationInventory` from which the goods are taken. */
  id: number;
  toLocCode: string;
  /** As entered, in the unit `quantityUm`: the server converts it. */
  qty: number | string;
  quantityUm: string;
}
