import { sumBy } from 'es-toolkit';
import type { PickingTaskDetail } from '.';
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

/** The goods wait on their transit location, where anybody may take them over. */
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

/** The colleague who holds a detail; nobody when it is free or the operator's own. */
export const holder = (detail: Assigned, loginName: string): string | undefined =>
  isOwn(detail, loginName) ? undefined : detail.assignedUser || undefined;

/** The colleague who holds some of the details. What he has finished holds nobody up. */
export const holderAmong = (details: PickingTaskDetail[], loginName: string): string | undefined =>
  details.find(detail => isOpen(detail) && holder(detail, loginName))?.assignedUser;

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
