import type { FlowMessage } from '../records/flow-message';
import type { OpenRecord } from '../records/open';

/** One open tab: a page opened outside a flow. */
export interface NavLink {
  title: string;
  /** The page's route path; unique within its list. */
  path: string;
  queryParams: { dataKey: string };
  /** The outlet, for tabs opened in a named one. */
  route?: string;
}

/** Gives a tab its data anew each time its route is resolved. */
export type TabData = () => { message: FlowMessage; body: OpenRecord };
