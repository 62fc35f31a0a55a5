import type { Direction } from '../flow/flow-route';
import type { PageNavigation } from './page-navigation';

/** The numbers of a step name without the flow's name, joined as text: the only place that knows the order. */
const place = (flowStep = ''): string => flowStep.split('_').slice(1).join('');

/** Steps are ordered by the plain text of their joined numbers: 1_10 lies behind 1_1, and 5_3_12 before 5_3_2. */
export const isBehind = (step: PageNavigation, other: PageNavigation): boolean =>
  place(step.flowStep) > place(other.flowStep);

/** The page steps behind the one on screen: what the back key follows. */
export class PageTrail {
  current?: PageNavigation;

  /** A visit to the current step or to one before it, in a loop or after a restart, is a return. */
  isReturn(target: PageNavigation, direction: Direction): boolean {
    return direction === 'Forward' && !!this.current && !isBehind(target, this.current);
  }

  enter(target: PageNavigation, direction: Direction): void {
    if (direction === 'Backward') {
      if (this.current) this.current.previous = undefined;
    } else if (target !== this.current) {
      target.previous = this.current;
    }
    this.current = target;
  }

  /**
   * Makes a step current that already lies on the trail. A step beside it leaves the trail alone, and leads back to the
   * part of it that lies before the step.
   */
  returnTo(target: PageNavigation): void {
    let step = this.current;
    while (step && step !== target && !isBehind(target, step)) step = step.previous;
    if (step === target) this.current = target;
    else target.previous = step;
  }

  clear(): void {
    this.current = undefined;
  }
}
