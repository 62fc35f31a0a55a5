import type { CDPSession } from '@playwright/test';
import { Operator } from '../e2e/operator';
import { goBack, isAt, isShown, openHandHeld, scan } from './browser';
import { isTrial, type Result } from './rounds';

const RECEIPTS = isTrial ? 1 : 300;

/** What the terminal still holds after a long shift: one receipt after the other, down to the goods and back. */
export async function measureShift(): Promise<Result> {
  const { page, tools, close } = await openHandHeld('terminal');
  const chen = new Operator(page);
  const workOn = async (receipts: number) => {
    for (let receipt = 0; receipt < receipts; receipt++) {
      await scan(page, 'code', 'R1001');
      await scan(page, 'itemCode', 'A-10442');
      await isAt(page, 'quantity');
      await goBack(page);
      await isAt(page, 'itemCode');
      await goBack(page);
    }
  };

  await chen.signIn('l.chen', 'none');
  await isShown(page, 'menu-level button:focus');
  await chen.open('Receiving');
  await workOn(5);
  const before = await memory(tools);
  await workOn(RECEIPTS);
  const memoryGrowth = (await memory(tools)) - before;
  await close();
  return { terminal: { memoryGrowth } };
}

/** Megabytes that are in use once the garbage is gone. */
async function memory(tools: CDPSession): Promise<number> {
  await tools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await tools.send('Runtime.getHeapUsage');
  return usedSize / 2 ** 20;
}
