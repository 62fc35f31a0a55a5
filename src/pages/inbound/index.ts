import { DirectPutawayRecommendPage } from './direct-putaway-recommend-page';
import { LPNPage } from './lpn-page';
import { ReceiptIdPage } from './receipt-id-page';
import { ReceivingPreferencePage } from './receiving-preference-page';

/** The pages of the inbound functions; their routes follow from them. */
export const inboundPages = [DirectPutawayRecommendPage, LPNPage, ReceiptIdPage, ReceivingPreferencePage];
