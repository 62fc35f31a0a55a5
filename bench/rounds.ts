import { mapValues, median } from 'es-toolkit';

/** What was measured, by name. */
export type Figures = Record<string, number>;

export interface Result {
  terminal: Figures;
  yardstick?: Figures;
}

type Round = Record<keyof Result, () => Promise<Figures>>;

/** `npm run bench -- --try` only shows that the bench still works: one round of each part, whose figures say nothing. */
export const isTrial = process.argv.includes('--try');

/**
 * Measures the terminal and the yardstick in turn, so that what else the machine does slows both, and gives the
 * medians. The rounds that warm up do not count.
 */
export async function compare(round: Round, { warmUp = 3, rounds = 21 } = {}): Promise<Required<Result>> {
  if (isTrial) [warmUp, rounds] = [0, 1];
  const taken: Record<keyof Result, Figures[]> = { terminal: [], yardstick: [] };
  while (taken.terminal.length < warmUp + rounds) {
    taken.terminal.push(await round.terminal());
    taken.yardstick.push(await round.yardstick());
  }
  return mapValues(taken, all =>
    mapValues(all[0], (_, name) => median(all.slice(warmUp).map(figures => figures[name]))),
  );
}
