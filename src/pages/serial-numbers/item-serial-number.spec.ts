/*
 * Drives both captures through PageScreen, from the scan to what the flow is handed, with
 * FlowService.doInvocation replaced by a small server. Its state stays live: a change of ms or
 * isDown between scans alters later answers. The tests judge by the toast, the listed rows, the
 * results and the recorded requests. Where ms is set, the order of scans and waits decides what is
 * still unanswered at the next step.
 */
import { TestBed } from '@angular/core/testing';
import { FlowService } from '@core/flow/flow-service';
import { Logger } from '@core/logger';
import { PageScreen } from '@testing/page-screen';
import { partition } from 'es-toolkit';
import { ItemSerialNumberPage } from './item-serial-number-page';
import { OutboundItemSerialNumberPage } from './outbound-item-serial-number-page';

const CHECK_ONE_BY_ONE = 'input[type=checkbox]';

/**
 * The capture with a warehouse server that refuses all numbers starting with "X", and answers with a blank behind each.
 * Those that it refuses come in capitals.
 */
async function open(body: object = {}, page: typeof ItemSerialNumberPage = ItemSerialNumberPage) {
  // The body given comes last, so it wins over the defaults, even with undefined, which is how a
  // test takes the item code away.
  const screen = await PageScreen.open(page, { itemCode: 'A1', total: 3, ...body });
  const server = { isDown: false, ms: 0, asked: [] as string[][] };
  vi.spyOn(TestBed.inject(FlowService), 'doInvocation').mockImplementation(
    async (path, _message, { serialNumbers }) => {
      // Recorded before the delay, so a test sees a request while its answer is still out.
      server.asked.push(serialNumbers);
      await new Promise(answer => setTimeout(answer, server.ms));
      // Looked at only after the delay, so what counts is the state when the answer falls due, not
      // when it was asked for.
      if (server.isDown) throw new Error('No connection');
      const column = serialNumbers.map((number: string) => `${number} `);
      const [refused, known] = partition<string>(column, number => /^x/i.test(number));
      // The two checks answer in opposite ways. For A and X1 the one for shipping returns a record
      // of A, the other the plain text X1, each with its blank.
      return path.endsWith('WhenShip')
        ? known.map(serialNumber => ({ serialNumber }))
        : refused.map(number => number.toUpperCase());
    },
  );
  const scanAll = async (...numbers: string[]) => {
    for (const number of numbers) await screen.scan(number);
  };
  const listed = () => [...document.querySelectorAll('li')].map(row => row.lastChild!.textContent!.trim());
  return { screen, server, scanAll, listed };
}

