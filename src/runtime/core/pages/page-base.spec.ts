import { PageletEventType } from '../records/events';
import { errorText } from '../records/reply';
import { RestartableSubject } from '../events/restartable-subject';
import { PageBase } from './page-base';

class CountPage extends PageBase {
  readonly toasts: string[] = [];
  override async showError(failure: unknown): Promise<void> {
    this.toasts.push(errorText(failure));
  }
}

afterEach(() => vi.useRealTimers());

it('asks the check of the page for the last of two results, and again after a refusal or a failure', async () => {
  vi.useFakeTimers();
  const willNavigate = vi.fn((quantity: number): unknown => {
    if (quantity > 99) throw new Error('Too many');
    return quantity > 9 ? null : { quantity };
  });
  const page = new CountPage();
  const results: unknown[] = [];
  page.body = { willNavigate };
  page.navigation = { messageSubject: new RestartableSubject(), pageSubject: new RestartableSubject() };
  page.navigation.pageSubject.subscribe(result => results.push(result));
  const report = (data: number) => page.onPageLetEvent({ type: PageletEventType.NAVIGATION_NEXT, data });

  for (const quantity of [100, 10, 5]) {
    report(0);
    report(quantity);
    await vi.advanceTimersByTimeAsync(100);
  }
  expect(willNavigate.mock.calls).toEqual([[100], [10], [5]]);
  expect(page.toasts).toEqual(['Too many']);
  expect(results).toEqual([{ quantity: 5 }]);
});
