import type { CDPSession, Page } from '@playwright/test';
import { setTimeout as pause } from 'node:timers/promises';
import { Operator } from '../e2e/operator';
import {
  compare,
  enterToNextField,
  goBack,
  isAt,
  openHandHeld,
  scan,
  timeOf,
  type Build,
  type Figures,
  type HandHeld,
} from './browser';

const LONG_RECEIPT = 'R1900';

/** The way of a scan from page to page, with everything loaded and used before. */
export async function measureWork(): Promise<Record<Build, Figures>> {
  const [terminal, login, table] = [
    await openHandHeld('terminal'),
    await openHandHeld('yardstick'),
    await openHandHeld('yardstick'),
  ];
  const chen = new Operator(terminal.page);
  await chen.signIn('l.chen', 'none');
  await timeOf(terminal.page, 'menu-level button:focus');
  await chen.open('Receiving');
  await login.page.goto('/');
  await table.page.goto('/#lines');
  const lines = terminal.demo.warehouse('W1').receiving.linesOf(LONG_RECEIPT);
  table.demo.fail('/lines', { answer: { body: lines }, times: Infinity });
  await Promise.all([terminal, login, table].map(({ slowDown }) => slowDown()));

  let wrongCharacters = 0;
  const figures = await compare({
    terminal: async () => {
      const toPicker = await enterReceipt(terminal.page);
      wrongCharacters += await scanAtOnce(terminal);
      return {
        toPicker,
        toNextField: await enterLot(terminal.page),
        longList: await openLongReceipt(terminal.page),
      };
    },
    yardstick: async () => ({
      toNextField: await enterLoginName(login.page),
      longList: await loadLines(table.page),
    }),
  });
  await Promise.all([terminal, login, table].map(({ close }) => close()));
  return { ...figures, terminal: { ...figures.terminal, wrongCharacters } };
}

/** From the receipt id page to the line picker. */
async function enterReceipt(page: Page): Promise<number> {
  await isAt(page, 'code');
  await page.keyboard.type('R1001');
  return enterToNextField(page);
}

/** How many characters of a code go astray when it follows without a pause. */
async function scanAtOnce({ page, tools }: HandHeld): Promise<number> {
  const code = 'A-10442/20261231/L77';
  await burst(tools, code);
  const arrived = await page.locator('[name=itemCode]').inputValue();
  return [...code].filter((character, place) => arrived[place] !== character).length;
}

/** Types as a scanner does, which waits for nobody. */
async function burst(tools: CDPSession, code: string): Promise<void> {
  const typed: Promise<unknown>[] = [];
  for (const text of code) {
    typed.push(tools.send('Input.dispatchKeyEvent', { type: 'keyDown', key: text, text }));
    typed.push(tools.send('Input.dispatchKeyEvent', { type: 'keyUp', key: text }));
    await pause(2);
  }
  await Promise.all(typed);
}

/** From the lot to the date below it, on the page that follows the picker. */
async function enterLot(page: Page): Promise<number> {
  await page.keyboard.press('Control+A');
  await scan(page, 'itemCode', 'A-10442');
  await isAt(page, 'quantity');
  await page.focus('[name=lot]');
  const time = await enterToNextField(page);
  await isAt(page, 'manufactureDate');
  await goBack(page);
  await isAt(page, 'itemCode');
  await goBack(page);
  await isAt(page, 'code');
  return time;
}

async function enterLoginName(page: Page): Promise<number> {
  await page.focus('[name=loginName]');
  return enterToNextField(page);
}

async function openLongReceipt(page: Page): Promise<number> {
  await scan(page, 'code', LONG_RECEIPT);
  const usableAt = await timeOf(page, '[work-page]:has(tbody tr) [name=itemCode]:focus');
  const time = usableAt - (await replyOf(page, '/getReceipt'));
  await goBack(page);
  await isAt(page, 'code');
  return time;
}

async function loadLines(page: Page): Promise<number> {
  await page.getByRole('button', { name: 'Load' }).press('Enter');
  return (await timeOf(page, 'td')) - (await replyOf(page, '/lines'));
}

/** When the last reply from there was complete. */
const replyOf = (page: Page, path: string): Promise<number> =>
  page.evaluate(
    end =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name }) => name.endsWith(end))
        .pop()!.responseEnd,
    path,
  );
