import { page as pageStep, type PageMaps, type Shape } from '@core/flow/steps';
import type {
  ReceiptContainerDraft,
  ReceiptContainerLotGroup,
  UomOption,
} from '../OrlendReceivingNextHandset/receiving-steps';
import type { PutawayUomOption, UnitCode } from './quantities';
import type { CheckInPreference, ReceiptContainer, ReceiptDetail } from './records';

/** One choice of a select. */
export interface NameValueOption<V = string> {
  value: V;
  name: string;
}

/**
 * The pages that flows show: what each is given, and what it reports. A key that may hold nothing is still
 * written down by the flow, so that a misspelt one is found.
 */
export interface PageContracts {
  /** The main page itself, or the login page under the parent "/". */
  '': { body: object; result: void };
  'Runtime.pub.page:AboutPage': { body: object; result: void };

  // Receiving
  'VelkorNextHandset.KVR.page:ReceivingPreferencePage': {
    body: { receivingPrefOptions: NameValueOption<number>[] };
    result: { receivingPrefId: number };
  };
  'VelkorNextHandset.KVR.page:ReceiptIdPage': { body: object; result: { code: string } };
  'VelkorNextHandset.KVR.page:ReceivingItemListPage': {
    body: { receiptId: string; receiptDetailList: ReceiptDetail[] };
    result: { receiptDetail: ReceiptDetail };
  };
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
  'OrlendReceivingNextHandset.KVR.page:OrlendReceiptDetailOperationPage': {
    body: {
      receivingPref: Pick<CheckInPreference, 'defaultInventorySts' | 'allowQuickPutaway'>;
      receiptDetail: ReceiptDetail;
      inventoryStsList: NameValueOption[];
      uomList: UomOption[];
      receiptContainerList: ReceiptContainerLotGroup[];
    };
    /** Either containers to check in, or "PRINT" with containers whose labels are wanted again. */
    result: {
      operation?: 'PRINT';
      receiptContainerListToPrint?: ReceiptContainer[];
      receiptContainerListToReceive?: ReceiptContainerDraft[];
    };
  };

  // Received containers
  'OrlendReceivingNextHandset.KVR.page:OrlendReceiptContainerPrintListPage': {
    body: {
      containerLabelTemplateFile: string;
      receiptContainerList: ReceiptContainer[];
      receiptDetail: ReceiptDetail;
    };
    result: void;
  };
  'OrlendReceivingNextHandset.KVR.page:OrlendReceiptContainerListPage': {
    body: { listData: ReceiptContainer[] };
    result: ReceiptContainer[];
  };

  // Putaway
  'VelkorNextHandset.KVR.page:LPNPage': { body: object; result: { LPN: string } };
  'VelkorNextHandset.KVR.page:DirectPutawayRecommendPage': {
    body: {
      /** Where the server wants it; the operator may choose another place. */
      locationCode: string | undefined;
      LPN: string | undefined;
      companyCode: string | undefined;
      itemName: string | undefined;
      lot: string | undefined;
      attribute1: string | undefined;
      /** Counted in `uomName`, as the result is. */
      quantity: number;
      uomName: UnitCode;
      uomList: PutawayUomOption[];
    };
    result: { locationCode: string; quantity: number; uomName: UnitCode };
  };
}

/** The keys that two records share with values of one kind. */
type Shared<From, To> = {
  [Key in keyof From & keyof To & string]: From[Key] extends To[Key] ? Key : never;
}[keyof From & keyof To & string];

interface ContractMaps<P extends object, Body, Result> extends PageMaps<P, Body, Result> {
  body?: ((payload: P) => Body) | Shared<P, Body>[];
  take?: ((payload: P, result: Result) => unknown) | Shared<Required<Result>, P>[];
}

/** Shows a page and goes on each time it reports a result; the page's contract types both maps. */
export const page = <P extends object, Page extends keyof PageContracts>(
  step: string,
  nodePath: Page,
  maps?: ContractMaps<P, PageContracts[Page]['body'], PageContracts[Page]['result']>,
): Shape<P> => pageStep(step, nodePath, maps);
