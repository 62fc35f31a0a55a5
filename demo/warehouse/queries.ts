import { inventoryQueries } from './inventory/queries';
import { putawayQueries } from './putaway/queries';
import type { Queries } from './query';
import { receivingQueries } from './receiving/queries';
import { taskWorkQueries } from './task-work/queries';

/** Every query that the quick find knows. */
export const queries: Queries = {
  ...receivingQueries,
  ...putawayQueries,
  ...inventoryQueries,
  ...taskWorkQueries,
};
