interface SerialNumbersWanted {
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
