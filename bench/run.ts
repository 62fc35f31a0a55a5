/*
 * Runs the chosen parts of the bench one after the other, prints a line for each wanted figure and
 * lets the process end with a failure if one is too high. `parts` ties a name on the command line
 * to a measuring function and to the bounds for its figures. The loop at the end awaits a part,
 * then hands its figures to `report`. The parts share one browser, which is closed last, also
 * after an error.
 */
import { closeBrowser } from './browser';
import { isTrial, type Result } from './rounds';
import { measureShift } from './shift';
import { measureScripts, measureStart } from './start';
import { measurePick, measureReceiving, measureSearch, measureShipment } from './work';

interface Wanted {
  what: string;
  /** Milliseconds unless given. */
  unit?: string;
  /** How many times the yardstick's figure is still good. */
  ratio?: number;
  /** The largest good figure. */
  limit?: number;
}

/**
 * The inner keys have to equal the names of the figures that the measuring function returns, since
 * the loop below looks them up by these.
 */
const parts: Record<string, [measure: () => Promise<Result>, wanted: Record<string, Wanted>]> = {
  scripts: [
    measureScripts,
    {
      firstScripts: { what: 'Scripts until the first screen, gzip', unit: 'KB', limit: 220 },
      laterScripts: { what: 'From there to the sign-in', unit: 'KB' },
      tooEarly: { what: 'Heavy libraries loaded before use', unit: '', limit: 0 },
    },
  ],
  start: [
    measureStart,
    {
      firstScreen: { what: 'First usable screen', ratio: 1.2 },
      toPassword: { what: 'Log in: Enter to the next field', ratio: 1.3 },
    },
  ],
  receiving: [
    measureReceiving,
    {
      toNextField: { what: 'Receiving: Enter to the next field', ratio: 1.3 },
      toPicker: { what: 'Receipt id: Enter to the next scan', ratio: 1.3 },
      wrongCharacters: { what: 'Quick scan: wrong characters', unit: '', limit: 0 },
      longList: { what: '1,000 lines: reply to the next scan', ratio: 1.3 },
    },
  ],
  pick: [measurePick, { toGroups: { what: 'Pick: Enter to the grouped list', ratio: 1.3 } }],
  shipment: [
    measureShipment,
    { longShipment: { what: '500 details: reply to the grouped list', ratio: 1.3 } },
  ],
  search: [measureSearch, { toHits: { what: 'Search: Enter to rows, less quiet times', ratio: 1.3 } }],
  shift: [measureShift, { memoryGrowth: { what: '300 receipts: memory grows by', unit: 'MB', limit: 10 } }],
};

function report({ what, unit = 'ms', ratio, limit }: Wanted, figure: number, reference?: number): void {
  const factor = reference && figure / reference;
  // A ratio needs the yardstick's figure: 120 ms beside 100 ms is 1.20 times and good at 1.3, 131
  // ms is not. Without a ratio the limit decides, and with neither, as for `laterScripts`, the
  // figure is only printed.
  const isGood = ratio ? factor! <= ratio : figure <= (limit ?? Infinity);
  // Compared with `undefined`, because a limit of 0 is a real bound and has to be printed too.
  const most = !isTrial && (ratio ? `${ratio} times` : limit !== undefined && `${limit} ${unit}`);
  console.log(
    what.padEnd(40),
    `${figure.toFixed(1)} ${unit}`.padStart(10),
    (reference ? `yardstick ${reference.toFixed(1)} ${unit}` : '').padStart(22),
    (factor ? `${factor.toFixed(2)} times` : '').padStart(12),
    most ? `  ${isGood ? 'good' : 'TOO MUCH'}: at most ${most}` : '',
  );
  // Only sets the code, so that the remaining parts still run and the browser is still closed.
  if (!isGood && !isTrial) process.exitCode = 1;
}

// `npm run bench -- pick search` measures these parts alone.
const chosen = process.argv.slice(2).filter(name => !name.startsWith('--'));
try {
  for (const part of chosen.length ? chosen : Object.keys(parts)) {
    const [measure, wanted] = parts[part];
    const { terminal, yardstick } = await measure().catch(cause => {
      throw new Error(`The part "${part}" has failed`, { cause });
    });
    for (const name in wanted) report(wanted[name], terminal[name], yardstick?.[name]);
  }
} finally {
  await closeBrowser();
}
