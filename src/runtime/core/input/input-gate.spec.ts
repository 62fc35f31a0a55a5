import { TestBed } from '@angular/core/testing';
import { InputGate, type LetsThrough } from './input-gate';

let gate: InputGate;
let field: HTMLInputElement;
let heard: string[];
let now: number;

beforeEach(() => {
  now = 1000;
  heard = [];
  field = document.body.appendChild(document.createElement('input'));
  for (const type of ['keydown', 'keyup', 'input', 'pointerdown', 'click'])
    field.addEventListener(type, event => heard.push([type, (event as KeyboardEvent).key].join(' ').trim()));
  document.elementFromPoint = () => field;
  gate = TestBed.inject(InputGate);
  gate.isReal = () => true;
});

afterEach(() => {
  field.remove();
  // The listeners stay on the window of all tests.
  gate.isReal = () => false;
});

let open = (): void => undefined;
function close(letsThrough: LetsThrough): void {
  open();
  open = gate.close(letsThrough);
}

/** Sends an event to the field; false when its default was prevented. */
function send(event: Event, after = 100): boolean {
  now += after;
  Object.defineProperty(event, 'timeStamp', { value: now });
  return field.dispatchEvent(event);
}
const key = (type: 'keydown' | 'keyup', name: string) =>
  new KeyboardEvent(type, { key: name, bubbles: true, cancelable: true });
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
  close(() => false);
  gate.isReal = () => false;
  send(tap('click'));
  expect(heard).toEqual(['keydown A', 'click']);
});

it('drops the release of a key or finger that went down too early', () => {
  close(() => false);
  send(key('keydown', 'Enter'));
  send(tap('pointerdown'));
  open();
  send(key('keyup', 'Enter'));
  send(tap('click'));
  expect(heard).toEqual([]);
  send(tap('pointerdown'));
  send(tap('click'));
  expect(heard).toEqual(['pointerdown', 'click']);
});

it('keeps a bouncing finger from what lay under the button it has pressed away', () => {
  const button = document.body.appendChild(document.createElement('button'));
  button.dispatchEvent(tap('pointerdown'));
  button.remove();
  send(tap('pointerdown'), 0);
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
  send(key('keydown', '7'), 5);
  send(key('keydown', 'Enter'), 5);
  expect(heard).toEqual([]);
  send(key('keydown', 'B'), 300);
  expect(heard).toEqual(['keydown B']);
});

it('takes back the head of a scan that the work has cut off', () => {
  gate.isReal = ({ type }) => type === 'keydown';
  field.value = 'OLD';
  send(key('keydown', 'N'));
  field.value = 'N';
  send(key('keydown', 'E'), 5);
  field.value = 'NE';
  close(() => false);
  send(key('keydown', 'W'), 5);
  expect(field.value).toBe('OLD');
  expect(heard).toEqual(['keydown N', 'keydown E', 'input']);
});

it('refuses the rest of a scan whose field has started afresh between two of its keys', () => {
  gate.isReal = ({ type }) => type === 'keydown';
  field.value = '5';
  send(key('keydown', '1'));
  close(() => false);
  field.value = '';
  open();
  for (const name of ['2', '3', 'Enter']) send(key('keydown', name), 15);
  expect([heard, field.value]).toEqual([['keydown 1'], '']);
});

it('lets a page catch a scan for its field that began beside it', () => {
  const press = key('keydown', 'N');
  now += 5;
  Object.defineProperty(press, 'timeStamp', { value: now });
  document.body.dispatchEvent(press);
  send(new KeyboardEvent('keypress', { key: 'N', bubbles: true }), 0);
  send(key('keydown', '7'), 5);
  expect(heard).toEqual(['keydown 7']);
});

it('refuses the rest of a scan whose beginning went to the page before', () => {
  const old = document.body.appendChild(document.createElement('input'));
  for (const name of ['L', 'P']) {
    now += 5;
    const press = key('keydown', name);
    Object.defineProperty(press, 'timeStamp', { value: now });
    old.dispatchEvent(press);
  }
  old.remove();
  for (const name of ['N', '7', 'Enter']) send(key('keydown', name), 5);
  expect(heard).toEqual([]);
  for (const name of ['A', 'Enter']) send(key('keydown', name), 300);
  expect(heard).toEqual(['keydown A', 'keydown Enter']);
});

it('takes back text that a composing keyboard writes all the same', () => {
  field.value = 'LPN-1';
  close(() => false);
  send(new InputEvent('beforeinput', { bubbles: true }));
  field.value = 'LPN-1LPN-2';
  send(new InputEvent('input', { bubbles: true }), 0);
  expect(field.value).toBe('LPN-1');
  expect(heard).toEqual([]);
});
