import type { UnitCode } from '../records/quantities';

/**
 * In which unit the operator counts, by the id of the very record before him: the line, the container, the heap in its
 * place. There it stays as he has entered it, whatever is left, since he types on without a look. A flow keeps them beside
 * the page that asks for it: that is built anew, and forgets.
 */
export type ChosenUnits = Record<number, UnitCode | undefined>;
