/*
 * Drives the gate with DOM events on a clock of its own and checks what still reaches the page.
 * The helper `send` moves `now` on, stamps the event and dispatches it. The gate judges it on the
 * window in the capture phase, and whatever it lets through to the field lands in `heard`. Event
 * times come from `now` and timers from Vitest, so a case in which a pause must be noticed moves
 * both. `type` and `insert` also play the browser's part and write the text, since made-up events
 * change no field.
 */
import { TestBed } from '@angular/core/testing';
import { draw } from '@testing/page-screen';
import { Cursor } from './cursor';
import { InputGate, type LetsThrough } from './input-gate';
import { SCAN_MS, Scans } from './scans';
import { listOfCodes } from '../texts/unbroken';

let gate: InputGate;
let field: HTMLInputElement;
/**
 * Each entry is the event's type and its key, such as 'keydown A'. A tap has no key, so it leaves
 * just 'click'. `beforeinput` is not recorded.
 */
let heard: string[];
/** When the latest key or finger went down. */
let now: number;
/** How much later a busy page hears of it. */
let lag: number;
/** Whether a message still stands. */
let isThere: boolean;

beforeEach(() => {
  now = 1000;
  lag = 0;
  heard = [];
  field = document.body.appendChild(document.createElement('input'));
  for (const type of ['keydown', 'keyup', 'input', 'pointerdown', 'click'])
    field.addEventListener(type, event => heard.push([type, (event as KeyboardEvent).key].join(' ').trim()));
  document.elementFromPoint = () => field;
  // Creating the gate adds its listeners to the window. They capture, so they judge an event
  // before the field's listeners hear of it, although those were added first.
  gate = TestBed.inject(InputGate);
  // It follows the scans.
  TestBed.inject(Cursor);
  field.focus();
});

afterEach(() => field.remove());

/**
 * Does nothing at first, so that the first `close` has something to call.
 */
let open = (): void => undefined;
function close(letsThrough: LetsThrough): void {
  // Releases the hold before it is replaced. The gate is open only for what every hold lets
  // through, so a hold whose release function was overwritten would keep it closed.
  open();
  open = gate.close(letsThrough);
}

/** Sends an event to the field; false when its default was prevented. Text bears the time at which it is handled. */
function send(event: Event, after = 100, target: Element = field): boolean {
  now += after;
  // `timeStamp` is read-only on an event, so an own property has to cover it. With `now` at 1100
  // and a lag of 80, a key bears 1100 and its text 1180.
  Object.defineProperty(event, 'timeStamp', { value: event instanceof InputEvent ? now + lag : now });
  // The result says something only for events that are cancelable, as those of `key` and `tap`
  // are. The text events here are not, so they return true even where the gate has stopped them.
  return target.dispatchEvent(event);
}
const key = (type: 'keydown' | 'keyup', name: string, chord: KeyboardEventInit = {}) =>
  new KeyboardEvent(type, { key: name, bubbles: true, cancelable: true, ...chord });
/**
 * A click with a `detail` of 0 counts as the terminal's own and passes unjudged. The 1 makes it
 * the tap of a finger.
 */
const tap = (type: 'pointerdown' | 'click') =>
  new MouseEvent(type, { bubbles: true, cancelable: true, detail: 1 });

it('keeps keys and taps from the page while the terminal works', () => {
  close(() => false);
  expect(send(key('keydown', 'Enter'))).toBe(false);
  // The field keeps its focus only if the press does nothing.
  expect(send(tap('pointerdown'))).toBe(false);
  expect(heard).toEqual([]);
  open();
  expect(send(key('keydown', 'A'))).toBe(true);
  expect(heard).toEqual(['keydown A']);
});

it('lets through what opened above, and what the terminal itself does', () => {
  close(target => target === field);
  send(key('keydown', 'A'));
  // Replaces the first hold, so now nothing is let through. The click that follows still arrives,
  // because `field.click()` carries no `detail`.
  close(() => false);
  field.click();
  expect(heard).toEqual(['keydown A', 'click']);
});

it('drops the release of a key or finger that went down too early', () => {
  close(() => false);
  send(key('keydown', 'Enter'));
  send(tap('pointerdown'));
  open();
  // The gate has remembered false for this key while it was closed, and goes by that for the
  // release even though it is open again. Only a new press overwrites the entry, as the second tap
  // below does.
  send(key('keyup', 'Enter'));
  send(tap('click'));
  expect(heard).toEqual([]);
  send(tap('pointerdown'));
  send(tap('click'));
  expect(heard).toEqual(['pointerdown', 'click']);
});

it('keeps a bouncing finger from what lay under the button it has pressed away', () => {
  const button = document.body.appendChild(document.createElement('button'));
  send(tap('pointerdown'), 0, button);
  button.remove();
  // With the button pressed at 1000, this press comes at 1005, its click at 1010 and the next
  // press at 1110. All three are refused. The one at 1510 arrives. A refused press does not become
  // the latest one, so the distance is still measured from the button.
  send(tap('pointerdown'), 5);
  send(tap('click'), 5);
  send(tap('pointerdown'), 100);
  expect(heard).toEqual([]);
  send(tap('pointerdown'), 400);
  expect(heard).toEqual(['pointerdown']);
});

