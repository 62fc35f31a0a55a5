/*
 * Checks `doesNothing` and `isUnseen` at the edges of their time limits, with presses that `press`
 * builds from short descriptions and a given time. The tables cover work that changes on a page
 * that stays, an Enter on something that acts at once, and repeats with or without a new screen.
 * Each case tries the last millisecond of its limit and then a time when the limit is over.
 */
import { doesNothing, isUnseen, type Press } from './presses';
import type { Code } from './scans';

const field = document.createElement('input');
/**
 * Without an `end` it is still open, so an Enter behind it has something to confirm. `byHand` has
 * one, so the next Enter is idle and is timed from 1000.
 */
const typed: Code = { from: 0, at: 0, text: '5', run: '5', field };
const byHand: Code = { ...typed, isScan: true, end: 1000 };

type Given = Press['event'] & { scanned?: string; typedBefore?: Code };

const key = (name: string, rest?: object): Given => ({ key: name, timeStamp: 0, ...rest });
/**
 * The missing `key` marks a finger. With `clientY` fixed, `clientX` alone decides the distance:
 * 100 and 110 are the same spot, 200 is not.
 */
const tap = (clientX: number, target: Element = document.body): Given => ({
  timeStamp: 0,
  clientX,
  clientY: 0,
  target,
});
const scan = (scanned: string) => key('Enter', { target: field, scanned });
const row = document.createElement('tbody').insertRow();
const [enter, blank, back] = ['Enter', ' ', 'Back'].map(name => key(name));

/** Pressed at that time; a scan begins then, and its Enter comes a while later. */
function press({ scanned, typedBefore, ...event }: Given, at: number, first?: Press): Press {
  // The code of the first press is passed on, as nothing was typed since.
  if (scanned === undefined)
    return { event: { ...event, timeStamp: at }, typedBefore: typedBefore ?? first?.code };
  // A repeated scan is timed from its first key, not from its Enter: one that begins 499 ms after
  // the first Enter is too soon, though its own Enter comes at 799.
  const end = at + 300;
  const code = { from: at, at: end, end, text: scanned, run: scanned, isScan: true, field };
  return { event: { ...event, timeStamp: end }, code };
}

it.each([
  ['a label that was read there before', scan('A-1'), 2000],
  ['another one', scan('A-2'), 0],
  ['a tap on a row', tap(200, row), 500],
  ['Enter on a row', key('Enter', { target: row }), 500],
  ['the way to another row', key('ArrowDown', { target: row }), 0],
  ['a tap beside the rows', tap(200), 0],
])('on a page that looks the same %s does nothing for a while', (_, second, ms) => {
  // `changedAt` lies behind the first Enter at 1300, so the page counts as the same and the label
  // is held off for 2000 ms instead of 500.
  const before = { ...press(scan('A-1'), 1000), screenAt: 5000, changedAt: 5000 };
  const counts = [ms - 1, ms].map(after => after < 0 || !doesNothing(press(second, 5000 + after), before));
  expect(counts).toEqual([!ms, true]);
});

/** Read once more, half a second after the first time. */
const again: Code = { ...byHand, text: 'A-1', at: 1500 };

/** What books as soon as it is pressed, and a question. */
const [books, asks] = ['', 'answer'].map(mark => {
  // The button stands inside the dialog because the selectors also match what lies within.
  // "answer" shortens the wait behind a touch, but not behind a label.
  const target = document.createElement('button');
  const dialog = document.createElement('div');
  dialog.append(target);
  dialog.setAttribute('acts-at-once', mark);
  return (rest?: object) => key('Enter', { target, ...rest });
});

