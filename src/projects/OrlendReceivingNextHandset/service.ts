/*
 * Gathers the project's operations and its own step functions into one service class, whose
 * members other steps call by name.
 */
import { projectService } from '../warehouse/client/project-service';
import { sortReceiptDetail } from '../warehouse/records/record-updates';
import type { ReceiptDetail } from '../warehouse/records';
import * as labels from './receiving/label-steps';
import { rest } from './operations';
import { confirmReplenishmentTaskDetail } from './replenishment-steps';
import * as listSteps from './shipment-picking/list-steps';
import * as ownerSteps from './shipment-picking/owner-steps';
import * as quantitySteps from './shipment-picking/quantity-steps';

/**
 * Where two entries share a name the later one wins, so a local step takes precedence over an
 * entry of rest.
 */
export class OrlendReceivingNextHandsetService extends projectService({
  ...rest,
  ...labels,
  ...listSteps,
  ...ownerSteps,
  ...quantitySteps,
  confirmReplenishmentTaskDetail,
  sortReceiptDetail: sortReceiptDetail<ReceiptDetail>,
}) {}