describe('the serial numbers of a container', () => {
  it('are handed back together, the newest first, once the server has let them in', async () => {
    const { screen, server, scanAll } = await open();
    server.ms = 500;
    // The second B is already listed and adds nothing, so C is the third piece, fills the list of
    // 3 and sets off a single request.
    await scanAll('A', 'B', 'B', 'C');
    expect([screen.toast, server.asked, screen.results]).toEqual(['', [['C', 'B', 'A']], []]);
    await screen.wait(500);
    expect([screen.toast, screen.results]).toEqual(['Input complete', [['C', 'B', 'A']]]);
  });

  it('are none of the item, whose label stands beside them', async () => {
    const { screen, scanAll, listed } = await open();
    await scanAll('a1', 'B');
    expect([screen.toast, listed()]).toEqual(['Not taken: a1', ['B']]);
  });

  it.each([
    ['of its company, without a warehouse', { companyCode: 'C1', itemCode: 'A1' }],
    ['that only their receipt knows', { itemCode: undefined }],
  ])('are checked for no more than the page names: an item %s', async (_, named) => {
    const { screen, scanAll } = await open({ total: 1, receiptDetailList: [{ itemCode: 'A1' }], ...named });
    await scanAll('A1', 'B');
    expect(screen.results).toEqual([['B']]);
    const check = vi.mocked(TestBed.inject(FlowService).doInvocation);
    // toEqual passes over properties that are undefined, so the request may carry an undefined
    // warehouse code, but not one with a value.
    expect(check.mock.lastCall![2]).toEqual({ serialNumbers: ['B'], ...named });
  });

  it('are one for half a case, too', async () => {
    // packsFor rounds 0.5 up to 1, so one number fills the list.
    const { screen, scanAll } = await open({ total: 0.5 });
    await scanAll('A');
    expect(screen.results).toEqual([['A']]);
  });

  it('are collected anew for the next container, and the flow keeps those of the first', async () => {
    const { screen, server, scanAll, listed } = await open({ total: 1 });
    await scanAll('A');
    // The check of the next list is still under way when another container comes up.
    server.ms = 500;
    await screen.showAgain({ total: 1 });
    await scanAll('B');
    // The answer for B comes after this has set up a new list; complete sees that the two lists
    // differ and hands nothing back.
    await screen.showAgain({ total: 2 });
    await screen.wait(500);
    expect(listed()).toEqual([]);
    await scanAll('C');
    expect([screen.results, listed(), screen.values('Serial number')]).toEqual([[['A']], ['C'], ['']]);
  });

  it('are taken whole, also when one begins like the one being checked', async () => {
    const { screen, server, listed } = await open();
    document.querySelector<HTMLElement>(CHECK_ONE_BY_ONE)!.click();
    server.ms = 500;
    await screen.scan('SN1');
    screen.type('SN1');
    await screen.wait(500);
    // The answer for SN1 has just come while the input held the same text as the head of the next
    // scan. Had pass emptied the input then, only 7 would be entered; isNewer prevents it.
    screen.type('7');
    await screen.press('Enter');
    await screen.wait(500);
    expect(listed()).toEqual(['SN17', 'SN1']);
  });

  it('leave the list when the server refuses them', async () => {
    const { screen, scanAll, listed } = await open();
    await scanAll('A', 'x1', 'C');
    // The server answers with X1 and a blank, but the toast names x1 as scanned, because refused
    // picks from the numbers asked.
    expect([screen.toast, listed(), screen.results]).toEqual(['Invalid serial number: x1', ['C', 'A'], []]);
    await scanAll('D');
    expect(screen.results).toEqual([['D', 'C', 'A']]);
  });

  it('are taken while the full list is checked, in the place of a refused one, and those left over are named', async () => {
    const { screen, server, scanAll } = await open({ total: 2 });
    server.ms = 500;
    // A and X1 fill the list of 2 and are checked until 500 ms. X1 drops out, C takes its place,
    // and the second check ends at 1000 ms. D is still waiting then and is named as left over.
    await scanAll('A', 'X1', 'C', 'D');
    await screen.wait(1000);
    expect(screen.results).toEqual([['C', 'A']]);
    expect(screen.toast).toBe('Invalid serial number: X1\nInput complete\nNot taken: D');
  });

  it('are named as far as the message leaves room for the page', async () => {
    const { screen, scanAll } = await open({ total: 6 });
    await scanAll('X1', 'X2', 'X3', 'X4', 'X5', 'X6');
    expect(screen.toast).toBe('Invalid serial number: X6, X5, X4, X3, X2, …');
  });

  it('are no news any more once the operator has gone back', async () => {
    const { screen, server, scanAll } = await open({ total: 1 });
    server.ms = 500;
    await scanAll('X1');
    // Leaving swaps in an empty list, so tell finds that the late answer belongs to another one
    // and stays silent.
    await screen.leave();
    await screen.wait(500);
    expect(screen.toast).toBe('');
  });

  it('are never taken for checked when the server cannot be asked', async () => {
    const { screen, server, scanAll, listed } = await open({ total: 1 });
    server.isDown = true;
    await scanAll('A');
    expect([screen.toast, listed(), screen.results]).toEqual(['No connection', ['A'], []]);
    server.isDown = false;
    await screen.answerMessage();
    // The failed check left A both in the list and in the input. Enter submits it again: it is not
    // added twice, but the list is full, so the check is repeated.
    await screen.press('Enter');
    expect(screen.results).toEqual([['A']]);
  });

  it('can be scanned faster than the server checks them one by one', async () => {
    const { screen, server, scanAll, listed } = await open({ total: 4 });
    document.querySelector<HTMLElement>(CHECK_ONE_BY_ONE)!.click();
    server.ms = 1000;
    await scanAll('A', 'B', 'C');
    expect(listed()).toEqual([]);
    await screen.wait(5000);
    expect(listed()).toEqual(['C', 'B', 'A']);
  });

  it('are tried again when a check one by one got no answer', async () => {
    const { screen, server, scanAll, listed } = await open();
    document.querySelector<HTMLElement>(CHECK_ONE_BY_ONE)!.click();
    server.isDown = true;
    await scanAll('A');
    expect([screen.toast, listed()]).toEqual(['No connection', []]);
    server.isDown = false;
    // A went to the unchecked numbers, and this scan submits those ahead of its own, so A is
    // listed first and B comes on top.
    await scanAll('B');
    expect(listed()).toEqual(['B', 'A']);
  });

  // Limits may come as text, as the 3 does. In the last row the maximum lies below the minimum and
  // is dropped by limitsOf; B1 breaks the two rules left, and one toast names both.
  it.each([
    [{ minLength: 5 }, 'AB', 'Length of value is under the lower limit'],
    [{ maxLength: '3' }, 'ABCD', 'Length of value is above the upper limit'],
    [
      { minLength: 3, maxLength: 2, pattern: '\\d+' },
      'B1',
      'Length of value is under the lower limit,Value mismatches the pattern',
    ],
  ])('must have the form that %j asks for: %s', async (limits, number, complaint) => {
    const { screen, scanAll, listed } = await open(limits);
    await scanAll(number);
    expect([screen.toast, listed()]).toEqual([complaint, []]);
  });

  it('are not kept out by a pattern that cannot be read', async () => {
    vi.spyOn(Logger.prototype, 'error').mockReturnValue();
    const { screen, scanAll, listed } = await open({ pattern: '(' });
    await scanAll('AB');
    expect([screen.toast, listed()]).toEqual(['', ['AB']]);
  });

  it('are entered and removed by the buttons too, and the next scan finds its field', async () => {
    const { screen, scanAll, listed } = await open({ total: 5 });
    await scanAll('A', 'B');
    for (const [number, button] of [
      ['C', 'Submit'],
      ['D', 'Reset'],
    ]) {
      screen.type(number);
      await screen.wait();
      await screen.tap(button);
    }
    expect([listed(), screen.values('Serial number')]).toEqual([['C', 'B', 'A'], ['']]);

    const removeB = document.querySelector<HTMLElement>('[aria-label="Remove B"]')!;
    // A click() from code does not move the focus as a tap would; without this line the cursor
    // might still be in the input, and its return would prove nothing.
    removeB.focus();
    removeB.click();
    await screen.wait();
    expect([listed(), screen.cursor]).toEqual([['C', 'A'], 'Serial number']);
    for (const [answer, left] of Object.entries({ No: ['C', 'A'], Yes: [] })) {
      await screen.tap('Remove All');
      await screen.tap(answer);
      expect([listed(), screen.cursor]).toEqual([left, 'Serial number']);
    }
  });

  it('are not joined when the release of an Enter is kept from the page', async () => {
    const { screen, scanAll, listed } = await open();
    screen.type('A');
    await screen.wait(0);
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
    // A was never submitted, as its Enter has no keyup. B must replace it in the input, not follow
    // it to make AB.
    await scanAll('B');
    expect(listed()).toEqual(['B']);
  });

  it('do not take the Enter that went down on the page before', async () => {
    const { screen, listed } = await open();
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
    screen.type('A');
    document.activeElement!.dispatchEvent(new KeyboardEvent('keyup', { key: 'Enter', bubbles: true }));
    await screen.wait();
    expect(listed()).toEqual([]);
  });
});

