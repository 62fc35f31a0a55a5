/*
 * Tests the service mainly as flows use it, by node path through doInvocation, with a small
 * printer service as the target. The dialogs are replaced by fakes that write to the shared
 * overlay variable, and print records that variable at the moment it runs, so an expectation can
 * tell under which overlay a call was made. Timers are faked and reset to a new service before
 * each test.
 */
import { TestBed } from '@angular/core/testing';
import { AppMessageReceiver } from '../events/message-receiver';
import { FlowMessage } from '../records/flow-message';
import { ResponseMessage } from '../records/reply';
import { registerService } from '../registry/service-registry';
import { AppState } from '../state/app-state';
import { markedTranslation } from '@testing/translation';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Dialogs } from '../dialogs/dialogs';
import { FlowService } from './flow-service';

const ART = 'Runtime.pub.art.service';
const message = new FlowMessage({ lot: 'L1' });

let flowService: FlowService;
/** What stood over the page while the label was printed. */
let overlay: string;
const print = vi.fn();

// speed is there as a member that is no function, which the lookup must refuse.
registerService('Test.printer', () => ({
  speed: 2,
  async print(_: FlowMessage, body: object) {
    print(overlay, body);
    return 'printed';
  },
}));

beforeEach(() => {
  vi.useFakeTimers();
  print.mockClear();
  overlay = 'nothing';
  const dialogs = {
    // Sets the overlay before the work starts, so print sees 'loading' while it runs. Nothing sets
    // it back until the next test.
    showLoading: async (work: () => unknown) => {
      overlay = 'loading';
      return work();
    },
    showProgress: vi.fn(async (work: () => unknown) => work()),
    showSelectionConfirm: vi.fn(async (_: string, [first]: object[]) => first),
    // Keeps the former overlay in the text, which reveals whether the error was shown under the
    // loading overlay or directly over the page.
    showError: async () => (overlay = `error over ${overlay}`),
  };
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      markedTranslation,
      { provide: Dialogs, useValue: dialogs },
    ],
  });
  flowService = TestBed.inject(FlowService);
});

// In order: a parent that is not registered, a method that does not exist, a member that is no
// function, a name inherited from Object.prototype, and a path without a parent.
it.each(['Test.scales:print', 'Test.printer:cut', 'Test.printer:speed', 'Test.printer:constructor', 'print'])(
  'does not find the service %s',
  async nodePath => {
    expect([flowService.hasService(nodePath), flowService.hasService(null)]).toEqual([false, false]);
    await expect(flowService.doInvocation(nodePath, message)).rejects.toThrow(
      expect.objectContaining({ message: 'Service {{name}} not found', values: { name: nodePath } }),
    );
  },
);

// Progress options without a correlation id still give the loading overlay, and runInBackground in
// the body wins over the one in the options. In the last row omitBy drops the null maxWaitTimeout,
// so showProgress receives an empty object.
it.each([
  ['loading', {}, {}],
  ['loading', { progressOptions: {} }, {}],
  ['nothing', { runInBackground: true }, {}],
  ['loading', { runInBackground: true }, { runInBackground: false }],
  ['nothing', {}, { correlationId: 'p-1', progressOptions: { maxWaitTimeout: null } }],
])('prints with %s over the page for %o and %o', async (expected, options, body) => {
  expect(await flowService.doInvocation('Test.printer:print', message, body, options)).toBe('printed');
  expect(print).toHaveBeenCalledExactlyOnceWith(expected, body);
  await vi.advanceTimersByTimeAsync(0);
  const { showProgress } = TestBed.inject(Dialogs);
  if ('correlationId' in body)
    expect(showProgress).toHaveBeenCalledExactlyOnceWith(expect.any(Function), 'p-1', {});
  else expect(showProgress).not.toHaveBeenCalled();
});

// Would read 'error over loading' if the engine put methods that speak to the operator under the
// overlay.
it('shows a failure without blocking the next scan', async () => {
  await flowService.doInvocation(`${ART}:showError`, message, { error: 'Line is locked' });
  expect(overlay).toBe('error over nothing');
});

it.each([
  ['once', 1],
  ['on', 2],
])('listens %s', async (method, times) => {
  const report = async (data: string) => {
    TestBed.inject(AppMessageReceiver).onPlainMessage('', ResponseMessage.onSuccess('', data), 'j-1');
    await vi.advanceTimersByTimeAsync(5);
  };
  const listener = { correlationId: 'j-1', nodePath: 'Test.printer:print', params: { copies: 2 } };
  // Registers the same id twice. The second call must be ignored, or 'on' would print four times
  // for two reports instead of twice.
  for (let i = 0; i < 2; i++) await flowService.doInvocation(`${ART}:${method}`, message, listener);
  await report('A');
  await report('B');
  expect(print).toHaveBeenCalledTimes(times);
  expect(print.mock.calls[0][1]).toEqual({ response: ResponseMessage.onSuccess('', 'A'), copies: 2 });
  // For 'once' the listener is already gone here, so this also covers switching off an id that is
  // no longer known.
  await flowService.doInvocation(`${ART}:off`, message, listener);
  await report('C');
  expect(print).toHaveBeenCalledTimes(times);
});

// Two null values leave no choice and no dialog opens. With null and 'W2' one choice is left, and
// the operator is still asked.
it('asks only where there is something to choose', async () => {
  const choose = (...values: unknown[]) =>
    flowService.showSelectionConfirm(message, { options: values.map(value => ({ value })) });
  expect(await choose(null, null)).toBeUndefined();
  expect(TestBed.inject(Dialogs).showSelectionConfirm).not.toHaveBeenCalled();
  expect(await choose(null, 'W2')).toEqual({ value: 'W2' });
});

it('keeps what flows share, and lets nobody change every record at once', async () => {
  const { context } = TestBed.inject(AppState);
  await flowService.setContextValue(message, { key: 'label.copies', value: 2 });
  // Followed literally, this path would lead to Object.prototype and give every object a copies
  // property.
  await flowService.setContextValue(message, { key: '__proto__.copies', value: 3 });
  await flowService.setContextValues(message, { obj: { zone: 'A' } });
  expect(context).toEqual({ label: { copies: 2 }, zone: 'A' });
  expect('copies' in {}).toBe(false);
  // Removes only the last part of the path, so the emptied label object stays.
  await flowService.clearContextValue(message, { key: 'label.copies' });
  expect(context).toEqual({ label: {}, zone: 'A' });
  await expect(flowService.throwError(message, { error: '' })).rejects.toThrow('Unknown error');
});

it('reads a packaged file as JSON, an empty one as none, and fails on any other', async () => {
  const read = async (text: string) => {
    // Not awaited here, because the call cannot finish until the request below has been answered.
    const content = flowService.doInvocation(`${ART}:loadJsonResource`, message, { fileName: 'zones.json' });
    TestBed.inject(HttpTestingController).expectOne('assets/files/zones.json').flush(text);
    return content;
  };
  expect(await read('{"zones":["A"]}')).toEqual({ zones: ['A'] });
  expect(await read('')).toBeNull();
  await expect(read('<html>')).rejects.toThrow(SyntaxError);
});
