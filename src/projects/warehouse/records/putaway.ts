import type { ReceiptContainer } from './receiving';

export interface ContainerLookup {
  /** Absent when no container has that LPN. */
  container?: ReceiptContainer;
  recommendedLoc?: string[];
}

export interface PutawayRequest {
  containerId: number;
  locationCode: string;
  qty: number;
}
