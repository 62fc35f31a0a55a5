import { page as pageStep, type PageMaps, type Shape } from '@core/flow/steps';
import type { FlowTools } from '../steps/flow-tools';
import type { InventoryContracts } from './inventory';
import type { PutawayContracts } from './putaway';
import type { ReceivedContainerContracts } from './received-containers';
import type { ReceivingContracts } from './receiving';
import type { SerialNumberContracts } from './serial-numbers';
import type { SettingsContracts } from './settings';
import type { ShipmentPickingContracts } from './shipment-picking';
import type { TaskReceivingContracts } from './task-receiving';
import type { TaskWorkContracts } from './task-work';

/**
 * The pages that flows show: what each is given, and what it reports. A key that may hold nothing is still
 * written down by the flow, so that a misspelt one is found.
 */
export interface PageContracts
  extends
    InventoryContracts,
    PutawayContracts,
    ReceivedContainerContracts,
    ReceivingContracts,
    SerialNumberContracts,
    SettingsContracts,
    ShipmentPickingContracts,
    TaskReceivingContracts,
    TaskWorkContracts {
  /** The main page itself, or the login page under the parent "/". */
  '': { body: object; result: void };
}

/** The keys that two records share with values of one kind. */
type Shared<From, To> = {
  [Key in keyof From & keyof To & string]: From[Key] extends To[Key] ? Key : never;
}[keyof From & keyof To & string];

interface ContractMaps<P extends object, Body, Result> extends PageMaps<P, Body, Result, FlowTools> {
  body?: ((payload: P) => Body) | Shared<P, Body>[];
  take?: ((payload: P, result: Result) => unknown) | Shared<Required<Result>, P>[];
}

/** Shows a page and goes on each time it reports a result; the page's contract types both maps. */
export const page = <P extends object, Page extends keyof PageContracts>(
  step: string,
  nodePath: Page,
  maps?: ContractMaps<P, PageContracts[Page]['body'], PageContracts[Page]['result']>,
): Shape<P, FlowTools> => pageStep(step, nodePath, maps);
