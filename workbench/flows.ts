import { registerService } from '@core/registry/service-registry';
import { page } from '@projects/warehouse/contracts/page-contracts';
import type { TaskDetail } from '@projects/warehouse/records';
import { flow, projectFlows } from '@projects/warehouse/steps/project-flow';

const PALLET = 'VelkorNextHandset.KVR.page:LPNPage';
const LINES = 'VelkorNextHandset.KVR.page:PutawayTaskDetailListPage';

const offer = (...names: string[]) => ({
  body: () => ({
    listData: names.map((itemName, id) => ({ id, itemName, toQty: 1 }) as TaskDetail),
    openQuantity: 'toQty' as const,
    isBookedAtOnce: () => false,
  }),
});

/** Flows of a kind that no project has. */
const WorkbenchFlows = projectFlows('Workbench', {
  /** From pallet to pallet and from line to line: each page comes twice in a row. */
  Swap: flow(() => [
    page('Swap_1', PALLET),
    page('Swap_2', PALLET),
    page('Swap_3', LINES, offer('Peas', 'Corn')),
    page('Swap_4', LINES, offer('Cod', 'Eel')),
  ]),
});

registerService('Workbench.KVR.flow', () => new WorkbenchFlows());
