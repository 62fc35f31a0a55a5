import type { KnownLabels } from '../records/codes';
import type { PutawayUomOption, UnitCode } from '../records/quantities';

export interface PutawayContracts {
  'VelkorNextHandset.KVR.page:LPNPage': { body: KnownLabels; result: { LPN: string } };
  'VelkorNextHandset.KVR.page:DirectPutawayRecommendPage': {
    body: {
      /** Where the server wants it; the operator may choose another place. */
      locationCode?: string;
      LPN: string | undefined;
      companyCode?: string;
      itemName: string | undefined;
      lot?: string;
      attribute1?: string;
      /** The places for a container that stays where it is: they are only shown, and nothing is asked. */
      recommendedLocationList?: string[];
      /** Counted in `uomName`, as the result is. */
      quantity: number;
      uomName: UnitCode;
      uomList: PutawayUomOption[];
    };
    result: { locationCode: string; quantity: number; uomName: UnitCode };
  };
}
