/*
 * Joins the list pages and the verification pages into one array.
 */
import { pickingListPages } from './lists/list-pages';
import { pickingVerificationPages } from './verification/verification-pages';

export const shipmentPickingPages = [...pickingListPages, ...pickingVerificationPages];
