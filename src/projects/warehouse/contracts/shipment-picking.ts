import type { ShownPage } from '@pagelets/work-list/work-list';
import type {
  GroupedPickingTaskDetail,
  Listed,
  ListedShipment,
  LoadSummary,
  PartialPickChoice,
  PickingShipmentSummary,
  PickingTaskDetail,
  TaskListingPref,
} from '../records';
import type { Choice } from './choice';
import type { NameValueOption } from './option';

interface Paged {
  /** The flow's own record: the list opens on the page it names, and notes there the page of the choice. */
  listPagination: ShownPage;
}

interface Filtered extends Paged {
  taskCompleteOptions: NameValueOption<boolean>[];
}

export interface ShipmentPickingContracts {
  'OrlendReceivingNextHandset.KVR.page:OrlendCompanySelectionPage': Choice<NameValueOption>;
  'OrlendReceivingNextHandset.KVR.page:OrlendTaskListingPrefSelectionPage': Choice<
    NameValueOption<TaskListingPref>
  >;
  'OrlendReceivingNextHandset.KVR.page:OrlendGroupedShipmentListPage': Choice<Listed<LoadSummary>, Filtered>;
  'OrlendReceivingNextHandset.KVR.page:OrlendGroupedPickingShipmentListPage': Choice<
    Listed<PickingShipmentSummary>,
    Filtered
  >;
  'OrlendReceivingNextHandset.KVR.page:OrlendShipmentListPage': Choice<ListedShipment, Filtered>;
  'OrlendReceivingNextHandset.KVR.page:OrlendLoadListPage': Choice<Listed<LoadSummary>, Paged>;
  'OrlendReceivingNextHandset.KVR.page:OrlendGroupedPickingTaskListPage': Choice<
    GroupedPickingTaskDetail,
    Paged
  >;
  'OrlendReceivingNextHandset.KVR.page:OrlendPickingTaskListPage': {
    body: Paged & { pickedShipment: ListedShipment | undefined; pickingTaskDetailList: PickingTaskDetail[] };
    /** The very record of the list, which is the operator's by then. */
    result: PickingTaskDetail;
  };

  /** Books the pick by itself. */
  'OrlendReceivingNextHandset.KVR.page:OrlendPickingVerificationPage': {
    body: { taskDetail: PickingTaskDetail; pickedTaskListingPref: TaskListingPref };
    result: object;
  };
  /** Books nothing. */
  'OrlendReceivingNextHandset.KVR.page:OrlendPickingGroupVerificationPage': {
    body: PartialPickChoice & {
      groupedTaskDetail: GroupedPickingTaskDetail;
      pickedTaskListingPref: TaskListingPref;
    };
    /** Eaches; absent when the whole group is picked. */
    result: { partialConfirmedQty?: number };
  };
  /** Books the put by itself. */
  'OrlendReceivingNextHandset.KVR.page:OrlendTransitiveLocationPutawayPage': {
    body: { taskDetail?: PickingTaskDetail };
    result: { phaseOneExecuted: true };
  };
  /** Books the puts by itself. */
  'OrlendReceivingNextHandset.KVR.page:OrlendTransitiveLocationGroupPutawayPage': {
    body: { groupedTaskDetail: GroupedPickingTaskDetail };
    result: object;
  };
}
