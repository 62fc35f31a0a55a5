import { inventoryQueries } from './inventory/queries';
import { putawayQueries } from './putaway/queries';
import type { Queries } from './query';
import { receivingQueries } from './receiving/queries';

/** Every query that the quick find knows. */
export const queries: Queries = {
  ...receivingQueries,
  ...putawayQueries,
  ...inventoryQueries,
};
