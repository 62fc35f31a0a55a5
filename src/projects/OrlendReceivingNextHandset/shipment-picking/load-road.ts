/*
 * Leads from a list of loads to the groups of their details and back again, without end. The loads
 * are read once before the loop and again after each round, while the chosen ones travel in
 * pickedLoadList, which the search for details takes as its input.
 */
import { always, loop } from '@core/flow/steps';
import { page } from '../../warehouse/contracts/page-contracts';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { markFinished } from './finished';
import { groupings } from './grouping';
import { ofCompany, type PickingPayload, type PickingStep } from './payload';
import { readDetails, workGroups, type GroupSource } from './work-groups';

const load: GroupSource = {
  find: (p, tools) =>
    tools.orlend.findPickingTaskOnLoadList({ ...ofCompany(p, tools), loadList: p.pickedLoadList }),
  firstGrouping: groupings.ofLoad,
  laterGrouping: groupings.ofLoad,
};

async function readLoads(p: PickingPayload, tools: FlowTools): Promise<void> {
  const loadList = await tools.orlend.findUserLoadList(ofCompany(p, tools));
  p.loadList = (await tools.orlend.prepareLoadList({ loadList })) as PickingPayload['loadList'];
}

/** From a load straight to the groups of all its shipments. */
export const loadRoad: PickingStep[] = [
  async (p, tools) => {
    await readLoads(p, tools);
    // Set outside the loop, so the list's paging is not reset on each return.
    p.loadListPagination = {};
  },
  loop('RZNPicking_2_4_4', always, [
    page('RZNPicking_2_4_4_2', 'OrlendReceivingNextHandset.KVR.page:OrlendLoadListPage', {
      body: p => ({ listData: p.loadList, listPagination: p.loadListPagination }),
      take: (p, loads) => (p.pickedLoadList = [...loads]),
    }),
    (p, tools) => readDetails(p, tools, load),
    ...workGroups('RZNPicking_2_4_4_8', load),
    (p, tools) => {
      // Marking comes before the reading: should that fail, the old list still shows these loads
      // as completed.
      p.pickedLoadList.forEach(markFinished);
      return tools.tryTo(readLoads(p, tools));
    },
  ]),
];
