import type { OpenValue } from '@core/records/open';
import type { Cell, Complaint, FieldOf } from '../entry/entry';

/** A form as data: `EntryForm` draws it. */
export interface FormView<Body = OpenValue, Result = OpenValue> {
  /** Its name among the forms, such as "LPNForm". */
  name: string;
  entries: readonly Cell<Body, Result>[];
  /** Nothing is entered and nothing comes of it: OK stands in the place of Submit and Reset. */
  onlyTells?: true;
  /** What the form reports, in this order; the fields of the entries when absent. */
  fields?: readonly FieldOf<Body, Result>[];
  /** A number and its unit: when one of them was entered, both stay. */
  figure?: readonly FieldOf<Body, Result>[];
  /** Where the cursor starts, and where it belongs after a refusal; at the first entry that takes input when absent. */
  focusField?: FieldOf<Body, Result>;
  /** Which fault is named first. When absent, what is typed comes before what is chosen, each in screen order. */
  complaintOrder?: readonly FieldOf<Body, Result>[];
  /** What is wrong although each entry is right by itself. */
  verify?: (values: Result, body: Body) => Complaint | undefined;
  /** What the fields go back to after a reset; they are emptied when absent. */
  defaults?: (body: Body) => Partial<Result>;
}
