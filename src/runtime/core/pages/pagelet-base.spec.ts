/*
 * Drives a small pagelet by member names, as a host would, and checks which names take effect.
 */
import { PageletBase } from './pagelet-base';

class Counter extends PageletBase {
  step = 1;
  private count = 0;

  set start(count: number) {
    this.count = count;
  }

  get total(): number {
    return this.count;
  }

  add(times: number): void {
    this.count += times * this.step;
  }
}

it('lets its host call a method and set a field or a setting, and nothing else', async () => {
  const counter = new Counter();
  // The order counts: 100 is set first, then add gives 100 + 2 * 5 = 110. Having no setter, total
  // stays as it is.
  const invocations = { step: 5, start: 100, add: 2, total: 0, unknown: 1, constructor: 1 };
  for (const [name, value] of Object.entries(invocations))
    await counter.invokeOnPageletComponent(name, value);
  expect([counter.total, 'unknown' in counter]).toEqual([110, false]);
});
