import { measure, type Build } from './browser';
import { enterToPassword, firstUsableScreen, scriptsUntilUsable } from './start';

interface Figure {
  what: string;
  unit: 'ms' | 'KB';
  measure(build: Build): Promise<number>;
  /** How many times the yardstick's figure is still good. */
  ratio?: number;
  /** The largest good figure. */
  limit?: number;
}

const figures: Figure[] = [
  {
    what: 'First usable screen',
    unit: 'ms',
    measure: build => measure(build, firstUsableScreen),
    ratio: 1.4,
  },
  {
    what: 'JavaScript until then, gzip',
    unit: 'KB',
    measure: build => measure(build, scriptsUntilUsable),
    limit: 220,
  },
  {
    what: 'Log in: Enter to the next field',
    unit: 'ms',
    measure: build => measure(build, enterToPassword),
    ratio: 1.3,
  },
];

for (const { what, unit, measure, ratio, limit } of figures) {
  const [terminal, yardstick] = [await measure('terminal'), await measure('yardstick')];
  const factor = terminal / yardstick;
  const isGood = (!ratio || factor <= ratio) && (!limit || terminal <= limit);
  const wanted = ratio ? `at most ${ratio} times` : `at most ${limit} ${unit}`;
  console.log(
    what.padEnd(34),
    `${terminal.toFixed(1)} ${unit}`.padStart(10),
    `yardstick ${yardstick.toFixed(1)} ${unit}`.padStart(22),
    `${factor.toFixed(2)} times`.padStart(12),
    `  ${isGood ? 'good' : 'TOO MUCH'}: ${wanted}`,
  );
  if (!isGood) process.exitCode = 1;
}