it('takes a scan whole or not at all', () => {
  close(() => false);
  send(key('keydown', 'A'));
  open();
  // The A was refused at 1100, and these two follow at 1105 and 1110, too close to be anything but
  // the same scan. B comes 300 ms after them and counts by itself.
  send(key('keydown', '7'), 5);
  send(key('keydown', 'Enter'), 5);
  expect(heard).toEqual([]);
  send(key('keydown', 'B'), 300);
  expect(heard).toEqual(['keydown B']);
});

/** What a browser does for a key that was let through. What is selected goes. */
function type(text: string, drops = /^$/, target: Element = field): void {
  // The default of `drops` matches only an empty string, so it drops nothing. Keys are 5 ms apart,
  // the pace of a scanner, while the text and the release bear no further delay.
  for (const sign of text) {
    const types = send(key('keydown', sign === '\n' ? 'Enter' : sign), 5, target);
    // No text follows a key that was refused, an Enter, or a key on anything but the field. None
    // of them sends a release either.
    if (!types || sign === '\n' || target !== field) continue;
    send(new InputEvent('beforeinput', { data: sign, bubbles: true }), 0);
    field.setRangeText(sign.replace(drops, ''), field.selectionStart!, field.selectionEnd!, 'end');
    send(new InputEvent('input', { data: sign, bubbles: true }), 0);
    send(key('keyup', sign), 0);
  }
}

it.each([
  ['types on', 300, ['2', '3'], 'OLD', []],
  ['types on after an Enter', 300, ['\n', '2'], 'OLD', []],
  ['begins again', 500, ['1', '2'], '12', []],
  ['scans', 150, ['A2'], 'OLD', ['1A2']],
  ['scans once more', 150, ['A2\n', 'A2\n'], 'A2', ['1A2']],
])(
  'whoever %s after a key that did nothing enters all of it, or is told',
  (_, ms, strokes, entered, told) => {
    vi.useFakeTimers();
    const lost: string[] = [];
    TestBed.inject(Scans).lost.subscribe(text => lost.push(text));
    field.value = 'OLD';
    field.select();
    close(() => false);
    type('1');
    open();
    for (const text of strokes) {
      // `type` adds 5 ms before its first key, so the gap comes to exactly `ms`: 295 + 5 = 300.
      now += ms - 5;
      type(text);
      vi.advanceTimersByTime(SCAN_MS);
    }
    // At 150 ms the refused 1 and the A2 behind it are one code, so OLD stays and 1A2 is told as
    // lost. At 500 ms the 2 is a new beginning: 1 replaces the selected OLD, and 2 goes behind it.
    expect([field.value, lost]).toEqual([entered, told]);
  },
);

it('tells of a scan that nothing has taken, but not of a label that is read twice', () => {
  vi.useFakeTimers();
  const button = document.body.appendChild(document.createElement('button'));
  onTestFinished(() => button.remove());
  const lost: string[] = [];
  TestBed.inject(Scans).lost.subscribe(text => lost.push(text));
  const scan = (text: string, target: Element = field) => {
    now += 200;
    type(text, undefined, target);
    vi.advanceTimersByTime(SCAN_MS);
  };
  scan('A1\n');
  // While the gate is closed, A1 is refused without a word, since it only repeats the label that
  // stands there. B2 is refused as well but is told. The button takes no text, so C3 and D4 are
  // told too, D4 without any Enter, once the pause has passed.
  close(() => false);
  scan('A1\n');
  scan('B2\n');
  open();
  button.focus();
  scan('C3\n', button);
  scan('D4', button);
  expect([field.value, lost]).toEqual(['A1', ['B2', 'C3', 'D4']]);
});

it('lets no Enter confirm what a scan with two of them has just brought', () => {
  type('A1\n\n');
  for (const after of [200, 600]) send(key('keydown', 'Enter'), after);
  // Four Enters are sent, two by the scanner and two by hand, and two arrive.
  expect(heard.filter(event => event === 'keydown Enter')).toHaveLength(2);
});

it.each<[string, () => unknown, 'answers' | 'counts']>([
  ['after nothing else', () => undefined, 'answers'],
  ['after a label that was read again', () => type('L1\n'), 'answers'],
  ['after a key', () => send(key('keydown', 'ArrowDown')), 'counts'],
  ['after a tap', () => send(tap('pointerdown')), 'counts'],
  ['after Back', () => gate.takesBack(), 'counts'],
  ['after a character', () => type('5'), 'counts'],
  ['after a scan', () => type('A1\n'), 'counts'],
  ['once the message has gone', () => (isThere = false), 'counts'],
])('an Enter %s %s', (_, goOn, outcome) => {
  // A busy page hears of it late, but asks how things were as the key went down.
  vi.spyOn(performance, 'now').mockImplementation(() => now + 700);
  isThere = true;
  type('L1\n');
  // The gate has to pass the time stamp of the key, which equals `now`. `performance.now()` is 700
  // ms ahead here and would make the answer false. The answer hangs on the latest press, so a key,
  // a tap or Back that counts puts it aside, while a label that is read again is refused and
  // leaves it in place.
  gate.noteMessage(at => isThere && at === now);
  goOn();
  heard = [];
  // Held down, or struck twice, it does no more.
  for (const after of [600, 50]) send(key('keydown', 'Enter'), after);
  // The second Enter comes 50 ms behind the first and is refused in either case. So one Enter is
  // heard where it counts, and none where it answers the message.
  expect(heard).toEqual(outcome === 'counts' ? ['keydown Enter'] : []);
});

