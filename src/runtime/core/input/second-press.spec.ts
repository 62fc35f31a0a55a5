/*
 * Plays short rows of keys, taps and waits to a new SecondPress each and checks what `isLatest`
 * says after the last event. What stands before the first "|" has brought the screen on which the
 * rest is heard.
 */
import { SecondPress } from './second-press';

afterEach(() => vi.useRealTimers());

/** "|" is a new screen, a number a wait, "@x" a tap, and a text a scan with its Enter; "↓" is a key by itself. */
it.each<[string, (string | number)[], boolean]>([
  ['a bare Enter after Enter', ['', '|', 499, ''], true],
  ['a bare Enter after a scan', ['A-1', '|', ''], true],
  ['a code after itself', ['A-1', '|', 'A-1'], true],
  ['a third Enter', ['', '|', '', ''], true],
  ['a tap on the same spot', ['@100', '|', '@110'], true],
  ['an Enter after the screen could be seen', ['', '|', 500, ''], false],
  ['another code', ['A-1', '|', 'A-2'], false],
  ['the Enter after another code', ['', '|', 'A-2', ''], false],
  ['an Enter on another row', ['', '|', '↓', ''], false],
  ['an Enter on another row, as on the screen before', ['↓', '', '|', '↓', ''], false],
  ['a tap elsewhere', ['@100', '|', '@200'], false],
  ['an Enter on the screen that Back has brought', ['', '|', '|', ''], false],
])('%s is a second press: %j %s', (_, events, isSecond) => {
  vi.useFakeTimers();
  const presses = new SecondPress();
  for (const event of events) {
    // The stamp must come from the clock that `noteNewScreen` reads too. After a wait of 499 the
    // difference is 499, below the limit of 500; after 500 it is not, and the same Enter counts as
    // a new one.
    const heard = { timeStamp: performance.now() };
    if (typeof event === 'number') vi.advanceTimersByTime(event);
    else if (event === '|') presses.noteNewScreen();
    else if (event === '↓') presses.hearKey({ ...heard, key: 'ArrowDown' } as KeyboardEvent);
    else if (event.startsWith('@'))
      presses.hearTap({ ...heard, clientX: +event.slice(1), clientY: 0 } as MouseEvent);
    else presses.hearKey({ ...heard, key: 'Enter' } as KeyboardEvent, event || undefined);
  }
  expect(presses.isLatest).toBe(isSecond);
});
