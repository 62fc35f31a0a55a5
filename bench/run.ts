import type { Build, Figures } from './browser';
import { measureShift } from './shift';
import { measureStart } from './start';
import { measureWork } from './work';

interface Wanted {
  what: string;
  unit: string;
  /** How many times the yardstick's figure is still good. */
  ratio?: number;
  /** The largest good figure. */
  limit?: number;
}

interface Part {
  measure(): Promise<Partial<Record<Build, Figures>>>;
  wanted: Record<string, Wanted>;
}

const parts: Part[] = [
  {
    measure: measureStart,
    wanted: {
      firstScreen: { what: 'First usable screen', unit: 'ms', ratio: 1.4 },
      scripts: { what: 'JavaScript until then, gzip', unit: 'KB', limit: 220 },
      toPassword: { what: 'Log in: Enter to the next field', unit: 'ms', ratio: 1.3 },
    },
  },
  {
    measure: measureWork,
    wanted: {
      toNextField: { what: 'Receiving: Enter to the next field', unit: 'ms', ratio: 1.3 },
      toPicker: { what: 'Receipt id: Enter to the next scan', unit: 'ms', limit: 150 },
      wrongCharacters: { what: 'Quick scan: wrong characters', unit: '', limit: 0 },
      longList: { what: '1,000 lines: reply to the next scan', unit: 'ms', ratio: 1.3 },
    },
  },
  {
    measure: measureShift,
    wanted: { memoryGrowth: { what: '300 receipts: memory grows by', unit: 'MB', limit: 10 } },
  },
];

for (const { measure, wanted } of parts) {
  const { terminal, yardstick } = await measure();
  for (const [name, { what, unit, ratio = Infinity, limit = Infinity }] of Object.entries(wanted)) {
    const figure = terminal![name];
    const reference = yardstick?.[name];
    const factor = reference && figure / reference;
    const isGood = figure <= limit && !(factor && factor > ratio);
    console.log(
      what.padEnd(36),
      `${figure.toFixed(1)} ${unit}`.padStart(10),
      (reference ? `yardstick ${reference.toFixed(1)} ${unit}` : '').padStart(22),
      (factor ? `${factor.toFixed(2)} times` : '').padStart(12),
      `  ${isGood ? 'good' : 'TOO MUCH'}: at most ${limit < Infinity ? `${limit} ${unit}` : `${ratio} times`}`,
    );
    if (!isGood) process.exitCode = 1;
  }
}