// The limits count from the first press at 1000. A touch whose screen comes at 3000 blocks until
// 5000, hence 4000; a question only until 3500, hence 2500.
it.each<[string, first: Given, since: Partial<Press>, second: Given, ms: number]>([
  ['a label', scan('A-1'), {}, books(), 2000],
  ['a label, though it asks him something', scan('A-1'), {}, asks(), 2000],
  ['a label that is read twice', scan('A-1'), {}, books({ typedBefore: again }), 2500],
  [
    'its second reading, as behind the first',
    scan('A-1'),
    { enteredAt: 1400 },
    books({ typedBefore: again }),
    2500,
  ],
  ['an Enter for the label', scan('A-1'), { enteredAt: 1600 }, books(), 0],
  [
    'an Enter for the label, as the screen comes late',
    scan('A-1'),
    { enteredAt: 1600, screenAt: 3000 },
    books(),
    2500,
  ],
  ['an Enter', enter, {}, books(), 0],
  ['what he has typed since', scan('A-1'), {}, books({ typedBefore: typed }), 0],
  ['a touch, once it has brought another screen', tap(100), { screenAt: 3000 }, books(), 4000],
  ['a touch that has brought none', tap(100), {}, books(), 0],
  ['an Enter during the work for a touch', tap(100), { enteredAt: 1600, screenAt: 3000 }, books(), 2500],
  ['a touch that asks him something', tap(100), { screenAt: 3000 }, asks(), 2500],
])('an Enter behind %s confirms nothing for a while', (_, first, since, second, ms) => {
  // A scan starts at 700 so that its Enter falls at 1000, like the other first presses.
  const before = { ...press(first, first.scanned ? 700 : 1000), ...since, shownAt: since.screenAt };
  const isBlind = [ms - 1, Math.max(ms, 700)].map(after =>
    isUnseen(press(second, 1000 + after, before), before),
  );
  expect(isBlind).toEqual([!!ms, false]);
});

/** For how many milliseconds the second press does nothing: on the same screen, and on one that the first has brought. */
it.each<[string, Given, Given, number, number]>([
  ['a code after itself', scan('A-1'), scan('A-1'), 500, 500],
  ['another code', scan('A-1'), scan('A-2'), 0, 0],
  ['Enter after a scan', scan('A-1'), enter, 500, 500],
  ['Enter after Enter', enter, enter, 100, 500],
  ['Enter after the one by hand for a label', enter, key('Enter', { typedBefore: byHand }), 500, 500],
  ['Enter after what was typed since', enter, key('Enter', { typedBefore: typed }), 0, 0],
  ['a scan after Enter', enter, scan('A-1'), 0, 0],
  ['Enter on another row', key('ArrowDown'), enter, 0, 0],
  ['the next row', key('ArrowDown'), key('ArrowDown'), 0, 0],
  ['a blank after a blank', blank, blank, 100, 500],
  ['a blank in the field after a list', blank, key(' ', { target: field }), 500, 500],
  ['the key of the device after itself', back, back, 100, 500],
  ['Enter after the key of the device', back, enter, 0, 0],
  ['a tap on the same spot', tap(100), tap(110), 0, 500],
  ['a tap where something else lies now', tap(100, document.head), tap(110), 500, 500],
  ['a tap after one that has brought the cursor', tap(100, field), tap(110), 500, 500],
  ['a tap elsewhere', tap(100), tap(200), 0, 0],
])('%s', (_, first, second, onSameScreen, onNewScreen) => {
  // For the field both elements agree, so only the cursor, which stood elsewhere, can tell that
  // the tap has changed things.
  document.elementFromPoint = () => (first.target === field ? field : document.body);
  const before = press(first, 1000);
  const counts = (since: number, ms: number) =>
    [ms - 1, ms].map(after => after < 0 || !doesNothing(press(second, since + after, before), before));
  expect(counts(before.event.timeStamp, onSameScreen)).toEqual([!onSameScreen, true]);
  // `counts` reads this same object, so the check on the same screen must come first. From here on
  // limits are at least 500 ms: a second Enter goes from 100 to 500.
  before.screenAt = 5000;
  expect(counts(5000, onNewScreen)).toEqual([!onNewScreen, true]);
});