describe('a button that books', () => {
  let books: HTMLElement;

  beforeEach(() => {
    books = document.body.appendChild(document.createElement('button'));
    books.setAttribute('acts-at-once', '');
    type('A1\n');
    books.focus();
  });

  afterEach(() => books.remove());

  // Pauses add up. 700, 80 and 600 mean Enters at 700, 780 and 1380 ms after the label. The first
  // is taken as meant for the label, the second as its bounce, and the third arrives.
  const press = (...pauses: number[]) => pauses.map(after => send(key('keydown', 'Enter'), after, books));

  it.each([
    ['that he presses for his label, though it bounces', [700, 80, 600], [false, false, true]],
    ['that comes behind both of his scanner', [5, 900, 600], [false, false, true]],
    ['behind one that came before he could see anything', [350, 700], [false, true]],
    ['that comes too late to be for the label', [2000], [true]],
  ])('answers an Enter %s', (_, pauses, arrives) => {
    expect(press(...pauses)).toEqual(arrives);
  });

  it('answers the one behind a number whose keys a finger has struck together', () => {
    vi.useFakeTimers();
    // Moves far enough from the A1 of the setup that its label has no say in what follows.
    now += 2000;
    field.focus();
    type('12');
    vi.advanceTimersByTime(SCAN_MS);
    // The Enter comes 155 ms after the 2, which marks it as struck by hand. So the number has had
    // its Enter already, and the first one on the button arrives, where 700 ms after a scanned
    // label it would be refused.
    now += 150;
    type('\n');
    books.focus();
    expect(press(700)).toEqual([true]);
  });

  it('answers the second one also where the terminal was at work for the first', () => {
    close(() => false);
    // The closed gate refuses this Enter, yet it still counts as the one for the label. Otherwise
    // the next one would be refused in its place.
    press(700);
    open();
    expect(press(700)).toEqual([true]);
  });
});

it('takes back the head of a scan that the work has cut off', () => {
  field.value = 'OLD';
  type('NE');
  // The field reads OLDNE by now. Closing takes back a code that is still arriving unless its
  // field stays usable, so the head must not wait for a next key to be removed. The W is then
  // refused.
  close(() => false);
  type('W');
  expect(field.value).toBe('OLD');
});

it.each([
  ['Enter', () => send(key('keydown', 'Enter'), 5)],
  ['a tap', () => send(tap('pointerdown'))],
])('a scan that is refused on a button leaves alone what was entered before %s', (_, goOn) => {
  const button = document.body.appendChild(document.createElement('button'));
  onTestFinished(() => button.remove());
  type('L1');
  goOn();
  button.focus();
  now += 1000;
  // These keys are refused on the button. Taking their code back must not reach into the field,
  // where L1 belongs to an earlier code that Enter or the tap has ended.
  for (const name of ['H', 'B', 'Enter']) send(key('keydown', name), 5, button);
  expect(field.value).toBe('L1');
});

it('chooses no row for half a second after the rows have changed, whatever was pressed since', () => {
  // `noteNewScreen` stamps its time with `performance.now()`, while events bear `now`. Both have
  // to run on one clock for the distance between them to mean anything.
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  const table = document.body.appendChild(document.createElement('table'));
  onTestFinished(() => table.remove());
  const row = table.createTBody().insertRow();
  row.tabIndex = 0;
  row.focus();
  const press = (name: string, after: number) => send(key('keydown', name), after, row);
  press('Enter', 1000);
  gate.noteNewScreen(true);
  // Counted from the change, the arrow comes at 100 ms, the first Enter at 400 and the second at
  // 1000. The arrow becomes the latest press, but the time of the change is copied over to it, so
  // it does not make the early Enter count.
  const arrives = [press('ArrowDown', 100), press('Enter', 300), press('Enter', 600)];
  expect(arrives).toEqual([true, false, true]);
});

it('chooses no row that has slid under the finger', () => {
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  const table = document.body.appendChild(document.createElement('table'));
  onTestFinished(() => table.remove());
  const row = table.createTBody().insertRow();
  const touch = (goOn?: () => void) => {
    send(tap('pointerdown'), 1000, row);
    // The change is noted on the very press object that the gate keeps for the finger. That is how
    // the click learns that its row may have moved since the finger went down.
    goOn?.();
    return send(tap('click'), 100, row);
  };
  expect([touch(), touch(() => gate.noteNewScreen(true)), touch()]).toEqual([true, false, true]);
});

