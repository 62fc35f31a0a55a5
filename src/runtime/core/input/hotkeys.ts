import { Injectable } from '@angular/core';
import type binder from 'hotkeys-js';
import type { KeyHandler } from 'hotkeys-js';
import { loadInTime } from '../http/load-late';

export interface Hotkey {
  /** Such as "ctrl+s", or a list of them. */
  combo: string | string[];
  /** Answering false keeps the key from the page. */
  callback(event: KeyboardEvent, combo: string): boolean | void;
  /** The tags among `preventIn` in which it fires all the same. */
  allowIn?: string[];
}

export type KeyAction = 'keydown' | 'keyup';

type Some<T> = T | T[];

/** An input or editable element with this class lets every hotkey through. */
const OPT_IN_CLASS = 'hotkeys';

const elementOf = ({ target }: Event) => (target instanceof Element ? target : undefined);
const optsIn = (event: Event) => !!elementOf(event)?.classList.contains(OPT_IN_CLASS);
const keysOf = ({ combo }: Hotkey) => [combo].flat().join(',');

async function loadBinder(): Promise<typeof binder> {
  const { default: bind } = await import('hotkeys-js');
  bind.filter = event => optsIn(event) || (event.target as HTMLElement).contentEditable !== 'true';
  return bind;
}

/** The keyboard shortcuts. The key binder comes with the first of them, which fires once it is there. */
@Injectable({ providedIn: 'root' })
export class Hotkeys {
  readonly hotkeys: Hotkey[] = [];
  readonly pausedHotkeys: Hotkey[] = [];
  readonly preventIn = ['INPUT', 'SELECT', 'TEXTAREA'];
  /** The `this` of every callback. */
  hotkeyOwner: object = this;
  readonly #bindings = new WeakMap<Hotkey, { handler: KeyHandler; action: KeyAction }>();
  #binder?: Promise<typeof binder>;

  addHotkey(hotkey: Some<Hotkey>, action: KeyAction = 'keydown'): Some<Hotkey> {
    return Array.isArray(hotkey) ? hotkey.map(each => this.#add(each, action)) : this.#add(hotkey, action);
  }

  /** Without an argument it removes all; null stands for one that was not registered. */
  removeHotkey(hotkey: Some<Hotkey> = [...this.hotkeys], _action?: KeyAction): Some<Hotkey | null> {
    return forEach(hotkey, each => this.#remove(each));
  }

  /** The first hotkey whose combination contains the key; without an argument all of them. */
  getHotkey(key?: Some<string>): Some<Hotkey | null> {
    if (!key) return this.hotkeys;
    return forEach(key, each => this.hotkeys.find(({ combo }) => combo.includes(each)) ?? null);
  }

  pauseHotkey(hotkey: Some<Hotkey> = [...this.hotkeys]): Some<Hotkey> {
    return forEach(hotkey, each => {
      this.#remove(each);
      if (!this.pausedHotkeys.includes(each)) this.pausedHotkeys.push(each);
      return each;
    });
  }

  unpauseHotkey(hotkey: Some<Hotkey> = [...this.pausedHotkeys]): Some<Hotkey[] | null> {
    return forEach(hotkey, each => {
      const place = this.pausedHotkeys.indexOf(each);
      if (place < 0) return null;
      this.addHotkey(each, this.#bindings.get(each)?.action);
      return this.pausedHotkeys.splice(place, 1);
    });
  }

  reset(): void {
    this.removeHotkey();
    this.pausedHotkeys.length = 0;
  }

  findHotkey(hotkey: Hotkey): number {
    return this.hotkeys.indexOf(hotkey);
  }

  #add(hotkey: Hotkey, action: KeyAction): Hotkey {
    this.#remove(hotkey);
    this.hotkeys.push(hotkey);
    const handler: KeyHandler = (event, { shortcut }) =>
      this.#fires(hotkey, event) ? hotkey.callback.call(this.hotkeyOwner, event, shortcut) : undefined;
    this.#bindings.set(hotkey, { handler, action });
    const on = { keydown: action !== 'keyup', keyup: action === 'keyup' };
    void (this.#binder ??= loadInTime(loadBinder)).then(bind => bind(keysOf(hotkey), on, handler));
    return hotkey;
  }

  #remove(hotkey: Hotkey): Hotkey | null {
    const place = this.findHotkey(hotkey);
    if (place < 0) return null;
    const { handler } = this.#bindings.get(hotkey)!;
    void this.#binder?.then(bind => bind.unbind(keysOf(hotkey), handler));
    return this.hotkeys.splice(place, 1)[0];
  }

  #fires({ allowIn = [] }: Hotkey, event: KeyboardEvent): boolean {
    const tag = elementOf(event)?.tagName.toUpperCase() ?? '';
    return optsIn(event) || !this.preventIn.includes(tag) || allowIn.some(name => name.toUpperCase() === tag);
  }
}

/** One result for one item, a list of results for a list. */
function forEach<T, R>(some: Some<T>, act: (one: T) => R): Some<R> {
  return Array.isArray(some) ? some.map(one => act(one)) : act(some);
}
