/*
 * Builds the picking steps for tasks listed by shipment, as two nested loops: the outer one offers
 * loads or picking shipments, the inner one the shipments below the chosen row. A Listing supplies
 * what differs between the two kinds of outer row, while the group work itself comes from
 * workGroups. Steps pass data on through the payload, so each page must have stored its pick
 * before the next query reads it. After work on a row, the row is marked finished and its list is
 * read again.
 */
import { always, choose, loop } from '@core/flow/steps';
import { page } from '../../warehouse/contracts/page-contracts';
import type {
  Listed,
  ListedShipment,
  LoadSummary,
  PickingShipmentSummary,
  ShipmentSummary,
} from '../../warehouse/records';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { pickOneByOne } from './detail-pick';
import { hasOpenWork, markFinished } from './finished';
import { groupings } from './grouping';
import { ofCompany, type PickingPayload, type PickingStep } from './payload';
import { readDetails, workGroups, type GroupSource } from './work-groups';

/** What stands above the shipments: loads, or picking shipments. */
interface Listing {
  find(p: PickingPayload, tools: FlowTools): Promise<(LoadSummary | PickingShipmentSummary)[]>;
  list: PickingStep;
  /**
   * Must return the row that the page in list has stored, since the outer loop marks that row
   * finished before it reads the list again.
   */
  picked(p: PickingPayload): PickingPayload['groupedShipmentList'][number];
  findShipments(p: PickingPayload, tools: FlowTools): Promise<ShipmentSummary[]>;
}

const taskCompleteOptions = [
  { name: 'Finished', value: true },
  { name: 'Not finished', value: false },
];

/**
 * Row only tells the compiler which kind of row the page expects; the cast checks nothing at run
 * time, so each Listing must pair it with its own find.
 */
const listOf = <Row extends PickingPayload['groupedShipmentList'][number]>(p: PickingPayload) => ({
  listData: p.groupedShipmentList as Row[],
  listPagination: p.groupedShipmentListPagination,
  taskCompleteOptions,
});

export const byOrder: Listing = {
  find: (p, tools) => tools.orlend.findUserGroupedShipmentList(ofCompany(p, tools)),
  list: page('RZNPicking_2_4_4_2_1', 'OrlendReceivingNextHandset.KVR.page:OrlendGroupedShipmentListPage', {
    body: listOf<Listed<LoadSummary>>,
    take: (p, [load]) => (p.pickedLoad = load),
  }),
  picked: p => p.pickedLoad,
  // Reads p.pickedLoad, so it can run only after the list page has stored a load.
  findShipments: (p, tools) =>
    tools.orlend.findUserShipmentList({ ...ofCompany(p, tools), loadId: p.pickedLoad.id }),
};

export const byPick: Listing = {
  find: (p, tools) => tools.orlend.findUserGroupedPickingShipmentList(ofCompany(p, tools)),
  list: page(
    'RZNPicking_2_4_4_2_1',
    'OrlendReceivingNextHandset.KVR.page:OrlendGroupedPickingShipmentListPage',
    {
      body: listOf<Listed<PickingShipmentSummary>>,
      take: (p, [shipment]) => (p.pickedPickingShipment = shipment),
    },
  ),
  picked: p => p.pickedPickingShipment,
  // Here the rows are tied to their parent by its code, where byOrder uses the load's id.
  findShipments: (p, tools) =>
    tools.orlend.findUserPickingShipmentList({
      ...ofCompany(p, tools),
      shipmentCode: p.pickedPickingShipment.code,
    }),
};

/**
 * Has a secondPhase, so workGroups sends phase-two groups through pickOneByOne instead of picking
 * them as a group.
 */
const shipment: GroupSource = {
  find: (p, tools) => {
    const { code: shipmentCode, hasTransitLoc, twoPhaseFlag, category1 } = p.pickedShipment;
    return tools.orlend.findPickingTaskOnShipment({
      ...ofCompany(p, tools),
      shipmentCode,
      hasTransitLoc,
      twoPhaseFlag,
      category1,
    });
  },
  firstGrouping: groupings.ofShipment,
  laterGrouping: groupings.ofShipmentAgain,
  secondPhase: pickOneByOne,
};

/** From a load or a picking shipment to one of its shipments, and from there to its groups. */
export function shipmentRoad(listing: Listing): PickingStep[] {
  async function readListing(p: PickingPayload, tools: FlowTools) {
    // The payload changes only after both calls have succeeded; if either rejects, the former list
    // stays in place.
    p.groupedShipmentList = await tools.orlend.prepareLoadList({ loadList: await listing.find(p, tools) });
  }

  async function readShipments(p: PickingPayload, tools: FlowTools) {
    // A missing reply becomes an empty list, so the two preparing calls and hasOpenWork get an
    // array.
    const shipmentList = (await listing.findShipments(p, tools)) ?? [];
    await tools.orlend.prepareShipmentList({ shipmentList });
    await tools.orlend.prepareAssignedUserList({ list: shipmentList });
    // The two steps have shaped the rows in place.
    p.shipmentList = shipmentList as unknown as ListedShipment[];
  }

  // Expects p.pickingTaskDetailList to be filled already: the first step of workGroups groups
  // those details without reading them.
  const pickShipment: PickingStep[] = [
    ...workGroups('RZNPicking_2_4_4_6_5_5', shipment),
    (p, tools) => {
      // Marked before the reading starts: should that fail, p.shipmentList is still the old list,
      // and the picked row already counts as finished.
      markFinished(p.pickedShipment);
      return tools.tryTo(readShipments(p, tools));
    },
  ];

  return [
    async (p, tools) => {
      await readListing(p, tools);
      // Reset on entry only. The later readings in the loop leave it alone, so the list keeps its
      // pagination after a load is done.
      p.groupedShipmentListPagination = {};
    },
    loop('RZNPicking_2_4_4', always, [
      listing.list,
      async (p, tools) => {
        await readShipments(p, tools);
        // Another parent row brings other shipments, so their pagination starts anew; the reading
        // at the end of pickShipment does not reset it.
        p.shipmentListPagination = {};
      },
      loop('RZNPicking_2_4_4_6', p => hasOpenWork(p.shipmentList), [
        page('RZNPicking_2_4_4_6_2', 'OrlendReceivingNextHandset.KVR.page:OrlendShipmentListPage', {
          body: p => ({
            listData: p.shipmentList,
            listPagination: p.shipmentListPagination,
            taskCompleteOptions,
          }),
          take: (p, [shipment]) => (p.pickedShipment = shipment),
        }),
        async (p, tools) => {
          // Outside the page's take callback, shipment means the GroupSource above, not the picked
          // row.
          await readDetails(p, tools, shipment);
          // Needs the details read just above. A falsy answer makes the choice below undefined, so
          // the shipment is not opened and the inner loop goes on.
          p.toContinueWithOthers = await tools.orlend.checkOtherAssignedUsers({
            taskDetailList: p.pickingTaskDetailList,
            loginName: tools.user.loginName,
          });
        },
        choose(p => (p.toContinueWithOthers ? pickShipment : undefined)),
      ]),
      (p, tools) => {
        // Comes after the inner loop has ended, and marks the parent row in the same order as
        // pickShipment does for a shipment: first the mark, then the reading that may fail.
        markFinished(listing.picked(p));
        return tools.tryTo(readListing(p, tools));
      },
    ]),
  ];
}