it('refuses the rest of a scan whose field has started afresh between two of its keys', () => {
  type('1');
  close(() => false);
  // The page clears the field while the scan is interrupted. Without the refusal, 23 would stand
  // there as if it were a whole code, though its 1 is gone.
  field.value = '';
  open();
  type('23');
  expect([send(key('keydown', 'Enter'), 5), field.value]).toEqual([false, '']);
});

it('lets a page catch a scan for its field that began beside it', () => {
  const page = document.body.appendChild(document.createElement('div'));
  page.setAttribute('work-page', '');
  page.append(field);
  onTestFinished(() => page.remove());
  // Moving the focused field into another parent has taken its focus away. The scan therefore
  // begins on the body, as the case needs.
  expect(document.activeElement).toBe(document.body);
  send(key('keydown', 'N'), 100, document.body);
  // By now the focus has to be in the field, so the text goes to whatever is focused. `heard`
  // lacks the N because its key went down on the body, and `beforeinput` is not recorded.
  send(new InputEvent('beforeinput', { data: 'N', bubbles: true }), 0, document.activeElement!);
  send(key('keydown', '7'), 5);
  expect(heard).toEqual(['keydown 7']);
});

it('refuses the rest of a scan whose beginning went to the page before', () => {
  const old = document.body.appendChild(document.createElement('input'));
  old.focus();
  for (const name of ['L', 'P']) send(key('keydown', name), 5, old);
  old.remove();
  // The N comes 5 ms after the P, so the scan goes on, although its first field has left the page.
  // N7 alone would be taken for a code. After 600 ms the A begins something new.
  for (const name of ['N', '7', 'Enter']) send(key('keydown', name), 5);
  expect(heard).toEqual([]);
  for (const name of ['A', 'Enter']) send(key('keydown', name), 600);
  expect(heard).toEqual(['keydown A', 'keydown Enter']);
});

it('lets no key of a scan press a button, and no release that comes from elsewhere', () => {
  const button = document.body.appendChild(document.createElement('button'));
  onTestFinished(() => button.remove());
  const pressed: string[] = [];
  for (const type of ['keydown', 'keyup'])
    button.addEventListener(type, event => pressed.push(`${type} ${(event as KeyboardEvent).key}`));
  button.focus();
  for (const name of ['T', ' ', '7', 'Enter']) send(key('keydown', name), 5, button);
  expect(pressed).toEqual(['keydown T']);
  // This Enter goes down on the field and is released on the button. The gate compares the two
  // targets and drops the release, which would otherwise reach a button that was never pressed.
  send(key('keydown', 'Enter'), 300);
  send(key('keyup', 'Enter'), 20, button);
  expect(pressed).toEqual(['keydown T']);
  send(key('keydown', 'Enter'), 300, button);
  expect(pressed).toEqual(['keydown T', 'keydown Enter']);
});

it.each(['Process', 'Enter'])('an Enter that ends a composition, sent as "%s", submits nothing', name => {
  // The gate files a key under its `code` and uses `key` only where that is empty. So the release
  // finds the entry of its press even when that was sent as "Process".
  const press = { key: name, code: 'Enter', isComposing: true, bubbles: true };
  send(new KeyboardEvent('keydown', press));
  send(new KeyboardEvent('keyup', { ...press, key: 'Enter', isComposing: false }));
  expect(heard).toEqual([]);
});

it('leaves the cursor at the list from which a second reading has gone on to a field', async () => {
  const list = document.body.appendChild(document.createElement('button'));
  onTestFinished(() => list.remove());
  TestBed.inject(Cursor).passScansOn(list, () => field);
  const scan = (start: Element) => {
    send(key('keydown', '7'), 100, start);
    expect(document.activeElement).toBe(field);
    for (const name of ['beforeinput', 'input']) send(new InputEvent(name, { data: '7', bubbles: true }), 0);
    return send(key('keydown', 'Enter'), 5);
  };
  expect(scan(field)).toBe(true);
  list.focus();
  // The second 7 repeats the reading that the field has just had, so its Enter is refused. The
  // focus, which the key had moved to the field, goes back to the list.
  expect(scan(list)).toBe(false);
  await vi.waitFor(() => {
    draw();
    expect(document.activeElement).toBe(list);
  });
});

it('leaves the cursor where it is when a tap meets nothing', () => {
  const mouseDown = () => new MouseEvent('mousedown', { bubbles: true, cancelable: true });
  expect([field, document.body].map(target => target.dispatchEvent(mouseDown()))).toEqual([true, false]);
});

it('hears taps after a key that only the browser has made, filling in a login', () => {
  // This is a plain `Event`, not a `UIEvent`, so the gate lets it pass as something no hand has
  // made and keeps no entry for it that could affect the taps.
  field.dispatchEvent(new Event('keydown', { bubbles: true }));
  expect([send(tap('pointerdown')), send(tap('click'))]).toEqual([true, true]);
});

