/*
 * Gathers the page classes of this folder into one array, so that other code needs a single
 * import.
 */
import { cartPages } from './cart/cart-pages';
import { PutawayItemCodePage, TaskCodePage } from './code-pages';
import * as openWorkPages from './find/open-work-pages';
import {
  PickingCartTaskListPage,
  PickingTaskDetailListPage,
  PutawayCartTaskListPage,
  PutawayTaskDetailListPage,
  ReplenishmentTaskDetailListPage,
} from './line-list-pages';
import {
  PickingPreferencePage,
  PutawayPreferencePage,
  ReplenishmentPreferencePage,
} from './preference-pages';
import { taskVerificationPages } from './verification/verification-pages';

/**
 * A module namespace lists its exports alphabetically, so the pages spread from it do not follow
 * their source order. Exported types leave no run-time value and stay out.
 */
export const taskWorkPages = [
  PickingPreferencePage,
  PutawayPreferencePage,
  ReplenishmentPreferencePage,
  PutawayItemCodePage,
  TaskCodePage,
  PickingCartTaskListPage,
  PickingTaskDetailListPage,
  PutawayCartTaskListPage,
  PutawayTaskDetailListPage,
  ReplenishmentTaskDetailListPage,
  ...Object.values(openWorkPages),
  ...taskVerificationPages,
  ...cartPages,
];
