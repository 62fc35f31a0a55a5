import type { TaskDetail } from '@projects/warehouse/records';
import { isExactCode, isItemOf } from '@projects/warehouse/records/codes';
import { divide, eachesIn, isBookable, wholePacks } from '@projects/warehouse/records/quantities';
import { asksToVerify, wantsPlace } from '@projects/warehouse/records/task-work';

/** What the operator has entered for a task line. An entry that is not on the form, or empty, is absent. */
export interface LineValues {
  itemCode?: string | null;
  fromLoc?: string | null;
  toLoc?: string | null;
  /** In the unit that is shown. */
  quantity?: number | null;
  fromLPN?: string | null;
  pickingCartPos?: string | null;
}

export type LineField = keyof LineValues;

const flags = {
  itemCode: 'verifyItem',
  fromLoc: 'verifyLocation',
  toLoc: 'verifyLocation',
  quantity: 'verifyQuantity',
  fromLPN: 'verifyLpn',
  pickingCartPos: 'verifyCartPos',
} as const satisfies Record<LineField, keyof TaskDetail>;

/**
 * What a form with these fields does with one of them: 1 asks for the entry, 0 locks it. A line without the flag leaves its
 * entry free: that may stay empty. Goods without an LPN have none to scan.
 */
export function flagOf(line: TaskDetail, field: LineField, fields: readonly LineField[]): number {
  if (field === 'fromLPN' && isExactCode(line.fromLPN, '')) return 0;
  const flag = Number(line[flags[field]] ?? NaN);
  if (!fields.includes('toLoc') || !wantsPlace(line)) return flag;
  // He says where the goods go, whatever else is checked. That label comes first, and must land in no item code that nobody
  // checks. Where nothing is checked, it alone puts all away.
  if (field === 'toLoc') return 1;
  return Number.isNaN(flag) && (field === 'itemCode' || !asksToVerify(line)) ? 0 : flag;
}

/** The quantity that a line expects, as the operator counts it. */
export interface Counted {
  /** All that may be booked, in eaches. */
  open: number;
  convertedQty: number;
  /** Translation key. */
  convertedUnit: 'Case' | 'Each';
  inEaches(quantity?: number | null): number;
}

/** In `cases`, where there is a number of them. */
const counted = (open: number, csQty?: number, cases?: number): Counted => ({
  open,
  convertedQty: cases ?? open,
  convertedUnit: cases === undefined ? 'Each' : 'Case',
  inEaches: quantity => eachesIn({ quantity, uom: cases === undefined ? 1 : csQty }),
});

/** Whole cases first. The loose eaches come in a round of their own, as they are, or the line would never end. */
export const countedForPick = ({ fromQty = 0, csQty }: TaskDetail): Counted =>
  counted(fromQty, csQty, divide(fromQty, csQty)[0] || undefined);

/** Cases only where no loose each is left, of the line's total or of the `eaches` to put away. */
export const countedForPutaway = ({ totalQty, csQty }: TaskDetail, eaches: number): Counted =>
  counted(eaches, csQty, wholePacks(totalQty, csQty) === undefined ? undefined : wholePacks(eaches, csQty));

/** Whether the line names this very code there. */
export const isNamedThere = (
  line: TaskDetail,
  field: Exclude<LineField, 'quantity'>,
  code?: string | null,
) => (field === 'itemCode' ? isItemOf(line, code) : isExactCode(line[field], code));

/**
 * The first of the fields that does not agree with the line. What he has entered counts, whether it was asked for or not.
 * A quantity must be one that can be booked, and all that is expected where the line wants it verified.
 */
export function firstMismatch<Field extends LineField>(
  fields: Field[],
  values: LineValues,
  line: TaskDetail,
  { open, convertedQty, inEaches }: Counted,
): Field | undefined {
  const agrees = (field: LineField) => {
    const flag = flagOf(line, field, fields);
    if (field === 'quantity')
      return flag ? values.quantity === convertedQty : isBookable(inEaches(values.quantity), open);
    const entered = values[field];
    // Where the line names nothing, there is nothing to compare. But a shelf that he has chosen has to be booked.
    const isCompared = flag || (flag !== 0 && entered && (line[field] || field === 'toLoc'));
    return !isCompared || isNamedThere(line, field, entered);
  };
  return fields.find(field => !agrees(field));
}
