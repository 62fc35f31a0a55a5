/*
 * Drives a page through visits and entries on a fake clock and collects what reaches
 * `pageSubject`. An entry goes through `onPageLetEvent` to the gate, which waits for 100 ms of
 * quiet and then asks `willNavigate`; an accepted answer is reported by `navigate`. The route and
 * the navigation are shared by the tests, so each starts with a new page and a new subscriber.
 */
import { RestartableSubject } from '../events/restartable-subject';
import { pause } from '../events/timing';
import { FlowRoute } from '../flow/flow-route';
import { PageletEventType } from '../records/events';
import { FlowMessage } from '../records/flow-message';
import { errorText } from '../records/reply';
import { PageBase } from './page-base';

class CountPage extends PageBase {
  readonly toasts: string[] = [];
  override async showError(failure: unknown): Promise<void> {
    this.toasts.push(errorText(failure));
  }
}

const flowRoute = new FlowRoute('Test.flow:Count');
const navigation = {
  messageSubject: new RestartableSubject<FlowMessage>(),
  pageSubject: new RestartableSubject(),
};
let page: CountPage;
let results: unknown[];

/** Shows the page of a step, again where it is there already. */
const visit = (willNavigate: (quantity: number) => unknown) =>
  page.takeVisit({ body: { willNavigate }, message: new FlowMessage(), navigation }, flowRoute);

/** The operator enters a quantity, and what he does next comes so much later. */
async function enter(data: number, ms = 100): Promise<void> {
  page.onPageLetEvent({ type: PageletEventType.NAVIGATION_NEXT, data });
  // The async form also lets the promises of the check settle between timers.
  await vi.advanceTimersByTimeAsync(ms);
}

beforeEach(() => {
  vi.useFakeTimers();
  page = new CountPage();
  results = [];
  navigation.pageSubject.completeSubscribers();
  // Without a subscriber `navigate` would drop every result.
  navigation.pageSubject.subscribe(result => results.push(result));
});

it('asks the check of the page for the last of two results, and again after a refusal or a failure', async () => {
  const willNavigate = vi.fn((quantity: number): unknown => {
    if (quantity > 99) throw new Error('Too many');
    return quantity > 9 ? null : { quantity };
  });
  visit(willNavigate);
  for (const quantity of [100, 10, 5]) {
    // The 0 is followed at once by the real quantity, so the debounce swallows it and the check
    // never sees it.
    await enter(0, 0);
    await enter(quantity);
  }
  expect(willNavigate.mock.calls).toEqual([[100], [10], [5]]);
  expect(page.toasts).toEqual(['Too many']);
  expect(results).toEqual([{ quantity: 5 }]);
});

describe('while a result is still being checked', () => {
  /** The server takes a second, and refuses more than nine. */
  const slowly = (quantity: number) => pause(1000).then(() => (quantity > 9 ? null : quantity));

  it.each([
    ['the same', 5, [5]],
    ['one that is refused', 10, [5]],
  ])('a second press with %s is no second result', async (_, second, reported) => {
    visit(slowly);
    await enter(5, 500);
    // The first check runs from 100 to 1100 ms. The second press, at 500, reaches its own check at
    // 600, but the gate closes with the answer at 1100, and what the second one gives at 1600 goes
    // nowhere.
    await enter(second, 3000);
    expect(results).toEqual(reported);
  });

  it('the page of the next goods is asked for those, and gets no result of the last', async () => {
    visit(slowly);
    await enter(10, 2000);
    await enter(5, 500);
    // The check of 5 has begun at 2100 ms and would answer at 3100; this visit at 2500 closes the
    // gate before that.
    visit(quantity => `next ${quantity}`);
    await vi.advanceTimersByTimeAsync(3000);
    expect(results).toEqual([]);
    await enter(7);
    expect(results).toEqual(['next 7']);
  });
});

it('a press during the work behind the page is void, also when that fails before the check is done', async () => {
  visit(quantity => quantity);
  const fail = flowRoute.startWork();
  // Were the press let into the gate, its 100 ms would end after the failure at 50, and the 5
  // would be reported although it was pressed during the work.
  await enter(5, 50);
  fail();
  await vi.advanceTimersByTimeAsync(1000);
  expect(results).toEqual([]);
  await enter(5);
  expect(results).toEqual([5]);
});
