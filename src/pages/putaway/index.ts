/*
 * Lists the putaway pages, which `flowPages` spreads into its own list.
 */
import { DirectPutawayRecommendPage } from './direct-putaway-recommend-page';
import { LPNPage } from './lpn-page';

export const putawayPages = [DirectPutawayRecommendPage, LPNPage];
