import type { Step } from '@core/flow/steps';
import type { ShownPage } from '@pagelets/work-list/work-list';
import type { NameValueOption } from '../../warehouse/contracts/option';
import type {
  GroupedPickingTaskDetail,
  Listed,
  ListedShipment,
  LoadSummary,
  PartialPickChoice,
  PickingShipmentSummary,
  PickingTaskDetail,
  TaskListingPref,
} from '../../warehouse/records';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import type { Grouping } from './grouping';

export interface PickingPayload extends PartialPickChoice {
  companyList: NameValueOption[];
  pickedCompanyCode: string;
  pickedTaskListingPref: TaskListingPref;

  // By order and by pick
  groupedShipmentList: (Listed<LoadSummary> | Listed<PickingShipmentSummary>)[];
  groupedShipmentListPagination: ShownPage;
  pickedLoad: Listed<LoadSummary>;
  pickedPickingShipment: Listed<PickingShipmentSummary>;
  shipmentList: ListedShipment[];
  shipmentListPagination: ShownPage;
  pickedShipment: ListedShipment;
  toContinueWithOthers: boolean;

  // By load
  loadList: Listed<LoadSummary>[];
  loadListPagination: ShownPage;
  pickedLoadList: Listed<LoadSummary>[];

  // The groups of a shipment or a load
  pickingTaskDetailList: PickingTaskDetail[];
  grouping: Grouping;
  groupedPickingTaskDetailList: GroupedPickingTaskDetail[];
  groupedPickingTaskListPagination: ShownPage;
  currentGroupedTaskDetail: GroupedPickingTaskDetail;
  /** The chosen group is still what the list has shown. */
  isChoiceTrue: boolean;

  // The pick of a group
  hasAssignError: boolean;
  warehouseCode: string;
  partialConfirmedQty?: number;
  serialNums: string[];
  /** Those that went out with details of this group which are booked already. */
  bookedSerialNums: string[];
  /** Its form may still be reached by Back, and must not book again. */
  isGroupBooked: boolean;

  // The pick of single details
  pickingTaskListPagination: ShownPage;
  currentTaskDetail: PickingTaskDetail;
}

export type PickingStep = Step<PickingPayload, FlowTools>;

/** Whose work is asked for. */
export const ofCompany = (p: PickingPayload, { user }: FlowTools) => ({
  warehouseCode: user.warehouse!.value,
  companyCode: p.pickedCompanyCode,
});
