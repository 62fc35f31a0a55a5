/*
 * Measures the terminal's daily work step by step, each beside a plain page that does a like step.
 * `workIn` opens both sides, signs in and opens the menu entry, then hands over to the work of one
 * function. There `compare` calls the terminal's side first in each round, and the yardstick's
 * side reuses the rows, and for picking the number of requests, that the terminal has just shown.
 * Each round has to end on the screen where it began, or the next one starts in the wrong place.
 */
import type { CDPSession } from '@playwright/test';
import { setTimeout as pause } from 'node:timers/promises';
import { BY_ORDER, Picker } from '../e2e/picker';
import {
  REST_MS,
  cursorIn,
  goBack,
  isAt,
  isShown,
  openHandHeld,
  scan,
  timeEnter,
  type,
  type HandHeld,
} from './browser';
import { PlainPages, rowsOn, type Rows } from './plain-pages';
import { compare, type Result } from './rounds';

const LONG_RECEIPT = 'R1900';
const LONG_SHIPMENT = 'S2900';
/**
 * The focus is part of the selector, so the time runs until a row can take keys and not just until
 * the list is drawn.
 */
const GROUPS = 'work-list[node-path$=GroupedPickingTaskList] tbody tr:focus';

/** A search waits for more Enters, and its list for more conditions. */
const QUIET_MS = 50 + 200;

type Work = (terminal: HandHeld, plain: PlainPages, chen: Picker) => Promise<Result>;

/** The way from page to page in one function of the menu, with everything loaded and used before. */
const workIn = (name: string, group: string, work: Work) => async (): Promise<Result> => {
  const [terminal, plain] = [await openHandHeld('terminal'), await PlainPages.open()];
  const chen = new Picker(terminal.page);
  await chen.signIn('l.chen', 'none');
  await isShown(terminal.page, 'menu-level button:focus');
  await chen.open(name, group);
  // Both sides are closed whether the work succeeds or fails.
  return work(terminal, plain, chen).finally(() => Promise.all([terminal.close(), plain.close()]));
};

export const measureReceiving = workIn('Receiving', 'Inbound', async (terminal, plain) => {
  const { page, demo } = terminal;
  let rows: Rows;
  // Summed over all rounds, those that warm up included. A median would hide a character that goes
  // astray in one round out of 24.
  let wrongCharacters = 0;
  const figures = await compare({
    async terminal() {
      await type(page, 'code', 'R1001');
      const toPicker = await timeEnter(terminal, `item-list:has(td) ${cursorIn('itemCode')}`);
      wrongCharacters += await scanAtOnce(terminal);
      rows ??= await rowsOn(page);

      // The field still holds the code that `scanAtOnce` typed. Selecting it lets the next scan
      // replace it instead of being added to it.
      await page.keyboard.press('Control+A');
      await scan(page, 'itemCode', 'A-10442');
      await isAt(page, 'quantity');
      await page.fill('[name=lot]', 'L77');
      const toNextField = await timeEnter(terminal, cursorIn('manufactureDate'));
      await goBack(page);
      await isAt(page, 'itemCode');
      await goBack(page);

      // The same way with a long receipt, timed from the end of the reply, so that the server's
      // own time does not count. The yardstick's reply carries the same lines as its `list`.
      await type(page, 'code', LONG_RECEIPT);
      const longList = await timeEnter(terminal, `item-list:has(td) ${cursorIn('itemCode')}`, '/getReceipt');
      await goBack(page);
      await isAt(page, 'code');
      return { toPicker, toNextField, longList };
    },
    yardstick: async () => ({
      toPicker: await plain.changePage(1, rows),
      toNextField: await plain.toNextField(),
      longList: await plain.changePage(1, rows, demo.warehouse('W1').receiving.linesOf(LONG_RECEIPT)),
    }),
  });
  return { ...figures, terminal: { ...figures.terminal, wrongCharacters } };
});

