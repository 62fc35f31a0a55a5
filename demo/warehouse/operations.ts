import type { Operations } from './call';
import { putawayOperations } from './putaway/operations';
import { quickFind } from './quick-find';
import { receivingOperations } from './receiving/operations';

/** Every call that the server answers. */
export const operations: Operations = {
  'OPTIONS /': { run: () => undefined },
  'POST /rest/auth/login': { reply: 'raw', run: ({ logins, body }) => logins.signIn(body) },
  'GET /wms/vk/login/getWarehouseList/*': {
    reply: 'raw',
    run: ({ warehouses }) => warehouses.map(({ code, name }) => ({ code, name })),
  },

  'POST /api/quickFind/query': {
    signedPath: '/api/quickFind',
    run: ({ warehouse, body }) => quickFind(warehouse, body),
  },

  ...receivingOperations,
  ...putawayOperations,
};
