/*
 * Hands a transfer to the chosen warehouse's inventory, with the operator whose companies limit
 * it.
 */
import type { Operations } from '../call';

export const inventoryOperations: Operations = {
  'POST /wms/vk/invQuery/transfer': {
    run: ({ warehouse, login, body }) => warehouse.inventory.transfer(body, login.operator),
  },
};
