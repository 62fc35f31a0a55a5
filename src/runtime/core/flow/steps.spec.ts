/*
 * Runs flows written with `page`, `loop`, `choose`, `each` and plain functions through a
 * `FlowTalk`, which answers their service calls and keeps the calls, toasts and current screen for
 * the checks. A spec hands its steps to `talkWith`, starts them as 'Test.flow:Work', and then
 * plays the operator with `answer` and `back`. One payload travels through the steps: a page's
 * `take` writes into it, and later functions and page bodies read from it. Where a reply must be
 * late, the spec holds the promise or lets time pass with `settle`.
 */
import type { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Dialogs } from '../dialogs/dialogs';
import { pause } from '../events/timing';
import { Logger } from '../logger';
import type { PageBase } from '../pages/page-base';
import { PageService } from '../pages/page-service';
import { FlowMessage } from '../records/flow-message';
import type { OpenValue } from '../records/open';
import { AppConfig } from '../state/app-config';
import { AppState } from '../state/app-state';
import { FlowTalk } from '@testing/flow-talk';
import { Cursor } from '../input/cursor';
import { FlowRun, type FlowGround } from './flow-run';
import { always, choose, each, loop, page, type Step } from './steps';

/**
 * Keys named in a page's `body` and `take` must exist here. `line` is the place where `each` puts
 * the current item of `lines`.
 */
interface Payload {
  code: string;
  lines: { id: number; open: number }[];
  line: { id: number; open: number };
  quantity: number;
}

type Call = (name: string, body?: object) => Promise<OpenValue>;

/** A talk with one flow made of the given steps; its functions call services by short names. */
function talkWith(
  steps: Step<Payload, Call>[],
  answers: Record<string, unknown> = {},
  providers: Provider[] = [],
): FlowTalk {
  const talk = new FlowTalk(answers, providers);
  const { flowService } = talk;
  const ground: FlowGround<Call> = {
    flowService,
    pageService: TestBed.inject(PageService),
    appConfig: TestBed.inject(AppConfig),
    cursor: TestBed.inject(Cursor),
    showError: error => TestBed.inject(Dialogs).showObservableError(error),
    // The promise settles only while `isLive` holds. Afterwards it stays pending, so a function
    // awaiting a call that was left behind never reaches its next statement.
    tools: (message: FlowMessage, isLive) => (name, body) =>
      new Promise((resolve, reject) =>
        flowService.doInvocation(name, message, body ?? {}).then(
          value => isLive() && resolve(value),
          error => isLive() && reject(error),
        ),
      ),
  };
  // Each call makes a new `FlowRun`, while the array of steps is shared; a declared step makes its
  // navigation or loop subjects only in `build`.
  flowService.registerFlow('Test.flow:Work', () => new FlowRun('Test.flow:Work', ground).start(steps));
  return talk;
}

/**
 * Without `body` the page gets an empty record; `take` copies the answer's `code` into the
 * payload.
 */
const scan = page<Payload>('Work_1_1', 'Test.page:Scan', { take: ['code'] });
const count = page<Payload>('Work_1_3', 'Test.page:Count', { body: ['code'], take: ['quantity'] });
/**
 * The condition always holds, so after the booking the loop returns to the scan page. The payload
 * stays the same object, and `code` keeps its old value until the next answer replaces it.
 */
const steps: Step<Payload, Call>[] = [
  loop('Work_1', always, [
    scan,
    async (p, call) => void (p.lines = await call('find', { code: p.code })),
    count,
    async (p, call) => void (await call('book', { code: p.code, quantity: p.quantity })),
  ]),
];

it('asks, looks up, asks again, books and starts over', async () => {
  const talk = talkWith(steps);
  await talk.start('Test.flow:Work');
  expect(talk.screen).toMatchObject({
    step: 'Work_1_1',
    path: '/Runtime/pub/page/MainPage/Test/page/Scan',
    body: {},
  });
  await talk.answer({ code: 'R1' });
  expect(talk.screen).toMatchObject({ step: 'Work_1_3', body: { code: 'R1' } });
  await talk.answer({ quantity: 5 });
  expect(talk.calls).toEqual([
    ['find', { code: 'R1' }],
    ['book', { code: 'R1', quantity: 5 }],
  ]);
  expect(talk.screen?.step).toBe('Work_1_1');
});

it('is started by another flow, or anew by itself, with what it is given and none of the headers', async () => {
  const talk = talkWith([count]);
  // The caller carries its own payload and a token, so a leak of either would show: the body would
  // hold 'R0', or the headers would not be empty.
  const start = async (params?: object) => {
    const caller = new FlowMessage({ code: 'R0' }, { token: 'T' });
    await talk.flowService.startFlow(caller, { nodePath: 'Test.flow:Work', params });
    await talk.settle(400);
    const { message } = talk.appState.activeFlowRoute!.activePage as PageBase;
    return [talk.screen?.body, message.headers];
  };
  expect(await start({ code: 'R1' })).toEqual([{ code: 'R1' }, {}]);
  // Without params the page's `code` is undefined, which `toEqual` treats like a missing key.
  expect(await start()).toEqual([{}, {}]);
});