describe.each([
  ['quiet', 0],
  ['busy', 80],
])('on a %s page', (_, late) => {
  const enter = () => send(key('keydown', 'Enter'), 5);
  beforeEach(() => void (lag = late));

  it.each([
    ['with keys', (code: string) => type(code)],
    ['into a quantity, which drops its letters', (code: string) => type(code, /[A-Z]/)],
    [
      'without keys',
      (code: string) => {
        send(new InputEvent('beforeinput', { data: code, bubbles: true }), 100);
        field.value = code;
        // Widens the gap between announcing the text and entering it. On the busy page the three
        // scans are stamped 80 and 160 ms late, then 160 and 320, then 320 and 640. On the quiet
        // page the lag stays 0.
        lag *= 2;
        send(new InputEvent('input', { data: code, bubbles: true }), 0);
      },
    ],
  ])('a code that is scanned again, %s, leaves the next field as it was', (_, scan) => {
    scan('A-01');
    expect(enter()).toBe(true);
    // The cursor has just come, and nothing is selected yet.
    field.value = 'OFFERED';
    now += 100;
    scan('A-01');
    let told = '';
    // Added only after the second scan has been typed, so it hears the `input` event that comes
    // with taking the code back. The page must learn that OFFERED stands there again, or it would
    // keep the refused code.
    field.addEventListener('input', () => (told = field.value), { once: true });
    expect([enter(), told, field.value]).toEqual([false, 'OFFERED', 'OFFERED']);
    expect([field.selectionStart, field.selectionEnd]).toEqual([0, 7]);
    scan('A-02');
    // Only the last three characters are compared, because the quantity drops the A and holds -02
    // where the other fields hold A-02.
    expect([enter(), field.value.slice(-3)]).toEqual([true, '-02']);
  });

  it('a scan that the work has cut off leaves nothing', () => {
    type('R1');
    close(() => false);
    open();
    type('001');
    expect([enter(), field.value]).toEqual([false, '']);
  });
});

/** What a scanner does that brings its code as one text. */
function insert(text: string): void {
  const data = text.replace('\n', '');
  send(new InputEvent('beforeinput', { data, bubbles: true }), 5);
  field.setRangeText(data, field.selectionStart!, field.selectionEnd!, 'end');
  send(new InputEvent('input', { data, bubbles: true }), 0);
  // The Enter is no part of the inserted text. It follows as a key of its own, 5 ms later.
  if (text !== data) send(key('keydown', 'Enter'), 5);
}

