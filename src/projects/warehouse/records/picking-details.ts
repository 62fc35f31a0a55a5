import { sumBy } from 'es-toolkit';
import type { GroupedPickingTaskDetail, PickingTaskDetail } from '.';
import { isExactCode, isSameCode } from './codes';
import { packsFor, roundQuantity } from './quantities';
import { asFlag } from './readings';
import { COMPLETED, isOpen } from './status';

/** A detail, or a group of them. */
type Phased = Pick<PickingTaskDetail, 'twoPhaseFlag' | 'fromLoc' | 'fromTransitLoc'>;

/** The flag is read here, since it goes back to the server as that has written it. */
export const isTwoPhase = ({ twoPhaseFlag }: Phased): boolean => asFlag(twoPhaseFlag) === 1;

/** The goods have yet to be brought to a transit location. */
export const isPhaseOne = (task: Phased): boolean => isTwoPhase(task) && !task.fromTransitLoc;

/** The goods wait on their transit location. */
export const isPhaseTwo = (task: Phased): boolean => isTwoPhase(task) && !!task.fromTransitLoc;

export const locationToPickFrom = (task: Phased): string | undefined =>
  isPhaseTwo(task) ? task.fromTransitLoc : task.fromLoc;

type Assigned = Pick<PickingTaskDetail, 'assignedUser'>;

/** Whether a detail is the operator's own. He may have signed in with his name in other letters. */
export const isOwn = ({ assignedUser }: Assigned, loginName: string): boolean =>
  isSameCode(assignedUser, loginName);

/** Whether the server has it under the very name of this login. Where only the letters differ it is taken once more. */
export const isTaken = ({ assignedUser }: Assigned, loginName: string): boolean =>
  isExactCode(assignedUser, loginName);

/** The colleague whose name a detail bears; nobody when it is free or the operator's own. */
export const colleagueOn = (detail: Assigned, loginName: string): string | undefined =>
  isOwn(detail, loginName) ? undefined : detail.assignedUser || undefined;

/** The same for some of several details. What he has finished holds nobody up. */
export const colleagueAmong = (details: PickingTaskDetail[], loginName: string): string | undefined =>
  details.find(detail => isOpen(detail) && colleagueOn(detail, loginName))?.assignedUser;

/**
 * The colleague from whom the operator cannot take a detail, or a group of them. What waits on a transit location anybody
 * may take over.
 */
export function holder(
  task: PickingTaskDetail | GroupedPickingTaskDetail,
  loginName: string,
): string | undefined {
  if (isPhaseTwo(task)) return undefined;
  return 'detailList' in task ? colleagueAmong(task.detailList, loginName) : colleagueOn(task, loginName);
}

/** Whether what was done to a detail, or to the line of a task, can have been the operator's own work. */
export const canBeHisWork = (detail: Assigned, loginName: string): boolean => !colleagueOn(detail, loginName);

/** A completed detail may still name the quantity that it once had. */
export const leftToPick = (details: PickingTaskDetail[]): number =>
  roundQuantity(sumBy(details.filter(isOpen), ({ fromQty }) => fromQty));

/** As many serial numbers go with them: a part of a piece has one of its own. */
export const piecesLeft = (details: PickingTaskDetail[]): number =>
  sumBy(details.filter(isOpen), ({ fromQty }) => packsFor(fromQty, 1));

/** Does to the terminal's records what the server does with a pick: spends it over the details in their order. */
export function markPicked(details: PickingTaskDetail[], quantity: number): void {
  for (const detail of details.filter(isOpen)) {
    const share = Math.min(quantity, detail.fromQty);
    quantity = roundQuantity(quantity - share);
    detail.fromQty = roundQuantity(detail.fromQty - share);
    if (!detail.fromQty) detail.status = COMPLETED;
  }
}
