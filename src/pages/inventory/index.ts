/*
 * Gathers the inventory pages in one list, which `flowPages` spreads into its own.
 */
import { InventoryTransferPage } from './inventory-transfer-page';
import { LocationInventoryOverviewPage, LocationInventoryPage } from './location-inventory-pages';

export const inventoryPages = [LocationInventoryPage, LocationInventoryOverviewPage, InventoryTransferPage];