describe.each<[string, string, (text: string) => void]>([
  ['with its Enter', '\n', type],
  ['with a pause', '', type],
  ['with its Enter, and comes at once', '\n', insert],
])('a label that ends %s', (_, end, bring) => {
  let lost: string[];
  beforeEach(() => {
    vi.useFakeTimers();
    lost = [];
    const scans = TestBed.inject(Scans);
    scans.lost.subscribe(text => lost.push(text));
    // A reader returns undefined for a text that the field takes, and a function for one that it
    // refuses.
    scans.readWith(field, () => undefined);
  });

  /** A finger types a single character. */
  const stroke = (text: string, ms: number) => {
    now += ms;
    vi.advanceTimersByTime(ms);
    (text.length > 1 ? bring : type)(text);
    // Only the timers go on here, so the pause behind the text is noticed without adding to the
    // distance of the next stroke. That distance is `ms` plus the 5 that `type` or `insert` adds.
    vi.advanceTimersByTime(SCAN_MS);
  };

  it.each<[string, string, number, string, string]>([
    ['takes the place of a key that a glove has touched', '1', 300, 'LPN-B', 'LPN-B'],
    ['takes the place of the wrong one', `LPN-A${end}`, 300, 'LPN-B', 'LPN-B'],
    ['takes the place of a short one', `L13${end}`, 300, 'L14', 'L14'],
    ['stands there once when it is read twice', `LOT8${end}`, 600, 'LOT8', 'LOT8'],
    ['stays whole when its scanner stumbles', 'LPN', 180, '-B-07', 'LPN-B-07'],
    ['is not what a quick finger types', '7', 300, '12', '712'],
  ])('%s', (_, before, ms, text, stands) => {
    stroke(before, 1000);
    stroke(text + end, ms);
    expect([field.value, lost]).toEqual([stands, []]);
  });

  it.each([60, 290])('is not taken %i ms after a key that may belong to it, but the next time', ms => {
    field.value = 'OLD';
    field.select();
    stroke('1', 1000);
    // The gap is exactly 60 or 290 ms, so the 1 may belong to the label. Both are taken back, OLD
    // returns and 1LPN-B is told. In the table above, the same 1 stands 305 ms ahead and simply
    // gives way.
    stroke(`LPN-B${end}`, ms - 5);
    vi.advanceTimersByTime(SCAN_MS);
    expect([field.value, lost]).toEqual(['OLD', ['1LPN-B']]);
    stroke(`LPN-B${end}`, 1000);
    expect([field.value, lost.length]).toEqual(['LPN-B', 1]);
  });

  it('is not taken when its scanner has stopped on the way', () => {
    type('LP');
    vi.advanceTimersByTime(SCAN_MS);
    stroke(`N-B${end}`, 400);
    vi.advanceTimersByTime(SCAN_MS);
    expect([field.value, lost]).toEqual(['', ['N-B']]);
  });

  it.each([160, 250])('stands there once when it is read again %i ms later', ms => {
    for (let readings = 0; readings < 2; readings++) stroke(`LPN-B${end}`, ms);
    expect([field.value, lost]).toEqual(['LPN-B', []]);
  });

  it.each<[string, number, () => unknown]>([
    ['a key was deleted', 150, () => send(new InputEvent('input', { bubbles: true }))],
    ['the keyboard has suggested a word', 1000, () => insert('Cold ')],
  ])('is taken at once after %s', (_, ms, goBefore) => {
    goBefore();
    vi.advanceTimersByTime(SCAN_MS);
    stroke(`LPN-B${end}`, ms);
    expect([field.value, lost]).toEqual(['LPN-B', []]);
  });

  it('leaves the field as it was where that does not take it', () => {
    TestBed.inject(Scans).readWith(field, text => (text === 'LPN-B' ? () => undefined : undefined));
    stroke('1', 1000);
    stroke(`LPN-B${end}`, 1000);
    expect(field.value).toBe('1');
  });

  it.each([
    ['takes the Enter by hand along', 1000, 1],
    ['is done with two seconds later', 2500, 2],
  ])('%s where it is not taken', (_, ms, counts) => {
    TestBed.inject(Scans).readWith(field, () => () => undefined);
    stroke(`LPN-B${end}`, 1000);
    heard = [];
    for (let presses = 0; presses < 2; presses++) send(key('keydown', 'Enter'), ms);
    // A label that brings its own Enter leaves both presses to the operator. Without one, an Enter
    // 1000 ms later still belongs to the refused label and is swallowed, so one is heard. After
    // 2500 ms both are.
    expect(heard).toHaveLength(end ? 2 : counts);
  });

  it('that is not taken leaves the next Enter to the message about that', () => {
    TestBed.inject(Scans).readWith(field, () => () => undefined);
    stroke(`LPN-B${end}`, 1000);
    // Says once that the message is there, and returns undefined from then on. The Enter that
    // answers is not taken as a press, so the gate asks again at the second one, which then
    // arrives.
    const answer = vi.fn().mockReturnValueOnce(true);
    gate.noteMessage(answer);
    heard = [];
    for (const counts of [0, 1]) {
      send(key('keydown', 'Enter'), 1000);
      expect([answer.mock.calls.length, heard.length]).toEqual([counts + 1, counts]);
    }
  });

  it.each<[string, number, () => unknown]>([
    ['an Enter', 1000, () => send(key('keydown', 'Enter'))],
    ['another key', 1000, () => send(key('keydown', 'ArrowDown'))],
    ['a tap', 1000, () => send(tap('pointerdown'))],
    ['a tap that meets its last key', 0, () => send(tap('pointerdown'), 10)],
  ])('is whole when %s follows by hand, and confirms nothing where it is not taken', (_, ms, goOn) => {
    // Refuses the text only once it is whole. The label therefore stands in the field until the
    // next press ends it, and that press must not confirm it before it is taken back.
    TestBed.inject(Scans).readWith(field, (text, isWhole) => (isWhole ? () => undefined : undefined));
    now += 1000;
    bring(`A1-07${end}`);
    vi.advanceTimersByTime(ms);
    now += ms;
    heard = [];
    goOn();
    vi.advanceTimersByTime(2 * SCAN_MS);
    expect([field.value, lost]).toEqual(['', ['A1-07']]);
    // The one event heard is the `input` with which the field is emptied. The Enter, key or tap
    // itself does not arrive.
    if (!end && ms) expect(heard).toEqual(['input']);
  });

  it('is the same reading for two seconds on a form that comes again for the rest', () => {
    vi.spyOn(performance, 'now').mockImplementation(() => now);
    stroke(`A-01${end}`, 1000);
    if (!end) send(key('keydown', 'Enter'), 600);
    gate.noteNewScreen(true);
    const read = (ms: number) => {
      field.value = '';
      stroke(`A-01${end}`, ms);
      return field.value;
    };
    // The readings run in this order. The first comes within the two seconds and leaves the field
    // empty, while the second, 1000 ms further on, counts as new.
    expect([read(1500), read(1000)]).toEqual(['', 'A-01']);
  });

  it('is neither a suggested word nor a key that is held down', () => {
    const write = (data: string, ms: number) => {
      now += ms - 5;
      insert(data);
      vi.advanceTimersByTime(ms);
    };
    for (const word of ['Cold ', 'store ']) write(word, 400);
    stroke('1', 400);
    for (let repeats = 0; repeats < 5; repeats++) write('0', 30);
    // Where `end` is empty this types nothing and only lets time pass. The 1 and five repeated
    // zeros, 30 ms apart, stay as 100000 behind the words.
    stroke(end, 400);
    expect(field.value).toBe('Cold store 100000');
  });
});

