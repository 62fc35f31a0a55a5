/*
 * Replays short lists of page visits on a fresh trail and compares two things: whether the last
 * visit counted as a return, and which steps then lie on the trail. The walk enters or returns
 * just as the trail itself answers.
 */
import type { Direction } from '../flow/flow-route';
import type { PageNavigation } from './page-navigation';
import { PageTrail } from './page-trail';

/** Walks the steps in order, as the page service does, and tells the trail that Back follows. */
function walk(visits: [step: string, direction?: Direction][]) {
  const trail = new PageTrail();
  const steps = new Map<string, PageNavigation>();
  let last = '';
  for (const [name, direction = 'Forward'] of visits) {
    // One object stands for one name throughout, since the trail finds a step by identity.
    const step = steps.get(name) ?? ({ flowStep: `Flow_${name}` } as PageNavigation);
    steps.set(name, step);
    // Asked before the trail moves: once entered, a step is the current one and would count as a
    // return.
    const returns = trail.isReturn(step, direction);
    last = returns ? 'return' : 'forward';
    if (returns) trail.returnTo(step);
    else trail.enter(step, direction);
  }
  const behind: string[] = [];
  for (let step = trail.current; step; step = step.previous)
    behind.unshift(step.flowStep!.slice('Flow_'.length));
  return [last, behind.join(', ')];
}

// In the row beside the trail, 453121 sorts before 4532 as text, so the visit is a return, yet
// 4_5_3_2 stays current.
it.each<[string, [string, Direction?][], string, string]>([
  ['the first page of a flow', [['3_1']], 'forward', '3_1'],
  ['a later page links back', [['3_1'], ['3_4_2']], 'forward', '3_1, 3_4_2'],
  ['the tenth step lies after the first', [['1_1'], ['1_10']], 'forward', '1_1, 1_10'],
  [
    'a loop shows its page again',
    [['3_1'], ['3_4_2'], ['3_4_4_4'], ['3_4_4_4']],
    'return',
    '3_1, 3_4_2, 3_4_4_4',
  ],
  [
    'a loop returns to a step on the trail',
    [['3_1'], ['3_4_2'], ['3_4_4_4'], ['3_4_2']],
    'return',
    '3_1, 3_4_2',
  ],
  ['Back unlinks the page it leaves', [['3_1'], ['3_4_2'], ['3_1', 'Backward']], 'forward', '3_1'],
  [
    'a step beside the trail leaves it alone',
    [['4_5_1'], ['4_5_3_2'], ['4_5_3_12_1']],
    'return',
    '4_5_1, 4_5_3_2',
  ],
  [
    'a new round links to the page of this round',
    [['3_1'], ['3_4_2'], ['3_4_4_4'], ['3_4_2'], ['3_4_4_4']],
    'forward',
    '3_1, 3_4_2, 3_4_4_4',
  ],
])('%s', (_, visits, kind, trail) => expect(walk(visits)).toEqual([kind, trail]));