it('keeps the page after a refused booking, and its next answer books', async () => {
  // The counter is compared before it is lowered: 1 > 0 refuses the first booking, 0 > 0 lets the
  // second pass.
  let refusals = 1;
  const talk = talkWith(steps, { book: () => (refusals-- > 0 ? new Error('Stock is locked') : null) });
  await talk.start('Test.flow:Work');
  await talk.answer({ code: 'R1' });
  await talk.answer({ quantity: 5 });
  expect(talk.toasts).toEqual(['Stock is locked']);
  expect(talk.screen?.step).toBe('Work_1_3');
  await talk.answer({ quantity: 4 });
  // The second answer overwrites the quantity in the payload, so 4 is booked and not the refused
  // 5.
  expect(talk.calls.at(-1)).toEqual(['book', { code: 'R1', quantity: 4 }]);
  expect(talk.screen?.step).toBe('Work_1_1');
});

// The last column counts the Enter keys that reach the field over both reads: 1 when the second is
// held back, 2 when both arrive.
it.each([
  ['the same page', 'nothing', 'Test.page:Scan', 1],
  ['another page', 'what it would', 'Test.page:Count', 2],
])('where the next step shows %s, a label that is read once more does %s', async (_, __, next, times) => {
  const talk = talkWith([scan, page<Payload>('Work_1_2', next)]);
  const field = document.body.appendChild(document.createElement('input'));
  onTestFinished(() => field.remove());
  field.focus();
  const enter = vi.fn();
  field.addEventListener('keydown', ({ key }) => key === 'Enter' && enter());
  // Plays a label as single keys, 'P', '-', '1' and then Enter. Dispatched key events enter no
  // text by themselves, so `beforeinput` is sent by hand for the characters.
  const read = () => {
    for (const key of [...'P-1', 'Enter']) {
      const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
      field.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: performance.now() }));
      if (key !== 'Enter') field.dispatchEvent(new InputEvent('beforeinput', { data: key, bubbles: true }));
    }
  };
  await talk.start('Test.flow:Work');
  await talk.settle(1000);
  read();
  await talk.answer({ code: 'P-1' });
  await talk.settle(800);
  read();
  expect(enter).toHaveBeenCalledTimes(times);
});

it('lets the next scan take the place of a refused code', async () => {
  const field = document.body.appendChild(document.createElement('input'));
  const talk = talkWith(steps, { find: new Error('No matching record found') });
  await talk.start('Test.flow:Work');
  field.value = 'R1';
  field.focus();
  // Puts the caret behind the code with nothing selected, so the selection from 0 to 2 checked
  // below can only come from the refusal. The value has to be set first, because a range is cut to
  // the length of the text.
  field.setSelectionRange(2, 2);
  await talk.answer({ code: 'R1' });
  expect([field.selectionStart, field.selectionEnd]).toEqual([0, 2]);
  field.remove();
});

it('books once when the operator presses Enter again while the server is slow', async () => {
  // Replaced by the promise's own `resolve` once 'book' is called; until then calling it does
  // nothing.
  let reply = (_: unknown) => undefined as void;
  const talk = talkWith(steps, { book: () => new Promise(resolve => (reply = resolve)) });
  await talk.start('Test.flow:Work');
  await talk.answer({ code: 'R1' });
  await talk.answer({ quantity: 5 });
  // Comes while the first booking is still pending. If this result were passed on, `work` would
  // switch to it and call 'book' a second time.
  await talk.answer({ quantity: 5 });
  reply(null);
  await talk.settle();
  expect(talk.takeCalls()).toEqual(['find', 'book']);
});

it('shows the page before with a body of now, and forgets what ran behind the page left by Back', async () => {
  let reply = (_: unknown) => undefined as void;
  const talk = talkWith(steps, { book: () => new Promise(resolve => (reply = resolve)) });
  await talk.start('Test.flow:Work');
  await talk.answer({ code: 'R1' });
  await talk.answer({ quantity: 5 });
  await talk.back();
  // The booking is answered only after its page has been left, so nothing may follow from it.
  reply(null);
  await talk.settle();
  expect(talk.screen?.step).toBe('Work_1_1');
  await talk.answer({ code: 'R2' });
  // The body is read from the payload when the page is shown, hence 'R2' and not the 'R1' of the
  // first round.
  expect(talk.screen).toMatchObject({ step: 'Work_1_3', body: { code: 'R2' } });
});