describe('what is pressed between two parts of a label', () => {
  /** Gives what stands in the field, and what it was asked to take. */
  function read(names: string[], chord: KeyboardEventInit, ms: number): string[] {
    vi.useFakeTimers();
    const judged: string[] = [];
    TestBed.inject(Scans).readWith(field, text => void judged.push(text));
    type('7');
    for (const name of names) {
      vi.advanceTimersByTime(ms);
      send(key('keydown', name, chord), ms);
    }
    vi.advanceTimersByTime(ms);
    now += ms;
    type('SER-9\n');
    // The set leaves out repeated judgements. `['7SER-9', '7SER-9']` thus means that no other text
    // was ever judged, neither the 7 nor SER-9 alone.
    return [field.value, ...new Set(judged)];
  }

  it.each<[string, string[], KeyboardEventInit]>([
    ['F8', ['F8'], {}],
    ['Ctrl+]', ['Control', ']'], { ctrlKey: true }],
    ['Alt and 029', ['Alt', '0', '2', '9'], { altKey: true }],
    ['the same on a keypad without numbers', ['Alt', 'Insert', 'ArrowDown', 'PageUp'], { altKey: true }],
    ['a character that no field takes', ['\x1d'], {}],
  ])('is no part of it, and does not end it: %s', (_, names, chord) => {
    expect(read(names, chord, 25)).toEqual(['7SER-9', '7SER-9']);
  });

  it.each([
    ...['Tab', 'Escape', 'Backspace', 'Delete', 'Insert', 'Home', 'End', 'PageUp', 'ArrowLeft'],
    ...['Ctrl+a', 'Ctrl+v', 'Ctrl+x', 'Ctrl+Y', 'Ctrl+z', 'Cmd+v'],
  ])('ends it where a field answers that: %s', keys => {
    // Reversing puts the key first, so 'Ctrl+a' gives 'a' and 'Ctrl', while 'Tab' leaves `held`
    // undefined and no modifier is set.
    const [name, held] = keys.split('+').reverse();
    const chord = { ctrlKey: held === 'Ctrl', metaKey: held === 'Cmd' };
    expect(read([name], chord, 15).at(-1)).toBe('SER-9');
  });
});

it.each(['F9', 'Unidentified'])(
  'a label begins behind a trigger that sends %s, and joins none before it',
  name => {
    vi.useFakeTimers();
    vi.spyOn(performance, 'now').mockImplementation(() => now);
    type('LPN-A');
    vi.advanceTimersByTime(1000);
    send(key('keydown', name), 1000);
    send(key('keyup', name), 20);
    type('LPN-B');
    vi.advanceTimersByTime(SCAN_MS);
    expect(field.value).toBe('LPN-B');
  },
);

it('a code that repeats itself stays whole when its scanner stumbles', () => {
  type('121');
  // The halves are alike and 155 ms apart, so the second could pass for another reading of the
  // first. Nothing may be dropped here.
  now += 150;
  type('121\n');
  expect(field.value).toBe('121121');
});

describe('a label on a page that has no time to notice its pauses', () => {
  beforeEach(() => void vi.spyOn(performance, 'now').mockImplementation(() => now));

  it('is taken back whole', () => {
    // Takes digits only. Judged alone, 0012 would pass and stay, so the empty field shows that it
    // was judged together with the A- from before the pause.
    TestBed.inject(Scans).readWith(field, text => (/^\d+$/.test(text) ? undefined : () => undefined));
    type('A-');
    now += 150;
    type('0012\n');
    expect(field.value).toBe('');
  });

  it('stands there whole, though its scanner has waited for the page', () => {
    // Moves the clock on by 400 ms while the page handles the N. The next key is stamped 405 ms
    // after it, a gap that the page has caused and not the scanner.
    field.addEventListener('input', () => (now += field.value === 'LPN' ? 400 : 0));
    type('LPN-B-07\n');
    expect(field.value).toBe('LPN-B-07');
  });
});

it('a finger types on while the page is busy', () => {
  vi.spyOn(performance, 'now').mockImplementation(() => now + lag);
  // Refuses 12, so if the page's delay made the finger look like a scanner, the number would be
  // taken back halfway. The keys are 100 ms apart, with their text 36 ms late and their releases
  // 22.
  TestBed.inject(Scans).readWith(field, text => (text === '12' ? () => undefined : undefined));
  for (const sign of '125') {
    lag = 0;
    send(key('keydown', sign), 60);
    lag = 36;
    send(new InputEvent('beforeinput', { data: sign, bubbles: true }), 0);
    field.value += sign;
    send(new InputEvent('input', { data: sign, bubbles: true }), 0);
    lag = 22;
    send(key('keyup', sign), 40);
  }
  expect(field.value).toBe('125');
});

