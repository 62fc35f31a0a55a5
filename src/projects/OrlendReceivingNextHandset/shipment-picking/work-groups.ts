import { choose, loop } from '@core/flow/steps';
import { mergeInto } from '@core/records/merge';
import { isEqual } from 'es-toolkit';
import { aboutPicking } from '../../warehouse/booking/shipment-picking';
import { page } from '../../warehouse/contracts/page-contracts';
import type { GroupedPickingTaskDetail, PickingTaskDetail } from '../../warehouse/records';
import { isPhaseOne, isPhaseTwo } from '../../warehouse/records/picking-details';
import { COMPLETED } from '../../warehouse/records/status';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { hasOpenWork } from './finished';
import { countAgain, pickGroup } from './group-pick';
import { groupDetails, type Grouping } from './grouping';
import type { PickingPayload, PickingStep } from './payload';

/** What differs between the groups of a shipment and those of a load. */
export interface GroupSource {
  find(p: PickingPayload, tools: FlowTools): Promise<PickingTaskDetail[]>;
  firstGrouping: Grouping;
  laterGrouping: Grouping;
  /** How goods leave their transit location; as a group, unless given. */
  secondPhase?: PickingStep[];
}

export async function readDetails(p: PickingPayload, tools: FlowTools, source: GroupSource): Promise<void> {
  p.pickingTaskDetailList = await tools.afresh(async () => (await source.find(p, tools)) ?? [], aboutPicking);
  p.areDetailsStale = false;
}

async function group(p: PickingPayload, { orlend }: FlowTools, grouping: Grouping): Promise<void> {
  p.grouping = grouping;
  p.groupedPickingTaskDetailList = await orlend.convertGroupedPickingTaskDetailQty({
    groupedTaskDetailList: groupDetails(p.pickingTaskDetailList, grouping),
  });
}

/** What the operator went by when he chose a group. */
const offerOf = ({ detailList, fromQty, fromTransitLoc, taskStatus }: GroupedPickingTaskDetail) => [
  detailList.map(({ id }) => id),
  fromQty,
  fromTransitLoc || '',
  hasOpenWork([{ taskStatus }]),
];

/** Brings the group at hand, and with it the list behind, up to what the server holds. */
async function readGroupAgain(p: PickingPayload, tools: FlowTools, source: GroupSource): Promise<void> {
  const details = await tools.afresh(async () => (await source.find(p, tools)) ?? [], aboutPicking);
  for (const detail of p.currentGroupedTaskDetail.detailList)
    mergeInto(detail, details.find(({ id }) => id === detail.id) ?? { status: COMPLETED });
  await countAgain(p, tools);
}

/** Offers the details just read in groups, until the last of them is picked. */
export function workGroups(prefix: string, source: GroupSource): PickingStep[] {
  const readAgain = (p: PickingPayload, tools: FlowTools) => readGroupAgain(p, tools, source);
  const putOnTransit: PickingStep[] = [
    page(`${prefix}_3_1`, 'OrlendReceivingNextHandset.KVR.page:OrlendTransitiveLocationGroupPutawayPage', {
      body: p => ({ groupedTaskDetail: p.currentGroupedTaskDetail }),
      readAgain,
    }),
  ];
  const pickAtOnce = pickGroup(`${prefix}_3_2`, readAgain);

  const workOnGroup: PickingStep[] = [
    p => (p.areDetailsStale = true),
    choose(({ currentGroupedTaskDetail: chosen }) => {
      if (isPhaseOne(chosen)) return putOnTransit;
      return (isPhaseTwo(chosen) && source.secondPhase) || pickAtOnce;
    }),
    async (p, tools) => {
      // The form must not stay: without the server's rows the list comes back with the terminal's own.
      await tools.tryTo(readDetails(p, tools, source));
      await group(p, tools, source.laterGrouping);
    },
  ];

  return [
    async (p, tools) => {
      await group(p, tools, source.firstGrouping);
      p.groupedPickingTaskListPagination = {};
    },
    loop(prefix, p => hasOpenWork(p.groupedPickingTaskDetailList), [
      page(`${prefix}_2`, 'OrlendReceivingNextHandset.KVR.page:OrlendGroupedPickingTaskListPage', {
        body: p => ({
          listData: p.groupedPickingTaskDetailList,
          listPagination: p.groupedPickingTaskListPagination,
        }),
        take: (p, [chosen]) => (p.currentGroupedTaskDetail = chosen),
      }),
      async (p, tools) => {
        if (!p.areDetailsStale) return;
        const offer = offerOf(p.currentGroupedTaskDetail);
        await readDetails(p, tools, source);
        await group(p, tools, p.grouping);
        const same = p.groupedPickingTaskDetailList.find(fresh => isEqual(offerOf(fresh), offer));
        if (same) p.currentGroupedTaskDetail = same;
      },
      // A group that is no longer what it was is not opened: the operator chooses again from the new list.
      choose(p =>
        p.groupedPickingTaskDetailList.includes(p.currentGroupedTaskDetail) ? workOnGroup : undefined,
      ),
    ]),
  ];
}
