import { storedList } from './stored-list';
import type { StoredTemplate } from './stored-template';

/** All that dialogs and popovers can ask the store for by name, in the order of registration. */
export const storedTemplates: readonly StoredTemplate[] = [
  // The runtime's own

  // Task details and carts

  // Open tasks and inventory

  // Quick finds

  // Shipment picking and received containers
  storedList('OrlendReceivingNextHandset.KVR.list:OrlendReceiptContainerList'),
];
