/*
 * Checks three helpers that the decorator puts on an otherwise empty class: the cached service
 * stream, the exclusive class and the exit question. The service and dialog cases build a bench
 * before they call a helper.
 */
import { firstValueFrom } from 'rxjs';
import { DialogBench } from '@testing/dialog-bench';
import { HelperBase } from './helper-base';
import { RuntimeMixin } from './runtime-mixin';

@RuntimeMixin
class Pagelet extends HelperBase {}

it('shares the stream of a key, and asks the service anew for each reader while the screen stays free', async () => {
  const asked: unknown[] = [];
  new DialogBench({
    // The push returns the new length, so the first reader gets 1 and the second 2.
    zones: async (_: unknown, body: object) => asked.push([body, document.querySelector('.loadingOverlay')]),
  });
  const zones = new Pagelet().loadWithService('zones', 'Test.service:zones', { floor: 1 })!;
  // Only the key counts here: the other path is ignored, and no call is made until someone
  // subscribes.
  expect(new Pagelet().loadWithService('zones', 'Test.service:other')).toBe(zones);
  expect(asked).toEqual([]);
  expect([await firstValueFrom(zones), await firstValueFrom(zones)]).toEqual([1, 2]);
  expect(asked).toEqual(Array(2).fill([{ floor: 1 }, null]));
});

it('lets one of its siblings at a time hold a class, by element or by tap', () => {
  const row = document.createElement('div');
  row.innerHTML = '<button class="on"></button><button><i></i></button><button></button>';
  const [, second, third] = row.children;
  const holders = () => [...row.querySelectorAll('*')].filter(each => each.matches('.on'));
  second.addEventListener('click', event => new Pagelet().toggleExclusive(event, 'on'));
  for (const _ of ['first', 'again']) {
    // The click starts at the inner element, but the button that listens gets the class; the
    // second round finds it already there.
    row.querySelector('i')!.click();
    expect(holders()).toEqual([second]);
  }
  new Pagelet().toggleExclusive(third, 'on');
  expect(holders()).toEqual([third]);
});

it('asks before an exit', async () => {
  const bench = new DialogBench();
  const answer = new Pagelet().confirmExit();
  await vi.waitFor(() => expect(document.body.textContent).toContain('Are you sure to exit'), 4000);
  await bench.press('OK');
  expect(await answer).toBe(true);
});
