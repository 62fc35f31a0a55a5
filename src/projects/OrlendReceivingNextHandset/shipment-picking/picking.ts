/*
 * Leads the operator from a company, through a way of listing the picking tasks, to the steps that
 * do the picking. All steps share one payload: the company query fills the list that the first
 * page shows, the two pages store what was picked, and the final step looks up its road by the
 * stored preference, so it has to come last.
 */
import { choose } from '@core/flow/steps';
import type { NameValueOption } from '../../warehouse/contracts/option';
import { page } from '../../warehouse/contracts/page-contracts';
import type { TaskListingPref } from '../../warehouse/records';
import { flow } from '../../warehouse/steps/project-flow';
import { loadRoad } from './load-road';
import type { PickingPayload } from './payload';
import { byOrder, byPick, shipmentRoad } from './shipment-road';

/** The floor calls them so in every language. */
const taskListingOptions = (): NameValueOption<TaskListingPref>[] => [
  { value: 'ByPick', name: '拣货别' },
  { value: 'ByOrder', name: '订单别' },
  { value: 'ByLoad', name: '车辆别' },
];

/**
 * The keys must match the values in taskListingOptions: picking 'ByOrder' there leads to
 * shipmentRoad(byOrder) here.
 */
const roads = { ByPick: shipmentRoad(byPick), ByOrder: shipmentRoad(byOrder), ByLoad: loadRoad };

export const RZNPicking = flow<PickingPayload>(() => [
  async (p, { orlend, user, stop }) => {
    const companies = await orlend.findUserCompanyList({
      userCode: user.loginName,
      warehouseCode: user.warehouse!.value,
    });
    // Covers a missing reply as well as an empty list, before the map below.
    if (!companies?.length) return stop('There is no picking task of the picked company.');
    p.companyList = companies.map(({ companyCode, companyName }) => ({
      value: companyCode,
      name: companyName,
    }));
  },
  page('RZNPicking_2_2', 'OrlendReceivingNextHandset.KVR.page:OrlendCompanySelectionPage', {
    body: p => ({ listData: p.companyList }),
    take: (p, [{ value }]) => (p.pickedCompanyCode = value),
  }),
  page('RZNPicking_2_3', 'OrlendReceivingNextHandset.KVR.page:OrlendTaskListingPrefSelectionPage', {
    body: () => ({ listData: taskListingOptions() }),
    take: (p, [{ value }]) => (p.pickedTaskListingPref = value),
  }),
  choose(p => roads[p.pickedTaskListingPref]),
]);
