import type { KnownLabels } from '../records/codes';

/** The server is asked for the numbers of this item; where none is named, for the numbers alone. */
interface SerialNumbersWanted extends KnownLabels {
  warehouseCode?: string;
  companyCode?: string;
  itemCode?: string;
  /** How many numbers are wanted. */
  total: number;
}

/** Both pages report the newest number first. */
export interface SerialNumberContracts {
  'VelkorNextHandset.KVR.page:ItemSerialNumberPage': { body: SerialNumbersWanted; result: string[] };
  'VelkorNextHandset.KVR.page:OutboundItemSerialNumberPage': {
    body: SerialNumbersWanted & { trackSerialNum: number | string | undefined };
    result: string[];
  };
}
