/*
 * Merges the call tables of the work areas into one and adds the calls around sign-in. Keys are
 * verb and path; if two tables shared a key, the one spread later would win.
 */
import type { Operations } from './call';
import { inventoryOperations } from './inventory/operations';
import { putawayOperations } from './putaway/operations';
import { quickFindOperations } from './quick-find';
import { receivingOperations } from './receiving/operations';
import { shipmentPickingOperations } from './shipment-picking/operations';
import { taskWorkOperations } from './task-work/operations';

/** Every call that the server answers. */
export const operations: Operations = {
  'OPTIONS /': { run: () => undefined },
  'POST /rest/auth/login': { reply: 'raw', run: ({ logins, body }) => logins.signIn(body) },
  'GET /wms/vk/login/getWarehouseList/*': {
    reply: 'raw',
    // Reading `warehouses` asks for the login, so this call must be signed, unlike the sign-in.
    run: ({ warehouses }) => warehouses.map(({ code, name }) => ({ code, name })),
  },

  ...quickFindOperations,
  ...inventoryOperations,
  ...receivingOperations,
  ...putawayOperations,
  ...shipmentPickingOperations,
  ...taskWorkOperations,
};
