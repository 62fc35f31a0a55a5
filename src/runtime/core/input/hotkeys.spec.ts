/*
 * Presses letters in elements of various kinds and compares which callbacks fire, and in what
 * order. Callbacks made by `hotkey` write to `fired`, which `press` hands over and empties. The
 * key binder arrives asynchronously, so hotkeys are added first and `press` waits before its first
 * key.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { CommonService } from '../common/common-service';
import type { Hotkey } from './hotkeys';

let hotkeys: CommonService;
let fired: string[];
let now = 0;

const hotkey = (combo: Hotkey['combo'], allowIn?: string[]): Hotkey => ({
  combo,
  allowIn,
  callback: (event, combo) => void fired.push(event.type === 'keyup' ? `${combo} up` : combo),
});

/** What fires when letters are pressed in an element. */
async function press(letters: string, markup = '<div></div>'): Promise<string[]> {
  await import('hotkeys-js');
  // A timer turn lets the service's own promise callbacks bind their keys first.
  await new Promise(bound => setTimeout(bound));
  const element = document.body.appendChild(
    document.createRange().createContextualFragment(markup).firstElementChild!,
  );
  // The binder's filter reads this property and stops the event if it is the string `true`.
  Object.assign(element, { contentEditable: element.getAttribute('contenteditable') });
  for (const key of letters)
    for (const type of ['keydown', 'keyup']) {
      // The binder matches by key code: `a` becomes `A`, which is 65.
      const keyCode = key.toUpperCase().charCodeAt(0);
      const event = new KeyboardEvent(type, { key, keyCode, bubbles: true });
      // Slower than a scanner.
      element.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: (now += 100) }));
    }
  element.remove();
  return fired.splice(0);
}

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
  hotkeys = TestBed.inject(CommonService);
  fired = [];
});
afterEach(() => hotkeys.reset());

// `b` fires in an input through its `allowIn`, whatever the case of the tag; a textarea is not on
// that list.
it.each([
  ['<div></div>', ['a', 'b']],
  ['<input />', ['b']],
  ['<textarea></textarea>', []],
  ['<input class="hotkeys" />', ['a', 'b']],
  ['<div contenteditable="true"></div>', []],
  ['<div contenteditable="true" class="hotkeys"></div>', ['a', 'b']],
])('leaves typing alone unless it is asked in: %s', async (markup, expected) => {
  hotkeys.addHotkey([hotkey('a'), hotkey('b', ['input'])]);
  expect(await press('ab', markup)).toEqual(expected);
});

it('lets a callback use the whole service as its own', async () => {
  const callback = vi.fn();
  hotkeys.addHotkey({ combo: 'a', callback });
  await press('a');
  expect(callback.mock.contexts[0] === hotkeys).toBe(true);
});

it('pauses, resumes and removes all of them', async () => {
  const [first, second] = [hotkey('a'), hotkey(['b', 'c'])];
  // Adding `first` again replaces its earlier registration, so `a` fires once.
  hotkeys.addHotkey([first, second, first]);
  hotkeys.addHotkey(hotkey('d'), 'keyup');
  hotkeys.pauseHotkey();
  expect(await press('abcd')).toEqual([]);
  hotkeys.unpauseHotkey();
  // `d` comes back on keyup, as its stored action outlives the removal.
  expect(await press('abcd')).toEqual(['a', 'b', 'c', 'd up']);
  // `first` is no longer paused, hence null; the second removal of `second` finds it gone.
  expect([hotkeys.unpauseHotkey(first), hotkeys.removeHotkey([second, second])]).toEqual([
    null,
    [second, null],
  ]);
  expect(await press('abcd')).toEqual(['a', 'd up']);
  hotkeys.reset();
  expect(await press('abcd')).toEqual([]);
});

it('finds a hotkey by a part of its combination', () => {
  const [save, moves] = hotkeys.addHotkey([hotkey('ctrl+s'), hotkey(['up', 'down'])]) as Hotkey[];
  // In a string a part is enough (`s` in `ctrl+s`), in a list a whole item must match.
  expect(hotkeys.getHotkey(['s', 'down', 'x'])).toEqual([save, moves, null]);
  expect(hotkeys.findHotkey(moves)).toBe(1);
});
