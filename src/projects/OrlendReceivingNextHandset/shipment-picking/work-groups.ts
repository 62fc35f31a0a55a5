import { choose, loop } from '@core/flow/steps';
import { isSameId } from '@core/records/ids';
import type { LoginUser } from '@core/state/app-state';
import { isEqual } from 'es-toolkit';
import { aboutPicking } from '../../warehouse/booking/shipment-picking';
import { page } from '../../warehouse/contracts/page-contracts';
import type { GroupedPickingTaskDetail, PickingTaskDetail } from '../../warehouse/records';
import { colleagueOn, isPhaseOne, isPhaseTwo } from '../../warehouse/records/picking-details';
import { isOpen } from '../../warehouse/records/status';
import { workRows } from '../../warehouse/records/work-rows';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { hasOpenWork } from './finished';
import { pickGroup } from './group-pick';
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
  p.pickingTaskDetailList = await tools.afresh(
    async () => workRows(await source.find(p, tools)),
    aboutPicking,
  );
}

async function group(p: PickingPayload, { orlend }: FlowTools, grouping: Grouping): Promise<void> {
  p.grouping = grouping;
  p.groupedPickingTaskDetailList = await orlend.convertGroupedPickingTaskDetailQty({
    groupedTaskDetailList: groupDetails(p.pickingTaskDetailList, grouping),
  });
}

/** What the operator goes by when he chooses a group: how much of which goods lies together, and waits for him. */
const offerOf = ({ detailList }: GroupedPickingTaskDetail, { loginName }: LoginUser) =>
  detailList.map(detail => [
    String(detail.id),
    isOpen(detail) && [detail.fromQty, isPhaseOne(detail), colleagueOn(detail, loginName)],
  ]);

/** Reads the details and groups them anew. False when a group was chosen, and is no longer what the operator has seen. */
async function readAgain(p: PickingPayload, tools: FlowTools, source: GroupSource): Promise<boolean> {
  const { currentGroupedTaskDetail: chosen } = p;
  const offer = chosen && offerOf(chosen, tools.user);
  await readDetails(p, tools, source);
  await group(p, tools, p.grouping);
  if (!offer) return true;
  const same = p.groupedPickingTaskDetailList.find(fresh => isEqual(offerOf(fresh, tools.user), offer));
  if (!same) return false;
  p.currentGroupedTaskDetail = same;
  p.currentTaskDetail = same.detailList.find(({ id }) => isSameId(id, p.currentTaskDetail?.id))!;
  return true;
}

/** Offers the details just read in groups, until the last of them is picked. */
export function workGroups(prefix: string, source: GroupSource): PickingStep[] {
  const putOnTransit: PickingStep[] = [
    page(`${prefix}_3_1`, 'OrlendReceivingNextHandset.KVR.page:OrlendTransitiveLocationGroupPutawayPage', {
      body: p => ({ groupedTaskDetail: p.currentGroupedTaskDetail }),
    }),
  ];
  const pickAtOnce = pickGroup(`${prefix}_3_2`);

  const workOnGroup: PickingStep[] = [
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
        isList: true,
        readAgain: (p, tools) => readAgain(p, tools, source),
      }),
      async (p, tools) => {
        p.isChoiceTrue = true;
        // After Back the list may still offer what was booked meanwhile.
        await tools.afresh(
          async isAgain => isAgain && (p.isChoiceTrue = await readAgain(p, tools, source)),
          () => aboutPicking(p.currentGroupedTaskDetail.detailList),
        );
      },
      // A group that is no longer what it was is not opened: the operator chooses again from the new list.
      choose(p => (p.isChoiceTrue ? workOnGroup : undefined)),
    ]),
  ];
}
