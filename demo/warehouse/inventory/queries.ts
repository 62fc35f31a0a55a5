import type { Queries } from '../query';

export const inventoryQueries: Queries = {
  'VelkorNextHandset.KVR.query:LocationInventoryQuery': {
    // The request names a user too, but only the token says whose goods may be seen.
    rows: ({ code, inventory }, { operator, meets }) =>
      inventory.stock.filter(
        stock =>
          !stock.lockCode &&
          operator.companies.includes(stock.companyCode) &&
          meets({ value1: code, user: operator.loginName }) &&
          meets(stock, 'LocationInventoryPointCut'),
      ),
    conditions: ['value1', 'user', 'locationCode', 'itemName', 'itemCode'],
    columns: [
      ...['id', 'companyCode', 'locationCode', 'itemName', 'itemCode', 'lot', 'inventorySts'],
      ...['allocatedQty', 'quantity', 'csQty', 'plQty'],
    ],
  },
};