export const measurePick = workIn('Picking', 'Outbound', async (terminal, plain, chen) => {
  const { page, demo } = terminal;
  const { details } = demo.warehouse('W1').shipmentPicking;
  // A deep copy of the goods from before the first pick, from which each round is restored.
  const unpicked = structuredClone(details);
  let [requests, rows]: [number, Rows?] = [0];
  await chen.take('Fjord Seafood', BY_ORDER, '5001');
  return compare({
    async terminal() {
      await chen.take('S1001', 'Cod');
      await scan(page, 'locationCode', 'A-01-01');
      await isAt(page, 'quantity');
      const before = demo.requests.length;
      const toGroups = await timeEnter(terminal, GROUPS);
      // The yardstick makes as many requests as the terminal did in this round: for 3 it sends two
      // bookings and then asks for the rows.
      requests = demo.requests.length - before;
      rows ??= await rowsOn(page);
      // Fills the same array again, since a new one would not reach the warehouse that this one
      // was taken from. The goods are copied anew each time, so that a pick cannot change
      // `unpicked`.
      details.splice(0, Infinity, ...structuredClone(unpicked));
      await goBack(page);
      return { toGroups };
    },
    yardstick: async () => ({ toGroups: await plain.changePage(requests, rows!) }),
  });
});

export const measureShipment = workIn('Picking', 'Outbound', async (terminal, plain, chen) => {
  const { page, demo } = terminal;
  const { details } = demo.warehouse('W1').shipmentPicking;
  let rows: Rows;
  await chen.take('Green Valley', BY_ORDER, '5900');
  return compare({
    async terminal() {
      await chen.row(LONG_SHIPMENT).waitFor();
      await chen.isInList();
      const longShipment = await timeEnter(terminal, GROUPS, '/findPickingTaskOnShipment');
      rows ??= await rowsOn(page);
      await goBack(page);
      return { longShipment };
    },
    yardstick: async () => ({
      longShipment: await plain.changePage(
        1,
        rows,
        details.filter(({ referenceCode }) => referenceCode === LONG_SHIPMENT),
      ),
    }),
  });
});

export const measureSearch = workIn('Inventory transfer', 'Inventory management', (terminal, plain) => {
  const { page } = terminal;
  const name = page.getByLabel('Item name is like');
  // What comes into a field that was not tapped is a scan, and searched as a place.
  const ask = async (text: string) => {
    await name.click();
    await name.fill(text);
  };
  let rows: Rows;
  return compare({
    async terminal() {
      await ask('ice');
      // The yardstick has no such waiting time, so it is taken off here: 400 ms from Enter to rows
      // count as 150.
      const toHits = (await timeEnter(terminal, 'tbody td')) - QUIET_MS;
      rows ??= await rowsOn(page);
      // A search without hits empties the table. Otherwise the old rows would match `tbody td` in
      // the next round before the new ones are there.
      await ask('nothing of the kind');
      await pause(REST_MS);
      await name.press('Enter');
      await isShown(page, 'tbody:not(:has(tr))');
      return { toHits };
    },
    yardstick: async () => ({ toHits: await plain.changePage(1, rows) }),
  });
});

/** How many characters of a code go astray when it follows without a pause. */
async function scanAtOnce({ page, tools, slowDown }: HandHeld): Promise<number> {
  const code = 'A-10442/20261231/L77';
  await slowDown();
  await burst(tools, code);
  await slowDown(false);
  const arrived = await page.locator('[name=itemCode]').inputValue();
  // Compares place by place, so a missing last character counts as 1 and an empty field as 20. One
  // that is lost early shifts those behind it, which can then count as wrong too.
  return [...code].filter((character, place) => arrived[place] !== character).length;
}

/** Types as a scanner does, which waits for nobody. */
async function burst(tools: CDPSession, code: string): Promise<void> {
  // The replies are gathered and not awaited key by key, as that would let a slow page set the
  // pace. They are awaited together at the end, so that the field is not read while keys are still
  // on their way.
  const typed: Promise<unknown>[] = [];
  for (const text of code) {
    typed.push(tools.send('Input.dispatchKeyEvent', { type: 'keyDown', key: text, text }));
    typed.push(tools.send('Input.dispatchKeyEvent', { type: 'keyUp', key: text }));
    await pause(2);
  }
  await Promise.all(typed);
}