it('leaves a loop when its condition fails and takes the branch that fits', async () => {
  const talk = talkWith([
    p => void Object.assign(p, { lines: [{ id: 1, open: 2 }] }),
    loop('Work_2', p => p.lines[0].open > 0, [p => void p.lines[0].open--, (_, call) => call('turn')]),
    choose(p => (p.lines[0].open ? [(_, call) => call('rest')] : [(_, call) => call('empty')])),
    (_, call) => call('end'),
  ]);
  await talk.start('Test.flow:Work');
  // `open` starts at 2 and the condition is asked before each round: 2 and 1 each give a 'turn', 0
  // leaves the loop. `choose` then sees 0 and takes 'empty'.
  expect(talk.takeCalls()).toEqual(['turn', 'turn', 'empty', 'end']);
});

it('takes the items of a list one after the other, each with its own page', async () => {
  const talk = talkWith([
    p => void Object.assign(p, { lines: [{ id: 1 }, { id: 2 }] }),
    each('line', p => p.lines, [
      page('Work_2_1', 'Test.page:Count', { body: ['line'], take: ['quantity'] }),
      (p, call) => call('book', { id: p.line.id, quantity: p.quantity }),
    ]),
    (_, call) => call('end'),
  ]);
  await talk.start('Test.flow:Work');
  await talk.answer({ quantity: 5 });
  // `each` sets `line` before it runs the steps for an item, so the second page already shows id
  // 2.
  expect(talk.screen?.body).toEqual({ line: { id: 2 } });
  await talk.answer({ quantity: 6 });
  // 'end' is called without a body, for which the tools send an empty object.
  expect(talk.calls).toEqual([
    ['book', { id: 1, quantity: 5 }],
    ['book', { id: 2, quantity: 6 }],
    ['end', {}],
  ]);
});

it('leaves a flow that showed no page, also after a failure, when somebody is signed in', async () => {
  const talk = talkWith([(_, call) => call('ping')], { ping: new Error('No network') });
  // The spy still runs the real `exitFlow` and counts over both starts. The first, with nobody
  // signed in, must add nothing.
  const left = vi.spyOn(talk.flowService, 'exitFlow');
  await talk.start('Test.flow:Work');
  expect(left).not.toHaveBeenCalled();
  TestBed.inject(AppState).loginUser = { loginName: 'anna', password: '', client: '', token: '' };
  await talk.settle(400);
  await talk.start('Test.flow:Work');
  expect(talk.toasts).toEqual(['No network', 'No network']);
  expect(left).toHaveBeenCalledOnce();
});

it('stays when it is started again just as its failure has left the screen', async () => {
  // Taken in order: the first run fails, the second gets null and goes on to its page.
  const replies = [new Error('No network'), null];
  const find = () => pause(400).then(() => replies.shift());
  const talk = talkWith([(_, call) => call('find'), scan], { find });
  talk.appState.loginUser = { loginName: 'anna', password: '', client: '', token: '' };
  await talk.start('Test.flow:Work');
  await talk.settle(220);
  expect(talk.toasts).toEqual(['No network']);
  // Starts anew while the first run may still be on its way out; a late exit that hit this run
  // would take away the scan page expected below.
  await talk.start('Test.flow:Work');
  await talk.settle(400);
  expect(talk.screen?.step).toBe('Work_1_1');
});

it('lets Back end a report that hangs before it has shown a page', async () => {
  // A promise that never settles, so the flow stays in its first function and only Back can end
  // it.
  const talk = talkWith([(_, call) => call('ping')], { ping: () => new Promise(() => undefined) });
  talk.appState.loginUser = { loginName: 'anna', password: '', client: '', token: '' };
  await talk.start('Test.flow:Work');
  await talk.back();
  expect(talk.appState.activeFlowRoute).toBeUndefined();
});

it('leaves nothing of its work with the router, and says when a page cannot be opened', async () => {
  const visits: unknown[] = [];
  // Stands in for the router: it notes the data kept under the key of each visit and fails from
  // the second one on. The note comes before the throw, so the failed visit is counted too.
  const navigate = vi.fn(async (_: unknown, { queryParams }: { queryParams: { dataKey: string } }) => {
    visits.push(TestBed.inject(PageService).retriveRouteData(queryParams.dataKey));
    if (visits.length > 1) throw new Error('Loading chunk 7 failed');
    return true;
  });
  const talk = talkWith([scan], {}, [{ provide: Router, useValue: { navigate } }]);
  const log = vi.spyOn(TestBed.inject(Logger), 'error').mockReturnValue();
  await talk.start('Test.flow:Work');
  expect([visits, talk.toasts]).toEqual([[{}], []]);
  await talk.settle(400);
  await talk.start('Test.flow:Work');
  expect([visits, talk.toasts]).toEqual([[{}, {}], ['The page cannot be opened']]);
  // The operator reads a general text, while the cause goes to the log.
  expect(log).toHaveBeenCalledWith('Loading chunk 7 failed');
});
