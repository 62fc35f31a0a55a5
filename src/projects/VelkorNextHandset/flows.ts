/*
 * Collects the flows of the handset in one class and registers them under the name of the project,
 * which together with the key makes the path that starts a flow.
 */
import { projectFlows } from '../warehouse/steps/project-flow';
import { Logout, Main } from '../warehouse/steps/way-home';
import { BluetoothSettings } from './bluetooth-settings';
import { ConnectionSpeedReport } from './connection-speed-report';
import { DirectPutaway } from './direct-putaway';
import { InventoryOverview, InventoryTransfer } from './inventory-transfer';
import { Login } from './login';
import { Receiving } from './task-receiving/receiving';
import { PickingLinkCart, PutawayLinkCart } from './task-work/link-cart';
import { Picking } from './task-work/picking';
import { Putaway } from './task-work/putaway';
import {
  Replenishment,
  ReplenishmentPutaway,
  ReplenishmentPutawayByTaskCode,
} from './task-work/replenishment';

/**
 * Each key is the last part of such a path, as in 'VelkorNextHandset.KVR.flow:DirectPutaway'. The
 * keys are taken from the imported names, so renaming a flow also changes the path its callers
 * must use.
 */
export class VelkorNextHandsetFlow extends projectFlows('VelkorNextHandset', {
  ConnectionSpeedReport,
  Login,
  Logout,
  Main,
  DirectPutaway,
  Picking,
  PickingLinkCart,
  Putaway,
  PutawayLinkCart,
  Receiving,
  Replenishment,
  ReplenishmentPutaway,
  ReplenishmentPutawayByTaskCode,
  InventoryTransfer,
  InventoryOverview,
  BluetoothSettings,
}) {}