describe('a blank', () => {
  let button: HTMLButtonElement;
  let presses: number;
  const blank = (after: number, target: Element = button) => send(key('keydown', ' '), after, target);

  beforeEach(() => {
    vi.useFakeTimers();
    presses = 0;
    button = document.body.appendChild(document.createElement('button'));
    button.addEventListener('click', () => presses++);
    button.focus();
  });

  afterEach(() => button.remove());

  it('presses a button, once', () => {
    for (const after of [100, 30, 30]) blank(after);
    vi.advanceTimersByTime(50);
    expect(presses).toBe(1);
  });

  it('presses before the next key is heard, however busy the page', () => {
    blank(100);
    // The timers stand still here. The gate compares the time stamps, finds the blank 60 ms old
    // and presses the button before it judges the arrow.
    send(key('keydown', 'ArrowDown'), 60, button);
    expect(presses).toBe(1);
  });

  it('presses nothing at the beginning of a scan', () => {
    blank(100);
    // A key that is taken while a blank is held drops the blank, so the timer that was set for it
    // no longer finds it.
    for (const name of ['A', '1', 'Enter']) send(key('keydown', name), 5, button);
    vi.advanceTimersByTime(50);
    expect(presses).toBe(0);
  });

  it('presses nothing on a screen that has come meanwhile', () => {
    blank(100);
    // Marks the latest press, which is the held blank itself. When its time is up, the gate sees
    // the mark and does not click.
    gate.noteNewScreen();
    vi.advanceTimersByTime(50);
    expect(presses).toBe(0);
  });

  it('bounces into no field, and does not take a scan along', () => {
    blank(100);
    vi.advanceTimersByTime(50);
    expect(blank(300, field)).toBe(false);
    field.focus();
    type('A1');
    expect(field.value).toBe('A1');
    expect(blank(600, field)).toBe(true);
  });
});

describe('a keyboard that composes', () => {
  let judged: string[];
  beforeEach(() => {
    vi.useFakeTimers();
    judged = [];
    const scans = TestBed.inject(Scans);
    scans.readWith(field, () => void judged.push(scans.code!.text));
  });

  /** It sends its whole word each time, and once more as it ends. */
  function compose(words: string[], ms: number, begins = true): void {
    if (begins) send(new CompositionEvent('compositionstart', { bubbles: true }));
    // Each text is the whole word so far, so the value is replaced and not added to. The last word
    // comes twice, as on such a keyboard. Without `begins`, no start of a composition is sent, as
    // for a word that is already there.
    for (const [at, data] of [...words, words.at(-1)!].entries()) {
      const init = { data, isComposing: true, bubbles: true };
      send(new InputEvent('beforeinput', init), at ? ms : 300);
      field.value = data;
      send(new InputEvent('input', init), 0);
      vi.advanceTimersByTime(ms);
    }
    send(new CompositionEvent('compositionend', { bubbles: true }));
  }

  it.each([
    ['at once', ['B-02']],
    ['sign by sign', ['B', 'B-', 'B-0', 'B-02']],
  ])('is known for a scanner that sends its code %s, each time', (_, words) => {
    for (const _reading of [1, 2]) {
      compose(words, 5);
      send(key('keydown', 'Enter'), 5);
    }
    // After the pause, and with the Enter that comes late.
    expect(judged).toEqual(Array(4).fill('B-02'));
  });

  it('is known for a scanner whose text takes the place of a key that a glove has touched', () => {
    send(new CompositionEvent('compositionstart', { bubbles: true }));
    for (const data of ['1', 'B-02']) {
      vi.advanceTimersByTime(1000);
      send(new InputEvent('beforeinput', { data, isComposing: true, bubbles: true }), 1000);
      field.value = data;
      send(new InputEvent('input', { data, isComposing: true, bubbles: true }), 0);
    }
    send(key('keydown', 'Enter'), 5);
    expect([judged, field.value]).toEqual([['B-02'], 'B-02']);
  });

  it.each([
    ['types', ['2', '20', '207'], true],
    ['corrects what he types', ['2', '27', '237', '37', '3'], true],
    ['corrects a word that stands there', ['2027123', '202723'], false],
  ])('is no scanner for a finger that %s', (_, words, begins) => {
    compose(words, 120, begins);
    send(key('keydown', 'Enter'), 5);
    // At 120 ms a step the changes are too slow for a scanner, so nothing is judged, not even at
    // the Enter that follows 5 ms after the last text.
    expect(judged).toEqual([]);
  });
});

it('hands over a place that was copied out of a list as it is written on the shelf', () => {
  const read: string[] = [];
  field.addEventListener('input', () => read.push(field.value));
  // The gate puts the value through `withoutMarks` before the field's own listeners run, so the
  // page reads the plain codes the first time it hears of them.
  field.value = listOfCodes('A-01-02,A-03');
  send(new InputEvent('input', { inputType: 'insertFromPaste', bubbles: true }));
  expect(read).toEqual(['A-01-02,A-03']);
});

it('takes back text that a composing keyboard writes all the same', () => {
  field.value = 'LPN-1';
  close(() => false);
  // Comes while LPN-1 still stands alone. The text is written in spite of the closed gate, and at
  // the `input` event the gate puts the earlier value back.
  send(new InputEvent('beforeinput', { bubbles: true }));
  field.value = 'LPN-1LPN-2';
  send(new InputEvent('input', { bubbles: true }), 0);
  expect(field.value).toBe('LPN-1');
});
