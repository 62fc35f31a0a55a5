import { Presses, type Press } from './presses';

afterEach(() => vi.useRealTimers());

const at = (x: number): Press => ({ x, y: 0, target: null });

/** "|" is a new screen, a number a wait, anything else a press. */
it.each<[string, (Press | number)[], boolean]>([
  ['Enter after Enter', ['Enter', '|', 499, 'Enter'], true],
  ['Enter after a scan', ['EnterA-1', '|', 'Enter'], true],
  ['a code after itself', ['EnterA-1', '|', 'EnterA-1'], true],
  ['a third Enter', ['Enter', '|', 'Enter', 'Enter'], true],
  ['an Enter on the second screen that the first has brought', ['Enter', '|', 300, '|', 300, 'Enter'], true],
  ['a tap on the same spot', [at(100), '|', at(110)], true],
  ['an Enter after the screen could be seen', ['Enter', '|', 500, 'Enter'], false],
  ['an Enter on the same screen', ['Enter', 'Enter'], false],
  ['another code', ['EnterA-1', '|', 'EnterA-2'], false],
  ['the Enter after another code', ['Enter', '|', 'EnterA-2', 'Enter'], false],
  ['an Enter on another row', ['Enter', '|', 'ArrowDown', 'Enter'], false],
  ['a tap elsewhere', [at(100), '|', at(200)], false],
  ['an Enter on the screen that Back has brought', ['Enter', '|', 'Back', '|', 'Enter'], false],
])('%s repeats: %j %s', (_, events, repeats) => {
  vi.useFakeTimers();
  document.elementFromPoint = () => null;
  const presses = new Presses();
  const heard = events.map(event => {
    if (typeof event === 'number') return void vi.advanceTimersByTime(event);
    if (event === '|') return presses.noteNewScreen();
    return presses.hear(event, performance.now());
  });
  expect(heard.at(-1)).toBe(repeats);
});
