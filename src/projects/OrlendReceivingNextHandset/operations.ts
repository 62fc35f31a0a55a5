/*
 * Defines the requests of this project as a table: each entry fixes the HTTP verb, the path and
 * the types of what is sent and what comes back. Where a path ends in a slash, a function supplies
 * the value that completes it. That is mostly an id from the request itself, but
 * getReceiptContainersByDetailId ignores its body and takes the id from the receiptDetail in the
 * message payload, so that line must be there when it is called. One entry, acquireTask, is taken
 * over unchanged from the shared operations.
 */
import { rest as shared, type ReceiptQuery } from '../VelkorNextBase/operations';
import { get, post, put } from '../warehouse/client/operation';
import type {
  CompanyRow,
  LoadSummary,
  PickingShipmentSummary,
  PickingTaskDetail,
  ReceiptContainer,
  ReceiptDetail,
  ShipmentSummary,
} from '../warehouse/records';

/**
 * Common part of the queries that look within one company of one warehouse. The lists of companies
 * do without it, since the company is not chosen yet at that point.
 */
interface OfCompany {
  warehouseCode: string;
  companyCode: string;
}

/** What a shipment or a load tells about the way its tasks are picked. */
type PickingKind = Pick<LoadSummary, 'hasTransitLoc' | 'twoPhaseFlag' | 'category1'>;

/** The requests of container receiving and shipment picking. */
export const rest = {
  getReceiptContainersByDetailId: get<object, ReceiptContainer[]>(
    '/wms/vk/receiving/container/',
    (_body, { message }) => message.payload.receiptDetail.id,
  ),
  getReceipt: post<ReceiptQuery, ReceiptDetail[]>('/wms/vk/receiving/getReceipt'),
  getReceiptInContainer: post<ReceiptQuery, ReceiptDetail[]>('/wms/vk/receiving/getReceiptInContainer'),
  getReceiptDetailById: get<{ id: number }, ReceiptDetail>(
    '/wms/vk/receiving/getReceiptDetail/',
    ({ id }) => id,
  ).raw(),

  findUserCompanyList: get<{ userCode: string; warehouseCode: string }, CompanyRow[]>(
    '/wms/vk/pick/findUserCompanyList',
  ),
  findReplenishmentTaskCompanyList: get<object, CompanyRow[]>(
    '/wms/vk/pick/findReplenishmentTaskCompanyList',
  ),
  findUserShipmentList: get<OfCompany & { loadId: number }, ShipmentSummary[]>(
    '/wms/vk/pick/findUserShipmentList',
  ),
  findUserPickingShipmentList: get<OfCompany & { shipmentCode: string }, ShipmentSummary[]>(
    '/wms/vk/pick/findUserPickingShipmentList',
  ),
  findUserGroupedShipmentList: get<OfCompany, LoadSummary[]>('/wms/vk/pick/findUserGroupedShipmentList'),
  findUserGroupedPickingShipmentList: get<OfCompany, PickingShipmentSummary[]>(
    '/wms/vk/pick/findUserGroupedPickingShipmentList',
  ),
  findUserLoadList: get<OfCompany, LoadSummary[]>('/wms/vk/pick/findUserLoadList'),
  findPickingTaskOnShipment: get<OfCompany & PickingKind & { shipmentCode: string }, PickingTaskDetail[]>(
    '/wms/vk/pick/findPickingTaskOnShipment',
  ),
  findPickingTaskOnLoad: get<OfCompany & PickingKind & { loadId: number }, PickingTaskDetail[]>(
    '/wms/vk/pick/findPickingTaskOnLoad',
  ),

  acquireTask: shared.acquireTask,
  getPickingTaskDetailById: get<{ taskDetailId: number }, PickingTaskDetail>(
    '/wms/vk/pick/getPickingTaskDetailById/',
    ({ taskDetailId }) => taskDetailId,
  ),
  putTaskOnTransitLocation: put<{
    /**
     * All four fields are required: the operator and the warehouse go along with the task line and
     * the location.
     */
    userCode: string;
    warehouseCode: string;
    taskDetailId: number;
    locationCode: string;
  }>('/wms/vk/pick/putTaskOnTransitLocation'),
  executeReplenishmentTaskDetail: put<{ prefId: number; qty: number; id: number }>(
    '/wms/vk/pick/replenishment/execute',
  ),
};
