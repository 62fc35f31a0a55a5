export interface SerialNumberContracts {
  'VelkorNextHandset.KVR.page:ItemSerialNumberPage': {
    body: {
      warehouseCode: string;
      companyCode: string;
      itemCode: string;
      /** How many numbers are wanted. */
      total: number;
    };
    /** The newest first. */
    result: string[];
  };
}