describe('the serial numbers of a pick', () => {
  const openPick = (trackSerialNum: number | string) =>
    open({ trackSerialNum }, OutboundItemSerialNumberPage);

  it('leave the list when the server does not know them, but not when it cannot be asked', async () => {
    const { screen, server, scanAll, listed } = await openPick('3');
    server.isDown = true;
    // C fills the list and sets off the check, which fails; without an answer removeRefused pulls
    // nothing, so X1 stays until Enter repeats the check.
    await scanAll('A', 'X1', 'C');
    expect([screen.toast, listed()]).toEqual(['No connection', ['C', 'X1', 'A']]);
    server.isDown = false;
    await screen.answerMessage();
    await screen.press('Enter');
    expect([screen.toast, listed(), screen.results]).toEqual(['Invalid serial number: X1', ['C', 'A'], []]);
  });

  it('can be checked one by one', async () => {
    const { screen, scanAll, listed } = await openPick(3);
    document.querySelector<HTMLElement>(CHECK_ONE_BY_ONE)!.click();
    await scanAll('A', 'X1');
    expect([screen.toast, listed()]).toEqual(['Invalid serial number: X1', ['A']]);
  });

  it('of an item that is only tracked are checked when the operator asks for it, and not otherwise', async () => {
    const { screen, server, scanAll } = await openPick(1);
    await scanAll('X1', 'A');
    await screen.tap('Validate All');
    // In mode 1 a full list is handed back unasked, so X2 passes although the server would not
    // know it. X1 had gone only because Validate All asked.
    await scanAll('X2', 'B');
    expect([server.asked, screen.results]).toEqual([[['A', 'X1']], [['B', 'X2', 'A']]]);
  });
});
